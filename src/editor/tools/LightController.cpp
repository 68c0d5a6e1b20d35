#include "src/editor/tools/LightController.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/UiLayer.h"
#include "src/editor/EditPage.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(LightController)

void LightController::Init(EditPage& page) {
  using enum VekEvent::VekEventType;
  _edit_page = page;
  VekEvent::VekEventMgr& chain = page._vek_event_mgr;
  chain.CreateVekEvent(PointerDown, KEY, [this](PointerEvent& event) { return OnPointerDown(event); });
  chain.CreateVekEvent(PointerUp, KEY, [this](PointerEvent& event) { return OnPointerUp(event); });
  chain.CreateVekEvent(BeginDrag, KEY, [this](PointerEvent& event) {
    if (_pointer != event.pointer) return false;
    _grip = SunPixels() - event.position;  // the finger has moved a little before this counts as a drag
    return true;
  });
  for (const VekEvent::VekEventType type : {Drag, EndDrag})
    chain.CreateVekEvent(type, KEY, [this](PointerEvent& event) { return OnDrag(event); });
}

void LightController::OnDestroyed() {
  if (_edit_page) _edit_page->_vek_event_mgr.RemoveEvent_fromKeyName(KEY);
}

Ref<Light> LightController::GetLight() const {
  for (Light* light : _edit_page->_light_list->GetAllBelow<Light>())
    if (light->_kind == LightKind::Directional) return light;
  return nullptr;
}

static float PixelsPerUnit() {
  return std::min(Renderer::ScreenSize().x / UiLayer::WIDTH, Renderer::ScreenSize().y / UiLayer::HEIGHT);
}

void LightController::OnLateFrame() {
  // Units of the layout, between the panels of light and zoom and the one of the views, which would hide the
  // sun. From the middle: at the edge of a broad screen the ball would look like an egg.
  constexpr Vec2 FROM_MIDDLE{-260, 400};
  constexpr float DISTANCE = 2;
  const Ref<Light> light = _edit_page ? GetLight() : nullptr;
  if (!light) return;
  const Vec2 pixels = Vec2(Renderer::ScreenSize().x / 2, 0) + FROM_MIDDLE * PixelsPerUnit();
  Owner().SetPosition(_edit_page->MainCamera().ScreenToWorld(Vec3(pixels, DISTANCE)));
  Owner().SetRotation(light->Owner().Rotation());
}

Vec2 LightController::SunPixels() const {
  return _edit_page->MainCamera().WorldToScreen(_sun->Position());
}

bool LightController::OnPointerDown(const PointerEvent& event) {
  constexpr float REACH = 88;
  if (!IsActiveAndEnabled() || _pointer || !GetLight()) return false;
  const Vec3 ball = _edit_page->MainCamera().WorldToScreen(Owner().Position());
  if (glm::distance(Vec2(ball), event.position) > REACH * PixelsPerUnit()) return false;
  _pointer = event.pointer;
  _grip = SunPixels() - event.position;
  _is_behind = _edit_page->MainCamera().WorldToScreen(_sun->Position()).z > ball.z;
  return true;
}

bool LightController::OnDrag(const PointerEvent& event) {
  if (_pointer != event.pointer) return false;
  PointSun(event.position + _grip);
  return true;
}

bool LightController::OnPointerUp(const PointerEvent& event) {
  if (_pointer != event.pointer) return false;
  _pointer.reset();
  return true;
}

// The sun goes to where the ball is below the finger, on the side where it is; beside the ball, along its
// edge.
void LightController::PointSun(Vec2 pixels) {
  const Ref<Light> light = GetLight();
  if (!light) return;
  const Vec3 center = Owner().Position();
  const float radius = glm::distance(_sun->Position(), center);
  const Ray ray = _edit_page->MainCamera().ScreenToRay(pixels);
  const Vec3 way = Normalized(ray.direction);
  const float nearest = glm::dot(center - ray.origin, way);
  const Vec3 beside = ray.origin + way * nearest - center;
  const float inside = radius * radius - glm::dot(beside, beside);
  const Vec3 place = beside + way * (inside > 0 ? std::sqrt(inside) : 0) * (_is_behind ? 1.0f : -1.0f);
  if (Normalized(place) != Vec3(0)) light->Owner().SetRotation(LookRotation(-place));
}

}  // namespace tovrik
