#include "src/editor/EditPage_Sub_DioramaEdit.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Material.h"
#include "platform/DeviceInfo.h"
#include "src/app/Footer.h"
#include "src/app/ResumeOtherWork.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/editor/EditControls.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/CameraSetView.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/ObjLightPanel.h"
#include "src/editor/tools/PositionCtrlPanel.h"
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/works/DioramaSlotService.h"

namespace tovrik {

ENGINE_COMPONENT(DeployIconData)

namespace {

constexpr const char* FIRST_BASE = "Diorama_Training_room_XS";
constexpr const char* FIRST_FIGURE = "Mano_tan";

// What a device can show grows with its memory.
int CostLimit() {
  return platform::DeviceInfo::SystemMemoryMB() / 6 + 150;
}

}  // namespace

EditPage_Sub_DioramaEdit::EditPage_Sub_DioramaEdit(EditPage& page)
    : _zr_obj_pose_edit_extension(std::make_unique<ZRObj_PoseEditExtension>()),
      _page(page),
      _params(page.GetParams<EditParams>()),
      _diorama_limit_figure_cost(CostLimit()) {}

EditPage_Sub_DioramaEdit::~EditPage_Sub_DioramaEdit() = default;

// ---- Beginning --------------------------------------------------------------------------------

bool EditPage_Sub_DioramaEdit::IsResumed() const {
  return _params.SHOULD_RECOVER_WORK_DATA == true ||
         _params.ZR_DIORAMA_JSON_PATH == WorkingDataService::GetDioramaWorkDataPath();
}

TaskOf<bool> EditPage_Sub_DioramaEdit::Start_coroutine() {
  if (!IsResumed()) {
    const bool is_other_resumed = co_await ResumeOtherWork(_page._step_ui_area_obj);
    if (is_other_resumed) co_return false;
  }
  VekApp& app = VekApp::Instance();
  _diorama_slot_num = _params.SLOT_NUM.value_or(-1);
  _select_zr_obj_mat = Resources::Load<Material>("Common/Select_Outline/Select_Outline");
  _page._cam->Startup();
  _page._cam->ResetVal({2, 2.31f, 3.8f}, Vec3(0));
  _page._light_list->SetActive(false);
  app.Footer()->SetBackBtnEnabled(false);

  const bool is_new_edit = co_await LoadContent();
  _is_new_diorama = is_new_edit && _page.IsEditMode_Diorama();
  if (_page.IsEditMode_Figure2() && _zr_diorama->_zr_obj_list.empty()) {
    app.HideDarkLoadingPanel();
    app.FadeInScene();
    app.Footer()->GetSimpleDialog()->OpenDialog(app.GetTextData("フィギュア"),
                                                app.GetTextData("データの取得に失敗しました。"), Action());
    app.LoadScene("figure_select");
    co_return false;
  }
  BindControls();
  BindObjectMenu();
  if (is_new_edit) SetDOFParam({.is_enable = false, .focusDistance = 5, .focalLength = 60, .aperture = 5});
  SetEnableDepthOfField(false);
  _zr_obj_pose_edit_extension->Startup(*this);
  _page._photo_decoration_panel->Setup(*this, _page.IsEditMode_Diorama());
  WorkingDataService& work = WorkingDataService::Instance();
  if (_page.IsEditMode_Figure2()) {
    init_FigureMode(_zr_diorama->_zr_obj_list.front());
    work.SetupTmpSaveForFigurePose(*this, IsResumed());
  } else {
    work.SetupTmpSaveForDiorama(*this, IsResumed());
  }
  _page._cam_view_ctrl->Startup(_page);
  AddBackupZRDioramaLog();
  SetupStepHeader();
  SetupStepMenu(is_new_edit, _page.IsEditMode_Figure2() ? STEP_ITEMS::DIORAMA_FIGURE_VIEW
                                                        : STEP_ITEMS::DIORAMA_FIGURE_SELECT);
  co_return true;
}

TaskOf<bool> EditPage_Sub_DioramaEdit::LoadContent() {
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
    if (_params.SHOULD_RECOVER_WORK_DATA == true)
      if (const auto pose = ZRPose::CreateLoad_fromFile(WorkingDataService::GetFigurePoseWorkDataPath()))
        figure->SetZRPose(pose, true);
    co_return true;
  }
  const std::string path = _params.ZR_DIORAMA_JSON_PATH.value_or("");
  if (!path.empty())
    if (const ZRDiorama::ModelPtr model = ZRDiorama::MODEL::CreateLoad(path)) {
      co_await LoadDiorama(model);
      co_return false;
    }
  if (!path.empty()) {
    // Nothing must be saved over what can't be read.
    _diorama_slot_num = -1;
    _page.StartTask(DoneDialog::Tell(false, "データの取得に失敗しました。"));
  }
  _zr_diorama = ZRDiorama::Create();
  const std::string name = _params.ZR_DIORAMA_NAME.value_or("");
  _zr_diorama->_name = name.empty() ? CreateTemplateDioramaName() : name;
  co_await _zr_diorama->CreateLoadBGZRObj_Coroutine(_page._zr_base, FIRST_BASE);
  _page.ResetCamLookAt(Vec3(0, 0.5f, 0));
  if (!VekApp::Instance().IsTutorialPlaying()) co_return true;
  const Ref<ZRObj> figure = co_await _zr_diorama->CreateLoadZRObj_LoadPackage_Coroutine(
      _page._zr_base, FIRST_FIGURE, ZRPose::s_GetUniqueName(true, "Pose0", -1), true);
  if (figure) tmp_LandingZR(*figure);
  co_return true;
}

Task EditPage_Sub_DioramaEdit::LoadDiorama(ZRDiorama::ModelPtr model) {
  const ZRDiorama::LoadOptions options{.base = _page._zr_base,
                                       .is_use_check = true,
                                       .is_camera_apply = true,
                                       .depth_of_field = _page.MainCamera().Get<DepthOfField>()};
  _zr_diorama = co_await ZRDiorama::toZRDiorama_Coroutine(model, _page, options);
  if (_zr_diorama->_unloadable_num > 0)
    _page.StartTask(
        DoneDialog::Tell(false, "読み込めないものがあります。\n元のジオラマはそのまま残ります。"));
  if (_zr_diorama->_unloadable_num + _zr_diorama->_unowned_num > 0)
    _zr_diorama->_slot_num = _diorama_slot_num = -1;  // saved there unasked, the rest of it would be lost
  _zr_diorama->InitBoundsBoxCollider();
  if (const Vec3 point = _zr_diorama->GetCamLookPos(0); Near(point, Vec3(0)))
    _page.ResetCamLookAt();
  else
    _page.ResetCamLookAt(point);
  _page._multi_camera_base->SetCameraDataList(_zr_diorama->_cam_list);
  SetCameraDOFEnable(_zr_diorama->_cam_list);
  if (_params.IS_DIORAMA_PRESET == true) _zr_diorama->_name = CreateTemplateDioramaName();
}

// ---- Controls ---------------------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::BindControls() {
  const EditHeader& header = *_page._header;
  Util::SetButtonAct(header._step_ui_header_undo_btn, [this] { Undo(); });
  Util::SetButtonAct(header._step_ui_header_redo_btn, [this] { Redo(); });
  Util::SetButtonAct(header._step_ui_step_menu_opne_btn, [this] {
    CloseToggleMenu();
    _page.StartTask(ShowStepItemsListCoroutine(std::exchange(_is_new_diorama, false)));
  });
  const Action open_tips = [this] {
    constexpr int POSING = ProjectDefine::zr_edit_figure_controll_help_tips_id;
    constexpr int PLACING = ProjectDefine::zr_edit_diorama_controll_help_tips_id;
    constexpr int CHOOSING_GROUND = 1003, PHOTOGRAPHING = 1004;
    int tip = PLACING;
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
  Util::SetButtonAct(header._step_ui_diorama_save_btn, [this] { _page.StartTask(SaveDioramaData()); });
  Util::SetButtonAct(_page._step_menu->_step_menu_uioff_btn, [this] {
    if (!_ui_invisible_coroutine.IsRunning())
      _ui_invisible_coroutine = _page.StartTask(Start_UIOFF_Coroutine());
  });
  Util::SetButtonAct(_page._step_menu->_step_menu_bgmlist_btn,
                     [this] { _page.StartTask(Start_BgmList_Coroutine()); });
  Util::SetButtonAct(_page._layers->_step_ui_layers_add_btn, [this] {
    if (_diorama_step_target_zr_type != ZRPackage::ZR_TYPE::NONE)
      _page.StartTask(tmp_StartAddZRObjSelectCoroutin(_diorama_step_target_zr_type));
  });

  const EditTakePhoto& photo = *_page._take_photo;
  Util::SetButtonAct(photo._step_ui_take_photo_view_setting_view_btn, [this] {
    const Ref<SceneObject> setting = _page._take_photo->_step_ui_take_photo_view_setting_settingopen_obj;
    setting->SetActive(!setting->IsActiveSelf());
  });
  photo._step_ui_take_photo_view_setting_gyro_tgl->SetValueChangedFunc(
      [this](bool is_on) { _page._is_gyro = is_on; });
  photo._step_ui_take_photo_view_setting_gyro_tgl->Owner().SetActive(Input::HasGyroscope());
  photo._step_ui_take_photo_view_setting_ar_tgl->SetValueChangedFunc(
      [this](bool is_on) { ChangeBackCam(is_on); });
  photo._step_ui_take_photo_lens_btn->SetButtonAct([this] { OpenDofPanel(); });
  photo._step_ui_take_photo_camera_set_view_btn->SetButtonAct([this] {
    const bool was_open = _page._camera_set_view->IsOpen();
    CloseToggleMenu();
    if (was_open) return;
    _page._camera_set_view->Setup(_page);
    _page._camera_set_view->OpenDialog();
    _page._take_photo->_step_ui_take_photo_camera_set_view_btn->Select(true);
  });
  photo._step_ui_take_photo_view_setting_autocamera_btn->SetButtonAct([this] {
    CloseToggleMenu();
    StartAutoCamera();
  });
  Util::SetButtonAct(photo._step_ui_take_photo_shutter_btn, [this] {
    CloseToggleMenu();
    _page.StartTask(StartDioramaPhotographingCoroutine());
  });
  _page._tap_action.SetAction_DoubleTap([this](Vec2 position) { DoubleTapAction(position); });
}

void EditPage_Sub_DioramaEdit::BindObjectMenu() {
  const EditObjectMenu& menu = *_page._object_menu;
  // Changes of the selection come after a snapshot, and are kept in case of a crash.
  const auto change = [this](auto&& act) {
    return [this, act] {
      if (!_select_zr_obj) return;
      AddBackupZRDioramaLog();
      act(*_select_zr_obj);
      WorkingDataService::Instance().SaveTmpData();
    };
  };
  const auto turn = [&](Vec3 degrees) {
    return change([degrees](ZRObj& obj) { obj._top_obj->Rotate(degrees); });
  };
  Util::SetButtonAct(menu._landing_btn, change([this](ZRObj& obj) { tmp_LandingZR(obj); }));
  Util::SetButtonAct(menu._rot_reset_btn,
                     change([](ZRObj& obj) { obj._top_obj->SetLocalRotation(NO_ROTATION); }));
  Util::SetButtonAct(menu._rotate_extra_obj_x, turn({90, 0, 0}));
  Util::SetButtonAct(menu._rotate_extra_obj_y, turn({0, -90, 0}));
  Util::SetButtonAct(menu._rotate_extra_obj_z, turn({0, 0, 90}));
  menu._step_ui_object_menu_footer_togglegroup_move_tgl->SetValueChangedFunc(
      [this](bool) { SetZRRotPosMode(false); });
  menu._step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl->SetValueChangedFunc(
      [this](bool) { SetZRRotPosMode(true); });
  Util::SetButtonAct(menu._step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn,
                     [this] { ChangeRotAxis(); });
  menu._step_ui_object_menu_upright_sky_mode_tgl->SetValueChangedFunc([this](bool is_on) {
    if (!is_on)
      EndSkyMode();
    else if (!IsSkyMode() && _select_zr_obj)
      _page.StartTask(tmp_StartCamSkyMode_Coroutine());
  });
  Util::SetButtonAct(menu._select_cansel_btn, [this] {
    EndSkyMode();
    CancelSelectZRObj();
  });
  menu._edit_lock_tgl->SetValueChangedFunc([this](bool is_lock) {
    if (!_select_zr_obj) return;
    _select_zr_obj->_is_lock = is_lock;
    ApplyLockToEditPanel(is_lock);
    WorkingDataService::Instance().SaveTmpData();
  });
  Util::SetButtonAct(menu._pose_edit_btn, [this] {
    if (_select_zr_obj) _page.StartTask(StartPoseEditCroutine(_select_zr_obj));
  });
  Util::SetButtonAct(menu._light_setting_btn, [this] {
    if (_select_zr_obj) OpenLightPanel();
  });
}

void EditPage_Sub_DioramaEdit::OpenLightPanel() {
  const auto hidden = std::make_shared<ObjActiveBackup>();
  hidden->AddBackupAndSetActive(_page._layers->Owner(), false);
  hidden->AddBackupAndSetActive(_page._header->Owner(), false);
  hidden->AddBackupAndSetActive(_page._object_menu->Owner(), false);
  AddBackupZRDioramaLog();
  _is_during_light_setting = true;
  _page._obj_light_panel->StartDlg(_page, *_select_zr_obj, [this, hidden] {
    hidden->Restore();
    _is_during_light_setting = false;
    WorkingDataService::Instance().SaveTmpData();
  });
}

void EditPage_Sub_DioramaEdit::OpenDofPanel() {
  const bool was_open = _page._dof_panel->IsOpen();
  CloseToggleMenu();
  if (was_open) return;
  _page._dof_panel->Setup(_page);
  _page._dof_panel->_dof_end_action = [this] {
    _page._take_photo->_step_ui_take_photo_lens_btn->Select(false);
  };
  CancelSelectZRObj();
  _page._dof_panel->StartDlg();
  _page._take_photo->_step_ui_take_photo_lens_btn->Select(true);
}

// ---- While it lives, and its end --------------------------------------------------------------

void EditPage_Sub_DioramaEdit::Update() {
  if (_zr_diorama)
    for (const Ref<ZRObj>& obj : _zr_diorama->_zr_obj_list)
      if (obj) obj->UpdateSelectCol();
  ShowSunkPart();
  _page._tap_action.Update();
  _zr_obj_pose_edit_extension->Update();
}

void EditPage_Sub_DioramaEdit::EndFrame() {
  ClearDioramaBaseSelectScroller();
}

void EditPage_Sub_DioramaEdit::Destory() {
  if (_zr_diorama) _zr_diorama->UnloadAll();
}

}  // namespace tovrik
