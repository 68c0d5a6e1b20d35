/*
 * Takes a new user from the first download to photographs of placed models, while the content on
 * the server is changed and its connections are cut. The fixture swaps the content folder for a
 * private copy, so that a table can be edited and the content built again. The one long test keeps
 * its state from step to step: the number of files in the first download measures the interrupted
 * one, and Restart clears the server's counts in between. The last part opens bundles under one
 * category and compares pixels before and after its release.
 */
#include "content/sculptor/Pose.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Photo.h"
#include "src/content/ABMgr.h"
#include "src/content/DownloadManager.h"
#include "src/content/MDataMgr.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"

namespace tovrik {
namespace {

// With a sample world of its own, which changes.
class ContentWalk : public InSampleWorld {
 protected:
  ContentWalk() {
    namespace fs = std::filesystem;
    // The real folder has to be resolved before the removal. What stands at content.Path() is a
    // link, so remove takes the link away and leaves its target to be copied.
    const fs::path built = fs::canonical(content.Path());
    fs::remove(content.Path());
    fs::copy(built, content.Path(), fs::copy_options::recursive);
    fs::create_directories(world);
    fs::copy(fs::path(SAMPLE) / "tables", world / "tables");
    // The tables are copied because ChangeTable writes to them, while the rest is linked. The
    // targets are absolute, as a relative one would be looked up from the folder of the link.
    for (const char* same : {"bundles", "files", "texts"})
      fs::create_directory_symlink(fs::absolute(SAMPLE) / same, world / same);
  }
  void ChangeTable(const std::string& name, const std::string& from, const std::string& to) {
    const std::filesystem::path file = world / "tables" / (name + ".json");
    std::string text = platform::Storage::ReadFile(file).value();
    // The text must occur in the table: otherwise find gives npos, for which replace throws. The
    // first occurrence alone is replaced, and content.Path() stays as it was until Build has run.
    text.replace(text.find(from), from.size(), to);
    platform::Storage::WriteFile(file, text);
  }

  // The app forgets all that isn't on the device.
  void Restart() {
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
    DownloadManager::Instance().Reset();
    server.GetFaults().Forget();
  }
  // Paths on the data server, but for lists and versions.
  std::vector<std::string> FilesAskedFor() {
    std::vector<std::string> files;
    // Lists and versions lie in folders named by language, not under common, so the prefix leaves
    // them out.
    for (const auto& [path, times] : server.GetFaults().Counts())
      if (path.starts_with(FILES)) files.emplace_back(path);
    return files;
  }
  // Gives the megabytes that the page showed as done, in the order in which it did.
  std::vector<float> WatchDownload() {
    std::vector<float> megabytes;
    WaitFor("the page Home", [&] {
      const std::string text = "Layer/Foot/Progress/Text";
      if (app.IsShown(text) && !app.TextOf(text).empty()) {
        const float now = std::stof(app.TextOf(text));
        // Repeats in a row are dropped, but a falling number is kept: 1, 1, 3, 2 gives 1, 3, 2,
        // which the test's check for order would catch.
        if (megabytes.empty() || megabytes.back() != now) megabytes.push_back(now);
      }
      return VekApp::GetActiveScene() == "Home" && !VekApp::Instance().IsFade(-1);
    });
    return megabytes;
  }

  ABMgr::HandlePtr Open(const std::string& path) {
    const ABMgr::HandlePtr bundle = ABMgr::Instance().LoadABFile_Async(path, "walk");
    WaitFor(path, [&] { return bundle->IsLoadEnd(); });
    return bundle;
  }
  SceneObject& Place(const std::string& package) {
    const auto model = Open(VekPath::GetABPath_Obj(package))->LoadAsset<Template>(package + ".prefab");
    if (!model) throw std::runtime_error("there is no model of " + package);
    return model->Instantiate();
  }

  std::shared_ptr<Texture> Photograph(Camera& camera, const std::string& name) {
    app.Step();
    const auto picture = TakePhoto(camera, 720, 900);
    platform::Storage::WriteFile("build/pictures/" + name + ".png", picture->EncodePng());
    return picture;
  }

  static constexpr const char* FILES = "/data/hash/common/";
  const std::filesystem::path world = device.folder / "world";
};

TEST_F(ContentWalk, FromTheFirstDownloadToAFiguresPicture) {
  // All is fetched, with progress.
  server.GetFaults().Add({{"path", FILES}, {"delay_ms", 20}, {"times", 0}});
  // The delay is set before the app starts, and stretches the download over enough frames for more
  // than five different numbers to be seen.
  Start();
  BeginAsNewUser();
  TapWhenSeen("Terms/Bar/Agree");
  EnterName("みどり");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  const std::vector<float> megabytes = WatchDownload();
  server.GetFaults().Clear();
  EXPECT_GT(megabytes.size(), 5u);
  EXPECT_TRUE(std::ranges::is_sorted(megabytes));
  const size_t all = FilesAskedFor().size();
  EXPECT_GT(all, Master::Names().size());

  // Nothing is fetched twice.
  Restart();
  app.Tap("Root/Start");
  WaitForPage("Home");
  EXPECT_EQ(FilesAskedFor().size(), 0u);

  // One file changes on the server.
  ChangeTable("m_text", "ミュート中", "しずかに");
  Build(world, content.Path());
  Restart();
  app.Tap("Root/Start");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitForPage("Home");
  // A file is named by the hash of its path, and its row in the list holds the hash of its bytes.
  // The changed table thus keeps its name, and the new row gives it away.
  EXPECT_EQ(FilesAskedFor(), std::vector{"/data/hash/" + ContentFolder::Name("mdata/m_text.json")});
  EXPECT_EQ(MDataMgr::Instance().GetTextString(100), "しずかに");

  // The connection is lost in the middle of a new download, which goes on with what is missing.
  Restart();
  app.Tap("Safe/Buttons/CacheClear");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  app.Wait(0.5f);
  const auto half = static_cast<int64_t>(all / 2);
  // The first half of the requests passes and later ones are cut. If there were 301 files, 150
  // would arrive, and the second attempt must ask for exactly the other 151.
  server.GetFaults().Add({{"path", FILES}, {"cut", -1}, {"times", 0}, {"skip", half}});
  app.Tap("Root/Start");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitToSee("ErrorDialogCanvas/Window");
  app.TakePicture("content-walk-1-lost");
  EXPECT_LE(std::ssize(FilesAskedFor()), half + 10);  // no more than were under way
  server.GetFaults().Clear();
  // The counts are cleared too, or the requests that were cut would be counted along with those of
  // the second attempt.
  server.GetFaults().Forget();
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
  WaitForPage("Home");
  EXPECT_EQ(std::ssize(FilesAskedFor()), static_cast<int64_t>(all) - half);

  // Models come when they are first needed.
  Place("Diorama_Training_room_XS");
  auto& camera = SceneObject::Create("Camera").Add<Camera>();
  camera._clear = Clear::Sky;
  camera._field_of_view = 28;
  camera.Owner().SetPosition({0.9f, 1.1f, 2.6f});
  camera.Owner().LookAt({0, 0.5f, 0});
  const auto empty = Photograph(camera, "content-walk-2-room");

  SceneObject& figure = Place("Mano_tan");
  const auto pose = Open(VekPath::GetABPath_Pose("Mano_tan"))->LoadAsset<TextFile>("Pose1.json");
  ASSERT_TRUE(pose);
  sculptor::ApplyPose(figure, ParseJson(pose->text));
  const auto picture = Photograph(camera, "content-walk-3-figure");
  const auto differences = [&picture](const Texture& other) {
    size_t count = 0;
    // Both pictures must have the same size, since one index runs through both; Photograph sees to
    // that with its fixed measures.
    for (size_t i = 0; i < other.Pixels().size(); ++i) count += other.Pixels()[i] != picture->Pixels()[i];
    return count;
  };
  EXPECT_GT(differences(*empty), picture->Pixels().size() / 10);

  // Of a figure's floating blades there are poses with pictures, and of all models light ones.
  const auto blades = Open(VekPath::GetABPath_PoseFunnel("Gran_dol"));
  const std::string first = VekPath::GetABResourcesPath("ZR_Data/Gran_dol/PoseFunnel/Funnel0");
  EXPECT_TRUE(blades->LoadAsset<TextFile>(first + ".json"));
  EXPECT_TRUE(blades->LoadAsset<Texture>(first + ".jpg"));
  for (const std::string name : {"Gran_dol", "Lamp_post", "Diorama_Stage_M"})
    EXPECT_TRUE(Open(VekPath::GetABPath_LiteObj(name))->LoadAsset<Template>(name + ".prefab")) << name;

  ABMgr::Instance().Unload_Category("walk");
  app.Step(2);
  EXPECT_EQ(differences(*Photograph(camera, "content-walk-4-released")), 0u);  // what is used lives on
}

}  // namespace
}  // namespace tovrik
