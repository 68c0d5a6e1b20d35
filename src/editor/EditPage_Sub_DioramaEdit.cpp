/*
 * Runs an editing session for a diorama or a single figure: it loads or creates the work, wires
 * the page's controls, switches steps and undoes changes. Start_coroutine must get through loading
 * first, as the steps, the controls and the undo log all work on the _zr_diorama that LoadContent
 * sets. ChangeDioramaStep clears away what the last step showed, then lets ShowStep bring up the
 * next. Undo and Redo move an index through a list of snapshots and restore the one it lands on,
 * in place if the loaded objects suffice, otherwise by loading again. Menu, shop and leaving the
 * editor go through LeaveWork, which asks about unsaved changes.
 */
#include "src/editor/EditPage_Sub_DioramaEdit.h"

#include "engine/graphics/CameraEffect.h"
#include "engine/physics/Physics.h"
#include "src/app/Footer.h"
#include "src/app/ResumeOtherWork.h"
#include "src/app/VekApp.h"
#include "src/browse/FigureSelectPage2.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/ModeScope.h"
#include "src/core/util/UtilObject.h"
#include "src/economy/shop/ShopPage.h"
#include "src/editor/EditControls.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/BgmListDialog.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/ObjLightPanel.h"
#include "src/photo/Stamp2CreateManager.h"
#include "src/photo/Stamp2EditManager.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

// The ground of a new diorama, and also of the one that stands in when a saved one can't be read.
static constexpr const char* FIRST_BASE = "Diorama_Training_room_XS";
// Taken in figure mode when the parameters name no figure, and placed for the user in the
// tutorial.
static constexpr const char* FIRST_FIGURE = "Mano_tan";

// ---- Beginning --------------------------------------------------------------------------------

TaskOf<bool> EditPage_Sub_DioramaEdit::Start_coroutine() {
  // Work that is itself being resumed doesn't ask about other work. If other work is taken up
  // instead, this start ends before anything is loaded.
  if (!IsResumed()) {
    const bool is_other_resumed = co_await ResumeOtherWork(_page._step_ui_area_obj);
    if (is_other_resumed) co_return false;
  }
  VekApp& app = VekApp::Instance();
  // -1 means that the work belongs to no slot.
  _diorama_slot_num = _params.SLOT_NUM.value_or(-1);
  _page._cam->Startup();
  _page._cam->ResetVal({2, 2.31f, 3.8f}, Vec3(0));
  _page._light_list->SetActive(false);
  app.Footer()->SetBackBtnEnabled(false);

  // In figure mode this is true even when a pose was recovered, which is why the mode is checked
  // again for _is_new_diorama below.
  const bool is_new_edit = co_await LoadContent();
  // False after resumed work had things missing and couldn't be copied aside. Leaving here comes
  // before the temporary save is set up, and without clearing the working data.
  if (!_is_work_kept) {  // home asks for it again
    app.ShowInfoPopup("ストレージの空き容量が不足しています。");
    app.LoadScene("Home");
    co_return false;
  }
  _is_new_diorama = is_new_edit && _page.IsEditMode_Diorama();
  // LoadContent reports a figure that failed to load just by leaving the list empty. The code
  // below takes front() of that list, so this has to be caught first.
  if (_page.IsEditMode_Figure2() && _zr_diorama->_zr_obj_list.empty()) {
    app.HideDarkLoadingPanel();
    app.FadeInScene();
    app.Footer()->GetSimpleDialog()->OpenDialog(GetTextData("フィギュア"),
                                                GetTextData("データの取得に失敗しました。"), Action());
    app.LoadScene("figure_select");
    co_return false;
  }
  // A loaded diorama has applied its own camera settings by now, so the defaults are for new work.
  if (is_new_edit)
    _lens.SetDOFParam({.is_enable = false,
                       .focusDistance = ProjectDefine::dof_focus_distance,
                       .focalLength = ProjectDefine::dof_focal_length,
                       .aperture = ProjectDefine::dof_aperture});
  // Off for new and loaded work alike; ShowPhotographing turns it on again if the selected camera
  // has it enabled.
  _lens.SetEnableDepthOfField(false);
  _page._photo_decoration_panel->Setup(*this, _page.IsEditMode_Diorama());
  WorkingDataService& work = WorkingDataService::Instance();
  if (_page.IsEditMode_Figure2()) {
    _figure_mode.init_FigureMode(_zr_diorama->_zr_obj_list.front());
    _ar.BindArButtons();
    work.SetupTmpSaveForFigurePose(*this, IsResumed());
  } else {
    work.SetupTmpSaveForDiorama(*this, IsResumed());
  }
  _page._cam_view_ctrl->Startup(_page);
  // The starting state goes into the log before the controls are bound, so the user's first change
  // has something to go back to.
  AddBackupZRDioramaLog();
  BindControls();
  SetupStepHeader();
  SetupStepMenu(is_new_edit, _page.IsEditMode_Figure2() ? STEP_ITEMS::DIORAMA_FIGURE_VIEW
                                                        : STEP_ITEMS::DIORAMA_FIGURE_SELECT);
  co_return true;
}

TaskOf<bool> EditPage_Sub_DioramaEdit::LoadContent() {
  // A figure is edited inside a diorama of its own, so steps, log and selection work on the same
  // structure in both modes.
  if (_page.IsEditMode_Figure2()) {
    _zr_diorama = ZRDiorama::Create();
    _zr_diorama->_name = "NOP";
    if (_params.ZR_NAME == "") VekDbg::Log("フィギュア指定がない");
    if (_params.POSE_NAME == "") VekDbg::Log("フィギュアポーズ指定がない");
    const Ref<ZRObj> figure = co_await _zr_diorama->CreateLoadZRObj_LoadPackage_Coroutine(
        _page._zr_base, _params.ZR_NAME.value_or(FIRST_FIGURE),
        _params.POSE_NAME.value_or(ZRPose::s_GetUniqueName(true, "Pose0", -1)), true);
    if (!figure) co_return true;
    SetPoseKept();
    // An unset parameter counts as no. If the work file can't be read, the figure keeps the pose
    // it was loaded with.
    if (_params.SHOULD_RECOVER_WORK_DATA == true)
      if (const auto pose = ZRPose::CreateLoad_fromFile(WorkingDataService::GetFigurePoseWorkDataPath()))
        figure->SetZRPose(pose, true);
    co_return true;
  }
  // Three outcomes: a readable path loads the diorama and returns false; no path gives a new
  // diorama; an unreadable path gives a new one too, but with a message and without the slot.
  const std::string path = _params.ZR_DIORAMA_JSON_PATH.value_or("");
  if (!path.empty())
    if (const ZRDiorama::ModelPtr model = ZRDiorama::MODEL::CreateLoad(path)) {
      co_await LoadDiorama(model);
      co_return false;
    }
  if (!path.empty()) {
    // Nothing must be saved over what can't be read.
    _diorama_slot_num = -1;
    // Started as a task of its own, so the new diorama goes on loading while the message is up.
    _page.StartTask(DoneDialog::Tell(false, "データの取得に失敗しました。"));
  }
  _zr_diorama = ZRDiorama::Create();
  const std::string name = _params.ZR_DIORAMA_NAME.value_or("");
  _zr_diorama->_name = name.empty() ? EditSaving::CreateTemplateDioramaName() : name;
  co_await _zr_diorama->CreateLoadBGZRObj_Coroutine(_page._zr_base, FIRST_BASE);
  _page.ResetCamLookAt(Vec3(0, 0.5f, 0));
  // Outside the tutorial a new diorama has just its ground, and ShowPlacing then opens the choice
  // of a figure. In the tutorial the figure added here makes ShowPlacing select it instead.
  if (!VekApp::Instance().IsTutorialPlaying()) co_return true;
  const Ref<ZRObj> figure = co_await _zr_diorama->CreateLoadZRObj_LoadPackage_Coroutine(
      _page._zr_base, FIRST_FIGURE, ZRPose::s_GetUniqueName(true, "Pose0", -1), true);
  if (figure) _selection.tmp_LandingZR(*figure);
  co_return true;
}

Task EditPage_Sub_DioramaEdit::LoadDiorama(ZRDiorama::ModelPtr model) {
  const ZRDiorama::LoadOptions options{.base = _page._zr_base,
                                       .is_use_check = true,
                                       .is_camera_apply = true,
                                       .depth_of_field = _page.MainCamera().Get<DepthOfField>()};
  _zr_diorama = co_await ZRDiorama::toZRDiorama_Coroutine(model, _page, options);
  _zr_diorama->_slot_num = _diorama_slot_num;  // work that was cut off may have lost its own
  // Whoever opens a saved one has been asked about what he doesn't own.
  if (_zr_diorama->_unloadable_num > 0 || (IsResumed() && _zr_diorama->MissingNum() > 0)) {
    // The copy is made for resumed work alone, since an opened diorama still lies in its slot. If
    // the copy fails, the rest of the setup is skipped and Start_coroutine leaves the page.
    _is_work_kept = !IsResumed() || EditSaving::KeepCutOffWork(*model);
    if (!_is_work_kept) co_return;
    TellOfMissing(true);
  }
  // This holds even where the block above was passed by: an opened diorama with things missing but
  // _unloadable_num at 0 shows no message, yet gives up its slot here.
  if (_zr_diorama->MissingNum() > 0)
    _zr_diorama->_slot_num = _diorama_slot_num = -1;  // saved there unasked, the rest of it would be lost
  _zr_diorama->InitBoundsBoxCollider();
  // A look point at the origin counts as none stored, and the camera gets its default instead.
  if (const Vec3 point = _zr_diorama->GetCamLookPos(0); Near(point, Vec3(0)))
    _page.ResetCamLookAt();
  else
    _page.ResetCamLookAt(point);
  _page._multi_camera_base->SetCameraDataList(_zr_diorama->_cam_list);
  _lens.SetCameraDOFEnable(_zr_diorama->_cam_list);
  if (_params.IS_DIORAMA_PRESET == true) _zr_diorama->_name = EditSaving::CreateTemplateDioramaName();
}

void EditPage_Sub_DioramaEdit::TellOfMissing(bool is_kept) {
  _page.StartTask(
      DoneDialog::Tell(false, is_kept ? "読み込めないものがあります。\n元のジオラマはそのまま残ります。"
                                      : "データの読み込みに失敗しました"));
}

// ---- Controls ---------------------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::BindControls() {
  // The handlers hold a plain pointer to this object, so the controls must not call them once it
  // is gone.
  const EditHeader& header = *_page._header;
  Util::SetButtonAct(header._step_ui_header_undo_btn, [this] { Undo(); });
  Util::SetButtonAct(header._step_ui_header_redo_btn, [this] { Redo(); });
  Util::SetButtonAct(header._step_ui_step_menu_opne_btn, [this] {
    _page.CloseToggleMenu();
    // The exchange hands on true at the first opening for a new diorama and false at each later
    // one.
    _page.StartTask(_steps.ShowStepItemsListCoroutine(std::exchange(_is_new_diorama, false)));
  });
  const Action open_tips = [this] {
    constexpr int POSING = ProjectDefine::zr_edit_figure_controll_help_tips_id;
    constexpr int PLACING = ProjectDefine::zr_edit_diorama_controll_help_tips_id;
    constexpr int CHOOSING_GROUND = 1003, PHOTOGRAPHING = 1004;
    int tip = PLACING;
    // Photographing is tested first because figure mode has that step too and would otherwise get
    // the posing tip.
    if (IsPhotographingStep())
      tip = PHOTOGRAPHING;
    else if (_page.IsEditMode_Figure2() || IsPoseEditing())
      tip = POSING;
    else if (_now_diorama_step == STEP_ITEMS::DIORAMA_BASE_SELECT)
      tip = CHOOSING_GROUND;
    VekApp::Instance().Footer()->OpenTips({tip});
  };
  Util::SetButtonAct(header._step_ui_header_help_btn, open_tips);
  Util::SetButtonAct(_page._step_menu->_step_menu_help_btn, open_tips);
  Util::SetButtonAct(_page._step_ui_diorama_next_step_btn, [this] { NextStep(); });
  Util::SetButtonAct(_page._bgm_list_dialog->_shop_button, [this] {
    _page._bgm_list_dialog->Close();
    // LeaveWork may hand this to the save dialog. Clearing the working data outside the callback
    // would drop it while the question is still open.
    LeaveWork([] {
      WorkingDataService::Instance().Clear();
      VekApp::Instance().LoadScene(
          "shop", ParamsStr::Write(ShopPage::Params{.SELECT_SHOP_TYPE = ShopPage::DIGITAL_ITEM,
                                                    .SELECT_SHOP_KIND = ShopPage::SHOP_KIND::SOUND}));
    });
  });
  Util::SetButtonAct(_page._figure_view->_step_ui_figure_photo_mode_btn,
                     [this] { ChangeDioramaStep(STEP_ITEMS::DIORAMA_PHOTOGRAPHING); });
  _page._tap_action.SetAction_DoubleTap([this](Vec2 position) { DoubleTapAction(position); });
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
  // Null in diorama mode, which skips the block. In figure mode _select_zr_obj must be set before
  // this method runs.
  if (const auto package = is_diorama ? nullptr : _select_zr_obj->_m_zr_package) {
    header._header_code_name_text->SetText(package->code_name);
    MDataMgr::Instance().SetText(header._header_figure_name_text, package->disp_name_id);
  }

  Footer& footer = *VekApp::Instance().Footer();
  footer._back_btn_act = [this] { Leave(); };
  footer._menu_open_btn_act = [this] { OpenMenu(); };
  // Reads the footer's action when pressed, not now, so if that action is replaced later, both
  // back buttons follow.
  Util::SetButtonAct(header._step_ui_back_btn, [] { Run(VekApp::Instance().Footer()->_back_btn_act); });
  Util::SetButtonAct(header._step_ui_menu_btn, [this] { OpenMenu(); });
}

void EditPage_Sub_DioramaEdit::SetupStepMenu(bool is_new_edit, STEP_ITEMS start_step) {
  _saving.SetStepFileName(_diorama_slot_num != -1 ? _zr_diorama->_name : "");
  UpdateCostDisplay();
  // start_step counts for new work; a loaded diorama opens at the choice of its ground.
  ChangeDioramaStep(is_new_edit ? start_step : STEP_ITEMS::DIORAMA_BASE_SELECT, is_new_edit);
}

void EditPage_Sub_DioramaEdit::OpenMenu() {
  const Action open_menu = [this] {
    // Set inside the callback, so it stays untouched as long as the user hasn't got past the save
    // question.
    _page._may_forget_work = true;
    VekApp::Instance().Footer()->ShowMenuList();
  };
  LeaveWork(open_menu);
}

void EditPage_Sub_DioramaEdit::Leave() {
  // Back goes one level at a time: the end of posing comes before any change of step or page.
  if (IsPoseEditing()) return Run(_pose_edit_end_act);
  const bool is_figure = _page.IsEditMode_Figure2();
  // From the photos back to the figure, and only from there out of the editor.
  if (is_figure && IsPhotographingStep()) return ChangeDioramaStep(STEP_ITEMS::DIORAMA_FIGURE_VIEW);
  // is_figure is captured by value because the save dialog may run this after Leave has returned.
  const Action leave = [this, is_figure] {
    VekApp& app = VekApp::Instance();
    WorkingDataService::Instance().Clear();
    if (is_figure)
      app.LoadScene(
          "figure_select",
          ParamsStr::Write(FigureSelectPage2::Params{.ZR_NAME = _select_zr_obj->GetZRPackageName()}));
    else
      app.LoadScene("diorama_select");
  };
  LeaveWork(leave);
}

void EditPage_Sub_DioramaEdit::LeaveWork(const Action& leave) {
  if (IsValEqual())
    leave();
  else
    _saving.ShowDioramaSaveCheckDialog(leave);
}

void EditPage_Sub_DioramaEdit::DoubleTapAction(Vec2 screen_position) {
  if (_page._dof_panel->IsOpen()) return _page._dof_panel->DoubleTapAction(screen_position);
  if (!_page._is_show_ui || IsPoseEditing() || _page._obj_light_panel->IsActive() ||
      _page.IsEditMode_Figure2())
    return;
  const Camera& camera = _page.MainCamera();
  std::vector<RayHit> hits = Physics::RayCastAll(camera.ScreenToRay(screen_position), camera._far);
  // A figure is hit where it is, not beside it: the box around all of it doesn't count.
  std::erase_if(hits, [](const RayHit& hit) {
    const Ref<ZRObj> obj = hit.object->GetAbove<ZRObj>();
    return obj && obj->IsZRType_ZR() && hit.collider == obj->_bounds_box_col;
  });
  // From above, the camera stays as it is.
  if (!hits.empty() && !_sky_mode.IsSkyMode()) _page.SetLookPos(hits.front().point, true);
  // The ground is passed over here but not for the look point above. With the ground hit first and
  // a figure second, the camera turns to the spot on the ground while the figure gets selected.
  const auto found = std::ranges::find_if(hits, [](const RayHit& hit) {
    const Ref<ZRObj> obj = hit.object->GetAbove<ZRObj>();
    return obj && !obj->IsZRType_BG();
  });
  if (found == hits.end()) return _selection.Leave();
  if (!IsZRObjOperatableStep()) return;
  const Ref<ZRObj> obj = found->object->GetAbove<ZRObj>();
  // The step has to change before the selection is set, since ChangeDioramaStep cancels any
  // selection on its way.
  ChangeDioramaStep(obj->IsZRType_ZR() ? STEP_ITEMS::DIORAMA_FIGURE_SELECT
                                       : STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT);
  _selection.SetSelectZRObj(obj);
}

// ---- Steps ------------------------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::ChangeDioramaStep(STEP_ITEMS next, bool is_new_edit) {
  // Asking for the current step changes nothing, so selection and icons stay. Callers that need
  // them reset must do it themselves, as ShowRestoredStep does with the icons.
  if (next == STEP_ITEMS::NONE || next == _now_diorama_step) return;
  _page._edit_guid_manager->HideAll();
  // The cameras' setting is kept before the effect is switched off for the coming step; the other
  // way round, the off state would be what is kept.
  _lens.KeepCameraDOFEnable();
  _lens.SetEnableDepthOfField(false);
  _sky_mode.EndSkyMode();
  _selection.CancelSelectZRObj();
  _icons.RemoveAllDeployObjIcon();
  _page.CloseToggleMenu();
  _base_select.ClearDioramaBaseSelectScroller();
  _now_diorama_step = next;
  // Stays NONE unless ShowPlacing sets it for a placing step.
  _diorama_step_target_zr_type = ZRPackage::ZR_TYPE::NONE;

  Util::SetActive_OneChild(_page._step_ui_area_obj, false);
  _page._header->Owner().SetActive(true);
  _page._multi_camera_base->Owner().SetActive(true);
  VekApp::Instance().Footer()->SetBackBtnEnabled(false);
  if (_page.IsEditMode_Diorama()) _steps.TellStep(next);
  ShowStep(next, is_new_edit);
  if (IsPhotographingStep()) {
    _page._aspect_mask_manager->SetSortingOrder(0);
    _page._aspect_mask_manager->Show();
  } else {
    _page._aspect_mask_manager->Hide();
  }
  _steps.UpdateStepHeaderTgl();
}

void EditPage_Sub_DioramaEdit::ShowStep(STEP_ITEMS step, bool is_new_edit) {
  switch (step) {
    case STEP_ITEMS::DIORAMA_BASE_SELECT:
      _page._step_ui_diorama_obj->SetActive(true);
      _base_select.StartDioramaBaseSelect();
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
  // ChangeDioramaStep has removed the old icons already, so none appears twice.
  for (const Ref<ZRObj>& obj : _zr_diorama->GetZRObjList(type)) _icons.AddDeployObjIcon(*obj);
  if (type == ZRPackage::ZR_TYPE::ZR) {
    const bool is_tutorial = VekApp::Instance().IsTutorialPlaying();
    // A tutorial without a figure gets neither the hint nor the figure choice. Inside this branch
    // the list can't be empty, so front() is valid.
    if (_zr_diorama->IsExistZRObj(type)) {
      _page._edit_guid_manager->ShowNextStepHint();
      if (is_new_edit && is_tutorial) _selection.SetSelectZRObj(_zr_diorama->_zr_obj_list.front());
    } else if (!is_tutorial) {
      _page.StartTask(_adding.tmp_StartAddZRObjSelectCoroutin(type));
    }
  }
  UpdateFigureAddButtonEnabled();
}

void EditPage_Sub_DioramaEdit::ShowPhotographing() {
  SoundManager::Say(SoundManager::GUIDE::CHEESE);
  const EditTakePhoto& photo = *_page._take_photo;
  photo.Owner().SetActive(true);
  photo._step_ui_take_photo_view_autocview_group_obj->SetActive(false);
  const bool is_diorama = _page.IsEditMode_Diorama();
  photo._step_ui_take_photo_view_setting_obj->SetActive(is_diorama);
  photo._step_ui_take_photo_view_setting_settingopen_obj->SetActive(is_diorama);
  photo._step_ui_take_photo_view_setting_autocamera_btn->SetEnableButton(
      _zr_diorama->IsExistZRObj(ZRPackage::ZR_TYPE::ZR));
  _lens.SetEnableDepthOfField(_lens.IsTargetCameraDOFEnabled(_page._multi_camera_base->GetSelectCameraNo()));
  // The order of the two tests matters: an empty list leaves the flag false, and the first visit
  // that finds stamps sets it. Later visits then don't create them a second time.
  if (!_zr_diorama->_i_stamp_model_list.empty() && !std::exchange(_are_stamps_placed, true)) {
    Stamp2EditManager& stamps = *_page._photo_decoration_panel->_stamp_edit_manager;
    stamps._stamp_create_manager->KeepScreen();  // the panel that does so was never open
    stamps.CreateStampList(&_zr_diorama->_i_stamp_model_list,
                           _photographing.GetWorldIdListTargetProcessingData());
  }
}

// ---- Undoing ----------------------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::Undo() {
  // Restoring may wait for loading, and a second press in that time would start another restore on
  // the same diorama.
  if (_is_restoring) return;
  AddBackupZRDioramaLog();  // a figure may still be moving into its pose
  // The index is unsigned, so subtracting at 0 would wrap around to a huge number.
  if (_zr_diorama_edit_log_index > 0) ShowZRDioramaLog(_zr_diorama_edit_log_index - 1);
}

void EditPage_Sub_DioramaEdit::Redo() {
  if (_is_restoring) return;
  AddBackupZRDioramaLog();
  // With 3 entries and the index at 2, 3 < 3 fails and nothing happens. Adding on the left avoids
  // size() - 1, which would wrap for an empty log.
  if (_zr_diorama_edit_log_index + 1 < _zr_diorama_edit_log_list.size())
    ShowZRDioramaLog(_zr_diorama_edit_log_index + 1);
}

void EditPage_Sub_DioramaEdit::ShowZRDioramaLog(size_t index) {
  _sky_mode.EndSkyMode();
  _page.CloseToggleMenu();
  // The user sees the step in which the change was made.
  const size_t later = std::max(index, std::exchange(_zr_diorama_edit_log_index, index));
  _page.StartTask(
      RestoreZRDioramaLog(_zr_diorama_edit_log_list[index], _zr_diorama_edit_log_list[later]->diorama_step));
}

// When something has expired meanwhile, or can't be loaded again: the slot still has it.
void EditPage_Sub_DioramaEdit::LeaveSlot() {
  // Read before the number is overwritten, as the message may promise an untouched original only
  // if there was a slot.
  const bool had_slot = _diorama_slot_num != -1;
  _zr_diorama->_slot_num = _diorama_slot_num = -1;
  _saving.SetStepFileName("");
  TellOfMissing(had_slot);
}

// Takes the snapshot by value, so it stays alive while the coroutine waits, even if the log drops
// that entry. Selection, turning mode, axis and step are noted first, because the restore cancels
// or changes them.
Task EditPage_Sub_DioramaEdit::RestoreZRDioramaLog(std::shared_ptr<const ZRDiorama::MODEL> snapshot,
                                                   STEP_ITEMS step) {
  const LightLoadingPanel panel;
  _is_restoring = true;
  ModeScope restoring(_page, [this] { _is_restoring = false; });
  // Nothing is noted during posing; ShowRestoredStep deals with the posed figure.
  const Ref<ZRObj> selected = IsPoseEditing() ? nullptr : _select_zr_obj;
  const bool was_turning =
      _selection._zr_obj_ctrl_ui_disp_mode == EditSelection::ZR_OBJ_CTRL_UI_DISP_MODE::ROT;
  const int axis = _selection._diorama_zr_obj_axis;
  const STEP_ITEMS last_step = _now_diorama_step;
  if (selected) _selection.CancelSelectZRObj();
  _zr_obj_pose_edit_extension.EndFunnelEdit();
  // If what is loaded covers the snapshot, its data is written into the existing objects without
  // waiting. Otherwise the diorama is loaded again, and that can leave things missing.
  if (snapshot->IsCoverResoce(*_zr_diorama)) {
    _zr_diorama->SetData_Recycle_fromModel(*snapshot);
  } else {
    co_await ReloadZRDiorama_fromZRDioramaModel_Coroutine(snapshot);
    if (_zr_diorama->MissingNum() > 0) LeaveSlot();
  }
  restoring.End();
  RenewZRDioramaLog(CreateSnapshot());  // what couldn't be loaded again is no new change

  ShowRestoredStep(step);
  _icons.CheckDeployObjIcon();
  // The hand goes on with what it had.
  if (_now_diorama_step == last_step && std::ranges::count(_zr_diorama->_zr_obj_list, selected) > 0) {
    _selection.SetSelectZRObj(selected);
    if (was_turning && !selected->_is_lock) {
      _selection.SetZRRotPosMode(true);
      _selection.SetRotAxisTarget_ForDioramaZRObj(axis);
    }
  }
  if (_zr_diorama->_zr_bg) _base_select.UpdateDioramaBaseSelectIcon(_zr_diorama->_zr_bg->GetZRPackageName());
  UpdateDioramaUndoUI();
  UpdateCostDisplay();
  // Comes last, so the temporary save holds the restored state.
  WorkingDataService::Instance().SaveTmpData();
}

void EditPage_Sub_DioramaEdit::ShowRestoredStep(STEP_ITEMS step) {
  // In the same step, posing goes on if its figure is still in the list, with control points
  // rebuilt for the restored pose; otherwise it ends and the step stays.
  if (IsPoseEditing() && _now_diorama_step == step) {
    // The figure that is posed may have been taken away, or made anew.
    const auto& objs = _zr_diorama->_zr_obj_list;
    if (std::ranges::count(objs, _zr_obj_pose_edit_extension._zr_obj) > 0)
      _zr_obj_pose_edit_extension.RecreateCtrlPointAll(true, true);
    else
      _pose_mode.EndPoseEdit();
  } else if (IsPoseEditing()) {
    // The step changes in the callback, so that posing has ended before ChangeDioramaStep clears
    // the selection and the view.
    _pose_mode.EndPoseEdit([this, step] { ChangeDioramaStep(step); });
  } else {
    // Needed because ChangeDioramaStep returns early, without touching the icons, when the step is
    // the same.
    _icons.ResetDeployObjIconSelectionDisplay();
    ChangeDioramaStep(step);
  }
}

// ---- While it lives, and its end --------------------------------------------------------------

void EditPage_Sub_DioramaEdit::Update() {
  // Null until LoadContent has created or loaded the work, so frames before that skip the objects.
  if (_zr_diorama)
    for (const Ref<ZRObj>& obj : _zr_diorama->_zr_obj_list)
      if (obj) obj->UpdateSelectCol();
  _selection.Update();
  _page._tap_action.Update();
  _zr_obj_pose_edit_extension.Update();
}

void EditPage_Sub_DioramaEdit::EndFrame() {
  _base_select.ClearDioramaBaseSelectScroller();
}

void EditPage_Sub_DioramaEdit::Destory() {
  // The page may end before anything was loaded, for instance when other work was resumed instead.
  if (_zr_diorama) _zr_diorama->UnloadAll();
}

}  // namespace tovrik
