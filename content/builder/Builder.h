// Turns the open files of a world into what the data server hands out.
#pragma once

#include "content/builder/Photographer.h"
#include "content/builder/Tables.h"
#include "shared/Languages.h"

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace builder {

struct Order {
  std::filesystem::path world;
  std::filesystem::path out;
  std::string key;  // the content key that the game server gives with the login
  std::vector<std::string> languages = [] {
    std::vector<std::string> all;
    for (const tovrik::SpokenLanguage& language : tovrik::LANGUAGES) all.push_back(language.code);
    return all;
  }();
  std::function<void(const std::string& line)> tell;  // what it is doing; may be none
};

// What lies in `out` already and wouldn't change isn't made again; where no file has changed since a build
// without faults, nothing is even read. Needs a running Engine.
class Builder {
 public:
  explicit Builder(Order order);
  // Makes all that can be made; gives what is missing or wrong, a line each.
  std::vector<std::string> Build();

 private:
  // A file of the data server. The stamp tells whether it would come out otherwise now.
  struct File {
    std::string path;
    std::string hash;
    int64_t size = 0;
    bool default_install = false;
    std::string stamp;
    BOOST_DESCRIBE_CLASS(File, (), (path, hash, size, default_install, stamp), (), ())
  };
  struct Record {
    std::vector<File> files;
    std::vector<std::string> sound_models;
    std::string sources;  // as of SourcesNow(); none after a build with faults
    BOOST_DESCRIBE_CLASS(Record, (), (files, sound_models, sources), (), ())
  };
  // An asset that goes into a bundle: a file, or a picture that is only made when the bundle is. It's read on
  // any thread, once the main one has prepared it.
  struct Asset {
    std::string stamp;
    std::function<std::string()> read;
    std::string file;                 // in the world's folder
    std::function<void()> prepare{};  // may be none
  };
  struct Picture {
    std::string stamp;
    std::function<std::shared_ptr<engine::Texture>()> take;
    std::function<void()> prepare{};
  };
  // Taken on the main thread, and trimmed by whoever needs it first.
  struct Photo {
    bool is_taken = false;
    std::once_flag trimming;
    std::shared_ptr<engine::Texture> picture;
  };
  using Bundle = std::map<std::string, Asset>;  // by the assets' keys
  // Its objects are still to be built.
  struct DecodedModel {
    std::shared_ptr<engine::AssetSource> folder;
    std::shared_ptr<engine::TemplateData> model;
  };

  // Tells whether anything that the outcome depends on was changed.
  std::string SourcesNow() const;
  bool IsThere(const File& file) const;
  void PutFiles(const std::filesystem::path& folder);
  void ReadBundles(const std::filesystem::path& folder, const std::string& path);
  void LeaveOutUnread();
  DecodedModel Decode(const std::string& package) const;  // on any thread
  void DecodeAll();
  // As the app will load it. Throws with the reason when it can't be.
  std::shared_ptr<engine::Template> Model(const std::string& package);
  // Loads and looks at it, unless an earlier build found it sound and neither it nor `needs` has changed.
  void Inspect(const std::string& package, const std::string& needs,
               const std::function<void(engine::SceneObject& model, const std::string& file)>& check);
  static std::string FileOf(const std::string& package, const std::string& ending = ".glb");

  void CheckFolders(const Tables& tables);
  void CheckPackages(const Tables& tables);
  void AddLightModel(const std::string& package);
  static std::string NameOf(const Tables& tables, int package_id);
  void AddPoses(const Tables& tables);
  void AddFloatingPoses(const Tables& tables);
  void AddItems(const Tables& tables);
  void CheckBanners(const Tables& tables);
  void AddGoods(const std::string& place, int image, const std::string& item_json);
  void AddGoodsPicture(const std::string& place, const std::string& path, int image,
                       const boost::json::value& item, int size);
  void AddIcons(const std::string& place, int type, int id, int param1, int param2,
                std::optional<Picture> picture = std::nullopt);
  bool Expect(const std::string& place, const std::string& bundle, const std::string& asset = "");
  std::optional<Picture> PictureIn(const std::string& bundle) const;
  static std::shared_ptr<engine::Texture> DecodePicture(const Asset& asset);
  bool ArePicturesSound(const Bundle& bundle);  // tells of those that aren't
  // Of what is broken: nothing can be made with it.
  static Picture NoPicture();
  // In these poses, one put on after the other; of a part alone when one is named.
  Picture PictureOf(const std::string& package, const std::vector<std::string>& poses = {},
                    const std::string& part = "");
  enum class Form { Png, Jpeg };
  static Asset Scaled(const Picture& picture, int size, Form form = Form::Png);

  void PutDocument(const std::string& path, const std::string& text);
  void LeaveOutBroken();
  void PutBundles();
  void MakeBundle(const Bundle& bundle, File& file) const;  // on any thread
  // What an earlier build has made, if it would come out the same now.
  bool TakeOver(const File& file);
  // The same where nothing can be made now. There may be none.
  void KeepLast(const std::string& path);
  bool HasLast(const std::string& bundle) const;
  // Notes what it is like. On any thread.
  void Write(File& file, const std::string& bytes) const;
  void Write(const std::string& path, const std::string& bytes) const;
  void Keep(const std::string& path) const;
  void Add(const File& file);
  void WriteLists(const std::string& sources);
  void HandOut() const;
  void Tell(const std::string& line) const;

  const Order _order;
  const std::filesystem::path _folder;  // of the files
  const std::filesystem::path _next;    // where they are made; what is handed out stays whole meanwhile
  Report _report;
  bool _are_tables_sound = true;      // else what they sell may be missing for their own faults
  std::map<std::string, File> _made;  // by an earlier build, by path
  std::map<std::string, File> _files;
  std::map<std::string, Bundle> _bundles;        // by path below "bundles"
  std::map<std::string, DecodedModel> _decoded;  // ahead
  std::map<std::string, std::shared_ptr<engine::Template>> _models;
  std::set<std::string> _known_sound;     // models with what they need, by an earlier build
  std::set<std::string> _sound_models;    // now
  std::set<std::string> _broken;          // models that can't be read, or are missing: all told
  std::set<std::string> _faulty_poses;    // their files
  std::map<std::string, Picture> _icons;  // by their names
  std::map<std::string, Photo> _photos;   // by stamp
  std::optional<Photographer> _photographer;
  size_t _made_now = 0;  // files
};

}  // namespace builder
