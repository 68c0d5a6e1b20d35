/*
 * Puts stamps over a photo and lets fingers move, resize and turn them. The manager copies an item
 * from the template for each stamp. One-finger drags reach the item as events, while OnFrame reads
 * two-finger gestures from all touches on the screen; the corners turn their own drags into scale
 * and rotation. A backup is asked for before a gesture changes the stamp's place, size or angle.
 * Saved places depend on the screen that KeepScreen measured, so that must run before any
 * conversion.
 */
#include "src/photo/Stamp2CreateManager.h"

#include "engine/core/ComponentType.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiLayer.h"
#include "src/content/ItemTables.h"
#include "src/core/VekDbg.h"
#include "src/core/util/MathUtil.h"
#include "src/core/util/UtilText.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(Stamp2ScaleButton)
ENGINE_COMPONENT(Stamp2CreateItem)
ENGINE_COMPONENT(Stamp2CreateManager)

// ---- A corner ---------------------------------------------------------------------------------

void Stamp2ScaleButton::Initialize(Stamp2CreateItem& item) {
  _item = item;
  _event_trigger->Add(PointerEventKind::BeginDrag, [this](PointerEvent& event) { OnBeginDrag(event); });
  _event_trigger->Add(PointerEventKind::Drag, [this](PointerEvent& event) { OnDrag(event); });
  _event_trigger->Add(PointerEventKind::EndDrag, [](PointerEvent&) { VekDbg::Log("scale OnEndDrag()"); });
}

void Stamp2ScaleButton::OnBeginDrag(const PointerEvent& event) {
  VekDbg::Log("scale OnBeginDrag()");
  _item->AddBackup();
  // Measured from where the finger came down, so the way it went before the drag began counts too.
  HoldAt(event.press_position);
}

// The corner keeps its place below the finger.
void Stamp2ScaleButton::HoldAt(Vec2 pixels) {
  const Vec2 point = _item->PointFromMiddle(pixels);
  _begin_distance = glm::length(point);
  _begin_scale = _item->Owner().LocalScale().x;
  // The difference is kept: with the finger at 40 degrees and the stamp at 10 it is 30, and a
  // finger at 70 then turns the stamp to 40.
  _begin_angle = MathUtil::getFromToAngle(Vec2(0), point) - _item->Owner().LocalEuler().z;
}

void Stamp2ScaleButton::OnDrag(const PointerEvent& event) {
  // The start values are taken anew while the stamp itself is dragged, so the corner goes on later
  // without a jump.
  if (_item->IsDragd()) return HoldAt(event.position);  // by a finger on the stamp as well
  const Vec2 point = _item->PointFromMiddle(event.position);
  const float distance = glm::length(point);
  // A finger exactly on the middle gives no direction, and a start distance of 0 can't be divided
  // by.
  if (_begin_distance <= 0 || distance <= 0) return;
  // Begun 100 from the middle at scale 0.8, a finger at 150 gives 1.2.
  _item->SetScale(_begin_scale * distance / _begin_distance);
  const float angle = MathUtil::getFromToAngle(Vec2(0), point);
  VekDbg::Log(Util::Format("begin_drag_pos = ({0}, {1})", point.x, point.y));
  VekDbg::Log(Util::Format("angle = {0}", angle));
  _item->SetRotation(angle - _begin_angle);
}

// ---- A stamp ----------------------------------------------------------------------------------

void Stamp2CreateItem::SetData(int man_id, std::shared_ptr<const MStampModel> row,
                               SelectStampFunc select_func, std::function<void(bool)> add_backup_log_act,
                               Action on_delete_call) {
  _create_stamp_model = std::make_shared<CretaeStampModel>();
  _create_stamp_model->man_id = man_id;
  _add_backup_log_act = std::move(add_backup_log_act);

  // The table has percent: 80 becomes 0.8. It is read here because row is moved away below.
  const float scale = row->def_scale * 0.01f;
  Owner().SetLocalScale({scale, scale, 1});  // for whoever saves it before its picture has come
  Owner().SetActive(true);
  _create_stamp_model->i_stamp =
      IStamp::Create_fromMStampModel(_stamp_image, std::move(row), [self = Ref<Stamp2CreateItem>(*this)] {
        if (self) self->OnEndCreateStamp();
      });

  _select_func = std::move(select_func);
  _stamp_button->Clicked().Add([this] {
    if (!_is_multi_touch_drag) _select_func(_create_stamp_model);  // a finger of a pinch taps nothing
  });
  Util::SetButtonAct(_delete_button, std::move(on_delete_call), DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_stamp_rotate_fetch_button, [this] { RotateStamp(); });
  _event_trigger->Add(PointerEventKind::Down, [this](PointerEvent&) { ++_finger_count; });
  // OnDisabled may set the count to 0 while a finger is still down. Its Up must not make it -1, or
  // OnFrame would no longer see that the gesture is over.
  _event_trigger->Add(PointerEventKind::Up,
                      [this](PointerEvent&) { _finger_count = std::max(_finger_count - 1, 0); });
  _event_trigger->Add(PointerEventKind::BeginDrag, [this](PointerEvent& event) { OnBeginDrag(event); });
  _event_trigger->Add(PointerEventKind::Drag, [this](PointerEvent& event) { OnDrag(event); });
  _event_trigger->Add(PointerEventKind::EndDrag, [](PointerEvent&) {
    VekDbg::Log("OnEndDrag()");
    VekDbg::Log("touch_count = " + std::to_string(Input::Touches().size()));
  });
  for (const Ref<Stamp2ScaleButton>& corner : _scale_button) corner->Initialize(*this);
  // Nothing is chosen yet, but the call also hides the frame of the fresh copy.
  SetSelect(false);
}

// Catches up on what had to wait for the picture: the saved place, and the frame, which SetSelect
// keeps hidden until _is_initialized is set.
void Stamp2CreateItem::OnEndCreateStamp() {
  _is_initialized = true;
  if (_saved) ApplySaved();
  UpdateSelectScale();
  if (_is_select) SetSelect(true);
}

void Stamp2CreateItem::SetSelect(bool is_select) {
  // Only a real change ends the gesture. Choosing the same stamp again in the middle of a drag
  // must not lead to a second backup.
  if (_is_select != is_select) EndGesture();
  _is_select = is_select;
  if (_create_stamp_model->i_stamp) _create_stamp_model->i_stamp->SetSelect(is_select);
  if (is_select) _select_obj->_order = UiLayer::Of(*Owner().Parent())->_order + 1;
  _select_obj->Owner().SetActive(is_select && _is_initialized);
}

void Stamp2CreateItem::SetActiveEditMode(bool is_edit_mode) {
  _stamp_image->SetCatchesTouches(is_edit_mode);
}

// ---- Saved and restored -----------------------------------------------------------------------

IStampModel Stamp2CreateItem::CretaeIStampModel() const {
  // A restored stamp doesn't stand in its saved place until the picture has come, so its transform
  // would give a wrong record.
  if (_saved && !_is_initialized) return *_saved;
  IStampModel model;
  model.SetData_fromTransform(_create_stamp_model->i_stamp->_m_stamp_model->stamp_id, Owner(),
                              *UiLayer::Of(Owner())->ActiveCamera());
  // Only x and y are replaced, by pixels of the kept screen; z stays as SetData made it.
  model.pos = Vec3(Layer().ToSavedPixels(Vec2(Owner().LocalPosition())), model.pos.z);
  // On its way through the layer the place loses some digits. Who compares records sees only real changes.
  constexpr float SAME_PIXELS = 0.5f;
  // Saved at 120 and measured at 119.98, it is 120 again; at 121 the new place counts.
  if (_saved && glm::distance(Vec2(model.pos), Vec2(_saved->pos)) < SAME_PIXELS) model.pos = _saved->pos;
  return model;
}

void Stamp2CreateItem::RestoreStamp(const IStampModel& saved) {
  _saved = saved;
  if (_is_initialized) ApplySaved();
}

// Needs _saved, which both callers make sure of. The scale is taken as saved, without the limits
// of SetScale.
void Stamp2CreateItem::ApplySaved() {
  Owner().SetLocalPosition(Vec3(Layer().FromSavedPixels(Vec2(_saved->pos)), 0));
  Owner().SetLocalScale(_saved->scale);
  SetRotation(_saved->rot_z);
  UpdateSelectScale();
}

// ---- Size and rotation ------------------------------------------------------------------------

void Stamp2CreateItem::SetScale(float scale) {
  // A scale of 7 becomes 5. The frame has to be fitted after each change, as its own scale undoes
  // that of the stamp.
  Owner().SetLocalScale(Vec3(std::clamp(scale, 0.0f, MAX_STAMP_SCALE)));
  UpdateSelectScale();
}

void Stamp2CreateItem::SetRotation(float degrees) {
  const Vec3 angles = Owner().LocalEuler();
  Owner().SetLocalEuler({angles.x, angles.y, degrees});
}

void Stamp2CreateItem::RotateStamp() {
  constexpr float STEP = 45;
  // Goes to the nearest step, forward or back: 100 becomes 90 and 113 becomes 135. Exact halves go
  // to the even step, so 22.5 becomes 0 and 67.5 becomes 90.
  SetRotation(STEP * std::nearbyint(Owner().LocalEuler().z / STEP));
}

// The frame covers the stamp, but its lines and buttons keep their size. Around a small one it is larger: the
// fingers need room between the corners.
void Stamp2CreateItem::UpdateSelectScale() {
  constexpr float SMALLEST = 176;
  const Vec3 scale = Owner().LocalScale();
  // A stamp shrunk to 0 has no inverse; the frame keeps its last size.
  if (scale.x <= 0 || scale.y <= 0) return;
  SceneObject& frame = _select_obj->Owner();
  frame.SetLocalScale({1 / scale.x, 1 / scale.y, 1});
  // A stamp of 200 by 300 at scale 0.5 measures 100 by 150, so the frame is 176 by 176; at scale 2
  // it is 400 by 600.
  frame.Rect().SetSize(glm::max(Owner().Rect().Size() * Vec2(scale), Vec2(SMALLEST)));
}

// Upright above the stamp, or below it where there's no room, and never outside the photo.
void Stamp2CreateItem::PlaceTools() {
  constexpr float GAP = 20, EDGE = 16;
  const float angle = glm::radians(Owner().LocalEuler().z);
  const Vec2 frame = _select_obj->Owner().Rect().Size();
  const Vec2 size = _tools->Rect().Size();
  // How far the middle of the tools may be from the photo's middle: 1000 wide with tools of 200
  // gives 384 to each side. The 0 keeps the limits of the clamp in order when the tools don't fit.
  const Vec2 room =
      glm::max((AspectMaskManager::PhotoSize(Owner().Parent()->Rect().Size()) - size) / 2.0f - EDGE, Vec2(0));
  const Vec2 middle(Owner().LocalPosition());
  // Half the height of the turned frame, half the tools and the gap. A frame of 200 by 100 at 90
  // degrees stands 200 high; with tools of 60 that makes 150.
  const float away =
      (std::abs(std::sin(angle)) * frame.x + std::abs(std::cos(angle)) * frame.y + size.y) / 2 + GAP;
  // Below only if there is no room above and enough below. If neither has room, they go above and
  // the clamp pushes them back over the stamp.
  const bool is_below = middle.y + away > room.y && middle.y - away >= -room.y;
  const Vec2 place = glm::clamp(middle + Vec2(0, is_below ? -away : away), -room, room);
  // Cancels the stamp's rotation, both for the tools themselves and for their offset, which was
  // reckoned along the axes of the parent.
  const Quat upright = glm::inverse(Owner().LocalRotation());
  _tools->SetLocalRotation(upright);
  _tools->SetLocalPosition(upright * Vec3(place - middle, 0));
}

// ---- Fingers ----------------------------------------------------------------------------------

void Stamp2CreateItem::AddBackup() const {
  if (_add_backup_log_act) _add_backup_log_act(false);
}

Vec2 Stamp2CreateItem::PointOnParent(Vec2 pixels) const {
  const SceneObject& parent = *Owner().Parent();
  return UiLayer::Of(parent)->ScreenToLocal(parent, pixels);
}

const Stamp2CreateManager& Stamp2CreateItem::Layer() const {
  // Relies on the stamps standing directly below the manager's own object.
  return *Owner().Parent()->Get<Stamp2CreateManager>();
}

Vec2 Stamp2CreateItem::PointFromMiddle(Vec2 pixels) const {
  return PointOnParent(pixels) - Vec2(Owner().LocalPosition());
}

void Stamp2CreateItem::BeginGesture() {
  // The old value tells whether this is the first call of the gesture. A drag that grows into a
  // pinch thus makes one backup.
  if (!std::exchange(_has_begun, true)) AddBackup();
}

void Stamp2CreateItem::OnBeginDrag(const PointerEvent& event) {
  VekDbg::Log("OnBeginDrag()");
  // Comes before BeginGesture: a changed choice ends the gesture in SetSelect, which would forget
  // that the backup was made.
  if (!_is_select) _select_func(_create_stamp_model);
  BeginGesture();
  // With the finger at (30, 10) and the stamp at (20, 10) this is (-10, 0); a finger at (50, 10)
  // then puts the stamp at (40, 10).
  _diff_pos = -PointFromMiddle(event.position);
}

void Stamp2CreateItem::OnDrag(const PointerEvent& event) {
  if (!_is_select) return;
  // Set even if a second finger keeps the stamp from moving here: the corners and IsDraged ask for
  // it.
  _is_drag = true;
  if (Input::Touches().size() == 1 && !_is_multi_touch_drag)
    Owner().SetLocalPosition(Vec3(PointOnParent(event.position) + _diff_pos, 0));
}

void Stamp2CreateItem::EndGesture() {
  _has_begun = false;
  _is_drag = false;
  _is_multi_touch_drag = false;
}

void Stamp2CreateItem::OnLateFrame() {
  // Done once a frame and not in the setters, because place, size and rotation all decide where
  // the tools belong.
  if (_select_obj->Owner().IsActive()) PlaceTools();
}

void Stamp2CreateItem::OnDisabled() {
  _finger_count = 0;
  EndGesture();
}

// Two fingers, also when only one of them is on the stamp, or only the other one moves. Whenever one comes or
// goes, the stamp stays as it is and follows them from there. A gesture ends here, after the tap and the end
// of drag that a lifted finger brings.
void Stamp2CreateItem::OnFrame() {
  if (_finger_count == 0) return EndGesture();
  const std::vector<Touch>& touches = Input::Touches();
  const int count = static_cast<int>(touches.size());
  // The count alone isn't enough: one finger may go and another come within the same frame. The
  // exchange stands first so that the new count is stored in either case.
  const bool are_same =
      std::exchange(_pre_touch_count, count) == count &&
      std::ranges::none_of(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
  if (count < 2) return;
  // Set before the question whether the stamp is chosen, so that a pinch on one that isn't doesn't
  // count as a tap either.
  if (!std::exchange(_is_multi_touch_drag, true))
    VekDbg::Log("**************************** マルチタップ 検知");
  if (!_is_select) return;
  BeginGesture();
  _is_drag = true;

  const float distance = glm::distance(touches[0].position, touches[1].position);
  const float angle = MathUtil::getFromToAngle(touches[0].position, touches[1].position);
  // With both fingers on one point there is nothing to divide by; a new base is taken until they
  // are apart.
  if (are_same && _multi_touch_base_distance > 0) {
    VekDbg::Log("**************************** マルチタップ ドラッグ");
    // Fingers 200 apart at scale 1 give 1.5 when they are 300 apart.
    SetScale(distance / _multi_touch_base_distance * _multi_touch_base_scale);
    SetRotation(angle - _multi_touch_base_angle + _multi_touch_euler_angle);
    return;
  }
  _multi_touch_base_distance = distance;
  _multi_touch_base_scale = Owner().LocalScale().x;
  _multi_touch_base_angle = angle;
  _multi_touch_euler_angle = Owner().LocalEuler().z;
}

// ---- All stamps -------------------------------------------------------------------------------

const std::shared_ptr<CretaeStampModel>& Stamp2CreateManager::CreateStamp(
    std::shared_ptr<const MStampModel> row, SelectStampFunc select_func) {
  Stamp2CreateItem& item = _stamp_item_list.AddCopy(*_item_base, Owner());
  // Each stamp gets the two functions as they are now. They have to be set before the first stamp;
  // a later change doesn't reach those that exist.
  item.SetData(_next_man_id++, std::move(row), std::move(select_func), _add_backup_log_act, _onDeleteCall);
  // The reference points into the item, so who needs the model after the stamp is deleted must
  // copy it.
  return item.GetModel();
}

void Stamp2CreateManager::KeepScreen() {
  const UiLayer& layer = *UiLayer::Of(Owner());
  layer.ScreenToWorld(Vec2(0));  // a hidden layer follows its camera only when asked: before it's measured
  _screen.middle = layer.WorldToScreen(Owner().Position());
  _screen.pixels_per_unit = layer.PixelsPerUnit();
}

Vec2 Stamp2CreateManager::ToSavedPixels(Vec2 place) const {
  // With the middle at (540, 960) and 2 pixels per unit, (10, -5) becomes (560, 950);
  // FromSavedPixels goes the same way back.
  return _screen.middle + place * _screen.pixels_per_unit;
}

Vec2 Stamp2CreateManager::FromSavedPixels(Vec2 pixels) const {
  return (pixels - _screen.middle) / _screen.pixels_per_unit;
}

std::vector<IStampModel> Stamp2CreateManager::CreateIStampList() const {
  std::vector<IStampModel> stamps;
  // In the order of the list, so the record also keeps what ChangePriorityUp and
  // ChangePriorityDown did.
  for (const Ref<Stamp2CreateItem>& item : _stamp_item_list) stamps.push_back(item->CretaeIStampModel());
  return stamps;
}

bool Stamp2CreateManager::IsSelect(int man_id) const {
  const Ref<Stamp2CreateItem> item = FindItem(man_id);
  // An id whose stamp is gone counts as not chosen.
  return item && item->IsSelect();
}

bool Stamp2CreateManager::IsDraged() const {
  return std::ranges::any_of(_stamp_item_list,
                             [](const Ref<Stamp2CreateItem>& item) { return item->IsDragd(); });
}

void Stamp2CreateManager::SetActiveEditMode(bool is_edit_mode) {
  // Reaches only the stamps that exist now; one made later starts the way its template is.
  for (const Ref<Stamp2CreateItem>& item : _stamp_item_list) item->SetActiveEditMode(is_edit_mode);
}

}  // namespace tovrik
