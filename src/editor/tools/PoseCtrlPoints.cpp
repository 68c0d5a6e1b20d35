/*
 * Puts a point on each bone that can be moved or turned, and lets fingers pose the figure with
 * them. Start registers the pointer handlers and makes the points; End undoes both. A tap or drag
 * chooses a point, and from this choice follow the mode, the panels and which points show. During
 * a drag the events note the finger, while Update moves the bone once a frame: by bending its
 * limb, or by shifting a free object while the standing feet are held in place. A finished drag
 * ends in OnChanged, which saves.
 */
#include "src/editor/tools/PoseCtrlPoints.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "src/core/util/MathUtil.h"
#include "src/editor/tools/PositionCtrlPanel.h"
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/works/WorkingDataService.h"

namespace tovrik {

ENGINE_COMPONENT(PoseCtrlPoint)

using VekEvent::VekEventType;

namespace {

constexpr const char* KEY = "PoseCtrlPoints";

// Parts that are put on stay where they hang.
Ref<ParentVek> GetFollower(const ZRBoneObj& bone) {
  // Without a parent the component doesn't count, and the bone is treated like one that has none.
  const Ref<ParentVek> follower = bone.Get<ParentVek>();
  return follower && follower->IsParent() ? follower : nullptr;
}

// Decides between dragging and turning: where this is false, SetCtrlRotMode forces rotation and
// AddPoints colours the dot green.
bool CanMove(const ZRBoneObj& bone) {
  return bone.IsCtrl_Any() && !GetFollower(bone);
}

// The top bone of a part that hangs on nothing.
bool IsFloating(const ZRBoneObj& bone) {
  // Only the bone directly below the joint's object counts; bones deeper in the same part are
  // posed like others.
  const Ref<ZRPartsJoint> joint = ZRPartsJoint::GetFindZRPartsJoint(bone.Owner());
  return joint && joint->_joint_type == ZRPartsJoint::JointType::WORLD &&
         bone.Owner().Parent() == joint->Owner();
}

// What moves as a whole when the bone does: itself, or the nearest bone above that no joint holds.
Ref<SceneObject> GetFreeObj(const ZRBoneObj& bone) {
  // Can end in null if each object up to the top has a limit; Move then shifts nothing.
  Ref<SceneObject> object = bone.Owner();
  while (object && object->Get<RotationLimit>()) object = object->Parent();
  return object;
}

}  // namespace

void PoseCtrlPoint::OnFollow() {
  // The bone may be gone before its point is.
  if (!_bone) return;
  Owner().SetPosition(_bone->Owner().Position());
  if (const Ref<Camera> camera = Camera::Main()) Owner().SetRotation(camera->Owner().Rotation());
}

// ---- Life -------------------------------------------------------------------------------------

void PoseCtrlPoints::Start() {
  // Ends a former run first, so that a second Start neither doubles the handlers nor leaves the
  // old points behind.
  End();
  const std::pair<VekEventType, bool (PoseCtrlPoints::*)(const PointerEvent&)> handlers[] = {
      {VekEventType::PointerDown, &PoseCtrlPoints::OnPointerDown},
      {VekEventType::BeginDrag, &PoseCtrlPoints::OnDrag},
      {VekEventType::Drag, &PoseCtrlPoints::OnDrag},
      {VekEventType::PointerUp, &PoseCtrlPoints::OnPointerUp}};
  for (const auto& [type, handler] : handlers)
    _chain->CreateVekEvent(
        type, KEY, [this, handler = handler](PointerEvent& event) { return (this->*handler)(event); });
  _holder = SceneObject::Create("bone_ctrl_pt_work");
  _view_lv = ViewLv::NORMAL;
  _is_rot_wanted = false;
  AddPoints(false);
  AddPoints(true);
  ShowPoints();
}

void PoseCtrlPoints::End() {
  // The holder tells whether a run is on, so End can be called at any time.
  if (!_holder) return;
  // Done while the points still exist, because it updates them, and the callback it runs may look
  // at them.
  CancelCtrlPoint();
  _chain->RemoveEvent_fromKeyName(KEY);
  _holder->Destroy();
  _holder = nullptr;
}

void PoseCtrlPoints::Update() {
  // The point outlives its bone here; cancelling takes away the panels made for it.
  if (_ctrl_point_tail && !GetChosenBone()) CancelCtrlPoint();
  const Ref<Camera> camera = Camera::Main();
  // OnDrag only notes where the finger is, so the limbs are solved once a frame, however many
  // events came.
  if (_touch == Touch::Dragging && camera) Move(*camera);
}

void PoseCtrlPoints::RecreateCtrlPointAll(bool is_bone, bool is_funnel) {
  if (!_holder) return;
  // Noted before the points go, since the choice is kept as a point and would be lost with it.
  const Ref<ZRBoneObj> chosen = GetChosenBone();
  for (SceneObject& point : _holder->Children()) {
    const Ref<ZRBoneObj>& bone = point.Get<PoseCtrlPoint>()->_bone;
    // Points whose bone is gone are removed whichever kind was asked for.
    if (!bone || (bone->IsZRPartsBone() ? is_funnel : is_bone)) point.Destroy();
  }
  if (is_bone) AddPoints(false);
  if (is_funnel) AddPoints(true);
  // The finger goes on with the same one.
  _touch = Touch::None;
  _limb.reset();
  for (PoseCtrlPoint* point : _holder->GetAllBelow<PoseCtrlPoint>())
    if (chosen && point->_bone == chosen && chosen->Owner().IsActive()) return Choose(*point, _is_rot_wanted);
  CancelCtrlPoint();
  // CancelCtrlPoint returns early when no point is chosen, so the new points are shown here too.
  ShowPoints();
}

void PoseCtrlPoints::AddPoints(bool is_of_parts) {
  if (!_zr_obj) return;
  const auto point_template = Resources::Load<Template>("Common/Cursol2/CtrlPoint");
  for (const Ref<ZRBoneObj>& bone : _zr_obj->_zr_bone_obj_list) {
    // Bones that can be neither moved nor turned get no point.
    if (!bone || bone->IsZRPartsBone() != is_of_parts || !(bone->IsCtrl_Any() || bone->IsCtrl_Rot()))
      continue;
    auto& point = point_template->Instantiate<PoseCtrlPoint>(_holder);
    point._bone = bone;
    // Otherwise the new point would wait at the holder's origin for its first follow.
    point.OnFollow();
    if (!CanMove(*bone)) point.Find("Dot")->Get<SpriteRenderer>()->_color = {0.14f, 0.58f, 0.42f};
  }
}

void PoseCtrlPoints::SetViewLv(ViewLv level, bool is_re_show) {
  _view_lv = level;
  if (is_re_show) ShowPoints();
}

void PoseCtrlPoints::ShowPoints() {
  if (!_holder) return;
  const Ref<ZRBoneObj> chosen = GetChosenBone();
  // Otherwise the next one can be taken at once.
  const bool is_alone = chosen && (_touch == Touch::Dragging || IsFloating(*chosen));
  for (SceneObject& object : _holder->Children()) {
    const Ref<PoseCtrlPoint> point = object.Get<PoseCtrlPoint>();
    const Ref<ZRBoneObj>& bone = point->_bone;
    // The first test matters when nothing is chosen: a point without a bone would equal the empty
    // choice.
    const bool is_chosen = bone && bone == chosen;
    // The chosen point of a floating part is hidden, as the position handles stand in its place.
    // The others show only while none has to be alone, and up to the view level: level 1 shows
    // bones of levels 0 and 1.
    object.SetActive(
        bone && bone->Owner().IsActive() &&
        (is_chosen ? !IsFloating(*bone) : !is_alone && bone->_view_lv <= static_cast<int>(_view_lv)));
    object.Find("Rim")->Get<SpriteRenderer>()->_color = is_chosen ? Color(0.94f, 0.54f, 0.14f) : Color(1);
  }
}

void PoseCtrlPoints::SetEnabledForCtrlpointRender(bool is_enabled) {
  // Changes only the drawing; points stay active and keep their places.
  if (!_holder) return;
  for (SpriteRenderer* renderer : _holder->GetAllBelow<SpriteRenderer>(true))
    renderer->SetEnabled(is_enabled);
}

void PoseCtrlPoints::SetShow(bool is_show) {
  // The choice survives, so showing again brings back the same panels. A handle that is held is
  // let go when its panel is switched off.
  if (_holder) _holder->SetActive(is_show);
  for (const Ref<ObjCtrlPanel> panel :
       {Ref<ObjCtrlPanel>(_pos_ctrl_panel), Ref<ObjCtrlPanel>(_rot_ctrl_panel),
        Ref<ObjCtrlPanel>(_rot_bone_ctrl_panel)})
    if (panel) panel->Owner().SetActive(is_show);
}

bool PoseCtrlPoints::IsInReach(const SceneObject& touch_area) const {
  const Ref<Camera> camera = Camera::Main();
  // With no camera or no points there is nothing that could be out of reach.
  if (!camera || !_holder) return true;
  return std::ranges::all_of(_holder->GetAllBelow<PoseCtrlPoint>(), [&](const PoseCtrlPoint* point) {
    const Vec3 place = camera->WorldToScreen(point->Owner().Position());
    const std::vector<PointerHit> hits = PointerEvents::Hits(place);
    // Each point must lie before the camera with the touch area as the topmost hit; one point
    // below another piece of the interface makes the whole answer false.
    return place.z > 0 && !hits.empty() && hits.front().object == &touch_area;
  });
}

// ---- The chosen point -------------------------------------------------------------------------

void PoseCtrlPoints::Choose(PoseCtrlPoint& point, bool is_rot) {
  _ctrl_point_tail = point.Owner();
  SetCtrlRotMode(is_rot);
}

// Null means either that nothing is chosen or that the chosen point's bone is gone; Update tells
// the two apart by looking at _ctrl_point_tail as well.
Ref<ZRBoneObj> PoseCtrlPoints::GetChosenBone() const {
  return _ctrl_point_tail ? _ctrl_point_tail->Get<PoseCtrlPoint>()->_bone : nullptr;
}

void PoseCtrlPoints::CancelCtrlPoint() {
  _touch = Touch::None;
  _limb.reset();
  RemovePanels();
  if (!_ctrl_point_tail) return;
  // Cleared before the points are shown and the callback runs, so that both find no choice. The
  // callback runs only if there was one.
  _ctrl_point_tail = nullptr;
  ShowPoints();
  Run(_end_change_act);
}

void PoseCtrlPoints::EndFunnelEdit() {
  // The position panel exists only for a chosen floating part, so a choice on other bones stays.
  if (_pos_ctrl_panel) CancelCtrlPoint();
}

void PoseCtrlPoints::SetCtrlRotMode(bool is_rot) {
  if (!_ctrl_point_tail) return;
  _is_rot_wanted = is_rot;
  // The wish and the mode in force are kept apart. Tapping a bone that can only turn forces
  // rotation, but leaves the wish, so the next movable bone tapped is in move mode again.
  _is_rot = is_rot || !CanMove(*GetChosenBone());
  ShowPoints();
  ShowPanels();
  if (_mode_change_act) _mode_change_act(_is_rot);
}

void PoseCtrlPoints::ShowPanels() {
  RemovePanels();
  const Ref<ZRBoneObj> bone = GetChosenBone();
  const bool is_floating = IsFloating(*bone);
  if (is_floating) {
    _pos_ctrl_panel = PositionCtrlPanel::CreateAndSetupObject(bone->Owner(), *_chain, true);
    SetupPanel(*_pos_ctrl_panel);
  }
  // A floating part has both kinds of handles at once. Other bones get rings only in rotation
  // mode, since for moving the point itself is dragged.
  if (!is_floating && !_is_rot) return;
  const Ref<RotationCtrlPanel2> panel =
      RotationCtrlPanel2::CreateAndSetupObject(bone->Owner(), *_chain, RotationCtrlPanel2::RESOURCE);
  SetupPanel(*panel);
  (is_floating ? _rot_ctrl_panel : _rot_bone_ctrl_panel) = panel;
  const BoolVec3 axes = bone->GetCalcCtrlRotAxis();
  // All off first, because SetEnableAxis leaves unnamed axes as they are. Free x and z give 1 | 4
  // = 5, which shows two rings.
  panel->SetDisableAllAxis();
  panel->SetEnableAxis(axes.x * ObjCtrlPanel::X | axes.y * ObjCtrlPanel::Y | axes.z * ObjCtrlPanel::Z, true);
  panel->_turn_act = [this, bone](Vec3 axis, float degrees) {
    if (bone) Turn(*bone, axis, degrees);
  };
}

void PoseCtrlPoints::SetupPanel(ObjCtrlPanel& panel) {
  panel._act_begin_drag = [this] {
    if (_start_change_act) _start_change_act(_zr_obj);
  };
  panel._act_end_drag = [this] { OnChanged(); };
  // Handles can cover points, so a tap on a handle is passed on to the point within reach below
  // it.
  panel._act_tap = [this](Vec2 pixels) {
    if (const Ref<PoseCtrlPoint> point = FindPoint(pixels)) OnTap(*point);
  };
}

void PoseCtrlPoints::RemovePanels() {
  for (const Ref<ObjCtrlPanel> panel :
       {Ref<ObjCtrlPanel>(_pos_ctrl_panel), Ref<ObjCtrlPanel>(_rot_ctrl_panel),
        Ref<ObjCtrlPanel>(_rot_bone_ctrl_panel)})
    if (panel) panel->Owner().Destroy();
}

// Turns by one of three ways: a follower has its offset turned, a chain shares the angle among its
// links, and other bones turn themselves. In the last two, a joint's own limit has the final word.
void PoseCtrlPoints::Turn(const ZRBoneObj& bone, Vec3 axis, float degrees) const {
  const auto set = [](SceneObject& object, Quat rotation) {
    const Ref<RotationLimit> limit = object.Get<RotationLimit>();
    object.SetLocalRotation(limit ? limit->Apply(rotation) : rotation);
  };
  if (const Ref<ParentVek> follower = GetFollower(bone)) {
    follower->_offset_rot = follower->_offset_rot * AngleAxis(degrees, axis);
    follower->Apply();
  } else if (bone.IsCtrl_MultiHinge()) {
    // 30 degrees over three links make 10 for each.
    const Quat share =
        AngleAxis(degrees / static_cast<float>(bone._multi_hinge_target_bone_list.size()), axis);
    for (const Ref<SceneObject>& link : bone._multi_hinge_target_bone_list) {
      if (!link) continue;
      set(*link, link->LocalRotation() * share);
      // The chain's own limits and those of its joints have to agree.
      for (int round = 0; round < 8 && bone._is_multi_hinge_limit; ++round) {
        // Angles are centred on zero before the clamp: with limits of -30 and 30, 350 would be cut
        // to 30 although it means -10. The joint's limit, applied afterwards, may lead out of the
        // chain's range again, hence the rounds.
        Vec3 angles = ToEuler(link->LocalRotation());
        MathUtil::ConvAngle180_center(angles);
        set(*link, FromEuler(glm::clamp(angles, bone._multi_hinge_limit_min, bone._multi_hinge_limit_max)));
      }
    }
  } else {
    set(bone.Owner(), bone.Owner().LocalRotation() * AngleAxis(degrees, axis));
  }
}

// ---- Fingers ----------------------------------------------------------------------------------

Ref<PoseCtrlPoint> PoseCtrlPoints::FindPoint(Vec2 pixels) const {
  constexpr float TOUCH_RADIUS = 32;  // UI units
  const Ref<Camera> camera = Camera::Main();
  Ref<PoseCtrlPoint> nearest;
  float nearest_distance = TOUCH_RADIUS;
  if (!camera || !_holder) return nearest;
  for (PoseCtrlPoint* point : _holder->GetAllBelow<PoseCtrlPoint>()) {
    const Vec3 place = point->Owner().Position();
    // Start and end are the same place, so this is the distance to a point; behind the camera it
    // is infinite and never chosen.
    const float distance = GetDistanceToLine(*camera, pixels, place, place);
    if (distance > nearest_distance) continue;
    nearest = point;
    nearest_distance = distance;
  }
  return nearest;
}

bool PoseCtrlPoints::OnPointerDown(const PointerEvent& event) {
  if (_touch == Touch::OnPoint || _touch == Touch::Dragging) return true;  // a second finger does nothing
  // Two fingers are the camera's, wherever the second one comes down.
  _touched_point = Input::Touches().size() > 1 ? nullptr : FindPoint(event.position);
  // One finger beside all points may become a tap that ends the choice; this is known only when it
  // lifts.
  _touch = _touched_point ? Touch::OnPoint : Input::Touches().size() > 1 ? Touch::None : Touch::Beside;
  _pointer = event.pointer;
  // False leaves the event to the others in the chain, such as when the finger is beside the
  // points.
  return static_cast<bool>(_touched_point);
}

bool PoseCtrlPoints::OnDrag(const PointerEvent& event) {
  // A finger that moves beside the points is no tap, so lifting it will keep the choice.
  if (_touch == Touch::Beside) _touch = Touch::None;
  if (_touch == Touch::None) return false;
  if (event.pointer != _pointer) return true;
  _finger = event.position;
  const Ref<Camera> camera = Camera::Main();
  if (_touch == Touch::Dragging || !camera || !_touched_point) return true;
  // Set before Choose, because ShowPoints reads it to hide the other points.
  _touch = Touch::Dragging;
  // Another point starts in move mode; the chosen one keeps its mode.
  if (_touched_point->Owner() != _ctrl_point_tail) Choose(*_touched_point, false);
  // Called before the first move, so that the receiver still finds the old pose.
  if (_start_change_act) _start_change_act(_zr_obj);
  BeginMove(*camera);
  return true;
}

bool PoseCtrlPoints::OnPointerUp(const PointerEvent& event) {
  if (_touch == Touch::None || event.pointer != _pointer) return false;
  const Touch touch = std::exchange(_touch, Touch::None);
  if (touch == Touch::Beside) {
    // False is returned after this, so the tap can still serve others.
    CancelCtrlPoint();
    return false;
  }
  if (touch == Touch::Dragging) {
    _finger = event.position;
    // Update may not have run since the last event, so the place where the finger lifted is
    // applied here.
    if (const Ref<Camera> camera = Camera::Main()) Move(*camera);
    _limb.reset();
    _free_obj = nullptr;
    _standing.clear();
    // The touch is over by now, so the points hidden during the drag come back.
    ShowPoints();
    OnChanged();
  } else if (_touched_point) {
    OnTap(*_touched_point);
  }
  return true;
}

// Whoever turns one joint after the other says so once.
void PoseCtrlPoints::OnTap(PoseCtrlPoint& point) {
  // A tap on the chosen point neither rebuilds the panels nor reports a new change.
  if (point.Owner() == _ctrl_point_tail) return;
  Choose(point, _is_rot_wanted);
  if (_start_change_act) _start_change_act(_zr_obj);
}

void PoseCtrlPoints::OnChanged() {
  if (!_zr_obj) return;
  _zr_obj->UpdateBoundsBoxCollider();
  WorkingDataService::Instance().SaveTmpData();
}

void PoseCtrlPoints::BeginMove(const Camera& camera) {
  _limb.reset();
  _free_obj = nullptr;
  _standing.clear();
  const ZRBoneObj& bone = *GetChosenBone();
  // In rotation mode limb and free object stay empty, so Move leaves the pose alone.
  if (_is_rot) return;
  const std::vector<Ref<SceneObject>> joints = bone.GetLimbJointList();
  // A bone with limb joints is reached by bending them; one without, such as in the trunk, takes
  // along what is free above it.
  if (joints.empty()) {
    _free_obj = GetFreeObj(bone);
    CollectStanding();
  } else {
    _limb.emplace(joints, bone.Owner());
  }
  // Has to be set before the next line, which measures on a plane through this place.
  _start_pos = bone.Owner().Position();
  // Keeps the bone from jumping to the finger: grabbed 0.1 beside the bone, it stays 0.1 beside.
  _grab_offset = GetPointBelowFinger(camera) - _start_pos;
}

// Meets the finger's ray with the plane through the start place that faces the camera, so a drag
// keeps the depth. If the start lies 4 ahead and the ray gains 0.8 forward per unit, the point is
// at 5 along the ray.
Vec3 PoseCtrlPoints::GetPointBelowFinger(const Camera& camera) const {
  const Ray ray = camera.ScreenToRay(_finger);
  const Vec3 facing = camera.Owner().Forward();
  return ray.At(glm::dot(_start_pos - ray.origin, facing) / glm::dot(ray.direction, facing));
}

void PoseCtrlPoints::Move(const Camera& camera) {
  const Ref<ZRBoneObj> bone = GetChosenBone();
  if (!bone) return;
  const Vec3 target = GetPointBelowFinger(camera) - _grab_offset;
  if (_limb) _limb->Follow(target);
  // Shifts by what the bone still lacks, as the free object may be one further up: with the object
  // at 1.0, the bone at 1.2 and the target at 1.5, the object goes to 1.3.
  if (_free_obj) _free_obj->SetPosition(_free_obj->Position() + target - bone->Owner().Position());
  // Comes last, since shifting the free object has carried the feet along.
  KeepStanding();
}

// The lowest ends of limbs: feet, paws, the hands of who stands on them. The root takes all of them along.
void PoseCtrlPoints::CollectStanding() {
  constexpr float LEVEL = 0.1f;  // of a limb's length: on the same floor
  if (!_free_obj || _free_obj == _zr_obj->_bone_root) return;
  for (const Ref<ZRBoneObj>& end : _zr_obj->_zr_bone_obj_list) {
    // Only ends below the free object are carried by it and need holding; bones of parts are left
    // out.
    if (!end || !end->IsCtrl_Any() || end->IsZRPartsBone() || !end->Owner().IsBelow(*_free_obj)) continue;
    const std::vector<Ref<SceneObject>> joints = end->GetLimbJointList();
    if (joints.empty()) continue;
    SceneObject& object = end->Owner();
    _standing.push_back({LimbSolver(joints, object), object, object.Position(), object.Rotation()});
  }
  // The minimum below needs at least one entry.
  if (_standing.empty()) return;
  const float floor = std::ranges::min(_standing, {}, [](const Standing& it) { return it.place.y; }).place.y;
  // For limbs 0.8 long the margin is 0.08: with the lowest foot at 0, one at 0.05 stands, while a
  // hand at 0.7 is dropped.
  std::erase_if(_standing, [&](const Standing& it) { return it.place.y - floor > LEVEL * it.limb.Length(); });
}

void PoseCtrlPoints::KeepStanding() {
  constexpr int ROUNDS = 10;
  constexpr float CLOSE_ENOUGH = 0.001f;
  // Each round bends the limbs towards their noted places, then shifts the body by the mean of
  // what they miss. If one of two feet lacks 0.1 downwards, the body sinks by 0.05 and both are
  // solved again.
  for (int round = 0; round < ROUNDS; ++round) {
    Vec3 lack(0);
    for (Standing& standing : _standing) {
      standing.limb.Solve(standing.place);
      standing.limb.Show();
      lack += standing.place - standing.end->Position();
    }
    // With nothing standing the lack is zero, so the loop ends before it divides by the count or
    // uses the free object, which may be null.
    if (glm::length(lack) < CLOSE_ENOUGH) break;
    // It goes as far as they reach and fold.
    _free_obj->SetPosition(_free_obj->Position() + lack / static_cast<float>(_standing.size()));
  }
  // Bending the limbs has turned the ends too, so each gets its noted rotation back, as far as its
  // joint's limit allows.
  for (const Standing& standing : _standing) {
    standing.end->SetRotation(standing.rotation);
    if (const Ref<RotationLimit> limit = standing.end->Get<RotationLimit>())
      standing.end->SetLocalRotation(limit->Apply(standing.end->LocalRotation()));
  }
}

}  // namespace tovrik
