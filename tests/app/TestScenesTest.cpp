// The scenes in which developers check content and try out one thing each. Builds for users have none.
#include "engine/graphics/DecalProjector.h"
#include "engine/graphics/Material.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/core/DebugData.h"
#include "src/core/VekDbg.h"
#include "src/debug/scenes/AR_ObjPutPlaceSearchManager.h"
#include "src/debug/scenes/BundleTests.h"
#include "src/debug/scenes/DecalProjectorTest.h"
#include "src/debug/scenes/ReleaseItemCheckPage.h"
#include "src/debug/scenes/VekScrollTest.h"
#include "src/startup/DirectStartPage.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"

namespace tovrik {
namespace {

// The fixture for tests that drive one of these scenes in the sample world. Text and Tap put
// CONTENT before a path, so they reach only what lies below the page's content. A scene with a
// layout of its own has to be driven through app with whole paths.
class TestScenes : public InSampleWorld {
 protected:
  static constexpr const char* CONTENT = "Layer/Safe/Content/";

  void SetUp() override {
    // GTEST_SKIP in SetUp keeps the test's body from running, so no TEST_F below has to ask for
    // HAS_DEBUG_TOOLS itself. The plain TESTs don't pass through here and run in both kinds of
    // build.
    if (!HAS_DEBUG_TOOLS) GTEST_SKIP() << "a build for users";
  }
  // One name serves for the scene and for its page, so a scene is only found here if its page is
  // known by the same name. The short wait comes after the page is there.
  void Change(const std::string& scene) {
    VekApp::Instance().LoadScene(scene);
    WaitForPage(scene);
    app.Wait(0.3f);
  }
  // The report is one growing text, so the tests look for a part of it or at its end and don't
  // compare the whole.
  static std::string Log() { return VekDbg::Instance().GetDebugReportMsg(); }
  std::string Text(const std::string& path) const { return app.TextOf(CONTENT + path); }
  void Tap(const std::string& path) { app.Tap(CONTENT + path); }
};

// A plain TEST on purpose of its outcome: the fixture would skip it in builds for users, and there
// the call has to throw.
TEST(DevelopersScenes, AreNotInBuildsForUsers) {
  if (HAS_DEBUG_TOOLS)
    EXPECT_NO_THROW(DirectStartPage::LeadTo("release_item_checker"));
  else
    EXPECT_THROW(DirectStartPage::LeadTo("release_item_checker"), std::runtime_error);
}

// ---- Poses and their tables -------------------------------------------------------------------

TEST_F(TestScenes, PosesAreComparedWithTheirTables) {
  Open("release_item_checker");
  // The check counts as loading while it runs, so its end is seen by IsLoading turning false. The
  // two steps after it come before any text of the page is read.
  const auto run = [&] {
    Tap("Buttons/Execute");
    WaitFor("the check", [&] { return !VekApp::Instance().IsLoading(); });
    app.Step(2);
  };
  Tap("Figure/All");
  // With all figures chosen there is nothing to pick, so the dropdown is locked.
  EXPECT_FALSE(app.Get<Dropdown>(CONTENT + std::string("Figure/Dropdown")).IsInteractable());
  Tap("Figure/Individual");
  Tap("Pose/All");
  Tap("Figure/All");
  run();
  EXPECT_EQ(Text("Result"), "違いのあるポーズ：0") << "the sample world's tables are right";
  Tap("Buttons/Export");
  // An export without differences may leave the folder missing or empty. The order of the two
  // questions matters: is_empty throws for a path that doesn't exist, and exists() shields it.
  EXPECT_FALSE(std::filesystem::exists(VekPath::GetDataPath("Export/パーツチェック/")) &&
               !std::filesystem::is_empty(VekPath::GetDataPath("Export/パーツチェック/")));

  std::string poses = *platform::Storage::ReadFile(Master::PathOf("m_zr_pose"));
  // The position isn't moved on after a replacement. The loop still ends, because the new name
  // doesn't contain the old one, and each search goes on from the last find. Both names have 10
  // characters, which is the length given to replace.
  for (size_t at = 0; (at = poses.find("Face_smile", at)) != poses.npos;) poses.replace(at, 10, "Face_happy");
  Master::Write("m_zr_pose", poses);
  // The table was changed in its file only. It has to be loaded again before the next check can
  // see the change.
  MDataMgr::Instance().StartupLoad();
  run();
  app.Wait(3);  // the download's report and a mission's notice go
  app.TakePicture("scene-release_item_checker");
  EXPECT_NE(Text("Result"), "違いのあるポーズ：0");
  // The poses still wear Face_smile while their table now says Face_happy, so Face_smile is listed
  // as a difference.
  EXPECT_NE(Text("List").find("Face_smile"), std::string::npos);
  Tap("Buttons/Export");
  // After an export with differences the result line holds the path of the written file instead of
  // a count, and the file is read from there.
  const std::string path = Text("Result");
  EXPECT_TRUE(path.starts_with(VekPath::GetDataDirPath())) << path;
  // The name stands on a line of its own, indented by one full-width space. A search for the name
  // alone would also accept it inside another line.
  EXPECT_NE(platform::Storage::ReadFile(path)->find("\n　Face_smile\n"), std::string::npos);

  // One pose of the figure that is chosen now.
  Tap("Figure/Individual");
  Tap("Pose/Individual");
  // The choice goes to the second entry and back to the first, so the pose that is checked has to
  // follow the last change.
  app.Get<Dropdown>(CONTENT + std::string("Figure/Dropdown")).SetValue(1);
  app.Get<Dropdown>(CONTENT + std::string("Figure/Dropdown")).SetValue(0);
  run();
  // One pose of one figure is compared, so the count can't be higher than 1.
  EXPECT_EQ(Text("Result"), "違いのあるポーズ：1");
}

// The tables are made up so that each kind of difference occurs. Package 1 has the parts Smile
// (101), Frown (102) and Grin (103). The pose Wave names Smile and Frown, and its release item 5
// holds 101, 102 and 999. A part is led to its id through its package and index: Frown has index
// 2, and so has the data row 102.
TEST(ReleaseItemCheck, NamesWhatIsMissingAndWhatIsTooMuch) {
  const Master master(
      {{"m_zr_package", R"({"id":1,"name":"A"})"},
       {"m_zr_pose", R"({"zr_package_id":1,"zr_pose_id":7,"name":"Wave","release_item_id":5,
                         "use_change_parts_name_str":"Smile,Frown"})"},
       {"m_zr_parts", R"({"zr_package_id":1,"zr_parts_idx":1,"parts_name":"Smile","release_item_id":101},
                         {"zr_package_id":1,"zr_parts_idx":2,"parts_name":"Frown","release_item_id":102},
                         {"zr_package_id":1,"zr_parts_idx":3,"parts_name":"Grin","release_item_id":103})"},
       {"m_release_item", R"({"release_item_id":5,"attachment_release_item_data":"101,102,999"})"},
       {"m_release_item_data", R"({"release_item_data_id":101,"item_type":3,"item_id":1,"item_id_param1":1},
                                  {"release_item_data_id":102,"item_type":3,"item_id":1,"item_id_param1":2},
                                  {"release_item_data_id":999,"item_type":3,"item_id":1,"item_id_param1":9})"}});
  const auto package = master->GetMZRPackageModelMgr().GetFindData(1);
  // The pose gets a name and its faces but no id, so the name Wave is what ties it to its row in
  // the table. An empty result means that nothing differs.
  const auto check = [&package](std::vector<std::string> faces) {
    ZRPose pose;
    pose._name = "Wave";
    for (const std::string& face : faces)
      pose._parts.zr_change_parts_list.push_back({.group_name = "Face", .name = face, .is_active = true});
    return ReleaseItemCheckPage::CreateScrollerData(*package, pose);
  };
  // Smile is worn and named, so it is in no list. Grin is worn twice and not named, and it is
  // reported twice: duplicates aren't merged. Unknown isn't named either.
  const auto row = check({"Smile", "Grin", "Grin", "Unknown"});
  ASSERT_TRUE(row);
  EXPECT_EQ(ListText(row->required_undefined_parts_name_list), "Grin,Grin,Unknown");
  EXPECT_EQ(ListText(row->unnecessary_undefined_parts_name_list), "Frown");
  // Grin leads to 103 each time. Unknown has no row among the parts and therefore no id, so it
  // shows up by name only.
  EXPECT_EQ(ListText(row->required_undefined_release_item_data_id_list), "103,103");
  // Frown is named but not worn, which makes 102 superfluous. 999 is in the release item too, but
  // no part has its index 9, so it isn't reported.
  EXPECT_EQ(ListText(row->unnecessary_undefined_release_item_data_id_list), "102");
  // The faces come in another order than in the table, and 999 is still in the release item.
  // Neither counts as a difference.
  EXPECT_FALSE(check({"Frown", "Smile"})) << "all is as it should be";
}

// ---- A diorama in the room --------------------------------------------------------------------

TEST_F(TestScenes, ADioramaStandsInTheRoom) {
  Open("AR_diorama");
  // This scene has its controls below a canvas of its own, so whole paths are used and not the
  // fixture's Text and Tap.
  const std::string safe = "UI_Canvas/Safe/";
  const auto& manager = app.Get<AR_ObjPutPlaceSearchManager>("Search");
  SceneObject& place = app.Object("Place");
  app.TakePicture("scene-AR_diorama-search");
  // Two things have to come together: the model must be loaded and a place for it must be found.
  // Either may be first.
  WaitFor("the diorama", [&] { return manager.GetDioramaObj() && place.IsActive(); });
  app.Wait(2);
  app.TakePicture("scene-AR_diorama");

  const float scale = app.Object("Room").LocalScale().x;
  // The room is scaled and not the diorama, so the factors run against the labels: 大 (large)
  // shrinks the room to 0.2, 小 (small) stretches it to 3. Each factor applies to the first scale
  // and not to the one before. From 1 the room goes to 0.2, then 3, then back to 1.
  for (const auto& [label, factor] : {std::pair{"大", 0.2f}, {"小", 3.0f}, {"中", 1.0f}}) {
    app.Tap(safe + "Side/Scale");
    EXPECT_EQ(app.TextOf(safe + "Side/Scale"), std::string("スケール：") + label);
    EXPECT_FLOAT_EQ(app.Object("Room").LocalScale().z, scale * factor);
  }
  app.Step(2);
  // The height is read after two steps at the middle scale, so the change of scale is no part of
  // the difference that is measured below.
  const float height = manager._ar_obj_group->Position().y;
  app.Get<Slider>(safe + "Panel/Height/Slider").SetValue(1);
  EXPECT_EQ(app.TextOf(safe + "Panel/Height/Value"), "1.00");
  app.Step(2);
  // The slider's end of 1.00 lifts the group by 0.1 in the scene, so its value is not a distance.
  EXPECT_NEAR(manager._ar_obj_group->Position().y, height + 0.1f, 0.001f);

  app.Tap(safe + "Panel/Put");
  app.Step();
  const Vec3 put = place.Position();
  // Reset and the plane belong to the search. They go when the diorama is put and come back when
  // it is released.
  EXPECT_FALSE(app.IsShown(safe + "Side/Reset") || app.IsShown("Room/Plane"));
  app.Drag(Spot::Units(200, 900), {80, 0});
  app.Step(2);
  EXPECT_EQ(place.Position(), put) << "it stays where it was put";
  app.Tap(safe + "Side/Display");
  // Switching the display off only makes the object inactive. The manager still holds it, so
  // GetDioramaObj can be followed here.
  EXPECT_FALSE(manager.GetDioramaObj()->Owner().IsActive());
  EXPECT_EQ(app.TextOf(safe + "Side/Display"), "ジオラマ\nOFF");
  app.Wait(0.3f);
  app.TakePicture("scene-AR_diorama-put");
  app.Tap(safe + "Panel/Release");
  app.Step(2);
  // The drag from before had no effect while the diorama was put. Once it is released, the place
  // follows the view again and lies elsewhere.
  EXPECT_NE(place.Position(), put);
  EXPECT_TRUE(app.IsShown(safe + "Side/Reset") && app.IsShown("Room/Plane"));

  // Nothing to stand on above the horizon.
  app.Drag(Spot::Units(200, 600), {0, -560});
  app.Step(2);
  // Without a place the explanation is shown, and both the marker and the button to put the
  // diorama are gone.
  EXPECT_TRUE(app.IsShown(safe + "Explanation"));
  EXPECT_FALSE(place.IsActive() || app.IsShown(safe + "Panel/Put"));
  // A model that can't be found gives null and doesn't throw.
  EXPECT_EQ(AR_ObjPutPlaceSearchManager::LoadZRDioramaModel("/nowhere"), nullptr);
}

// ---- One thing each ---------------------------------------------------------------------------

TEST_F(TestScenes, EachShowsItsThing) {
  Open("Home");
  // Each scene comes with the check that is run in it. An empty check still has the scene loaded
  // and its picture taken.
  const std::pair<const char*, std::function<void()>> SCENES[] = {
      {"FreeSizeScrollTest",
       [&] {
         const auto size = [&](const std::string& cell) { return app.Object(cell).Rect().Size(); };
         const Vec2 single = size("Content/obj1"), wide = size("Content/obj4");
         EXPECT_NEAR(single.y, single.x, 1) << "a height of 20 is the column's width";
         EXPECT_NEAR(wide.x, 2 * single.x, 8);
         // A cell's sizes are multiples of the column's width. If obj1 is 100 by 100, obj4 is
         // about 200 wide and 300 high.
         EXPECT_NEAR(wide.y, 3 * single.x, 2);
       }},
      {"VekScrollTest",
       [&] {
         const std::string list = std::string(CONTENT) + "List";
         // The chosen row is known by its pure red image, so the number of such images is the
         // number of chosen rows.
         const auto reds = [&] {
           int count = 0;
           for (const Image* image : app.Object(list).GetAllBelow<Image>())
             count += image->GetColor() == Color{1, 0, 0, 1};
           return count;
         };
         // Gives the names of up to count rows from first on, each followed by a space, and stops
         // at the end of the list. It reads the list's data and not the cells on the screen, so
         // rows that are scrolled out count as well.
         const auto rows = [&](size_t first, size_t count) {
           std::string names;
           const auto& all = app.Get<Vek::VekVerticalScrollView>(list).GetScrollIItemDataList();
           for (size_t i = first; i < first + count && i < all.size(); ++i)
             names += static_cast<const VekTestModel&>(*all[i]).name + " ";
           return names;
         };
         Tap("Buttons/Delete");
         Tap("Buttons/Insert");
         EXPECT_EQ(rows(0, 3), "テスト001 テスト002 テスト003 ") << "nothing was chosen";
         app.Tap(list + "/Viewport/Content/Item[1]");
         app.Tap(list + "/Viewport/Content/Item[2]");
         // The second tap moves the choice and doesn't add to it.
         EXPECT_EQ(reds(), 1);
         EXPECT_NE(Log().find("選択データ : テスト002"), std::string::npos);
         Tap("Buttons/Insert");
         // The new row goes before the chosen one. テスト002 stays chosen although it is now the
         // third.
         EXPECT_EQ(rows(0, 3), "テスト001 挿入テスト テスト002 ");
         app.Step(2);
         app.TakePicture("scene-VekScrollTest-inserted");
         Tap("Buttons/Delete");
         // The chosen row goes, wherever it has moved to. テスト003 takes its place.
         EXPECT_EQ(rows(0, 3), "テスト001 挿入テスト テスト003 ");
         Tap("Buttons/Add");
         // Nine rows are asked for and one comes back, so the added row is at index 22 and is the
         // last. One row was inserted and one deleted before, so the list began with 22.
         EXPECT_EQ(rows(22, 9), "追加テスト ");
         std::set<int> numbers;
         const auto& all = app.Get<Vek::VekVerticalScrollView>(list).GetScrollIItemDataList();
         for (const auto& row : all) numbers.insert(row->_item_unique_id);
         // A set drops duplicates, so the sizes are equal only if no two rows share a number, the
         // inserted and the added one included.
         EXPECT_EQ(numbers.size(), all.size()) << "rows are deleted by their number";
       }},
      {"DecalProjectorTest",
       [&] {
         auto& test = app.Get<DecalProjectorTest>("Page");
         const auto& projector = app.Get<DecalProjector>("Projector");
         const auto picture = Resources::Load<Texture>("SNS/DummyImg/DbgSnsBaseImg_003");
         // Init gets a copy of the projector's material and another picture. The material is asked
         // for its texture through the projector again below, because the one from before Init
         // need not be the one in use.
         test.Init(projector._material->Copy("Other"), picture);
         test.SetSize(1.5f, 1.5f, 3);
         EXPECT_EQ(projector._material->GetTexture("_decal_tex"), picture);
         app.Step(2);
         app.TakePicture("scene-DecalProjectorTest-other");
       }},
      {"DLFileMgrTest", [] {}},
      {"AssetBundleTest", [&] { WaitFor("the model", [&] { return app.IsShown("Simple1/Ball"); }); }},
      {"Bounds_TestScene",
       [&] {
         app.Object("Boxes/High").SetPosition({9, 0, 0});
         app.Step();
         const SceneObject& shown = app.Object("Shown");
         // The shown box reaches half its scale to each side of its position. Moving one box to 9
         // has to stretch it and not just shift it: the right edge passes 9 while the left one
         // stays below -1. A centre of 4 with a scale of 12 would do, from -2 to 10.
         EXPECT_GT(shown.Position().x + shown.LocalScale().x / 2, 9);
         EXPECT_LT(shown.Position().x - shown.LocalScale().x / 2, -1);
       }},
      {"CamUtil_TestScene",
       [&] {
         const SceneObject& eye = app.Object("Camera");
         const SceneObject& cube = app.Object("Targets/Cube");
         EXPECT_EQ(app.Object("BG").ChildCount(), 100);
         app.PressKey(Key::Digit2);
         app.Wait(1.2f);
         // The digits move the camera over time, so the checks come after 1.2 seconds. S and D
         // further down are checked after a single step.
         EXPECT_TRUE(Near(eye.Position(), Vec3(0, 10, 0)));
         app.PressKey(Key::Digit0);
         app.Wait(1.2f);
         EXPECT_TRUE(Near(eye.Position(), Vec3(0, 0, -10)) && Near(eye.Forward(), Vec3(0, 0, 1)));
         app.PressKey(Key::Digit1);
         app.Wait(1.2f);
         EXPECT_TRUE(Near(eye.Position(), Vec3(-1, 0, -10)));
         app.PressKey(Key::A);
         app.Wait(1.2f);
         // The camera was at (-1, 0, -10) and looked along z. It turns about the point 5 ahead of
         // it, so it keeps that distance and ends up looking along x. The sign of the direction is
         // left open.
         EXPECT_NEAR(glm::distance(eye.Position(), Vec3(-1, 0, -5)), 5, 0.001f);
         EXPECT_NEAR(std::abs(eye.Forward().x), 1, 0.001f);
         const float distance = glm::distance(eye.Position(), cube.Position());
         app.PressKey(Key::S);
         app.Step();
         // The camera goes to the cube's right side but keeps the distance it had, which is why
         // that was measured before the key.
         EXPECT_TRUE(Near(eye.Position(), cube.Position() + cube.Right() * distance));
         app.PressKey(Key::D);
         app.Step();
         EXPECT_TRUE(Near(eye.Forward(), cube.Forward()));
         app.PressKey(Key::F);
         app.Wait(3);
         EXPECT_GT(glm::distance(eye.Position(), cube.Position()), 5) << "it takes a tenth of the picture";
         app.PressKey(Key::Digit3);
         app.Wait(1.2f);
         // The camera looks at the origin from wherever it is, so its direction is its own
         // position turned round.
         EXPECT_TRUE(Near(eye.Forward(), glm::normalize(-eye.Position())));
         // The sphere is moved away first, so that the key has something to bring back.
         app.Object("Targets/Sphere").SetPosition(Vec3(0));
         app.PressKey(Key::Space);
         app.Step();
         EXPECT_EQ(app.Object("Targets/Sphere").Position(), Vec3(-2, 2, 0));
       }},
      {"EventTriggerTest",
       [&] {
         Tap("Target");
         EXPECT_NE(Log().find("[Target]  IsForcus=False OnPointerClick called."), std::string::npos) << Log();
       }},
      {"StampAB_TestScene",
       [&] {
         app.Tap("Layer/close");
         auto& page = app.Get<StampAB_TestScene>("Layer");
         // Runs a test of the page to its end. The report is read only after the task has
         // finished, since the task writes to it on its way.
         const auto run = [&](Task task) {
           const TaskHandle handle = page.StartTask(std::move(task));
           WaitFor("the bundles", [&] { return !handle.IsRunning(); });
           return Log();
         };
         // Only the end of the report is compared, because it also holds what was written before.
         // The marks have to come in this order.
         EXPECT_TRUE(run(page.TestUnloadForced()).ends_with("10o 11o 10x 11o \n"));
         EXPECT_TRUE(run(page.TestUnload()).ends_with("10o 10x 11o 12x 13o 14o 14x \n"));
       }},
      {"TestLocalization", [] {}},
      {"PlaneDetection",
       [&] {
         const int balls = app.Object("Balls").ChildCount();
         app.Tap(Spot::Units(360, 560));
         app.Step();
         // The count is compared with the one from before the tap, so it doesn't matter how many
         // balls the scene starts with.
         EXPECT_EQ(app.Object("Balls").ChildCount(), balls + 1);
         app.TakePicture("scene-PlaneDetection-ball");
       }},
  };
  // All the scenes are visited in one run of the app, one after the other. The picture is taken
  // before the check, because the check changes what is shown. The trace names the scene when
  // something in it fails.
  for (const auto& [name, check] : SCENES) {
    SCOPED_TRACE(name);
    Change(name);
    app.Wait(0.5f);
    app.TakePicture(std::string("scene-") + name);
    check();
  }
}

}  // namespace
}  // namespace tovrik
