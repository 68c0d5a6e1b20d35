// Adding things to a diorama, and changing what it stands on.
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/editor/AddZRObjDialog.h"
#include "src/editor/PoseSelectDialog.h"
#include "src/editor/tools/DioramaBaseSelectScroller.h"
#include "src/net/UserData.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/WorkParams.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

// Opens the editor for a new diorama in each test and waits until its page is there. Tests then
// choose from the sheets that slide in and follow the result by the icon in the list of layers.
class Adding : public FigureStage {
 protected:
  Adding() {
    UserData::Instance()._select_world_id = 1;
    VekApp::Instance().LoadScene("zr_edit", "EDIT_MODE=ZR_DIORAMA_EDIT");
    WaitForPage("zr_edit");
    Camera::Main()->_stage = app.Object("CamLookPosObj");  // the rest takes long to draw
  }
  // Finds the item by its name, wherever it stands in the list. The sheet's type must have a
  // _scroller with FindItemView().
  template <class Sheet>
  void Pick(const std::string& name) {
    WaitToSee(SheetOf<Sheet>());
    app.Tap(*app.Get<Sheet>(SheetOf<Sheet>())._scroller->FindItemView(name));
  }
  template <class Sheet>
  static std::string SheetOf() {
    // Any type but AddZRObjDialog counts as the pose sheet, so a third kind needs a case of its
    // own here.
    return std::same_as<Sheet, AddZRObjDialog> ? "Dialog-DioramaFigure" : "Dialog-PoseSelect_Canvas";
  }
  void WaitForIcon(bool is_there) {
    WaitFor("the icon", [&] { return app.IsShown(ICON) == is_there; });
    app.Wait(0.5f);
  }
  static constexpr const char* ICON = "Layers/Scroll View/Viewport/Content/Layer(Clone)";
};

TEST_F(Adding, AFigureComesInItsPoseAndGoesByItsIcon) {
  Pick<AddZRObjDialog>("Mano_tan");
  WaitToSee("Dialog-PoseSelect_Canvas");
  // Going back from the poses adds nothing and leads to the figures again, so the same figure can
  // be picked once more.
  app.Back();
  Pick<AddZRObjDialog>("Mano_tan");
  Pick<PoseSelectDialog>("Pose0");
  WaitForIcon(true);
  const std::string selected = std::string(ICON) + "/Selected";
  EXPECT_TRUE(app.IsShown(selected));
  app.TakePicture("Adding.figure");
  app.Tap("History/Undo");
  WaitForIcon(false);
  app.Tap("History/Redo");
  WaitForIcon(true);
  // Redoing brings the figure back unselected. Its icon has to be tapped before the button for
  // deleting is used.
  EXPECT_FALSE(app.IsShown(selected));
  app.Tap(ICON);
  EXPECT_TRUE(app.IsShown(selected));
  app.Tap(std::string(ICON) + "/DelButton");
  WaitForIcon(false);
}

TEST_F(Adding, ABaseThatCameBackByUndoingCanBeChangedAgain) {
  WaitToSee("Dialog-DioramaFigure");
  app.Back();
  TapWhenSeen("Header/Steps/Base");
  WaitToSee("DioramaSelect");
  auto& list = app.Get<DioramaBaseSelectScroller>("DioramaSelect/Scroll View");
  // The list may already mark a base while it still loads, so the loading panel must have gone
  // too.
  const auto wait_for = [&](const std::string& base) {
    WaitFor(base,
            [&] { return list.IsSelecting(base) && !VekApp::Instance().IsDisplayingDarkLoadingPanel(); });
    app.Wait(0.5f);
  };
  // The second round is the point: it changes a base that undoing has put back, where the first
  // changes the one the editor started with.
  for (int i = 0; i < 2; ++i) {
    wait_for("Diorama_Training_room_XS");
    app.Tap(*list.FindItemView("Diorama_Roof_top_S"));
    wait_for("Diorama_Roof_top_S");
    app.Tap("History/Undo");
  }
  wait_for("Diorama_Training_room_XS");
  app.TakePicture("Adding.base");
}

// Once, until the user tries again.
class FailedDownloads : public Editor {
 protected:
  void Fail(const std::string& package) {
    const std::string url =
        VekPath::GetDownloadUrl(VekPath::toProjFilePath(VekPath::GetABPath_Obj(package)), false, true);
    // The fault is matched by path, so the server's address before "/data/" is cut off. It must be
    // added before the app asks for the package.
    server.GetFaults().Add({{"path", url.substr(url.find("/data/"))}, {"status", 404}});
  }
  // As it waits for the dialog's button, it also proves that the failure was shown.
  void TryAgain() { TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button2"); }
};

TEST_F(FailedDownloads, ComeWithTheNextTry) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Fail("Mano_tan");
  WaitToSee("Dialog-DioramaFigure/Panel");
  app.Tap(*app.Get<AddZRObjDialog>("Dialog-DioramaFigure")._scroller->FindItemView("Mano_tan"));
  TapWhenSeen(std::string(POSES) + "/Scroll View/Viewport/Content/BaseObj[1]");
  TryAgain();
  WaitFor("the figure", [&] { return static_cast<bool>(Sub()._select_zr_obj); });
  EXPECT_EQ(Objects().size(), 1);
  VekApp::Instance().LoadScene("figure_stage");
  WaitForPage("figure_stage");
  // Clears what the first half was working on, so that the second starts from the saved file
  // alone.
  WorkingDataService::Instance().Clear();

  // A saved one is whole then, and still belongs to its slot.
  const std::string path = DioramaSlotService::GetZRDioramaDataPath(3);
  ZRDiorama::MODEL diorama;
  diorama.slot_num = 3;
  diorama._zr_obj_snapshot_model_list = {
      {.zr_package_name = "Kit_sune", .scale = Vec3(1), .rot = NO_ROTATION}};
  WriteDocument(diorama, path);
  Fail("Kit_sune");
  // The parameters are one string parted by commas and equals signs, so a path has to be escaped
  // to stay in one piece.
  VekApp::Instance().LoadScene(
      "zr_edit", "EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=3,ZR_DIORAMA_JSON_PATH=" + ParamsStr::Escape(path));
  TryAgain();
  WaitForPage("zr_edit");
  WaitForEditor();
  EXPECT_EQ(Objects().size(), 1);
  EXPECT_EQ(Sub()._diorama_slot_num, 3);
}

}  // namespace
}  // namespace tovrik
