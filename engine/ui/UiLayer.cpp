/*
 * Keeps the list of enabled UI layers, fits them to their camera's picture or to the screen, and
 * converts between pixels, layer units and the world. UpdateAll runs at the Layout step: it sizes
 * and places the layers, then lets Layout settle what was marked as changed. A layer within
 * another leaves size, camera and placement to its Root. All sorts the layers into the order that
 * drawing and touches go by.
 */
#include "engine/ui/UiLayer.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Project.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Renderer.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

ENGINE_COMPONENT(UiLayer)

namespace {

constexpr float ORTHOGRAPHIC_DISTANCE = 10;

std::vector<UiLayer*>& Active() {
  // Made at first use and not destroyed, so it is there for layers that come or go while statics
  // are set up or torn down.
  static auto& active = *new std::vector<UiLayer*>;
  return active;
}

const FrameHook UPDATE(FrameStep::Layout, &UiLayer::UpdateAll);

// Where an object stands among all: its scene, then its place among its siblings from the top down.
std::vector<int> PlaceInTree(const SceneObject& object) {
  std::vector<int> place;
  for (Ref<SceneObject> each = const_cast<SceneObject&>(object); each; each = each->Parent())
    place.push_back(each->SiblingIndex());
  const auto& scenes = Scenes::All();
  const auto scene = std::ranges::find(scenes, object.GetScene(), &std::unique_ptr<Scene>::get);
  place.push_back(static_cast<int>(scene - scenes.begin()));
  // Gathered from the object upwards, then turned around to compare from the scene down. The
  // second child of the first object in the first scene gives {0, 0, 1}; its parent, {0, 0}, sorts
  // before it.
  std::ranges::reverse(place);
  return place;
}

}  // namespace

void UiLayer::OnEnabled() {
  Active().push_back(this);
  Fitter::OnEnabled();
  Update();
}

void UiLayer::OnDisabled() {
  std::erase(Active(), this);
}

std::vector<UiLayer*> UiLayer::All() {
  const std::vector<Camera*> cameras = Camera::All();
  using Key = std::tuple<size_t, int, int, std::vector<int>>;
  std::vector<std::pair<Key, UiLayer*>> sorted;
  for (UiLayer* layer : Active()) {
    const Ref<Camera> camera = layer->ActiveCamera();
    // A layer without an active camera gets the number after the last camera, so it comes after
    // those that have one.
    const auto place = camera ? std::ranges::find(cameras, camera.Get()) : cameras.end();
    sorted.emplace_back(Key(place - cameras.begin(), Project::SortingPlace(layer->_sorting_layer),
                            layer->_order, PlaceInTree(layer->Owner())),
                        layer);
  }
  std::ranges::sort(sorted);
  std::vector<UiLayer*> all;
  for (const auto& [key, layer] : sorted) all.push_back(layer);
  return all;
}

void UiLayer::UpdateAll() {
  for (const UiLayer* layer : Active()) layer->Update();
  Layout::Settle();
}

Ref<UiLayer> UiLayer::Of(const SceneObject& object) {
  return object.GetAbove<UiLayer>();
}

const UiLayer& UiLayer::Root() const {
  const UiLayer* root = this;
  while (const Ref<SceneObject> above = root->Owner().Parent()) {
    const Ref<UiLayer> next = above->GetAbove<UiLayer>();
    if (!next) break;
    root = next.Get();
  }
  return *root;
}

Ref<Camera> UiLayer::ActiveCamera() const {
  const Ref<Camera> camera = Root()._camera;
  if (!camera || !camera->IsActiveAndEnabled()) return nullptr;
  const Scene* scene = camera->Owner().GetScene();
  // A camera in a scene that is leaving no longer counts; the layer then goes by the screen.
  return scene != nullptr && !scene->IsLeaving() ? camera : nullptr;
}

Vec2 UiLayer::PixelSize() const {
  const Ref<Camera> camera = ActiveCamera();
  return camera ? camera->PixelSize() : Renderer::ScreenSize();
}

float UiLayer::PixelsPerUnit() const {
  const Vec2 pixels = PixelSize();
  // The smaller ratio, so that WIDTH by HEIGHT units fit on both sides.
  return std::min(pixels.x / WIDTH, pixels.y / HEIGHT);
}

Vec2 UiLayer::UnitSize() const {
  const Vec2 scale = PixelSize() / Vec2(WIDTH, HEIGHT);
  // With pixels for twice WIDTH and three times HEIGHT, the scale (2, 3) is divided by 2, which
  // gives WIDTH by 1.5 HEIGHT units.
  return Vec2(WIDTH, HEIGHT) * (scale / std::min(scale.x, scale.y));  // exact on the side that fits
}

std::optional<float> UiLayer::Length(Axis axis) const {
  if (&Root() != this) return std::nullopt;
  return UnitSize()[static_cast<int>(axis)];
}

bool UiLayer::Update() const {
  if (&Root() != this) return Root().Update();
  const Vec2 pixels = PixelSize();
  // True only for the first call after the size in pixels changed. UiDrawing::Gather relies on
  // this to know when to call ForgetSize.
  const bool has_new_size = std::exchange(_laid_out_for, pixels) != pixels;
  if (has_new_size) Layout::MarkChanged(const_cast<UiLayer&>(*this));

  SceneObject& object = Owner();
  const Vec2 size = UnitSize();
  // Without a camera, the lower left corner is at the world's origin and one layer unit is one
  // world unit.
  Vec3 position(size / 2.0f, 0);
  Quat rotation = NO_ROTATION;
  float scale = 1;
  if (const Ref<Camera> camera = ActiveCamera()) {
    const float half_height_at_1 = std::tan(glm::radians(camera->_field_of_view) / 2);
    float distance = _distance;
    if (distance <= 0)
      distance = camera->_orthographic ? ORTHOGRAPHIC_DISTANCE : size.y * WORLD_SCALE / 2 / half_height_at_1;
    // Makes the layer as tall as what the camera sees there. An orthographic size of 5 and 1000
    // units give 2 * 5 / 1000 = 0.01. In perspective without a set distance, the distance above
    // cancels out and leaves WORLD_SCALE.
    scale = 2 * (camera->_orthographic ? camera->_orthographic_size : distance * half_height_at_1) / size.y;
    rotation = camera->Owner().Rotation();
    position = camera->Owner().Position() + rotation * Vec3(0, 0, distance);
  }
  // The layer's middle stands there, wherever its pivot is.
  const Vec2 from_middle = object.Rect().Pivot() - 0.5f;
  // A pivot of (0, 0) is -0.5 from the middle, so the object moves half the size to the left and
  // down.
  position += rotation * Vec3(from_middle * size * scale, 0);

  const Ref<SceneObject> parent = object.Parent();
  const Vec3 above = parent ? parent->Scale() : Vec3(1);
  // The parent's scale is divided out to reach the wanted scale in the world; a side of 0 counts
  // as 1 to avoid dividing by it.
  const Vec3 local_scale =
      Vec3(scale) / Vec3(above.x != 0 ? above.x : 1, above.y != 0 ? above.y : 1, above.z != 0 ? above.z : 1);
  if (object.Rotation() != rotation) object.SetRotation(rotation);
  if (object.LocalScale() != local_scale) object.SetLocalScale(local_scale);
  if (object.Position() != position) object.SetPosition(position);
  return has_new_size;
}

void UiLayer::ForgetSize() const {
  // No picture has this size, so the next Update finds a new one.
  Root()._laid_out_for = Vec2(0);
  Layout::MarkChanged(const_cast<UiLayer&>(Root()));
}

Mat4 UiLayer::WorldToPixels() const {
  const Ref<Camera> camera = ActiveCamera();
  if (!camera) return glm::scale(Mat4(1), Vec3(PixelsPerUnit()));
  const Vec3 half(camera->PixelSize() / 2.0f, 1);
  // Takes -1 to 1 to pixels: with 1000 across, -1 becomes 0 and 0 becomes 500. Dividing by w is
  // left to the caller.
  return glm::scale(Mat4(1), half) * glm::translate(Mat4(1), Vec3(1, 1, 0)) * camera->Projection() *
         camera->View();
}

Vec2 UiLayer::ScreenToLocal(const SceneObject& object, Vec2 pixels) const {
  // The camera may have moved since the last Layout step.
  Update();
  return engine::ScreenToLocal(WorldToPixels() * object.LocalToWorld(), pixels);
}

Vec3 UiLayer::ScreenToWorld(Vec2 pixels) const {
  const SceneObject& plane = Root().Owner();
  return plane.ToWorld(Vec3(ScreenToLocal(plane, pixels), 0));
}

Vec2 UiLayer::WorldToScreen(Vec3 point) const {
  Update();
  const Vec4 seen = WorldToPixels() * Vec4(point, 1);
  return Vec2(seen) / (seen.w != 0 ? seen.w : 1);
}

// A flat object's place in a picture needs three columns of the matrix, and those can be turned around.
Vec2 ScreenToLocal(const Mat4& to_pixels, Vec2 pixels) {
  const auto row = [&](int i) { return Vec3(to_pixels[0][i], to_pixels[1][i], to_pixels[3][i]); };
  // With z at 0 the third column drops out, and the depth row isn't needed. What is left takes (x,
  // y, 1) to (pixels * w, w).
  const glm::mat3 plane = glm::transpose(glm::mat3(row(0), row(1), row(3)));
  constexpr Vec2 NOWHERE(1e9f);
  // The plane is seen edge-on, so no single point of it lies under the pixel.
  if (std::abs(glm::determinant(plane)) < 1e-20f) return NOWHERE;
  const Vec3 point = glm::inverse(plane) * Vec3(pixels, 1);
  // The inverse gives (x, y, 1) / w, so z is 1 / w: at w = 2 it is 0.5, and dividing by it brings
  // x and y back. Zero or less means the point isn't in front of the eye.
  return point.z > 0 ? Vec2(point) / point.z : NOWHERE;
}

}  // namespace engine
