/*
 * Keeps track of which object is chosen and offers what can be done with it: moving, turning,
 * landing, locking, lighting and deleting. Taps on icons and buttons end in SetSelectZRObj or
 * CancelSelectZRObj, which keep outline, icon, menu and gizmo in step with _work._select_zr_obj.
 * Gizmos go through SetZRObjCtrlUIDsipMode, which lets at most one exist. Changes follow an order:
 * first a snapshot, then the change, then SaveTmpData. Update watches for objects pushed into the
 * floor while the move gizmo is there.
 */
#include "src/editor/EditSelection.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/Material.h"
#include "engine/physics/Physics.h"
#include "src/app/VekApp.h"
#include "src/core/util/UtilGeometry.h"
#include "src/core/util/UtilModel.h"
#include "src/core/util/UtilObject.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditIcons.h"
#include "src/editor/EditSkyMode.h"
#include "src/editor/tools/ObjLightPanel.h"
#include "src/editor/tools/PoseCtrlPoints.h"
#include "src/editor/tools/PositionCtrlPanel.h"
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

// Destroys the gizmo's object and forgets it, so it may be called when there is none.
template <class Gizmo>
static void RemoveGizmo(Ref<Gizmo>& gizmo) {
  if (gizmo) gizmo->Owner().Destroy();
  gizmo = nullptr;
}

EditSelection::EditSelection(EditedWork& work, EditIcons& icons, EditSkyMode& sky_mode,
                             PoseCtrlPoints& pose_points)
    : EditPart(work),
      _icons(icons),
      _sky_mode(sky_mode),
      _pose_points(pose_points),
      _select_zr_obj_mat(Resources::Load<Material>("Common/Select_Outline/Select_Outline")) {
  // Changes of the selection come after a snapshot, and are kept in case of a crash.
  const auto change = [this](auto&& act) {
    // The selection is looked up at each tap, not when the button is set up, and a tap without one
    // takes no snapshot.
    return [this, act] {
      if (!_work._select_zr_obj) return;
      _work.AddBackupZRDioramaLog();
      act(*_work._select_zr_obj);
      WorkingDataService::Instance().SaveTmpData();
    };
  };
  // This lambda refers to the local change and is used only inside the constructor. The functions
  // it returns hold their own copies.
  const auto turn = [&](Vec3 degrees) {
    return change([degrees](ZRObj& obj) { obj._top_obj->Rotate(degrees); });
  };
  Util::SetButtonAct(_menu->_landing_btn, change([this](ZRObj& obj) { tmp_LandingZR(obj); }));
  Util::SetButtonAct(_menu->_rot_reset_btn,
                     change([](ZRObj& obj) { obj._top_obj->SetLocalRotation(NO_ROTATION); }));
  Util::SetButtonAct(_menu->_rotate_extra_obj_x, turn({90, 0, 0}));
  Util::SetButtonAct(_menu->_rotate_extra_obj_y, turn({0, -90, 0}));
  Util::SetButtonAct(_menu->_rotate_extra_obj_z, turn({0, 0, 90}));
  _menu->_step_ui_object_menu_footer_togglegroup_move_tgl->SetValueChangedFunc(
      [this](bool) { SetZRRotPosMode(false); });
  _menu->_step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl->SetValueChangedFunc(
      [this](bool) { SetZRRotPosMode(true); });
  Util::SetButtonAct(_menu->_step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn,
                     [this] { ChangeRotAxis(); });
  _menu->_step_ui_object_menu_upright_sky_mode_tgl->SetValueChangedFunc([this](bool is_on) {
    if (!is_on)
      _sky_mode.EndSkyMode();
    else if (!_sky_mode.IsSkyMode() && _work._select_zr_obj)
      _page.StartTask(_sky_mode.tmp_StartCamSkyMode_Coroutine([this] {
        if (_work._select_zr_obj) ApplyLockToEditPanel(_work._select_zr_obj->_is_lock);
      }));
  });
  Util::SetButtonAct(_menu->_select_cansel_btn, [this] { Leave(); });
  _menu->_edit_lock_tgl->SetValueChangedFunc([this](bool is_lock) {
    if (!_work._select_zr_obj) return;
    _work._select_zr_obj->_is_lock = is_lock;
    ApplyLockToEditPanel(is_lock);
    WorkingDataService::Instance().SaveTmpData();
  });
  Util::SetButtonAct(_menu->_light_setting_btn, [this] {
    if (_work._select_zr_obj) OpenLightPanel();
  });

  // There is no gizmo yet, so this only sets the axis button and the turning buttons.
  SetRotAxisTarget_ForDioramaZRObj(FREE);

  _icons._on_tap = [this](Ref<ZRObj> obj) {
    // Tapping the icon of the chosen object gives it up.
    if (obj == _work._select_zr_obj) return Leave();
    SetSelectZRObj(obj);
  };
  _icons._on_delete = [this](Ref<ZRObj> obj) {
    // The view from above belongs to the selection, so it ends before its object is removed.
    if (obj == _work._select_zr_obj) _sky_mode.EndSkyMode();
    // The snapshot comes before the removal, so it still contains the object.
    _work.AddBackupZRDioramaLog();
    RemoveZRObj(obj);
    _icons.CheckDeployObjIcon();
    _work.UpdateCostDisplay();
  };
}

void EditSelection::OpenLightPanel() {
  // Shared, because the panel's end action needs it long after this function has returned.
  // Something must be selected on entry: the object is dereferenced without a check.
  const auto hidden = std::make_shared<ObjActiveBackup>();
  hidden->AddBackupAndSetActive(_page._layers->Owner(), false);
  hidden->AddBackupAndSetActive(_page._header->Owner(), false);
  hidden->AddBackupAndSetActive(_menu->Owner(), false);
  _work.AddBackupZRDioramaLog();
  _page._obj_light_panel->StartDlg(_page, *_work._select_zr_obj, [this, hidden] {
    hidden->Restore();
    WorkingDataService::Instance().SaveTmpData();
  });
}

// ---- Choosing ---------------------------------------------------------------------------------

void EditSelection::SetSelectZRObj(Ref<ZRObj> obj) {
  if (_page.IsEditMode_Figure2()) return;
  // The old object is let go before the new one is set, because the outline is taken off whatever
  // _select_zr_obj names. With null this amounts to deselecting.
  if (_work._select_zr_obj != obj) CancelSelectZRObj();
  if (!obj) return;
  _work._select_zr_obj = obj;
  SetEnableSelectZRObj_Effect(true);
  _icons.UpdateDeployObjIconSelectionDisplay(EditIcons::IndexOf(obj), true);
  // In other steps, and while posing, the object gets its outline and icon mark but neither menu
  // nor gizmo.
  if (!_work.IsZRObjOperatableStep() || _work.IsPoseEditing()) return;

  _menu->Owner().SetActive(true);
  _menu->_pose_edit_btn->Owner().SetActive(obj->IsPoseHasZRType());
  _menu->_light_setting_btn->Owner().SetActive(obj->IsEditObjLight());
  ApplyLockToEditPanel(obj->_is_lock);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([this] { Leave(); }, _menu->Owner());
}

void EditSelection::CancelSelectZRObj() {
  if (_work.IsPoseEditing()) _pose_points.CancelCtrlPoint();
  if (_page.IsEditMode_Figure2()) return;
  // The outline has to go while _select_zr_obj still names the object; after the exchange below
  // there would be nothing to take it from.
  SetEnableSelectZRObj_Effect(false);
  const Ref<ZRObj> old = std::exchange(_work._select_zr_obj, nullptr);
  SetZRObjCtrlUIDsipMode(ZR_OBJ_CTRL_UI_DISP_MODE::HIDE);
  _menu->Owner().SetActive(false);
  _icons.UpdateDeployObjIconSelectionDisplay(EditIcons::IndexOf(old), false);
  if (old) _icons.UpdateDispDeployObjIcon(*old);
}

void EditSelection::Leave() {
  _sky_mode.EndSkyMode();
  CancelSelectZRObj();
}

void EditSelection::SetEnableSelectZRObj_Effect(bool is_enable) {
  // Without a selection or the outline material there is nothing to mark, so callers needn't
  // check.
  if (!_work._select_zr_obj || !_select_zr_obj_mat) return;
  if (is_enable)
    Util::AddMaterial_AllChildren(_work._select_zr_obj->Owner(), _select_zr_obj_mat);
  else
    Util::RemoveMaterial_AllChildren(_work._select_zr_obj->Owner(), _select_zr_obj_mat, false);
}

void EditSelection::RemoveZRObj(Ref<ZRObj> obj) {
  if (!obj) return;
  // Deselecting first takes away the outline and the gizmo attached to the object.
  if (obj == _work._select_zr_obj) CancelSelectZRObj();
  _work._zr_diorama->RemoveZRObj(obj);
  WorkingDataService::Instance().SaveTmpData();
}

// ---- Moving and turning -----------------------------------------------------------------------

void EditSelection::SetZRRotPosMode(bool is_rot_mode) {
  // In these states the handles of whole objects aren't wanted, so the toggles stay as they are.
  if (_page.IsEditMode_Figure2() || _work.IsPoseEditing() || !_work.IsZRObjOperatableStep()) return;
  _menu->_step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl->SetEnableToggle(true, is_rot_mode);
  _menu->_step_ui_object_menu_footer_togglegroup_move_tgl->SetEnableToggle(true, !is_rot_mode);
  _menu->_step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn->Owner().SetActive(is_rot_mode);
  // The view from above is offered only for moving, since its gizmo moves along the floor.
  _menu->_step_ui_object_menu_upright_sky_mode_tgl->Owner().SetActive(!is_rot_mode);
  SetZRObjCtrlUIDsipMode(is_rot_mode ? ZR_OBJ_CTRL_UI_DISP_MODE::ROT : ZR_OBJ_CTRL_UI_DISP_MODE::POS);
}

// Setting the same mode again isn't wasted: both setters remove the old gizmo and make a new one,
// bound to the object selected now.
void EditSelection::SetZRObjCtrlUIDsipMode(ZR_OBJ_CTRL_UI_DISP_MODE mode) {
  _zr_obj_ctrl_ui_disp_mode = mode;
  SetPosCtrlPanel(mode == ZR_OBJ_CTRL_UI_DISP_MODE::POS);
  SetRotCtrlPanel(mode == ZR_OBJ_CTRL_UI_DISP_MODE::ROT);
}

void EditSelection::SetPosCtrlPanel(bool is_active) {
  RemoveGizmo(_pos_ctrl_panel);
  _menu->_move_obj->SetActive(is_active);
  if (!is_active || !_work._select_zr_obj) return;
  _pos_ctrl_panel =
      PositionCtrlPanel::CreateAndSetupObject(*_work._select_zr_obj->_top_obj, _page._vek_event_mgr, true);
  // One snapshot and one save for a whole drag, not for each step of it.
  _pos_ctrl_panel->_act_begin_drag = [this] { _work.AddBackupZRDioramaLog(); };
  _pos_ctrl_panel->_act_end_drag = [] { WorkingDataService::Instance().SaveTmpData(); };
  _pos_ctrl_panel->GetUI3D()->SetBaseScale(0.8f, 0.8f, 0.8f);
  _pos_ctrl_panel->_is_free_over_floor = true;
  if (!_sky_mode.IsSkyMode()) return;
  // From above, height can't be judged.
  _pos_ctrl_panel->SetDisableAllAxis();
  // The axes are bits, so X | Z allows both directions along the floor and leaves out height.
  _pos_ctrl_panel->SetEnableAxis(X | Z, true);
  _pos_ctrl_panel->SetEnableFreeAxis(false);
}

void EditSelection::SetRotCtrlPanel(bool is_active) {
  RemoveGizmo(_rot_ctrl_panel);
  _menu->_rot_obj->SetActive(is_active);
  if (!is_active || !_work._select_zr_obj) return;
  _rot_ctrl_panel = RotationCtrlPanel2::CreateAndSetupObject(
      *_work._select_zr_obj->_top_obj, _page._vek_event_mgr, RotationCtrlPanel2::RESOURCE);
  _rot_ctrl_panel->_act_begin_drag = [this] { _work.AddBackupZRDioramaLog(); };
  _rot_ctrl_panel->_act_end_drag = [] { WorkingDataService::Instance().SaveTmpData(); };
  _rot_ctrl_panel->GetUI3D()->SetBaseScale(0.5f, 0.5f, 0.5f);
  SetRotAxisTarget_ForDioramaZRObj(Y);  // what stands is turned on its feet most of the time
}

// The order is free, Y, X, Z and then free again. It starts with Y because that is the axis used
// first for things that stand.
void EditSelection::ChangeRotAxis() {
  SetRotAxisTarget_ForDioramaZRObj(_diorama_zr_obj_axis == FREE ? Y
                                   : _diorama_zr_obj_axis == Y  ? X
                                   : _diorama_zr_obj_axis == X  ? Z
                                                                : FREE);
}

void EditSelection::SetRotAxisTarget_ForDioramaZRObj(int axis) {
  _diorama_zr_obj_axis = axis;
  SceneObject& button = _menu->_step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn->Owner();
  for (const auto& [name, shown_for] :
       {std::pair("FixFree", int{FREE}), {"FixX", X}, {"FixY", Y}, {"FixZ", Z}})
    Util::SetActive_ObjPath(button, name, axis == shown_for);
  // With Y chosen, only the button that turns about Y is shown; with FREE, all three are.
  for (const auto& [turn, about] : {std::pair(_menu->_rotate_extra_obj_x, int{X}),
                                    {_menu->_rotate_extra_obj_y, Y},
                                    {_menu->_rotate_extra_obj_z, Z}})
    turn->Owner().SetActive(axis == FREE || axis == about);
  // Without a gizmo the axis is only remembered and shown on the buttons. SetRotCtrlPanel chooses
  // Y whenever it makes a new gizmo.
  if (!_rot_ctrl_panel) return;
  _rot_ctrl_panel->SetDisableAllAxis();
  _rot_ctrl_panel->SetEnableAxis(axis == FREE ? X | Y | Z : axis, true);
}

// Brings the menu in line with the lock and the view from above. Posing and light need neither of
// them to be on, while landing is barred by the lock alone.
void EditSelection::ApplyLockToEditPanel(bool is_lock) {
  _menu->_edit_lock_tgl->SetEnableToggle(true, is_lock);
  _menu->_pose_edit_btn->SetInteractable(!is_lock && !_sky_mode.IsSkyMode());
  _menu->_light_setting_btn->SetInteractable(!is_lock && !_sky_mode.IsSkyMode());
  _menu->_landing_btn->SetInteractable(!is_lock);
  if (is_lock || _sky_mode.IsSkyMode()) {
    // A locked object gets no gizmo. An unlocked one seen from above gets the move gizmo, which
    // SetPosCtrlPanel then limits to X and Z.
    SetZRObjCtrlUIDsipMode(is_lock ? ZR_OBJ_CTRL_UI_DISP_MODE::HIDE : ZR_OBJ_CTRL_UI_DISP_MODE::POS);
    // Comes after the mode is set, because HIDE has just switched this group off, and a locked
    // object seen from above still needs it.
    _menu->_move_obj->SetActive(_sky_mode.IsSkyMode());  // the way out of the view from above
    for (const Ref<ToggleText>& toggle :
         {_menu->_step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl,
          _menu->_step_ui_object_menu_footer_togglegroup_move_tgl}) {
      toggle->SetEnableToggle(false, false);
      toggle->UpdateToggle(false);
    }
  } else {
    // Unlocked and in the normal view, the object starts with moving, which also enables the two
    // toggles again.
    SetZRRotPosMode(false);
  }
  if (_work._select_zr_obj) _icons.UpdateDispDeployObjIcon(*_work._select_zr_obj);
}

bool EditSelection::tmp_LandingZR(ZRObj& obj) {
  // What has sunk into the base is found from high above.
  return tmp_ColCheckY(obj, 0) || tmp_ColCheckY(obj, 100);
}

bool EditSelection::tmp_ColCheckY(ZRObj& obj, float offset_y) {
  // Finds the ground under the object and sets its lowest point just below it. False means no
  // ground was found, and the object hasn't moved.
  constexpr float SINK = 0.01f;  // so that no light comes through below
  if (!obj._bounds_box_col) obj.InitBoundsBoxCollider();
  // Brought up to date first, since the height of the lowest point is read from this box.
  obj.UpdateBoundsBoxCollider();
  const Vec3 place = obj._top_obj->Position();
  const std::optional<float> ground = GetGroundBelow(place + Vec3(0, offset_y, 0));
  if (!ground) return false;
  const float bottom = obj._bounds_box_col->WorldBounds().Min().y;
  // The offset only raises the start of the ray. With the place at height 2, the bottom at 1.5 and
  // the ground at 0, the object moves by -1.51: its place is then 0.49 and its bottom -0.01.
  obj._top_obj->SetPosition(place + Vec3(0, *ground - bottom - SINK, 0));
  return true;
}

std::optional<float> EditSelection::GetGroundBelow(Vec3 place) const {
  constexpr float DISTANCE = 1000;
  if (!_work._zr_diorama->_zr_bg) return std::nullopt;
  // The ray takes in whatever it meets, and only hits on the background count, so another object
  // in between isn't taken for the ground.
  const std::vector<RayHit> hits = Physics::RayCastAll({place, {0, -1, 0}}, DISTANCE);
  const auto ground = Util::GetTargetRaycastHit(hits, {_work._zr_diorama->_zr_bg->Owner()});
  return ground ? std::optional(ground->point.y) : std::nullopt;
}

// Whoever moves an object freely easily pushes it into the floor, which can't be seen from everywhere: a ring
// shows where it goes in, and the button that brings it back stands out.
void EditSelection::Update() {
  constexpr float ALLOWED = 0.03f;  // what landing does is less
  constexpr float FEET = 0.3f;      // of its height: what is deeper is looked for from above
  constexpr float FROM_ABOVE = 100;
  std::optional<float> ground;
  Bounds box;
  // Without the move gizmo the ground isn't looked for, so it stays empty and a mark shown earlier
  // is hidden.
  if (_pos_ctrl_panel && _work._select_zr_obj && _work._select_zr_obj->_bounds_box_col) {
    box = _work._select_zr_obj->_bounds_box_col->WorldBounds();
    // For a box that begins at height 0 and is 2 high, the ray starts at 0.6. If the floor is
    // higher than that, the second try from 100 above finds it.
    const Vec3 feet(box.center.x, box.Min().y + box.Size().y * FEET, box.center.z);
    ground = GetGroundBelow(feet);
    if (!ground) ground = GetGroundBelow(feet + Vec3(0, FROM_ABOVE, 0));
  }
  // A landed object lies 0.01 deep, which is under the allowed 0.03 and shows no mark; one at 0.05
  // does.
  const bool is_sunk = ground && *ground - box.Min().y > ALLOWED;
  // The ring is made when it is first needed, then kept and only shown or hidden.
  if (!_sunk_mark) {
    if (!is_sunk) return;
    _sunk_mark = Resources::Load<Template>("EditPage/SunkMark")->Instantiate(_page.Owner());
  }
  _sunk_mark->SetActive(is_sunk);
  Util::SetActive_ObjPath(_menu->_landing_btn->Owner(), "Needed", is_sunk);
  if (!is_sunk) return;
  _sunk_mark->SetPosition({box.center.x, *ground, box.center.z});
  // The ring is as wide as the longer side of the box, but at least 0.2: a box of 1.5 by 0.8 gives
  // 1.5, and one of 0.1 by 0.15 gives 0.2.
  _sunk_mark->SetLocalScale(Vec3(std::max({box.Size().x, box.Size().z, 0.2f})));
}

}  // namespace tovrik
