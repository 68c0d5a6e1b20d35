/*
 * Connects a scene with a camera device that finds surfaces: one component moves the camera with
 * the device, one shows the surfaces as meshes, one finds where a point of the screen meets them,
 * and one moves the device by mouse or finger. They reach the device through the session and leave
 * it alone while that is inactive. Surfaces are in the session object's own space, so rays are
 * taken into it and hits back out to the world.
 */
#include "platform/ArSession.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"

#include <algorithm>

namespace platform {

using namespace engine;

ENGINE_COMPONENT(ArSession)
ENGINE_COMPONENT(ArCamera)
ENGINE_COMPONENT(ArPlaneManager)
ENGINE_COMPONENT(ArRaycastManager)
ENGINE_COMPONENT(HandheldControl)

// ---- The session ------------------------------------------------------------------------------

namespace {

bool is_device_able = true;
ArAvailability availability = ArAvailability::None;

}  // namespace

ArAvailability ArSession::Availability() {
  return availability;
}

Task ArSession::CheckAvailability() {
  availability = ArAvailability::Checking;
  // Until then callers see Checking.
  co_await NextFrame{};  // a device takes its time to answer
  availability = is_device_able ? ArAvailability::Ready : ArAvailability::Unsupported;
}

void ArSession::SetSupported(bool is_supported) {
  is_device_able = is_supported;
  // The answer from before no longer holds; it takes another CheckAvailability to get one.
  availability = ArAvailability::None;
}

void ArSession::Reset() {
  if (_device) _device->ForgetSurfaces();
}

void ArSession::OnDisabled() {
  // First, as it needs the device.
  Reset();
  _device = nullptr;
}

void ArCamera::OnFollow() {
  if (!_session->IsActiveAndEnabled()) return;
  const CameraDevice& device = _session->Device();
  Owner().SetLocalPosition(device.Position());
  Owner().SetLocalRotation(device.Rotation());
  Get<Camera>()->_field_of_view = device.FieldOfView();
}

// ---- Planes -----------------------------------------------------------------------------------

namespace {

// Flat, fading towards its edge. Its texture coordinates are metres.
std::shared_ptr<Mesh> MeshOf(const FoundSurface& surface) {
  constexpr float EDGE = 0.06f;  // metres
  Vec2 middle{0};
  for (const Vec2 corner : surface.outline) middle += corner / static_cast<float>(surface.outline.size());
  MeshData mesh;
  const auto add = [&mesh](Vec2 at, uint8_t alpha) {
    mesh.vertices.push_back(
        {.position = {at.x, 0, at.y}, .normal = {0, 1, 0}, .uv = at, .color = {255, 255, 255, alpha}});
  };
  // Vertex 0 is the middle. Each corner i then adds two: 1 + 2i, opaque and a little inside, and 2
  // + 2i, transparent on the outline.
  add(middle, 255);
  for (const Vec2 corner : surface.outline) {
    const float length = glm::distance(corner, middle);
    // A corner 0.3 from the middle gets its inner vertex at 1 - 0.06 / 0.3, or 0.8 of the way. One
    // nearer than EDGE gets it in the middle itself, and a length of zero is never divided by.
    add(middle + (corner - middle) * std::max(0.0f, 1 - EDGE / std::max(length, EDGE)), 255);
    add(corner, 0);
  }
  const auto count = static_cast<uint32_t>(surface.outline.size());
  for (uint32_t i = 0; i < count; ++i) {
    // The remainder closes the ring: with four corners the last has inner 7 and next 1. The first
    // triangle belongs to the opaque fan, the other two to the fading strip outside it.
    const uint32_t inner = 1 + 2 * i, next = 1 + 2 * ((i + 1) % count);
    for (const uint32_t index : {0u, next, inner, inner, next, next + 1, inner, next + 1, inner + 1})
      mesh.indices.push_back(index);
  }
  return std::make_shared<Mesh>(std::move(mesh));
}

// For convex outlines, in either direction. The sign of the cross product tells on which side of
// an edge the point lies, and inside it is the same for all edges. In the square from 0 to 1, the
// point (2, 0.5) is left of the bottom edge but right of the one at x = 1, so it is outside. An
// empty outline contains nothing.
bool IsInside(const std::vector<Vec2>& outline, Vec2 point) {
  bool is_left = false, is_right = false;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Vec2 side = outline[(i + 1) % outline.size()] - outline[i], way = point - outline[i];
    (side.x * way.y - side.y * way.x > 0 ? is_left : is_right) = true;
  }
  return is_left != is_right;
}

}  // namespace

void ArPlaneManager::OnFrame() {
  if (!_session->IsActiveAndEnabled()) return;
  CameraDevice& device = _session->Device();
  // With detection off no new ones are sought, but those already found are still shown.
  if (_detection == ArPlaneDetection::Horizontal) device.FindSurfaces();
  const std::vector<FoundSurface>& surfaces = device.Surfaces();
  while (_planes.size() > surfaces.size()) {
    // The object may be gone already.
    if (_planes.back()) _planes.back()->Destroy();
    _planes.pop_back();
  }
  // New entries have an empty outline, so a surface just found differs from them and gets drawn.
  _shown.resize(surfaces.size());
  for (size_t i = 0; i < surfaces.size(); ++i) {
    if (i == _planes.size()) _planes.emplace_back(Owner().AddChild("Plane"));
    // Saves building a mesh anew in each frame for a surface that hasn't changed.
    if (_shown[i].outline == surfaces[i].outline) continue;
    _shown[i] = surfaces[i];
    Show(surfaces[i], *_planes[i]);
  }
}

void ArPlaneManager::Show(const FoundSurface& surface, SceneObject& plane) const {
  plane.SetLocalPosition({0, surface.height, 0});
  MeshRenderer& renderer = plane.GetOrAdd<MeshRenderer>();
  renderer._mesh = MeshOf(surface);
  // Only when it has none, so materials set on a plane later stay.
  if (renderer.SharedMaterials().empty()) renderer.SetMaterials({_material});
}

bool ArRaycastManager::Raycast(Vec2 pixels, std::vector<ArHit>& hits) const {
  hits.clear();
  if (!_session->IsActiveAndEnabled()) return false;
  const SceneObject& room = _session->Owner();
  const Ray ray = _camera->ScreenToRay(pixels);
  // Both points are converted, so that the room's turn and scale go into the direction as well.
  const Vec3 from = room.ToLocal(ray.origin), way = room.ToLocal(ray.At(1)) - from;
  for (const FoundSurface& surface : _session->Device().Surfaces()) {
    // In steps of the ray: from a height of 1.5 down to 0, with way.y at -0.5, it takes 3. A level
    // ray gets -1 and is dropped below, like surfaces behind the user.
    const float distance = way.y == 0 ? -1 : (surface.height - from.y) / way.y;
    const Vec3 place = from + way * distance;
    if (distance <= 0 || !IsInside(surface.outline, {place.x, place.z})) continue;
    const Vec3 to_user = from - place;
    // Turned towards the user about the upright axis only, so that what is placed there stands
    // straight.
    hits.push_back(
        {room.ToWorld(place), room.Rotation() * LookRotation({to_user.x, 0, to_user.z}), distance});
  }
  // Nearest first.
  std::ranges::sort(hits, {}, &ArHit::distance);
  return !hits.empty();
}

// ---- In the hand ------------------------------------------------------------------------------

bool HandheldControl::Handles(PointerEventKind kind) const {
  using enum PointerEventKind;
  return kind == Click || kind == BeginDrag || kind == Drag || kind == EndDrag || kind == Scroll;
}

void HandheldControl::OnPointer(PointerEventKind kind, PointerEvent& event) {
  constexpr float WHEEL_STEP = 0.08f;  // metres
  // The click that ends a drag is no tap. Taps are reported before the session is checked, so they
  // come while it is inactive too.
  if (kind == PointerEventKind::Click && !event.dragging) Tapped.Raise(event.position);
  if (!_session->IsActiveAndEnabled()) return;
  if (kind == PointerEventKind::Scroll) _session->Device().Move({0, 0, event.scroll.y * WHEEL_STEP});
  if (kind == PointerEventKind::Drag) OnDrag(event);
}

// What is under the finger stays there.
void HandheldControl::OnDrag(const PointerEvent& event) const {
  constexpr float REACH = 0.8f;  // metres that the screen's height shows of what one looks at
  CameraDevice& device = _session->Device();
  const float height = Renderer::ScreenSize().y;
  // In heights of the screen, so the same gesture does the same at any resolution.
  const Vec2 way = event.delta / height;
  for (const Touch& other : Input::Touches()) {
    if (other.id == event.pointer) continue;
    const float before = glm::distance(event.position - event.delta, other.position);
    const float apart = glm::distance(event.position, other.position);
    // With two fingers the device moves instead of turning. Sideways each finger's event counts
    // half, so both together make the full way. Spreading them from 200 to 300 pixels on a screen
    // 1000 high gives 0.1 * REACH, or 0.08 metres along z.
    return device.Move(Vec3(-way * 0.5f, (apart - before) / height) * REACH);
  }
  // One finger across the full height goes half way round _around, or without it turns by the
  // field of view. A tenth of the height is 18 degrees, or 6 with a field of view of 60.
  if (_around)
    device.MoveAround(_session->Owner().ToLocal(_around->Position()), way * 180.0f);
  else
    device.Turn(-way * device.FieldOfView());
}

}  // namespace platform
