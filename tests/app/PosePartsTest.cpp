/*
 * Changes a figure's parts by taps, first with the parts sheet alone on a stage, then in the whole
 * editor, where the pose is also saved into a slot. Both tests ask the figure and not the sheet
 * what has changed: it creates a pose, and that pose lists the parts in use. Repeated taps on one
 * item lead it through its places and then off, so every tap builds on what the one before has
 * left.
 */
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/PartsSelectDialog.h"
#include "src/editor/tools/PoseSaveSlotDialog.h"
#include "tests/app/FigureStage.h"

namespace tovrik {
namespace {

// The sheet alone: a tap shows on the figure at once.
TEST_F(FigureStage, PartsChangeWithATap) {
  ZRObj& figure = Place("Gran_dol");
  auto& sheet = *app.LoadTemplate("EditPage/Dialog-PartsSelect_Canvas").Get<PartsSelectDialog>();
  std::string story;
  // The callbacks refer to these locals, so the sheet must not call them once the test body has
  // been left.
  bool is_cost_fine = true;
  app.Get<PageBase>("Page").StartTask(sheet.Edit({.figure = figure,
                                                  .begin_change = [&] { story += "begin "; },
                                                  .is_cost_fine = [&] { return is_cost_fine; },
                                                  .end_change = [&] { story += "end "; }}));
  app.Wait(1.5f);
  const auto used = [&] {
    std::string names;
    for (const std::string& name : figure.CreateZRPose("", -1)->_parts.GetUseAllPartsNameList())
      names += name + " ";
    return names;
  };
  // Taps the item's view in the list and, after a pause for the change, returns the names in use
  // in the figure's own order, each with a space behind it.
  const auto tap = [&](const char* name) {
    app.Tap(*sheet._scroller->FindItemView(name));
    app.Wait(0.5f);
    return used();
  };
  const auto place = [&](const char* part) {
    return figure.GetFindZRPartsJoint(part)->GetJointPointKindName();
  };
  EXPECT_EQ(used(), "Crest_plume Shoulders_down ");
  EXPECT_EQ(tap("Blade"), "Crest_plume Blade Shoulders_down ");
  // The list knows the item as Blade, but the joint is asked by the name of the part it brings,
  // Long_blade.
  EXPECT_EQ(place("Long_blade"), "R_Hand");
  tap("Blade");
  EXPECT_EQ(place("Long_blade"), "L_Hand");
  EXPECT_EQ(tap("Blade"), "Crest_plume Shoulders_down ");
  // On the back, then free, then off.
  tap("Wings");
  EXPECT_TRUE(figure.GetFindZRParts("Wing_rack")->IsUse());
  app.TakePicture("posing-parts");
  tap("Wings");
  EXPECT_TRUE(figure.GetFindZRParts("Wing_float")->IsUse());
  EXPECT_EQ(tap("Wings"), "Crest_plume Shoulders_down ");
  // Three taps on Blade and three on Wings make six pairs: a tap that takes a part off is a change
  // as well.
  EXPECT_EQ(story, "begin end begin end begin end begin end begin end begin end ");

  is_cost_fine = false;
  EXPECT_EQ(tap("Rifle"), "Crest_plume Shoulders_down ") << "it costs too much";
  is_cost_fine = true;
  // The last entry goes straight to the listener, so it needn't be scrolled into view.
  sheet._scroller->_item_listener(sheet._scroller->GetScrollerDataList()->back());  // a formation
  EXPECT_TRUE(figure.GetFindZRParts("Wing_float")->IsUse());
  EXPECT_EQ(figure._now_zr_pose->_name, "Pose0") << "the body stands as before";
  app.Back();
  app.Wait(1);
  EXPECT_FALSE(sheet.Owner().IsActive());
}

// In the editor, with the single figure.
class PosingInEditor : public FigureStage {
 protected:
  // The order matters: the page can be fetched only when it is there, and the button needs a
  // figure to work on. The tests then begin in pose editing, with the figure already selected.
  PosingInEditor() {
    VekApp::Instance().LoadScene("zr_edit", "EDIT_MODE=ZR_FIGURA2");
    WaitForPage("zr_edit");
    page = app.Get<EditPage>("Page");
    WaitFor("the figure", [&] { return static_cast<bool>(page->GetSelectZRObj()); });
    app.Wait(1);
    app.Tap(*page->_figure_view->_step_ui_figure_edit_btn);
    WaitFor("posing", [&] { return page->Sub().IsPoseEditing(); });
    app.Wait(1);
  }
  // There is no check for null, as the constructor has waited until a figure is selected.
  ZRObj& Figure() const { return *page->GetSelectZRObj(); }

  Ref<EditPage> page;
};

TEST_F(PosingInEditor, PartsChangeWithATapAndThePoseGoesIntoASlot) {
  app.Tap(*page->_posing->_step_ui_poseing_notselected_parts_btn);
  WaitToSee("Dialog-PartsSelect_Canvas/Panel");
  const auto& list = app.Get<PartsSelectScroller>("Dialog-PartsSelect_Canvas/Panel/Scroll View");
  const auto used = [&] { return Figure().CreateZRPose("", -1)->_parts.GetUseAllPartsNameList(); };
  // Tells whether the item is in use after the tap, so false means that this tap has taken it off.
  const auto tap = [&](const char* name) {
    app.Tap(*list.FindItemView(name));
    app.Wait(0.5f);
    return std::ranges::count(used(), name) > 0;
  };
  app.TakePicture("posing-parts");
  EXPECT_TRUE(tap("Face_happy"));
  // One face takes the place of another: both at once would be wrong.
  EXPECT_EQ(std::ranges::count(used(), "Face_smile"), 0);
  // To one hand, to the other, and off.
  EXPECT_TRUE(tap("Wand"));
  const auto place = [&] { return Figure().GetFindZRPartsJoint("Star_wand")->GetJointPointKindName(); };
  EXPECT_EQ(place(), "R_Hand");
  EXPECT_TRUE(tap("Wand"));
  EXPECT_EQ(place(), "L_Hand");
  EXPECT_FALSE(tap("Wand"));
  app.Back();
  app.Wait(1);

  app.Tap(*page->_posing->_step_ui_poseing_save_btn);
  WaitToSee("PoseSaveSlotDialog/Window/Slots");
  const auto& slots = app.Get<Scroller>("PoseSaveSlotDialog/Window/Slots");
  // Items count from 0 and slots from 1, so the item at 1 is slot 2 below.
  app.Tap(*slots.GetItemObj(1));
  app.TakePicture("posing-save");
  app.Tap("PoseSaveSlotDialog/Window/Save");
  WaitToSee("DoneDialog");
  const ZRPose::Ptr saved = Figure().GetUserZRPose_bySlotNum(2);
  ASSERT_TRUE(saved);
  EXPECT_EQ(std::ranges::count(saved->_parts.GetUseAllPartsNameList(), "Face_happy"), 1);
  // A filled slot is a pose and a picture file, and saving has to leave both.
  EXPECT_TRUE(platform::Storage::ReadFile(PoseSaveSlotDialog::GetPicturePath(Figure(), 2)));
}

}  // namespace
}  // namespace tovrik
