/*
 * Keeps a list of the enabled cameras and turns points between the world and the screen. Enabling
 * and disabling are what maintain the list, and both the main camera and the drawing order are
 * looked up in it. The conversions share one measure, half the visible size at a distance, so that
 * the ways there and back agree.
 */
#include "engine/graphics/Camera.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Renderer.h"

namespace engine {

ENGINE_COMPONENT(Camera)

namespace {

std::vector<Camera*>& Active() {
  // Never destroyed, so a camera that is disabled late in the program's end still finds the list.
  static auto& active = *new std::vector<Camera*>;  // in the order of their activation
  return active;
}

}  // namespace

void Camera::OnEnabled() {
  Active().push_back(this);
}
void Camera::OnDisabled() {
  std::erase(Active(), this);
}

Ref<Camera> Camera::Main() {
  const Scene* active_scene = &Scenes::Active();
  Ref<Camera> main;
  for (Camera* camera : Active()) {
    const Scene* scene = camera->Owner().GetScene();
    if (!camera->_is_main || scene == nullptr || scene->IsLeaving()) continue;
    if (scene == active_scene) return camera;
    // The earliest activated main camera of another scene is only kept in reserve, as one of the
    // active scene may still follow.
    if (!main) main = camera;
  }
  return main;
}

std::vector<Camera*> Camera::All() {
  std::vector<Camera*> all = Active();
  // Stable, so cameras of equal depth keep the order of their activation.
  std::stable_sort(all.begin(), all.end(),
                   [](const Camera* a, const Camera* b) { return a->_depth < b->_depth; });
  return all;
}

void Camera::CopySettings(const Camera& other) {
  // The copy takes the described fields, and this flag is one of them, so it is put back
  // afterwards. The target isn't described and has to be copied by hand.
  const bool is_main = _is_main;
  TypeOfComponent(typeid(Camera)).Copy(other, *this);
  _is_main = is_main;
  _target = other._target;
}

Mat4 Camera::View() const {
  const Mat4 turned_back = glm::mat4_cast(glm::conjugate(Owner().Rotation()));
  return glm::translate(turned_back, -Owner().Position());
}

Mat4 Camera::Projection() const {
  const Vec2 size = PixelSize();
  const float aspect = size.x / size.y;
  return _orthographic ? OrthographicProjection(_orthographic_size, aspect, _near, _far)
                       : PerspectiveProjection(_field_of_view, aspect, _near, _far);
}

Vec2 Camera::PixelSize() const {
  if (const RenderTarget* target = Renderer::TargetOf(*this))
    return {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
  return Renderer::ScreenSize();
}

// Half of what the camera sees at a distance.
Vec2 Camera::HalfSizeAt(float distance) const {
  const Vec2 size = PixelSize();
  // With a field of view of 60 degrees, half the height at distance 10 is 10 * tan(30°), about
  // 5.77. An orthographic camera sees the same at any distance.
  const float half_height =
      _orthographic ? _orthographic_size : distance * std::tan(glm::radians(_field_of_view) / 2);
  return {half_height * size.x / size.y, half_height};
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
  const Vec3 seen = glm::conjugate(Owner().Rotation()) * (point - Owner().Position());
  const Vec2 half = HalfSizeAt(seen.z);
  if (half.x == 0 || half.y == 0) return Vec3(PixelSize() / 2.0f, seen.z);  // in the eye itself
  return Vec3((Vec2(seen) / half + 1.0f) / 2.0f * PixelSize(), seen.z);
}

Vec3 Camera::ScreenToWorld(Vec3 point) const {
  return ViewportToWorld(Vec3(Vec2(point) / PixelSize(), point.z));
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
  const Vec3 seen((Vec2(point) * 2.0f - 1.0f) * HalfSizeAt(point.z), point.z);
  return Owner().Position() + Owner().Rotation() * seen;
}

Ray Camera::ScreenToRay(Vec2 point) const {
  // Two points under the same pixel, one unit of depth apart, give the direction. This serves both
  // projections: orthographic rays come out parallel.
  const Vec3 origin = ScreenToWorld({point, _near});
  return {origin, Normalized(ScreenToWorld({point, _near + 1}) - origin)};
}

}  // namespace engine
