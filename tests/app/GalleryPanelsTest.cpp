// The sheets of an exhibition room: what to place, parts of the room, poses.
#include "engine/ui/UiLayer.h"
#include "src/core/AppSettingData.h"
#include "src/core/Localization.h"
#include "src/gallery/InteriorPartsChangeManager.h"
#include "src/gallery/ItemArrangementManager.h"
#include "src/gallery/uncalled/ZRPoseSelect.h"
#include "src/ui/widgets/TabRow.h"
#include "src/works/DioramaSlotService.h"
#include "tests/app/InExhibitionRoom.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

// Shows one panel at a time over the exhibition room and drives it by taps on object paths. A
// panel's work is a task: a test starts it on the page, taps until it should end, and reads the
// result from the handle only once the task has stopped running.
class GalleryPanels : public InExhibitionRoom {
 protected:
  template <class Panel>
  Panel& Show(const std::string& name) {
    SceneObject& layer = app.LoadDocument(R"({ "name": "Panels", "rect": {}, "UiLayer": {} })");
    layer.Get<UiLayer>()->_camera = Camera::Main();
    // The camera is given this layer in place of the room. A test that wants a picture of the room
    // itself has to clear _stage and afterwards set it back to the object named Panels.
    Camera::Main()->_stage = layer;  // the room isn't drawn: that takes long
    app.Object("Layer").SetActive(false);
    return Resources::Load<Template>("UI/Gallery/" + name)->Instantiate<Panel>(layer);
  }
  // The wait gives the task time to build its list, so that the first tap of a test finds cells to
  // hit.
  template <class T>
  TaskHandleOf<T> Run(TaskOf<T> task) {
    const auto handle = app.Get<PageBase>("Page").StartTask(std::move(task));
    app.Wait(1);
    return handle;
  }
  void Tap(const std::string& path) {
    app.Tap(path);
    app.Wait(1);
  }
  static GalleryItem::Row RowOf(int id) { return MDataMgr::Instance().GetMGalleryObjModelMgr().Find(id); }
  // Something that costs so much.
  void PlaceThingOf(int cost) {
    // The row is copied before its cost is changed, since the one that RowOf finds belongs to the
    // shared master data. The copy still has the id of 104, so the thing placed counts as one of
    // that kind.
    const auto row = std::make_shared<MGalleryObjModel>(*RowOf(104));
    row->cost = cost;
    Await(room->AddLoadGalleryItem_fromMGalleryObjModel_IEnumerator(true, row));
  }
  // Counts from 0 while the path counts from 1: Cell(0) is BaseObj[1].
  static std::string Cell(int index) {
    return "Panel/List/Viewport/Content/BaseObj[" + std::to_string(index + 1) + "]";
  }
};

TEST_F(GalleryPanels, OnlyWhatIsLeftAndFitsTheCostIsPlaced) {
  ZRDiorama::MODEL saved;
  saved.name = "夜の街";
  saved.slot_num = 3;
  // The file has to be there before LoadDioramaData, or the panel would have no diorama to offer.
  WriteSlotFile(saved, DioramaSlotService::GetZRDioramaDataPath(3),
                Texture(64, 64, Pixel{60, 120, 200, 255}).EncodeJpeg());
  DioramaSlotService::Instance().LoadDioramaData();
  for (const int id : {101, 102, 108}) Own(ItemType::GalleryObj, id, 0, 2);
  // Just one of 104 is owned, and the next line puts one into the room, so none is left to place.
  Own(ItemType::GalleryObj, 104, 0, 1);
  // Of the 475 that the room can bear, 470 are used and 5 remain.
  PlaceThingOf(470);

  auto& panel = Show<ItemArrangementManager>("ItemArrangementManager");
  auto choice = Run(panel.Choose(room));
  app.TakePicture("gallery-add-dioramas");
  EXPECT_EQ(app.TextOf("Panel/Cost/Text"), "470/475");
  Tap(Cell(0));
  // An assertion that stops the test, because the result of a choice that still runs can't be
  // read.
  ASSERT_FALSE(choice.IsRunning());
  EXPECT_EQ(choice.Result()->diorama_json_path, DioramaSlotService::GetZRDioramaDataPath(3));

  const std::string kinds = "Panel/Kinds/Viewport/Content/Tag(Clone)";
  choice = Run(panel.Choose(room));
  Tap(kinds + "[2]");
  app.TakePicture("gallery-add-decorations");
  // The owned one stands in the room already, so the tap brings a notice and the choice goes on.
  Tap(Cell(0));
  EXPECT_EQ(app.TextOf("Popups"), "持っている分は、すべて置きました。");
  Tap(kinds + "[1]");
  app.TakePicture("gallery-add-stands");
  Tap(Cell(2));
  EXPECT_EQ(app.TextOf("Popups"), "まだ持っていません。\nショップで手に入ります。");
  // This one is owned, but 470 + 8 = 478 is more than 475. The cell is marked, and a tap on it
  // must not end the choice.
  EXPECT_TRUE(app.IsShown(Cell(1) + "/CostOver"));
  Tap(Cell(1));
  EXPECT_TRUE(choice.IsRunning()) << "8 are too much";
  // Two taps without a wait between them must still end in one proper result.
  app.TapAtOnce(Cell(0), 2);
  app.Wait(1);
  ASSERT_FALSE(choice.IsRunning());
  EXPECT_EQ(choice.Result()->gallery_obj, RowOf(101));

  // The same panel is used again after it was left on another tab, which shows that Choose resets
  // the tab each time.
  choice = Run(panel.Choose(room));
  EXPECT_EQ(panel._element_tabs->GetSelectId(), static_cast<int>(ItemArrangementManager::ElementTab::Diorama))
      << "as at first";
  Tap("Panel/Places/Wall");
  app.TakePicture("gallery-add-wall");
  EXPECT_EQ(app.TextOf("Panel/Kinds"), "かざり\n台\n写真");
  // Going back ends the task too. There is a result even then, but without a gallery_obj.
  app.Back();
  app.Wait(1);
  ASSERT_FALSE(choice.IsRunning());
  EXPECT_FALSE(choice.Result()->gallery_obj);
}

TEST_F(GalleryPanels, APartIsTriedInTheRoomAndKeptOrTakenBack) {
  using enum GalleryParam::GalleryObjType;
  Own(ItemType::GalleryObj, 2, 0, 1);
  // Empties one place, so that the test can later see whether a part tried there is removed again
  // and not replaced by some other.
  room->RemoveInteriorObj_fromGalleryObjType(SetObj1);
  // Records the room as it is now. From here on IsUndoIndexTop tells whether a change was kept: it
  // has to stay true after a part is taken back and become false after OK.
  room->AddUndoData();
  // Asks the room anew at each call, so the same lambda serves before, during and after a trial.
  const auto wall = [&] { return room->GetInteriorObjData_fromGalleryObjType(Wall)->gallery_obj_id(); };

  auto& panel = Show<InteriorPartsChangeManager>("InteriorPartsChangeManager");
  const auto change = app.Get<PageBase>("Page").StartTask(panel.Change(room));
  app.Wait(1);
  app.TakePicture("gallery-interior");
  EXPECT_TRUE(app.IsShown(Cell(0) + "/Selected"));
  // Waits for the check window and not for a fixed time, as the part must first get into the room.
  const auto try_part = [&](int index) {
    app.Tap(Cell(index));
    WaitToSee("Check/Window");
  };
  try_part(1);
  // Lets the camera draw the room for this one picture, in which the tried wall should be seen.
  Camera::Main()->_stage = nullptr;
  app.Wait(4);  // a notice goes
  app.TakePicture("gallery-interior-check");
  Camera::Main()->_stage = app.Object("Panels");
  // The room has the new wall while the question is still open, so going back must really restore
  // wall 1, not just close the window.
  EXPECT_EQ(wall(), 2);
  app.Back();
  WaitFor("the old wall", [&] { return app.IsShown("Parts") && wall() == 1; });
  app.Wait(1);

  // A place that was empty is so again.
  Tap("Panel/Places/Viewport/Content/Tag(Clone)[3]");
  Tap(Cell(1));
  EXPECT_EQ(app.TextOf("Popups"), "まだ持っていません。\nショップで手に入ります。");
  try_part(0);
  Tap("Check/Window/Back");
  WaitFor("the list", [&] { return app.IsShown("Parts"); });
  // Nothing may be left where nothing was before.
  EXPECT_FALSE(room->GetInteriorObjData_fromGalleryObjType(SetObj1));
  EXPECT_TRUE(room->IsUndoIndexTop());
  app.Wait(1);

  Tap("Panel/Places/Viewport/Content/Tag(Clone)[0]");
  try_part(1);
  // OK keeps the part and ends the whole task, while going back leads to the list again.
  Tap("Check/Window/OK");
  EXPECT_FALSE(change.IsRunning());
  EXPECT_EQ(wall(), 2);
  EXPECT_FALSE(room->IsUndoIndexTop());
}

TEST_F(GalleryPanels, PosesOfAnyFigureCanBeChosen) {
  const auto package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName("Mano_tan");
  // Leaves a gap between slots 1 and 4, so the list of own poses can't rely on slots without gaps.
  for (const auto& [slot, name] : {std::pair(1, "ひこうき"), std::pair(4, "あいさつ")}) {
    ZRPose::MODEL pose;
    pose.name = name;
    pose.slot_num = slot;
    WriteSlotFile(pose, ZRObj::s_GetZRPosePath_User(package->name, slot),
                  Texture(64, 64, Pixel{200, 120, 60, 255}).EncodeJpeg());
  }
  auto& panel = Show<ZRPoseSelect>("ZRPoseSelect");
  auto choice = Run(panel.Choose(package->id));
  app.TakePicture("gallery-poses");
  Tap(Cell(2));
  ASSERT_FALSE(choice.IsRunning()) << "whether it's owned or not";
  // A built-in pose comes back as the unique name made from Pose2, a pose of the user under its
  // plain name, as below.
  EXPECT_EQ(*choice.Result(), ZRPose::s_GetUniqueName(true, "Pose2", -1));

  choice = Run(panel.Choose(package->id));
  Tap("Panel/Kinds/User");
  app.TakePicture("gallery-poses-own");
  // The pose of slot 4 comes first in the list, though slot 1 was written before it.
  Tap(Cell(0));
  EXPECT_EQ(*choice.Result(), "あいさつ");

  // With an id of -1 the panel still opens, shows that there is nothing, and waits until the user
  // goes back.
  choice = Run(panel.Choose(-1));
  EXPECT_TRUE(app.IsShown("Panel/None"));
  app.Back();
  app.Wait(1);
  EXPECT_EQ(*choice.Result(), "");
}

TEST_F(GalleryPanels, FitOtherLanguagesAndScreens) {
  // Language and screen size are set before a panel is made, so that it is laid out for them from
  // the start.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  Renderer::SetScreenSize(1200, 1600);
  Own(ItemType::GalleryObj, 101, 0, 2);
  auto& adding = Show<ItemArrangementManager>("ItemArrangementManager");
  const auto choice = Run(adding.Choose(room));
  Tap("Panel/Kinds/Viewport/Content/Tag(Clone)[1]");
  app.TakePicture("gallery-add-tablet");
  // Closes the first sheet before the second is shown, so that taps and pictures meet just one.
  app.Back();
  app.Wait(1);
  Own(ItemType::GalleryObj, 2, 0, 1);
  app.Get<PageBase>("Page").StartTask(
      Show<InteriorPartsChangeManager>("InteriorPartsChangeManager").Change(room));
  app.Wait(1);
  app.TakePicture("gallery-interior-tablet");
  app.Tap(Cell(1));
  WaitToSee("Check/Window");
  app.TakePicture("gallery-interior-check-tablet");
}

}  // namespace
}  // namespace tovrik
