// Choosing poses and things to place, in the half-sheets of the editor.
#include "engine/graphics/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiLayer.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/economy/ReleaseItemAllDialog.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/ReleaseMissingItmeDialog.h"
#include "src/editor/AddZRObjDialog.h"
#include "src/editor/PoseSelectDialog.h"
#include "src/editor/tools/DioramaBaseSelectScroller.h"
#include "src/figure/ZRDiorama.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Opens the stage first, because the dialogs placed afterwards are given its main camera.
// "Dialogs" holds the windows that the sheets call up, and they are later found by name.
class Pickers : public InSampleWorld {
 protected:
  Pickers() {
    Open("figure_stage");
    UserData::Instance()._select_world_id = 1;
    Place("Dialogs");
  }
  // A layer made from a template is tied to the current main camera here, so a scene with a camera
  // must be open.
  static SceneObject& Place(const std::string& name) {
    SceneObject& made = Resources::Load<Template>("EditPage/" + name)->Instantiate();
    made.Get<UiLayer>()->_camera = Camera::Main();
    return made;
  }
  template <class Sheet>
  static Sheet& Show(const std::string& name) {
    return *Place(name).Get<Sheet>();
  }
  // The page runs the choice as a task, and the wait lets the sheet open. The handle tells whether
  // the user is still choosing; its result is read once the task has ended.
  TaskHandleOf<std::string> Run(TaskOf<std::string> choice) {
    const auto handle = app.Get<PageBase>("Page").StartTask(std::move(choice));
    app.Wait(1);
    return handle;
  }
  // Takes an index from 0, while the names in the scene count from 1: Cell(2) is BaseObj[3].
  static std::string Cell(int index) {
    return "Panel/Scroll View/Viewport/Content/BaseObj[" + std::to_string(index + 1) + "]";
  }
};

TEST_F(Pickers, APoseIsUnlockedWithItsPartsAndTaken) {
  auto& sheet = Show<PoseSelectDialog>("Dialog-PoseSelect_Canvas");
  // The sheet's cost check reads this by reference, so raising it later changes the answer while
  // the sheet is open.
  int limit = 0;
  const auto choice = Run(sheet.Choose(
      {.figure_name = "Mano_tan",
       .is_cost_fine = [&limit](int cost) { return cost <= limit; },
       .release_item_dialog = app.Get<ReleaseItemDialog>("ReleaseItemDialog"),
       .release_missing_item_dialog = app.Get<ReleaseMissingItmeDialog>("ReleaseMissingItmeDialog")}));
  app.TakePicture("Pickers.poses");
  const std::string pose = Cell(2);  // with a wand
  ASSERT_TRUE(app.IsShown(pose + "/Lock"));
  // The pose lacks parts and is locked as well, so one tap leads through two dialogs: the parts
  // are released first, then the pose itself.
  app.Tap(pose);
  WaitToSee("ReleaseMissingItmeDialog");
  app.TakePicture("Pickers.missing-parts");
  app.Tap("ReleaseMissingItmeDialog/Window/Buttons/Release");
  TapWhenSeen("DoneDialog/Window/Close");
  WaitToSee("ReleaseItemDialog");
  app.TakePicture("Pickers.unlock");
  app.Tap("ReleaseItemDialog/Window/Buttons/Release");
  TapWhenSeen("DoneDialog/Window/Close");
  WaitFor("the pose to be unlocked", [&] { return !app.IsShown(pose + "/Lock"); });
  EXPECT_FALSE(app.IsShown(pose + "/Missing"));

  // With the limit at 0 the unlocked pose is still refused and the sheet stays open. At 1000 the
  // same tap ends the choice.
  app.Tap(pose);
  EXPECT_TRUE(choice.IsRunning()) << "it would cost too much";
  limit = 1000;
  app.Tap(pose);
  app.Step(2);
  ASSERT_FALSE(choice.IsRunning());
  EXPECT_EQ(*choice.Result(), ZRPose::s_GetUniqueName(true, "Pose2", -1));
}

TEST_F(Pickers, AllOfAFigureIsUnlockedOnceThereAreEnoughKeys) {
  auto& dialog = Resources::Load<Template>("Prefabs/ReleaseItemAllDialog")
                     ->Instantiate<ReleaseItemAllDialog>(app.Object("Dialogs"));
  size_t unlocked = 0;
  // The dialog is shown twice, before and after the keys arrive, so that the button is judged anew
  // with the new stock.
  const auto show = [&] {
    dialog.Show(1, [&](const auto& items) { unlocked = items.size(); });
    app.Wait(0.5f);
  };
  show();
  EXPECT_FALSE(dialog._release_btn->IsInteractable());
  app.TakePicture("Pickers.unlock-all");
  app.Back();
  app.Wait(0.5f);

  bool has_keys = false;
  // The request is created before it is sent. The keys count as there when the answer calls back,
  // so the test waits for the flag and not for a fixed time.
  ApiManager::Instance().CreateRequest<ApiDebugAddItemMgr>(RequestDebugAddItemModel{
      .add_item_data = {{.item_type = ItemType::ReleaseKey, .item_id = 101, .num = 10},
                        {.item_type = ItemType::ReleaseKey, .item_id = 102, .num = 10}}});
  ApiManager::Instance().SendApi<ApiDebugAddItemMgr>([&] { has_keys = true; });
  WaitFor("the keys", [&] { return has_keys; });
  show();
  app.Tap("ReleaseItemAllDialog/Window/Buttons/Release");
  TapWhenSeen("DoneDialog/Window/Close");
  EXPECT_EQ(unlocked, 14u);  // 6 poses and 8 parts
}

TEST_F(Pickers, SlotsAreListedThoughEmptyAndTheSheetIsLeftByTheBackKey) {
  auto& sheet = Show<PoseSelectDialog>("Dialog-PoseSelect_Canvas");
  const auto choice =
      Run(sheet.Choose({.figure_name = "Mano_tan", .is_cost_fine = [](int) { return true; }}));
  app.Tap("PoseTypeBar/Content/Button_1");
  app.Step(2);
  app.TakePicture("Pickers.slots");
  // An empty slot is listed but can't be taken, so the choice goes on. Leaving by the back key
  // ends it with an empty string, which stands for no choice.
  app.Tap(Cell(0));
  EXPECT_TRUE(choice.IsRunning());
  app.Back();
  app.Step(2);
  ASSERT_FALSE(choice.IsRunning());
  EXPECT_EQ(*choice.Result(), "");
}

TEST_F(Pickers, OnlyWhatIsLeftCanBePlaced) {
  auto& sheet = Show<AddZRObjDialog>("Dialog-DioramaFigure");
  // The cost check accepts everything, so a refusal below comes from what the user owns and not
  // from the cost.
  sheet.Startup(ZRPackage::ZR_TYPE::OBJ, ZRDiorama::Create(), [](int) { return true; });
  const auto choice = Run(sheet.Choose());
  app.Drag("Panel/Grabber", {0, 500});
  app.Wait(1);
  app.TakePicture("Pickers.props");
  app.Tap(*sheet._scroller->FindItemView("Lamp_post"));
  EXPECT_TRUE(choice.IsRunning()) << "the user has none";
  EXPECT_EQ(app.TextOf("Popups"), "まだ持っていません。");
  // The bench is looked up after the tag has changed the list and two frames have passed.
  app.Tap("Tags_ScrollView/Viewport/Content/Tag(Clone)[1]");
  app.Step(2);
  app.Tap(*sheet._scroller->FindItemView("Park_bench"));
  app.Wait(1);
  ASSERT_FALSE(choice.IsRunning());
  EXPECT_EQ(*choice.Result(), "Park_bench");
}

TEST_F(Pickers, ABaseCanBeTakenThatTheUserHasAndThatIsNotInUse) {
  // Both the tabs and the list lie under this one layer, which needs a camera like the placed
  // dialogs.
  SceneObject& layer = app.LoadDocument(R"({ "name": "Area", "rect": {}, "UiLayer": {},
    "children": [{ "name": "Diorama", "use": "EditPage/Diorama" }] })");
  layer.Get<UiLayer>()->_camera = Camera::Main();
  auto& tabs = app.Get<SeriesTabs>("DioramaSelect/Tags_ScrollView");
  tabs.Startup(ZRPackage::ZR_TYPE::BG, {});
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& package : tabs.GetPackageList()) {
    const auto row = std::make_shared<DioramaBaseSelectScrollerData>();
    row->key = row->name = row->text = package->name;
    row->SetItemIcon(ItemType::Diorama, package->id);
    // The size is read before the row is added, so the first two rows are owned and the third
    // isn't.
    row->is_getting = rows->size() < 2;
    rows->push_back(row);
  }
  // Needs at least three packages, as a shorter list would be filled up with empty rows that the
  // loop below can't use.
  rows->resize(3);
  auto& list = app.Get<DioramaBaseSelectScroller>("DioramaSelect/Scroll View");
  std::string taken;
  // Keys are joined to one string, so a wrong row or a second call would show in the comparison.
  list._item_listener = [&](const Scroller::Row& row) { taken += row->key; };
  list.Startup(Scroller::SCROLL_MODE::horizontal, rows);
  // The first base is marked as in use before the numbers left are updated. Of the three taps
  // below, the first is refused for this and the third because the base isn't owned, so the second
  // key alone is reported.
  list.AddSelectingKey(rows->front()->key);
  list.UpdateAllocableNum();
  app.Wait(1);
  app.TakePicture("Pickers.bases");
  for (const Scroller::Row& row : *rows) app.Tap(*list.FindItemView(row->key));
  EXPECT_EQ(taken, rows->at(1)->key);
  EXPECT_EQ(app.TextOf("DioramaSelect/Scroll View/Viewport/Content/BaseObj[2]/AllocableNum/Text"), "1");
}

}  // namespace
}  // namespace tovrik
