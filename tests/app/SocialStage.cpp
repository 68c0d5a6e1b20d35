/*
 * Runs a small HTTP server on a thread of its own that serves media for the tests, and points the
 * app at it. The server is created with the stage and picks a free port. OpenStage first opens the
 * scene and only then redirects game requests to the scripted server and media requests to this
 * one.
 */
#include "tests/app/SocialStage.h"

#include "engine/core/ComponentType.h"
#include "platform/Storage.h"

#include <httplib.h>

#include <thread>

namespace tovrik {

ENGINE_COMPONENT(AppSnsPage)

// Hands out pictures, movies and users' icons.
class SocialStage::MediaServer {
 public:
  explicit MediaServer(SocialStage& stage) {
    _server.Get(R"(/(\d+)/m(.))", [this, &stage](const httplib::Request& in, httplib::Response& out) {
      ++stage.downloads;
      if (in.matches[2] == "3") return out.set_content(stage.movie, "video/mp4");
      const auto& pictures = in.matches[2] == "9" ? stage._thumbnails : _pictures;
      // The post's number picks the picture, wrapping round: post 7 gets picture 1 of the six, or
      // thumbnail 3 of the four.
      out.set_content(pictures[std::stoul(in.matches[1]) % pictures.size()], "image/jpeg");
    });
    // Icons; user 404 has none.
    _server.Get(R"(/(\d+))", [this](const httplib::Request& in, httplib::Response& out) {
      if (in.matches[1] == "404")
        out.status = 404;
      else
        out.set_content(_pictures[0], "image/jpeg");
    });
    for (const char* name : {"gran_pup", "kit_close", "mano_smile", "pup_close", "kit_roof", "stage_three"})
      _pictures.push_back(*platform::Storage::ReadFile("server/posts/" + std::string(name) + ".jpg"));
    for (size_t i = 0; i < SQUARES; ++i)
      stage._thumbnails.push_back(Texture::Decode(_pictures[i])->Scaled(256, 256)->EncodeJpeg());
    // Binding before the thread starts means that the port is known at once and early requests
    // find it open.
    address = "http://127.0.0.1:" + std::to_string(_server.bind_to_any_port("127.0.0.1"));
    _thread = std::thread([this] { _server.listen_after_bind(); });
  }
  ~MediaServer() {
    // Must come before the join, which would otherwise wait forever for the listening to end.
    _server.stop();
    _thread.join();
  }

  std::string address;

 private:
  static constexpr size_t SQUARES = 4;  // of the pictures; these come first
  std::vector<std::string> _pictures;
  httplib::Server _server;
  std::thread _thread;
};

SocialStage::SocialStage() : _media(std::make_unique<MediaServer>(*this)) {}

// Defined here because the unique_ptr needs the complete MediaServer to destroy it.
SocialStage::~SocialStage() = default;

void SocialStage::OpenStage(const std::string& scene) {
  Open(scene);
  BootSetting::Data().SetApiServerUrl(game.Address());
  AppSNSConstant::UrlPrefix = UserIcon::IconURLPrefix = _media->address;
}

}  // namespace tovrik
