/*
 * Runs an edit of one thing as a task on the page. Buttons and pointer handlers set flags in a
 * shared Edit, the task looks at them once a frame, and tmp_EndEditAction clears up however the
 * edit ends. Drags, fits, turns, resets and a cancel go through OnChanged, which checks the place,
 * adds an undo step and saves. Setup has to come first, since the rest works through the page it
 * stores.
 */
#include "src/gallery/ObjCtrlPanelUI.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/editor/tools/PositionCtrlPanel.h"
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/gallery/Gallery.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik {

ENGINE_COMPONENT(ObjCtrlPanelUI)

void ObjCtrlPanelUI::ObjPosBackup::Backup(const SceneObject& object) {
  pos = object.LocalPosition();
  rot = object.LocalRotation();
  scale = object.LocalScale();
}

void ObjCtrlPanelUI::ObjPosBackup::Restor(SceneObject& object) const {
  object.SetLocalPosition(pos);
  object.SetLocalRotation(rot);
  object.SetLocalScale(scale);
}

void ObjCtrlPanelUI::Setup(Gallery& page, Action select_photo_act) {
  _gallery_page = &page;
  _select_photo_act = std::move(select_photo_act);
  Owner().SetActive(false);
}

// ---- An edit ----------------------------------------------------------------------------------

void ObjCtrlPanelUI::StartEdit(Ref<GalleryItem> item, Action end_action) {
  // The edit before has to end while its own item and end action are still in the members; set
  // first, the new ones would be cleared and run in their place.
  EndEdit();
  _select_item = item;
  _end_act = std::move(end_action);
  _obj_ctrl_coroutine = _gallery_page->StartTask(tmp_ObjCtrl_Coroutine(item));
}

void ObjCtrlPanelUI::EndEdit() {
  if (!_obj_ctrl_coroutine.IsRunning()) return;
  // A stopped task never reaches its own clearing up, so that is done here. Flags of the edit are
  // not looked at, which is why nothing is put back.
  _obj_ctrl_coroutine.Stop();
  tmp_EndEditAction();
}

// What ends it is its own: a tap on another thing begins the next edit before this one has ended.
Task ObjCtrlPanelUI::tmp_ObjCtrl_Coroutine(Ref<GalleryItem> item) {
  if (!item) co_return;
  ObjPosBackup before;
  before.Backup(item->Owner());
  // Shared, because the handlers on the buttons and the event chain keep it after the task has
  // gone. A late call then sets a flag that no loop reads.
  const auto edit = std::make_shared<Edit>();
  item->SetSelectColor(GalleryItem::BoundingBoxColor::BLUE);
  // The handles have to exist before BindEvents, which asks them for their key name.
  RecreateObjCtrlPanel(CTR_TYPE::Pos);
  BindControls(edit);
  BindEvents(edit);
  _y_fit->Owner().SetActive(item->IsFloorType());
  _z_fit->Owner().SetActive(item->IsWallType());
  _select_photo_btn->Owner().SetActive(item->IsWorksFrameType());
  Owner().SetActive(true);
  // The item is tested again after each frame, as it can go away while the edit waits.
  while (item && !edit->is_end) {
    co_await NextFrame{};
    // Checked every frame, so that the warning follows the thing during a drag and not just when
    // it ends.
    CheckPlace();
  }
  if (item && edit->is_cancel) {
    // A cancel is a change like others: after two turns and a cancel, three undo steps have been
    // added, the last with the thing back in its old place.
    before.Restor(item->Owner());
    OnChanged();
  }
  tmp_EndEditAction();
}

void ObjCtrlPanelUI::tmp_EndEditAction() {
  _gallery_page->_vek_event_mgr.RemoveEvent_fromKeyName(OBJ_CTRL_EVNET_NAME);
  Owner().SetActive(false);
  DeleteObjCtrlPanel();
  // Needs _select_item, so it comes before that is cleared.
  CheckPlace();
  _select_item = nullptr;
  // With the handle empty, an EndEdit from within the end action returns at once instead of
  // clearing up a second time.
  _obj_ctrl_coroutine = {};
  _gallery_page->GetGalleryData()->UpdateUI_GalleryItemHitArea(nullptr);
  // Last, and taken out of the member before it runs: the end action may start another edit, whose
  // own action then stays in _end_act.
  Run(std::exchange(_end_act, {}));
}

void ObjCtrlPanelUI::CheckPlace() {
  if (!_select_item) return;
  const Ref<GalleryData> room = _gallery_page->GetGalleryData();
  room->UpdateUI_GalleryItemHitArea(_select_item);
  const bool is_fine = _select_item->_is_pos_check_ok;
  // The text is hidden as soon as the place is fine; its words are chosen just for a bad place,
  // where an overlap is told before leaving the area.
  _place_text->Owner().SetActive(!is_fine);
  if (is_fine) return;
  const char* const why = room->IsLayerArea(*_select_item) ? "ほかのジオラマと重なっています。"
                                                           : "置ける場所からはみ出しています。";
  _place_text->SetText(GetTextData(why)->text);
}

void ObjCtrlPanelUI::OnChanged() {
  CheckPlace();
  _gallery_page->GetGalleryData()->AddUndoData();
  WorkingDataService::Instance().SaveTmpData();
}

// ---- Handles ----------------------------------------------------------------------------------

void ObjCtrlPanelUI::RecreateObjCtrlPanel(CTR_TYPE type) {
  // The old handles go first, so there is at most one set. With None, or without an item, none are
  // made.
  DeleteObjCtrlPanel();
  if (_select_item && type != CTR_TYPE::None) {
    SceneObject& target = _select_item->Owner();
    VekEvent::VekEventMgr& chain = _gallery_page->_vek_event_mgr;
    if (type == CTR_TYPE::Rot)
      _obj_ctrl_panel = RotationCtrlPanel2::CreateAndSetupObject(target, chain, RotationCtrlPanel2::RESOURCE);
    else
      _obj_ctrl_panel = PositionCtrlPanel::CreateAndSetupObject(target, chain, true);
    // Called at the end of a drag, so a whole drag makes one undo step.
    _obj_ctrl_panel->_act_end_drag = [this] { OnChanged(); };
    _obj_ctrl_panel->GetUI3D()->SetBaseScale(Vec3(1));
  }
  for (const Ref<Button>& button : {_rot_x_90, _rot_y_90, _rot_z_90})
    button->Owner().SetActive(type == CTR_TYPE::Rot);
  UpdateUI();
}

void ObjCtrlPanelUI::DeleteObjCtrlPanel() {
  // The member is emptied before the object is destroyed, so GetCtrlType gives None from then on.
  if (_obj_ctrl_panel) std::exchange(_obj_ctrl_panel, nullptr)->Owner().Destroy();
}

void ObjCtrlPanelUI::UpdateUI() {
  const CTR_TYPE type = GetCtrlType();
  if (type == CTR_TYPE::None) return;
  _pos_ctrl_toggle->SetEnableToggle(true, type == CTR_TYPE::Pos);
  _rot_ctrl_toggle->SetEnableToggle(true, type == CTR_TYPE::Rot);
}

// ---- Buttons ----------------------------------------------------------------------------------

void ObjCtrlPanelUI::BindControls(const EditPtr& edit) {
  // The toggle's own value is ignored. RecreateObjCtrlPanel ends in UpdateUI, which sets both
  // toggles from the handles that really exist.
  _pos_ctrl_toggle->SetValueChangedFunc([this](bool) { RecreateObjCtrlPanel(CTR_TYPE::Pos); });
  _rot_ctrl_toggle->SetValueChangedFunc([this](bool) { RecreateObjCtrlPanel(CTR_TYPE::Rot); });
  UpdateUI();
  Util::SetButtonAct(_y_fit, [this] { Fit({0, -1, 0}); });
  Util::SetButtonAct(_z_fit, [this] { Fit({0, 0, 1}); });
  Util::SetButtonAct(_rot_x_90, [this] { Turn({1, 0, 0}); });
  Util::SetButtonAct(_rot_y_90, [this] { Turn({0, -1, 0}); });
  Util::SetButtonAct(_rot_z_90, [this] { Turn({0, 0, 1}); });
  Util::SetButtonAct(_rot_reset, [this] { ResetRotation(); });
  Util::SetButtonAct(_select_photo_btn, [this] { Run(_select_photo_act); });
  Util::SetButtonAct(_ok_btn, [edit] { edit->is_end = true; });
  // Sets both flags; is_end alone, as for OK, would leave the thing where it is.
  Util::SetButtonAct(_cancel_btn, [edit] { edit->is_end = edit->is_cancel = true; });
}

void ObjCtrlPanelUI::Fit(Vec3 direction) {
  // A fit that reports no success adds no undo step.
  if (_select_item && _select_item->UpdatePos_FitArea(GalleryItem::BOUNDING_MESH, direction)) OnChanged();
}

void ObjCtrlPanelUI::Turn(Vec3 axis) {
  if (!_select_item) return;
  SceneObject& object = _select_item->Owner();
  // Multiplied on the right, the turn is about the thing's own axis, not its parent's: once tipped
  // by 90 degrees about x, it turns about its tipped y. Four taps on one button bring it back.
  object.SetLocalRotation(object.LocalRotation() * glm::angleAxis(glm::radians(90.0f), axis));
  OnChanged();
}

void ObjCtrlPanelUI::ResetRotation() {
  if (!_select_item) return;
  // Dioramas have their rest position at 180 degrees about y, other things at 0.
  _select_item->Owner().SetLocalEuler({0, _select_item->IsZRDiorama() ? 180 : 0, 0});
  OnChanged();
}

// ---- Fingers beside the handles ---------------------------------------------------------------

void ObjCtrlPanelUI::BindEvents(const EditPtr& edit) {
  VekEvent::VekEventMgr& chain = _gallery_page->_vek_event_mgr;
  // Handlers are found by name, so those of an earlier edit are taken off before new ones are
  // added; otherwise one tap would be handled twice.
  chain.RemoveEvent_fromKeyName(OBJ_CTRL_EVNET_NAME);
  const auto add = [&](VekEvent::VekEventType type, VekEvent::VekEventFunc handler) {
    chain.CreateVekEvent_TargetLowPriority(type, OBJ_CTRL_EVNET_NAME, _obj_ctrl_panel->GetEventKeyName(),
                                           std::move(handler));
  };
  using enum VekEvent::VekEventType;
  // The camera follows a finger also when that came down on a thing: full rooms leave no place beside them.
  add(PointerDown, [edit](PointerEvent&) { return edit->is_drag = false; });
  // Remembered until the next PointerDown, so that lifting the finger after a drag isn't taken for
  // a tap.
  add(Drag, [edit](PointerEvent&) {
    edit->is_drag = true;
    return false;
  });
  add(PointerUp, [this, edit](PointerEvent& event) {
    if (!edit->is_drag) OnPointerUp(event.position, *edit);
    return false;
  });
}

void ObjCtrlPanelUI::OnPointerUp(Vec2 point, Edit& edit) {
  const Ref<GalleryItem> item = _gallery_page->PickItem(point);
  // A tap on the thing being edited changes nothing. One on an empty place ends the edit, and one
  // on another thing also selects that.
  if (item && item == _select_item) return;
  // This is the flag of this edit alone. An edit begun by the selection below has its own Edit and
  // isn't ended by it.
  edit.is_end = true;
  if (item) _gallery_page->SetSelectItem(item);
}

}  // namespace tovrik
