// The selected object: how it is chosen, moved and turned, and how a figure is posed.
#include "engine/assets/Resources.h"
#include "engine/core/Answer.h"
#include "engine/physics/Physics.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/util/ModeScope.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilModel.h"
#include "src/core/util/UtilObject.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/LightController.h"
#include "src/editor/tools/PositionCtrlPanel.h"
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "src/figure/CamUtil.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

namespace {

template <class Gizmo>
void RemoveGizmo(Ref<Gizmo>& gizmo) {
  if (gizmo) gizmo->Owner().Destroy();
  gizmo = nullptr;
}

int IconIndexOf(const Ref<ZRObj>& obj) {
  const Ref<DeployIconData> icon = obj ? obj->Get<DeployIconData>() : nullptr;
  return icon ? icon->index : -1;
}

}  // namespace

// ---- Choosing ---------------------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::SetSelectZRObj(Ref<ZRObj> obj) {
  if (_page.IsEditMode_Figure2()) return;
  if (_select_zr_obj != obj) CancelSelectZRObj();
  if (!obj) return;
  _select_zr_obj = obj;
  SetEnableSelectZRObj_Effect(true);
  _select_deploy_obj_icon_index = IconIndexOf(obj);
  UpdateDeployObjIconSelectionDisplay(_select_deploy_obj_icon_index, true);
  if (!IsZRObjOperatableStep() || IsPoseEditing()) return;

  const EditObjectMenu& menu = *_page._object_menu;
  menu.Owner().SetActive(true);
  menu._pose_edit_btn->Owner().SetActive(obj->IsPoseHasZRType());
  menu._light_setting_btn->Owner().SetActive(obj->IsEditObjLight());
  ApplyLockToEditPanel(obj->_is_lock);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(
      [this] {
        EndSkyMode();
        CancelSelectZRObj();
      },
      menu.Owner());
}

void EditPage_Sub_DioramaEdit::CancelSelectZRObj() {
  if (IsPoseEditing()) _zr_obj_pose_edit_extension->CancelCtrlPoint();
  if (_page.IsEditMode_Figure2()) return;
  SetEnableSelectZRObj_Effect(false);
  const Ref<ZRObj> old = std::exchange(_select_zr_obj, nullptr);
  SetZRObjCtrlUIDsipMode(ZR_OBJ_CTRL_UI_DISP_MODE::HIDE);
  _page._object_menu->Owner().SetActive(false);
  UpdateDeployObjIconSelectionDisplay(std::exchange(_select_deploy_obj_icon_index, -1), false);
  if (old) UpdateDispDeployObjIcon(*old);
}

void EditPage_Sub_DioramaEdit::SetEnableSelectZRObj_Effect(bool is_enable) {
  if (!_select_zr_obj || !_select_zr_obj_mat) return;
  if (is_enable)
    Util::AddMaterial_AllChildren(_select_zr_obj->Owner(), _select_zr_obj_mat);
  else
    Util::RemoveMaterial_AllChildren(_select_zr_obj->Owner(), _select_zr_obj_mat, false);
}

void EditPage_Sub_DioramaEdit::DoubleTapAction(Vec2 screen_position) {
  if (_page._dof_panel->IsOpen()) return _page._dof_panel->DoubleTapAction(screen_position);
  if (_ui_invisible_coroutine.IsRunning() || IsPoseEditing() || _is_during_light_setting ||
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
  if (!hits.empty() && !IsSkyMode()) _page.SetLookPos(hits.front().point, true);
  if (const auto seen = DOFPanel::FindSeen(camera, screen_position); seen && GetEnableDepthOfField()) {
    DOFParam lens = GetDofParam();
    lens.focusDistance = glm::distance(camera.Owner().Position(), *seen);  // the camera turns to it
    SetDOFParam(lens);
  }
  const auto found = std::ranges::find_if(hits, [](const RayHit& hit) {
    const Ref<ZRObj> obj = hit.object->GetAbove<ZRObj>();
    return obj && !obj->IsZRType_BG();
  });
  if (found == hits.end()) {
    EndSkyMode();
    CancelSelectZRObj();
    return;
  }
  if (!IsZRObjOperatableStep()) return;
  const Ref<ZRObj> obj = found->object->GetAbove<ZRObj>();
  ChangeDioramaStep(obj->IsZRType_ZR() ? STEP_ITEMS::DIORAMA_FIGURE_SELECT
                                       : STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT);
  SetSelectZRObj(obj);
}

// ---- Moving and turning -----------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::SetZRRotPosMode(bool is_rot_mode) {
  if (_page.IsEditMode_Figure2() || IsPoseEditing() || !IsZRObjOperatableStep()) return;
  const EditObjectMenu& menu = *_page._object_menu;
  menu._step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl->SetEnableToggle(true, is_rot_mode);
  menu._step_ui_object_menu_footer_togglegroup_move_tgl->SetEnableToggle(true, !is_rot_mode);
  menu._step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn->Owner().SetActive(is_rot_mode);
  menu._step_ui_object_menu_upright_sky_mode_tgl->Owner().SetActive(!is_rot_mode);
  SetZRObjCtrlUIDsipMode(is_rot_mode ? ZR_OBJ_CTRL_UI_DISP_MODE::ROT : ZR_OBJ_CTRL_UI_DISP_MODE::POS);
}

void EditPage_Sub_DioramaEdit::SetZRObjCtrlUIDsipMode(ZR_OBJ_CTRL_UI_DISP_MODE mode) {
  _zr_obj_ctrl_ui_disp_mode = mode;
  SetPosCtrlPanel(mode == ZR_OBJ_CTRL_UI_DISP_MODE::POS);
  SetRotCtrlPanel(mode == ZR_OBJ_CTRL_UI_DISP_MODE::ROT);
}

void EditPage_Sub_DioramaEdit::SetPosCtrlPanel(bool is_active) {
  RemoveGizmo(_pos_ctrl_panel);
  _page._object_menu->_move_obj->SetActive(is_active);
  if (!is_active || !_select_zr_obj) return;
  _pos_ctrl_panel =
      PositionCtrlPanel::CreateAndSetupObject(*_select_zr_obj->_top_obj, _page._vek_event_mgr, true);
  _pos_ctrl_panel->_act_begin_drag = [this] { AddBackupZRDioramaLog(); };
  _pos_ctrl_panel->_act_end_drag = [] { WorkingDataService::Instance().SaveTmpData(); };
  _pos_ctrl_panel->GetUI3D()->SetBaseScale(0.8f, 0.8f, 0.8f);
  _pos_ctrl_panel->_is_free_over_floor = true;
  if (!IsSkyMode()) return;
  // From above, height can't be judged.
  _pos_ctrl_panel->SetDisableAllAxis();
  _pos_ctrl_panel->SetEnableAxis(X | Z, true);
  _pos_ctrl_panel->SetEnableFreeAxis(false);
}

void EditPage_Sub_DioramaEdit::SetRotCtrlPanel(bool is_active) {
  RemoveGizmo(_rot_ctrl_panel);
  _page._object_menu->_rot_obj->SetActive(is_active);
  if (!is_active || !_select_zr_obj) return;
  _rot_ctrl_panel = RotationCtrlPanel2::CreateAndSetupObject(*_select_zr_obj->_top_obj, _page._vek_event_mgr,
                                                             RotationCtrlPanel2::RESOURCE);
  _rot_ctrl_panel->_act_begin_drag = [this] { AddBackupZRDioramaLog(); };
  _rot_ctrl_panel->_act_end_drag = [] { WorkingDataService::Instance().SaveTmpData(); };
  _rot_ctrl_panel->GetUI3D()->SetBaseScale(0.5f, 0.5f, 0.5f);
  SetRotAxisTarget_ForDioramaZRObj(Y);  // what stands is turned on its feet most of the time
}

void EditPage_Sub_DioramaEdit::ChangeRotAxis() {
  SetRotAxisTarget_ForDioramaZRObj(_diorama_zr_obj_axis == FREE ? Y
                                   : _diorama_zr_obj_axis == Y  ? X
                                   : _diorama_zr_obj_axis == X  ? Z
                                                                : FREE);
}

void EditPage_Sub_DioramaEdit::SetRotAxisTarget_ForDioramaZRObj(int axis) {
  _diorama_zr_obj_axis = axis;
  const EditObjectMenu& menu = *_page._object_menu;
  SceneObject& button = menu._step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn->Owner();
  for (const auto& [name, shown_for] :
       {std::pair("FixFree", int{FREE}), {"FixX", X}, {"FixY", Y}, {"FixZ", Z}})
    Util::SetActive_ObjPath(button, name, axis == shown_for);
  for (const auto& [turn, about] : {std::pair(menu._rotate_extra_obj_x, int{X}),
                                    {menu._rotate_extra_obj_y, Y},
                                    {menu._rotate_extra_obj_z, Z}})
    turn->Owner().SetActive(axis == FREE || axis == about);
  if (!_rot_ctrl_panel) return;
  _rot_ctrl_panel->SetDisableAllAxis();
  _rot_ctrl_panel->SetEnableAxis(axis == FREE ? X | Y | Z : axis, true);
}

void EditPage_Sub_DioramaEdit::ApplyLockToEditPanel(bool is_lock) {
  const EditObjectMenu& menu = *_page._object_menu;
  menu._edit_lock_tgl->SetEnableToggle(true, is_lock);
  menu._pose_edit_btn->SetInteractable(!is_lock && !IsSkyMode());
  menu._light_setting_btn->SetInteractable(!is_lock && !IsSkyMode());
  menu._landing_btn->SetInteractable(!is_lock);
  if (is_lock || IsSkyMode()) {
    SetZRObjCtrlUIDsipMode(is_lock ? ZR_OBJ_CTRL_UI_DISP_MODE::HIDE : ZR_OBJ_CTRL_UI_DISP_MODE::POS);
    menu._move_obj->SetActive(IsSkyMode());  // the way out of the view from above
    for (const Ref<ToggleText>& toggle : {menu._step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl,
                                          menu._step_ui_object_menu_footer_togglegroup_move_tgl}) {
      toggle->SetEnableToggle(false, false);
      toggle->UpdateToggle(false);
    }
  } else {
    SetZRRotPosMode(false);
  }
  if (_select_zr_obj) UpdateDispDeployObjIcon(*_select_zr_obj);
}

bool EditPage_Sub_DioramaEdit::tmp_LandingZR(ZRObj& obj) {
  // What has sunk into the base is found from high above.
  return tmp_ColCheckY(obj, 0) || tmp_ColCheckY(obj, 100);
}

bool EditPage_Sub_DioramaEdit::tmp_ColCheckY(ZRObj& obj, float offset_y) {
  constexpr float SINK = 0.01f;  // so that no light comes through below
  if (!obj._bounds_box_col) obj.InitBoundsBoxCollider();
  obj.UpdateBoundsBoxCollider();
  const Vec3 place = obj._top_obj->Position();
  const std::optional<float> ground = GetGroundBelow(place + Vec3(0, offset_y, 0));
  if (!ground) return false;
  const float bottom = obj._bounds_box_col->WorldBounds().Min().y;
  obj._top_obj->SetPosition(place + Vec3(0, *ground - bottom - SINK, 0));
  return true;
}

std::optional<float> EditPage_Sub_DioramaEdit::GetGroundBelow(Vec3 place) const {
  constexpr float DISTANCE = 1000;
  if (!_zr_diorama->_zr_bg) return std::nullopt;
  const std::vector<RayHit> hits = Physics::RayCastAll({place, {0, -1, 0}}, DISTANCE);
  const auto ground = Util::GetTargetRaycastHit(hits, {_zr_diorama->_zr_bg->Owner()});
  return ground ? std::optional(ground->point.y) : std::nullopt;
}

// Whoever moves an object freely easily pushes it into the floor, which can't be seen from everywhere: a ring
// shows where it goes in, and the button that brings it back stands out.
void EditPage_Sub_DioramaEdit::ShowSunkPart() {
  constexpr float ALLOWED = 0.03f;  // what landing does is less
  constexpr float FEET = 0.3f;      // of its height: what is deeper is looked for from above
  constexpr float FROM_ABOVE = 100;
  std::optional<float> ground;
  Bounds box;
  if (_pos_ctrl_panel && _select_zr_obj && _select_zr_obj->_bounds_box_col) {
    box = _select_zr_obj->_bounds_box_col->WorldBounds();
    const Vec3 feet(box.center.x, box.Min().y + box.Size().y * FEET, box.center.z);
    ground = GetGroundBelow(feet);
    if (!ground) ground = GetGroundBelow(feet + Vec3(0, FROM_ABOVE, 0));
  }
  const bool is_sunk = ground && *ground - box.Min().y > ALLOWED;
  if (!_sunk_mark) {
    if (!is_sunk) return;
    _sunk_mark = Resources::Load<Template>("EditPage/SunkMark")->Instantiate(_page.Owner());
  }
  _sunk_mark->SetActive(is_sunk);
  const EditObjectMenu& menu = *_page._object_menu;
  Util::SetActive_ObjPath(menu._landing_btn->Owner(), "Needed", is_sunk);
  if (!is_sunk) return;
  _sunk_mark->SetPosition({box.center.x, *ground, box.center.z});
  _sunk_mark->SetLocalScale(Vec3(std::max({box.Size().x, box.Size().z, 0.2f})));
}

void EditPage_Sub_DioramaEdit::RemoveZRObj(Ref<ZRObj> obj) {
  if (!obj) return;
  if (obj == _select_zr_obj) CancelSelectZRObj();
  _zr_diorama->RemoveZRObj(obj);
  WorkingDataService::Instance().SaveTmpData();
}

// ---- Posing -----------------------------------------------------------------------------------

Task EditPage_Sub_DioramaEdit::StartPoseEditCroutine(Ref<ZRObj> figure) {
  if (!figure || IsPoseEditing()) co_return;
  _pose_edit_zr_obj = figure;
  const Answer<> end;
  _pose_edit_end_act = end.Gives();
  ZR_OBJ_CTRL_UI_DISP_MODE gizmo = ZR_OBJ_CTRL_UI_DISP_MODE::HIDE;
  ModeScope hidden(_page, [this, &gizmo] { PutBackAfterPoseEdit(gizmo); });
  co_await EndReqSkyMode(true);
  _page._edit_guid_manager->HideAll();  // of the steps, whose bar goes

  const auto hide = [&hidden](const Ref<SceneObject>& obj) { hidden.AddBackupAndSetActive(obj, false); };
  gizmo = _zr_obj_ctrl_ui_disp_mode;
  SetZRObjCtrlUIDsipMode(ZR_OBJ_CTRL_UI_DISP_MODE::HIDE);
  const EditHeader& header = *_page._header;
  for (const Ref<SceneObject>& obj :
       {Ref(_page._object_menu->Owner()), Ref(_page._figure_view->Owner()), Ref(_page._layers->Owner()),
        Ref(header._step_ui_diorama_save_btn->Owner()), Ref(header._step_ui_step_menu_opne_btn->Owner()),
        Ref(header._step_ui_menu_btn->Owner()), header._header_menu_obj, _page._cam_look_pos_obj})
    hide(obj);
  for (const Ref<Button>& button : {header._step_ui_header_undo_btn, header._step_ui_header_redo_btn})
    hidden.AddBackupAndSetActive(button->Owner(), true);
  hide(_page._light_controller->Owner());
  hidden.AddBackupAndSetActive(_page._poseing->Owner(), true);
  SetEnableSelectZRObj_Effect(false);
  for (const Ref<ZRObj>& obj : _zr_diorama->_zr_obj_list) obj->SetEnableSelectCol(false);
  BindPoseing(figure);
  _zr_obj_pose_edit_extension->_zr_obj = figure;
  _zr_obj_pose_edit_extension->Start();
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([this] { Run(_pose_edit_end_act); },
                                                       _page._poseing->Owner());

  co_await NextFrame{};  // the controls are in their places
  const Vec3 eye = _page.MainCamera().Owner().Position(), look = _page._cam_look_pos;
  const std::optional<Vec3> posing_eye = figure && !end.IsGiven() ? BringIntoReach(*figure) : std::nullopt;
  co_await end;
  // The view that was composed comes back, unless another one was chosen meanwhile.
  if (posing_eye && glm::distance(*posing_eye, _page.MainCamera().Owner().Position()) < 0.001f) {
    _page._cam_look_pos = look;
    _page.StartTask(CamUtil::MoveTo_Pos_Look_Coroutine(_page.MainCamera(), eye, look, 0.3f));
  }
}

void EditPage_Sub_DioramaEdit::PutBackAfterPoseEdit(ZR_OBJ_CTRL_UI_DISP_MODE gizmo) {
  _pose_edit_zr_obj = nullptr;
  _pose_edit_end_act = {};
  _zr_obj_pose_edit_extension->CancelCtrlPoint();
  _zr_obj_pose_edit_extension->End();
  ZoomToPoint(false);
  for (const Ref<ZRObj>& obj : _zr_diorama->_zr_obj_list)
    if (obj) obj->SetEnableSelectCol(true);
  UpdateCostDisplay();
  WorkingDataService::Instance().SaveTmpData();
  const bool is_forced = std::exchange(_is_pose_edit_forced_end, false);
  if (is_forced) {
    CancelSelectZRObj();
  } else {
    if (!_page.IsEditMode_Figure2()) SetEnableSelectZRObj_Effect(true);
    if (_select_zr_obj && !_select_zr_obj->_is_lock) SetZRObjCtrlUIDsipMode(gizmo);
  }
  Run(std::exchange(_after_pose_edit_act, {}));
  _page.EndTutorialOperation();
}

void EditPage_Sub_DioramaEdit::EndPoseEdit(Action next_action) {
  if (!IsPoseEditing()) return Run(next_action);
  _is_pose_edit_forced_end = true;
  _after_pose_edit_act = std::move(next_action);
  Run(_pose_edit_end_act);
}

static Task ZoomWhileOn(Ref<EditPage> page, Ref<SceneObject> point, Ref<ToggleText> toggle) {
  constexpr float SECONDS = 0.5f, HEIGHT = 0.5f, PART = 0.5f;
  const Vec3 eye = page->MainCamera().Owner().Position(), look = page->_cam_look_pos;
  while (toggle->isOn() && point) {
    page->_cam_look_pos = point->Position();
    co_await CamUtil::MoveTo_FitDistance_Hei(page->MainCamera(), page->_cam_look_pos, HEIGHT, SECONDS, PART);
    co_await Until{[&toggle] { return !toggle->isOn(); }};
    page->_cam_look_pos = look;
    co_await CamUtil::MoveTo_Pos_Look_Coroutine(page->MainCamera(), eye, look, SECONDS);
  }
}

void EditPage_Sub_DioramaEdit::BindPoseing(Ref<ZRObj> figure) {
  const EditPoseing& panel = *_page._poseing;
  ZRObj_PoseEditExtension& tool = *_zr_obj_pose_edit_extension;
  const auto show_point_controls = [this](bool is_shown) {
    const EditPoseing& poseing = *_page._poseing;
    poseing._step_ui_poseing_selected_obj->SetActive(is_shown);
    poseing._step_ui_poseing_groupbase_obj->SetActive(is_shown);
    poseing._step_ui_poseing_notselected_obj->SetActive(!is_shown);
  };
  const auto show_mode = [this](bool is_rot) {
    const EditPoseing& poseing = *_page._poseing;
    poseing._step_ui_poseing_selected_toggle_rotate_tgl->SetEnableToggle(true, is_rot);
    poseing._step_ui_poseing_selected_toggle_mode_tgl->SetEnableToggle(true, !is_rot);
  };
  show_point_controls(false);
  tool._start_change_act = [this, show_point_controls](Ref<ZRObj>) {
    show_point_controls(true);
    AddBackupZRDioramaLog();
  };
  tool._end_change_act = [this, show_point_controls] {
    ZoomToPoint(false);
    show_point_controls(false);
  };
  tool._mode_change_act = show_mode;

  Util::SetButtonAct(panel._step_ui_poseing_ok_btn, [this] { Run(_pose_edit_end_act); });
  Util::SetButtonAct(panel._step_ui_poseing_notselected_pose_btn, [this, figure] {
    _page.StartTask(_page.StartPoseSelectCorutine(figure, [this] { UpdateCostDisplay(); }));
  });
  Util::SetButtonAct(panel._step_ui_poseing_save_btn,
                     [this, figure] { _page.StartTask(_zr_obj_pose_edit_extension->SavePoseData(figure)); });
  Util::SetButtonAct(panel._step_ui_poseing_notselected_parts_btn, [this] {
    _zr_obj_pose_edit_extension->CancelCtrlPoint();
    _zr_obj_pose_edit_extension->StartPartsSelectDlg();
  });
  panel._step_ui_poseing_selected_toggle_mode_tgl->SetValueChangedFunc(
      [this](bool) { _zr_obj_pose_edit_extension->SetCtrlRotMode(false); });
  panel._step_ui_poseing_selected_toggle_rotate_tgl->SetValueChangedFunc(
      [this](bool) { _zr_obj_pose_edit_extension->SetCtrlRotMode(true); });
  panel._step_ui_poseing_groupbase_cam_parts_zoom_tgl->SetEnableToggle(true, false);
  panel._step_ui_poseing_groupbase_cam_parts_zoom_tgl->SetValueChangedFunc(
      [this](bool is_on) { ZoomToPoint(is_on); });

  // More and more points, then the usual ones again.
  const std::array<Ref<SceneObject>, 3> marks{panel._step_ui_poseing_parting_difficulty_btn_mode_1_obj,
                                              panel._step_ui_poseing_parting_difficulty_btn_mode_2_obj,
                                              panel._step_ui_poseing_parting_difficulty_btn_mode_3_obj};
  const auto set_level = [this, marks](int level) {
    for (int i = 0; i < 3; ++i) marks[static_cast<size_t>(i)]->SetActive(i == level);
    _zr_obj_pose_edit_extension->SetViewLv(static_cast<ZRObj_PoseEditExtension::ViewLv>(10 + level), true);
  };
  set_level(0);
  const auto level = std::make_shared<int>(0);
  Util::SetButtonAct(panel._step_ui_poseing_parting_difficulty_btn, [this, set_level, level] {
    _zr_obj_pose_edit_extension->CancelCtrlPoint();
    set_level(*level = (*level + 1) % 3);
  });
}

// The camera goes to a figure whose points aren't all within reach. Gives where it will be then.
std::optional<Vec3> EditPage_Sub_DioramaEdit::BringIntoReach(ZRObj& figure) {
  constexpr float PART = 0.4f;  // of the picture's height, which is more than its width
  if (_zr_obj_pose_edit_extension->IsInReach(*_page._input_canvas) || !figure._bounds_box_col)
    return std::nullopt;
  const Camera& camera = _page.MainCamera();
  const Bounds box = figure._bounds_box_col->WorldBounds();
  const float size = std::max({box.Size().x, box.Size().y, box.Size().z});
  const Vec3 eye = box.center + Normalized(camera.Owner().Position() - box.center) *
                                    CamUtil::GetCalcFitCamDistance_Hei(camera, size, PART);
  _page._cam_look_pos = box.center;
  _page.StartTask(CamUtil::MoveTo_Pos_Look_Coroutine(_page.MainCamera(), eye, box.center, 0.3f));
  return eye;
}

// The camera goes near to the chosen point, and back to where it was.
void EditPage_Sub_DioramaEdit::ZoomToPoint(bool is_on) {
  const Ref<ToggleText> toggle = _page._poseing->_step_ui_poseing_groupbase_cam_parts_zoom_tgl;
  toggle->SetEnableToggle(true, is_on);
  if (is_on && !_zoom_task.IsRunning())
    _zoom_task = _page.StartTask(ZoomWhileOn(_page, _zr_obj_pose_edit_extension->_ctrl_point_tail, toggle));
}

}  // namespace tovrik
