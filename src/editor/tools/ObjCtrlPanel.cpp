/*
 * Shared finger handling for the handles around a target: derived panels supply the handles, their
 * distance from the finger and the drag itself. Setup must come first, as it sets the target and
 * joins the chain of pointer events. Pointer down picks and holds the nearest handle, the first
 * drag event starts the drag, later ones move the target, and pointer up ends in either the drag
 * or the tap action.
 */
#include "src/editor/tools/ObjCtrlPanel.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Material.h"
#include "engine/input/Input.h"
#include "engine/ui/UiLayer.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(ObjCtrlPanel)

using VekEvent::VekEventType;

namespace {

// Full width of the strip around a handle; FindHandle accepts half of it, 22 units, to each side.
constexpr float TOUCH_WIDTH = 44;  // UI units

float GetPixelsPerUnit() {
  const Vec2 size = Renderer::ScreenSize();
  return std::min(size.x / UiLayer::WIDTH, size.y / UiLayer::HEIGHT);
}

}  // namespace

// Takes the nearest place on the stretch, not on the endless line. From (0,0) to (100,0) with the
// finger at (130,40), the share 1.3 is cut to 1, which leaves 50 pixels, or 25 units at 2 pixels
// per unit.
float GetDistanceToLine(const Camera& camera, Vec2 pixels, Vec3 from, Vec3 to) {
  const Vec3 start = camera.WorldToScreen(from), end = camera.WorldToScreen(to);
  // A point behind the camera has no usable place on the screen; infinity keeps it from being
  // picked.
  if (start.z <= 0 || end.z <= 0) return std::numeric_limits<float>::infinity();
  const Vec2 way = end - start;
  const float length = glm::dot(way, way);
  const float share =
      length > 0 ? std::clamp(glm::dot(pixels - Vec2(start), way) / length, 0.0f, 1.0f) : 0.0f;
  return glm::distance(pixels, Vec2(start) + way * share) / GetPixelsPerUnit();
}

void ObjCtrlPanel::Setup(SceneObject& target, VekEvent::VekEventMgr& chain) {
  _target = target;
  _chain = &chain;
  const std::pair<VekEventType, bool (ObjCtrlPanel::*)(const PointerEvent&)> handlers[] = {
      {VekEventType::PointerDown, &ObjCtrlPanel::OnPointerDown},
      {VekEventType::BeginDrag, &ObjCtrlPanel::OnDrag},
      {VekEventType::Drag, &ObjCtrlPanel::OnDrag},
      {VekEventType::PointerUp, &ObjCtrlPanel::OnPointerUp}};
  for (const auto& [type, handler] : handlers)
    chain.CreateVekEvent(type, GetEventKeyName(),
                         [panel = Ref<ObjCtrlPanel>(*this), handler = handler](PointerEvent& event) {
                           // The handler holds a reference of its own and checks it first, as the
                           // panel may be gone or switched off when an event comes.
                           return panel && panel->IsActiveAndEnabled() && ((*panel).*handler)(event);
                         });
  // Puts the handles in place at once instead of at the end of the frame.
  OnLateFrame();
  GetUI3D()->UpdateTransform();
}

// The address keeps two panels of the same type apart, so that a panel which is destroyed takes
// only its own handlers out of the chain.
std::string ObjCtrlPanel::GetEventKeyName() const {
  std::ostringstream name;
  name << Type().name << static_cast<const void*>(this);
  return name.str();
}

void ObjCtrlPanel::OnDestroyed() {
  if (_chain != nullptr) _chain->RemoveEvent_fromKeyName(GetEventKeyName());
}

void ObjCtrlPanel::OnLateFrame() {
  if (_target) FollowTarget();
}

// Axes whose bit isn't set keep their state: 5 touches X and Z and leaves Y alone.
void ObjCtrlPanel::SetEnableAxis(int axis_bits, bool is_shown) {
  for (int axis = 0; axis < 3; ++axis)
    if ((axis_bits & (1 << axis)) != 0) GetHandle(axis)->SetActive(is_shown);
}

Ref<SceneObject> ObjCtrlPanel::GetHandle(int handle) const {
  return handle < 3 ? _axis_obj[static_cast<size_t>(handle)] : nullptr;
}

Vec3 ObjCtrlPanel::GetUnitAxis(int axis) {
  return {axis == 0, axis == 1, axis == 2};
}

// ---- Fingers ----------------------------------------------------------------------------------

bool ObjCtrlPanel::OnPointerDown(const PointerEvent& event) {
  const Ref<Camera> camera = Camera::Main();
  if (_held != NOTHING) return true;  // a second finger does nothing meanwhile
  if (!camera || !_target || Input::Touches().size() > 1) return false;
  const int handle = FindHandle(*camera, event.position);
  if (handle == NOTHING) return false;
  _pointer = event.pointer;
  Hold(handle);
  return true;
}

int ObjCtrlPanel::FindHandle(const Camera& camera, Vec2 pixels) const {
  int nearest = NOTHING;
  float nearest_distance = TOUCH_WIDTH / 2;
  for (int handle = 0; GetHandle(handle); ++handle) {
    if (!GetHandle(handle)->IsActive()) continue;
    const float distance = GetDistance(handle, camera, pixels);
    // On a tie the later handle wins.
    if (distance > nearest_distance) continue;
    nearest = handle;
    nearest_distance = distance;
  }
  return nearest;
}

// The target moves from where it is, not by the way that told the drag from a tap.
bool ObjCtrlPanel::OnDrag(const PointerEvent& event) {
  const Ref<Camera> camera = Camera::Main();
  if (_held == NOTHING || !camera || !_target) return false;
  // Another finger's drag is swallowed without effect, so that it doesn't reach others during the
  // hold.
  if (event.pointer != _pointer) return true;
  if (!_is_dragging) {
    _is_dragging = true;
    Run(_act_begin_drag);
    // The action may have switched the panel off, which releases the handle; hence the second look
    // at _held.
    if (_held != NOTHING) BeginDrag(*camera, event.position);
    return true;
  }
  Drag(*camera, event.position);
  // The handles follow at once, not only in the late frame.
  FollowTarget();
  return true;
}

bool ObjCtrlPanel::OnPointerUp(const PointerEvent& event) {
  if (_held == NOTHING || event.pointer != _pointer) return false;
  const bool was_dragging = _is_dragging;
  // Comes before the actions, because they may replace this panel, as a tap that chooses another
  // point does. What they need is read beforehand.
  Release();
  if (was_dragging)
    Run(_act_end_drag);
  else if (_act_tap)
    _act_tap(event.position);
  return true;
}

void ObjCtrlPanel::Hold(int handle) {
  _held = handle;
  const auto held_look = Resources::Load<Material>("Common/Cursol2/Held");
  for (ModelRenderer* renderer : GetHandle(handle)->GetAllBelow<ModelRenderer>()) {
    // The shared materials are noted before the held look replaces them, so that Release can put
    // them back.
    _looks.emplace_back(renderer, renderer->SharedMaterials());
    renderer->SetMaterials({held_look});
  }
}

void ObjCtrlPanel::Release() {
  _held = NOTHING;
  _is_dragging = false;
  // The exchange empties the list, so a second Release, such as the one from OnDisabled, changes
  // nothing. Renderers that are gone are skipped.
  for (const auto& [renderer, materials] : std::exchange(_looks, {}))
    if (renderer) renderer->SetMaterials(materials);
}

}  // namespace tovrik
