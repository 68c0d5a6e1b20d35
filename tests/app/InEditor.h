// The editor, in the sample world.
#pragma once

#include "src/editor/AddZRObjDialog.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/figure/ZRBoneObj.h"
#include "tests/app/FigureStage.h"

namespace tovrik {

// Drives the editor with taps and drags and reads the outcome straight from the page's objects.
// Edit comes first, since the other methods look up what the loaded page holds. From WaitForEditor
// on, the main camera's _stage is the page's object, and TakePicture lifts that for as long as the
// picture takes.
class Editor : public FigureStage {
 protected:
  static constexpr const char* POSES = "Dialog-PoseSelect_Canvas/Panel";

  void Edit(const std::string& params) {
    VekApp::Instance().LoadScene("zr_edit", params);
    WaitForPage("zr_edit");
    WaitForEditor();
  }
  void WaitForEditor() {
    // The order matters: Sub() is read once the page reports its start frame done, because &&
    // stops at the first condition that fails.
    WaitFor("the editor", [&] {
      return Page().IsStartFrameCmp() && Sub()._now_diorama_step != STEP_ITEMS::NONE &&
             !VekApp::Instance().IsDisplayingDarkLoadingPanel();
    });
    app.Wait(0.5f);
    Page().MainCamera()._stage = app.Object("Page");  // the scene is drawn for pictures only: that takes long
  }
  void TakePicture(const std::string& name) {
    Page().MainCamera()._stage = nullptr;
    // Lets frames pass with the camera freed, so that the picture shows the scene and not what was
    // drawn before.
    app.Step(2);
    app.TakePicture(name);
    Page().MainCamera()._stage = app.Object("Page");
  }
  EditPage& Page() const { return app.Get<EditPage>("Page"); }
  EditPage_Sub_DioramaEdit& Sub() const { return Page().Sub(); }
  const std::vector<Ref<ZRObj>>& Objects() const { return Sub()._zr_diorama->_zr_obj_list; }
  // The pause gives the loading panel time to appear. Without it the wait could end before loading
  // has begun.
  void Tap(const std::string& path) {
    app.Tap(path);
    app.Wait(0.4f);
    WaitFor("loading", [] { return !VekApp::Instance().IsDisplayingLightLoadingPanel(); });
  }
  Spot At(Vec3 place) const {
    const Vec2 pixels = Page().MainCamera().WorldToScreen(place);
    return Spot::Pixels(pixels.x, pixels.y);
  }
  // Needs a selected object that has this bone. The position is read at each call, so after a drag
  // the bone is found where it is then.
  Spot At(const char* bone) const { return At(Sub()._select_zr_obj->GetZRBoneObj(bone)->Owner().Position()); }
  void DragBone(const char* bone, Vec2 units) {
    app.Drag(At(bone), units);
    app.Wait(0.2f);
  }
  // With the sheet of things to place, which opens by itself when there is nothing yet.
  void Add(const std::string& package) {
    // Counted before anything is tapped, as the wait at the end compares against it: with 2
    // objects before, it ends at exactly 3.
    const size_t before = Objects().size();
    if (!app.IsShown("Dialog-DioramaFigure/Panel")) Tap("Layers/Add");
    auto& sheet = app.Get<AddZRObjDialog>("Dialog-DioramaFigure");
    WaitFor("the list", [&] { return static_cast<bool>(sheet._scroller->FindItemView(package)); });
    app.Wait(0.5f);
    app.Drag("Dialog-DioramaFigure/Panel/Grabber", {0, 500});  // to see them all
    app.Wait(0.5f);
    app.Tap(*sheet._scroller->FindItemView(package));
    app.Wait(1);
    // A package that offers no choice of poses skips this step.
    if (app.IsShown(POSES)) app.Tap(std::string(POSES) + "/Scroll View/Viewport/Content/BaseObj[1]");
    WaitFor("a new object", [&] { return Objects().size() == before + 1; });
    app.Wait(1);
  }
  // The cast drops const and copies nothing: the caller gets the very model that Sub() returned.
  std::shared_ptr<ZRDiorama::MODEL> Now() const {
    return std::const_pointer_cast<ZRDiorama::MODEL>(Sub().GetZRDioramaModelForTmpSave());
  }
};

}  // namespace tovrik
