#include "content/builder/Photographer.h"

#include "content/sculptor/Pose.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRParts.h"

#include <cmath>
#include <stdexcept>

namespace builder {

using namespace engine;

namespace {

constexpr float FIELD_OF_VIEW = 24;
constexpr Vec3 VIEW{10, 205, 0};  // a little from above and from the side

void AddLight(SceneObject& lamps, Vec3 euler, Color color, float intensity) {
  SceneObject& object = lamps.AddChild("Light");
  object.SetLocalEuler(euler);
  auto& light = object.Add<Light>();
  light._color = color;
  light._intensity = intensity;
}

bool HangsOn(const ModelRenderer& renderer, const SceneObject& part) {
  if (renderer.Owner().IsBelow(part)) return true;
  const auto* skinned = dynamic_cast<const SkinnedMeshRenderer*>(&renderer);
  return skinned != nullptr && skinned->_root_bone && skinned->_root_bone->IsBelow(part);
}

void ShowOnly(SceneObject& model, const std::string& name) {
  Ref<SceneObject> part = tovrik::Util::GetFindGameObj_ChildAll(model, name);
  if (!part) throw std::runtime_error("it has no part " + name);
  // The first of a group stands for it.
  if (const auto group = part->Get<tovrik::ZRExPartsGroup>())
    if (!group->_zr_parts_list.empty() && group->_zr_parts_list[0]) part = group->_zr_parts_list[0]->Owner();
  for (SceneObject* above = part.Get(); above != &model; above = above->Parent().Get())
    above->SetActive(true);
  const auto renderers = model.GetAllBelow<ModelRenderer>(true);
  // An arrangement has nothing of its own to show.
  if (std::none_of(renderers.begin(), renderers.end(),
                   [&](const ModelRenderer* renderer) { return HangsOn(*renderer, *part); }))
    return;
  for (ModelRenderer* renderer : renderers) renderer->SetEnabled(HangsOn(*renderer, *part));
}

// The square around what is seen.
std::shared_ptr<Texture> Trimmed(const Texture& picture) {
  int left = picture.Width(), bottom = picture.Height(), right = 0, top = 0;
  for (int y = 0; y < picture.Height(); ++y)
    for (int x = 0; x < picture.Width(); ++x) {
      if (picture.At(x, y).a == 0) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      bottom = std::min(bottom, y);
      top = std::max(top, y + 1);
    }
  if (right == 0) throw std::runtime_error("there is nothing to see");
  const int side = std::max(right - left, top - bottom) * 17 / 16;
  return picture.Cut((left + right - side) / 2, (bottom + top - side) / 2, side, side);
}

}  // namespace

Photographer::Photographer() {
  if (!Renderer::IsRunning()) Renderer::Start({.width = 64, .height = 64});
  _camera = SceneObject::Create("Camera").Add<Camera>();
  _camera->_field_of_view = FIELD_OF_VIEW;
  _camera->_background = {0, 0, 0, 0};
  _lamps = SceneObject::Create("Lamps");
  AddLight(*_lamps, {38, 145, 0}, {1, 0.97f, 0.92f, 1}, 1.0f);
  AddLight(*_lamps, {15, 240, 0}, {0.75f, 0.85f, 1, 1}, 0.35f);
  AddLight(*_lamps, {30, -10, 0}, {1, 1, 1, 1}, 0.5f);
}

std::shared_ptr<Texture> Photographer::Take(const Subject& subject) {
  SceneObject& model = subject.model->Instantiate();
  const std::unique_ptr<SceneObject, void (*)(SceneObject*)> remove(
      &model, [](SceneObject* object) { object->Destroy(); });
  if (!subject.pose.empty()) sculptor::ApplyPose(model, ParseJson(subject.pose));
  if (!subject.part.empty()) ShowOnly(model, subject.part);
  // Backgrounds bring their own light, and leave the surroundings as their mood has them.
  const bool has_light = model.Find("LightList") != nullptr;
  _lamps->SetActive(!has_light);
  if (!has_light) Surroundings::SetAmbient(Surroundings::STANDARD_AMBIENT);

  std::optional<Bounds> box;
  for (const auto* renderer : model.GetAllBelow<ModelRenderer>())
    if (renderer->IsEnabled()) Include(box, renderer->VisibleBounds());
  if (!box) throw std::runtime_error("there is nothing to see");

  // As near as the corners of its box allow.
  SceneObject& eye = _camera->Owner();
  eye.SetLocalEuler(VIEW);
  const float slope = std::tan(glm::radians(FIELD_OF_VIEW) / 2) * 0.94f;
  float distance = 0;
  for (int corner = 0; corner < 8; ++corner) {
    const Vec3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
    const Vec3 seen = glm::inverse(eye.LocalRotation()) * (side * box->extents);
    distance = std::max(distance, std::max(std::abs(seen.x), std::abs(seen.y)) / slope - seen.z);
  }
  eye.SetPosition(box->center - eye.LocalRotation() * Vec3(0, 0, distance));
  _camera->_near = distance * 0.01f;
  _camera->_far = distance * 10;

  return Trimmed(*TakePhoto(*_camera, SIZE, SIZE))->Scaled(SIZE, SIZE);
}

}  // namespace builder
