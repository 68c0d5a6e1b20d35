// The steps in which a diorama is made, and the bar that leads through them.
#include "engine/core/Answer.h"
#include "src/app/Footer.h"
#include "src/app/PrevScene.h"
#include "src/app/VekApp.h"
#include "src/browse/FigureSelectPage2.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilObject.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/net/UserData.h"
#include "src/photo/Stamp2EditManager.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

namespace {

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

bool EditPage_Sub_DioramaEdit::IsZRObjOperatableStep() const {
  return _now_diorama_step == STEP_ITEMS::DIORAMA_FIGURE_SELECT ||
         _now_diorama_step == STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT ||
         _now_diorama_step == STEP_ITEMS::DIORAMA_OPTION_PARTS_SELECT;
}

void EditPage_Sub_DioramaEdit::ChangeDioramaStep(STEP_ITEMS next, bool is_new_edit) {
  if (next == STEP_ITEMS::NONE || next == _now_diorama_step) return;
  _page._edit_guid_manager->HideAll();
  KeepCameraDOFEnable();
  SetEnableDepthOfField(false);
  EndSkyMode();
  CancelSelectZRObj();
  RemoveAllDeployObjIcon();
  CloseToggleMenu();
  ClearDioramaBaseSelectScroller();
  _now_diorama_step = next;
  _diorama_step_target_zr_type = ZRPackage::ZR_TYPE::NONE;

  Util::SetActive_OneChild(_page._step_ui_area_obj, false);
  _page._header->Owner().SetActive(true);
  _page._multi_camera_base->Owner().SetActive(true);
  VekApp::Instance().Footer()->SetBackBtnEnabled(false);
  if (!_page.IsEditMode_Figure2()) TellStep(next);
  ShowStep(next, is_new_edit);
  if (IsPhotographingStep()) {
    _page._aspect_mask_manager->SetSortingOrder(0);
    _page._aspect_mask_manager->Show();
  } else {
    _page._aspect_mask_manager->Hide();
  }
  if (_page.IsEditMode_Figure2()) return;
  UpdateStepHeaderTgl();
}

void EditPage_Sub_DioramaEdit::TellStep(STEP_ITEMS item) {
  for (const Step& step : StepsOf(_page)) {
    if (step.item != item) continue;
    step.label->Get<LocalizationString>()->UpdateLocalizationData();  // the list may never have been open
    _page._edit_guid_manager->ShowStepInfo(step.label->GetText());
  }
}

void EditPage_Sub_DioramaEdit::ShowStep(STEP_ITEMS step, bool is_new_edit) {
  switch (step) {
    case STEP_ITEMS::DIORAMA_BASE_SELECT:
      _page._step_ui_diorama_obj->SetActive(true);
      StartDioramaBaseSelect();
      break;
    case STEP_ITEMS::DIORAMA_FIGURE_SELECT:
      ShowPlacing(ZRPackage::ZR_TYPE::ZR, is_new_edit);
      break;
    case STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT:
      ShowPlacing(ZRPackage::ZR_TYPE::OBJ, is_new_edit);
      break;
    case STEP_ITEMS::DIORAMA_PHOTOGRAPHING:
      ShowPhotographing();
      break;
    case STEP_ITEMS::DIORAMA_FIGURE_VIEW:
      _page._figure_view->Owner().SetActive(true);
      break;
    default:
      break;
  }
}

void EditPage_Sub_DioramaEdit::ShowPlacing(ZRPackage::ZR_TYPE type, bool is_new_edit) {
  _diorama_step_target_zr_type = type;
  _page._layers->Owner().SetActive(true);
  for (const Ref<ZRObj>& obj : _zr_diorama->GetZRObjList(type)) AddDeployObjIcon(*obj);
  if (type == ZRPackage::ZR_TYPE::ZR) {
    const bool is_tutorial = VekApp::Instance().IsTutorialPlaying();
    if (_zr_diorama->IsExistZRObj(type)) {
      _page._edit_guid_manager->ShowNextStepHint();
      if (is_new_edit && is_tutorial) SetSelectZRObj(_zr_diorama->_zr_obj_list.front());
    } else if (!is_tutorial) {
      _page.StartTask(tmp_StartAddZRObjSelectCoroutin(type));
    }
  }
  UpdateFigureAddButtonEnabled();
}

void EditPage_Sub_DioramaEdit::ShowPhotographing() {
  const EditTakePhoto& photo = *_page._take_photo;
  photo.Owner().SetActive(true);
  photo._step_ui_take_photo_view_autocview_group_obj->SetActive(false);
  const bool is_diorama = _page.IsEditMode_Diorama();
  photo._step_ui_take_photo_view_setting_obj->SetActive(is_diorama);
  photo._step_ui_take_photo_view_setting_settingopen_obj->SetActive(is_diorama);
  photo._step_ui_take_photo_view_setting_autocamera_btn->SetEnableButton(
      _zr_diorama->IsExistZRObj(ZRPackage::ZR_TYPE::ZR));
  SetEnableDepthOfField(IsTargetCameraDOFEnabled(_page._multi_camera_base->GetSelectCameraNo()));
  if (!_zr_diorama->_i_stamp_model_list.empty() && !std::exchange(_are_stamps_placed, true))
    _page._photo_decoration_panel->_stamp_edit_manager->CreateStampList(&_zr_diorama->_i_stamp_model_list,
                                                                        GetWorldIdListTargetProcessingData());
}

// ---- From one to the next ---------------------------------------------------------------------

// At the ends it's the present one.
STEP_ITEMS EditPage_Sub_DioramaEdit::GetNextStepItem(bool is_next) const {
  const auto steps = StepsOf(_page);
  const auto now = std::ranges::find(steps, _now_diorama_step, &Step::item);
  if (now == steps.end()) return STEP_ITEMS::NONE;
  if (now == (is_next ? std::prev(steps.end()) : steps.begin())) return now->item;
  return (is_next ? std::next(now) : std::prev(now))->item;
}

void EditPage_Sub_DioramaEdit::NextStep() {
  ChangeDioramaStep(GetNextStepItem(true));
}

void EditPage_Sub_DioramaEdit::PrevStep() {
  ChangeDioramaStep(GetNextStepItem(false));
}

void EditPage_Sub_DioramaEdit::SetupStepMenu(bool is_new_edit, STEP_ITEMS start_step) {
  SetStepFileName(_diorama_slot_num != -1 ? _zr_diorama->_name : "");
  SetRotAxisTarget_ForDioramaZRObj(FREE);
  UpdateCostDisplay();
  _page._step_menu->Owner().SetActive(false);
  ChangeDioramaStep(is_new_edit ? start_step : STEP_ITEMS::DIORAMA_BASE_SELECT, is_new_edit);
}

void EditPage_Sub_DioramaEdit::SetStepFileName(const std::string& name) {
  SceneObject& field = _page._step_menu->_step_menu_input_field_btn->Owner();
  Util::SetUIText(field, "Name/Text", name);
  Util::SetActive_ObjPath(field, "Hint", name.empty());
}

void EditPage_Sub_DioramaEdit::SetupStepHeader() {
  const EditHeader& header = *_page._header;
  const bool is_diorama = _page.IsEditMode_Diorama();
  for (const Ref<SceneObject>& obj : {header._header_menu_obj, header._step_ui_header_progressbar_obj,
                                      Ref<SceneObject>(header._step_ui_header_undo_btn->Owner()),
                                      Ref<SceneObject>(header._step_ui_header_redo_btn->Owner()),
                                      Ref<SceneObject>(header._step_ui_diorama_save_btn->Owner())})
    obj->SetActive(is_diorama);
  header._header_figure_group_obj->SetActive(!is_diorama);
  header._step_ui_header_figure_cost_obj->SetActive(!is_diorama);
  VekApp::Instance().Footer()->SetFooterMenuBtnEnabled(false);
  if (is_diorama) {
    for (const Step& step : StepsOf(_page))
      step.toggle->SetValueChangedFunc([this, item = step.item](bool) {
        ChangeDioramaStep(item);
        UpdateStepHeaderTgl();
      });
  } else if (const auto& package = _select_zr_obj->_m_zr_package) {
    header._header_code_name_text->SetText(package->code_name);
    MDataMgr::Instance().SetText(header._header_figure_name_text, package->disp_name_id);
  }

  Footer& footer = *VekApp::Instance().Footer();
  footer._back_btn_act = [this] { Leave(); };
  footer._menu_open_btn_act = [this] { OpenMenu(); };
  Util::SetButtonAct(header._step_ui_back_btn, [] { Run(VekApp::Instance().Footer()->_back_btn_act); });
  Util::SetButtonAct(header._step_ui_menu_btn, [this] { OpenMenu(); });
}

void EditPage_Sub_DioramaEdit::OpenMenu() {
  const Action open_menu = [this] {
    _page._may_forget_work = true;
    VekApp::Instance().Footer()->ShowMenuList();
  };
  if (IsValEqual())
    open_menu();
  else
    ShowDioramaSaveCheckDialog(open_menu);
}

void EditPage_Sub_DioramaEdit::Leave() {
  if (IsPoseEditing()) return Run(_pose_edit_end_act);
  const bool is_figure = _page.IsEditMode_Figure2();
  // From the photos back to the figure, and only from there out of the editor.
  if (is_figure && IsPhotographingStep()) return ChangeDioramaStep(STEP_ITEMS::DIORAMA_FIGURE_VIEW);
  const Action leave = [this, is_figure] {
    VekApp& app = VekApp::Instance();
    WorkingDataService::Instance().Clear();
    if (is_figure)
      app.LoadScene(
          "figure_select",
          ParamsStr::Write(FigureSelectPage2::Params{.ZR_NAME = _select_zr_obj->GetZRPackageName()}));
    else
      app.LoadScene("diorama_select", app.PrevScene().GetHeadSceneParam());
  };
  if (IsValEqual())
    leave();
  else
    ShowDioramaSaveCheckDialog(leave);
}

void EditPage_Sub_DioramaEdit::UpdateStepHeaderTgl() {
  for (const Step& step : StepsOf(_page)) {
    const bool is_now = step.item == _now_diorama_step;
    step.toggle->SetEnableToggle(true, is_now);
  }
}

// ---- The list of steps ------------------------------------------------------------------------

Task EditPage_Sub_DioramaEdit::ShowStepItemsListCoroutine(bool is_new_edit) {
  const EditStepMenu& menu = *_page._step_menu;
  if (menu.Owner().IsActiveSelf()) co_return;
  const Answer<STEP_ITEMS> choice;
  for (const Step& step : StepsOf(_page)) Util::SetButtonAct(step.menu_button, choice.Gives(step.item));
  for (const Ref<Button>& button : {menu._step_menu_close_1_btn, menu._step_menu_close_2_btn})
    Util::SetButtonAct(button, choice.Gives(STEP_ITEMS::NONE), DEFAULT_SE::CANCEL);
  Util::SetButtonAct(menu._step_menu_input_field_btn, [this] {
    if (_diorama_slot_num != -1) _page.StartTask(StartDioramaNameChange());
  });
  MDataMgr::Instance().SetWorldName(menu._step_menu_world_name_text, UserData::Instance()._select_world_id);
  menu._diorama_obj->SetActive(_page.IsEditMode_Diorama());
  menu.Owner().SetActive(true);
  if (is_new_edit) _page._edit_guid_manager->ShowDioramaHint();
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(choice.Gives(STEP_ITEMS::NONE), menu.Owner());
  _page._cam_view_ctrl->SetOperationEnabled(false);

  co_await choice;
  _page._cam_view_ctrl->SetOperationEnabled(true);
  menu.Owner().SetActive(false);
  _page._edit_guid_manager->HideAll();
  if (*choice == STEP_ITEMS::NONE) co_return;
  ChangeDioramaStep(*choice);
}

}  // namespace tovrik
