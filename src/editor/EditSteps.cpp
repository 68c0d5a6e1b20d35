/*
 * Leads the user through four steps of making a diorama, by toggles in the header and by a list
 * that opens over the page. Both are wired from one table, whose order also decides which step is
 * next or previous. A choice is handed to the change action given at construction, and the present
 * step is read from the shared work, never stored here.
 */
#include "src/editor/EditSteps.h"

#include "engine/core/Answer.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/EditControls.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/net/UserData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

namespace {

// One row ties a step to its header toggle, its button in the list and the label that names it.
struct Step {
  STEP_ITEMS item;
  Ref<ToggleText> toggle;
  Ref<Button> menu_button;
  Ref<RichText> label;
};

// In their order.
std::array<Step, 4> StepsOf(const EditPage& page) {
  using enum STEP_ITEMS;
  const EditHeader& header = *page._header;
  const EditStepMenu& menu = *page._step_menu;
  return {{{DIORAMA_BASE_SELECT, header._step_ui_select_background_tgl, menu._step_menu_menu_2_btn,
            menu._step_menu_menu_2_text},
           {DIORAMA_FIGURE_SELECT, header._step_ui_add_figure_tgl, menu._step_menu_menu_1_btn,
            menu._step_menu_menu_1_text},
           {DIORAMA_EFFECT_PARTS_SELECT, header._step_ui_add_small_article_tgl, menu._step_menu_menu_3_btn,
            menu._step_menu_menu_3_text},
           {DIORAMA_PHOTOGRAPHING, header._step_ui_photo_tgl, menu._step_menu_menu_6_btn,
            menu._step_menu_menu_6_text}}};
}

}  // namespace

EditSteps::EditSteps(EditedWork& work, ChangeStep change) : EditPart(work), _change(std::move(change)) {
  for (const Step& step : StepsOf(_page))
    step.toggle->SetValueChangedFunc([this, item = step.item](bool) {
      // The change comes first and the toggles are then set from the step that really holds, so a
      // tap that didn't lead to a change leaves no wrong toggle lit.
      _change(item);
      UpdateStepHeaderTgl();
    });
}

void EditSteps::UpdateStepHeaderTgl() {
  for (const Step& step : StepsOf(_page))
    step.toggle->SetEnableToggle(true, step.item == _work._now_diorama_step);
}

void EditSteps::TellStep(STEP_ITEMS item) {
  for (const Step& step : StepsOf(_page)) {
    if (step.item != item) continue;
    step.label->Get<LocalizationString>()->UpdateLocalizationData();  // the list may never have been open
    _page._edit_guid_manager->ShowStepInfo(step.label->GetText());
  }
}

// From the figure step, next gives the effect parts and previous the base. At either end the
// present step comes back, and a step outside the table, such as the option parts, gives NONE.
STEP_ITEMS EditSteps::GetNextStepItem(bool is_next) const {
  const auto steps = StepsOf(_page);
  const auto now = std::ranges::find(steps, _work._now_diorama_step, &Step::item);
  if (now == steps.end()) return STEP_ITEMS::NONE;
  if (now == (is_next ? std::prev(steps.end()) : steps.begin())) return now->item;
  return (is_next ? std::next(now) : std::prev(now))->item;
}

Task EditSteps::ShowStepItemsListCoroutine(bool is_new_edit) {
  const EditStepMenu& menu = *_page._step_menu;
  if (menu.Owner().IsActiveSelf()) co_return;
  ModeScope shown(_page, [this] {
    _page._cam_view_ctrl->SetOperationEnabled(true);
    _page._edit_guid_manager->HideAll();
  });
  const Answer<STEP_ITEMS> choice;
  // Each button, the two for closing and the back button of the device all answer the same choice,
  // so a single wait below covers them; closing answers NONE.
  for (const Step& step : StepsOf(_page)) Util::SetButtonAct(step.menu_button, choice.Gives(step.item));
  for (const Ref<Button>& button : {menu._step_menu_close_1_btn, menu._step_menu_close_2_btn})
    Util::SetButtonAct(button, choice.Gives(STEP_ITEMS::NONE), DEFAULT_SE::CANCEL);
  MDataMgr::Instance().SetWorldName(menu._step_menu_world_name_text, UserData::Instance()._select_world_id);
  menu._diorama_obj->SetActive(_page.IsEditMode_Diorama());
  shown.AddBackupAndSetActive(menu.Owner(), true);
  if (is_new_edit) _page._edit_guid_manager->ShowDioramaHint();
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(choice.Gives(STEP_ITEMS::NONE), menu.Owner());
  _page._cam_view_ctrl->SetOperationEnabled(false);

  co_await choice;
  // The scope is ended by hand, so that the list is gone and the camera can be moved again before
  // the new step sets up its own controls.
  shown.End();
  _change(*choice);  // none: nothing
}

}  // namespace tovrik
