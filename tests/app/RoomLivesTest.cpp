// An exhibition room that outlives the app, and is seen on another device.
#include "src/net/UserData.h"
#include "tests/Client.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/InGallery.h"
#include "tests/app/Process.h"

namespace tovrik {
namespace {

namespace fs = std::filesystem;

// One start of the app on a device that may have been used before.
class Life : public InGallery {
 public:
  // Lives given the same folder share data and cache, so the later one finds what the earlier one
  // left on disk. Another folder makes another device.
  Life(const fs::path& device, const std::string& address) : _address(address) {
    platform::Storage::SetFolders(device / "data", device / "cache");
    VekPath::Init();
    KnowNews();
    EmptyWorld::UseServer(address);
  }
  // Runs in a process of its own and never returns. Port 0 lets the system pick a free one, so the
  // address is known only now and goes to the parent between two "@".
  static void Serve(const fs::path& folder) {
    ContentFolder content(folder);
    PublishSample(content);
    const server::Server server(
        {.port = 0, .content = content.Path(), .tutorial = 0, .first_bonus = 0, .debug = 1});
    std::cout << "@" << server.Address() << "@" << std::endl;
    // The server and its content are locals, which leaving this function would destroy. `pause`
    // comes back after a handled signal, hence the loop.
    for (;;) ::pause();
  }

  // Never returns either: the parent ends the process once it reads "@saving".
  void SaveUntilTheEnd() {
    Start();
    GoHomeAsNewUser();
    VekApp::Instance().LoadScene("gallery", "GALLERY_SLOT_ID=1,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
    WaitForPage("gallery");
    Blind(true);
    for (const int kind : {1, 2}) {
      Add(kind);
      app.Tap("Main/OK");
      app.Wait(0.5f);
    }
    TapWhenSeen("Bar/Save");
    // Asks the server rather than the app, since only the server knows that the request has
    // arrived. If the question itself fails, it is put again after the next frame.
    const auto is_sent = [&] {
      const auto counts = Client(_address).Get("/control/requests");
      return counts && counts->body.find("gallery/save") != std::string::npos;
    };
    while (!is_sent()) app.Step();
    std::cout << "@saving" << std::endl;
    // The app goes on drawing frames, so the end hits it at work.
    for (;;) app.Step();
  }
  // Starts on the same device after the kill. The two things are those that the first life added,
  // and nothing here adds them again.
  void GoOnAndPublish() {
    Start();
    app.Tap("Root/Start");
    TapWhenSeen("SimpleDialog/Window/Buttons/OK");
    WaitForPage("gallery");
    Blind(true);
    EXPECT_EQ(Room().GetGalleryItemList().size(), 2u);
    TapWhenSeen("Tools/Publish");
    TapWhenSeen("GalleryUploadDialog/Window/Buttons/OK");
    WaitToSee("DoneDialog");
    EXPECT_TRUE(Room().IsValEqual());
    std::cout << "@user " << UserData::Instance()._user_data.user_id << "@" << std::endl;
  }
  void Visit(const std::string& user_id) {
    Open("gallery", "TARGET_USER_NAME=Mio,TARGET_USER_ID=" + user_id);
    // Were both the same user, this would only show that one's own room opens.
    EXPECT_NE(std::to_string(UserData::Instance()._user_data.user_id), user_id);
    EXPECT_EQ(Room().GetGalleryItemList().size(), 2u);
    std::cout << "@seen" << std::endl;
  }

 private:
  // A test fixture is abstract without a body. This empty one lets a child process make a Life as
  // a plain object, outside any registered test.
  void TestBody() override {}

  const std::string _address;
};

class RoomLives : public testing::Test {
 protected:
  RoomLives() { fs::create_directories(_folder); }
  ~RoomLives() override {
    // A destructor must not throw, so a folder that can't be removed is left behind.
    std::error_code ignored;
    fs::remove_all(_folder, ignored);
  }
  // What it says after the last "@", until `enough`; the process ends there.
  static std::string Run(const std::string& enough, const std::function<void()>& run) {
    Process process(run);
    const std::string text = process.Read(Process::LONG, enough);
    EXPECT_NE(text.find(enough), std::string::npos) << text;
    // Failed expectations in the child don't count in this process. They are only known by what
    // the child prints.
    EXPECT_EQ(text.find("Failure"), std::string::npos) << text;
    return text;
  }

  // The process id keeps runs at the same time out of each other's folders.
  const fs::path _folder = fs::path(testing::TempDir()) / ("room_lives" + std::to_string(::getpid()));
};

TEST_F(RoomLives, AKillWhileSavingLosesNothingAndOthersSeeIt) {
  // Outlives all three lives, as it is the one place where the published room can pass from one
  // device to another.
  Process server([&] { Life::Serve(_folder / "content"); });
  std::string address = server.Read(Process::LONG, "@\n");
  ASSERT_NE(address.find('@'), std::string::npos) << address;
  // From "@A@" this leaves "A@", and the next line "A".
  address = address.substr(address.find('@') + 1);
  address.resize(address.find('@'));
  // The delay leaves a gap between the arrival of the save and its reply, and in that gap the app
  // is killed.
  Client(address).Post("/control/faults", R"({"path":"/api/gallery/save","delay_ms":6000,"handled":true})",
                       "application/json");
  const fs::path device = _folder / "device";
  Run("@saving", [&] { Life(device, address).SaveUntilTheEnd(); });
  const std::string text = Run("@user", [&] { Life(device, address).GoOnAndPublish(); });
  const size_t number = text.find("@user ") + 6;
  const std::string user_id = text.substr(number, text.find('@', number) - number);
  Run("@seen", [&] { Life(_folder / "other", address).Visit(user_id); });
}

}  // namespace
}  // namespace tovrik
