/*
 * Makes a square picture of a model: an instance is built from the template, posed, cut down to
 * one part if asked, turned, lit, framed and drawn, then destroyed. The order matters, since
 * lighting and framing are given the model as the earlier steps left it. Trim works later on the
 * finished pixels and relies on the background's zero alpha to tell the subject from the ground.
 */
#include "content/builder/Photographer.h"

#include "content/sculptor/Pose.h"
#include "engine/core/Scene.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Renderer.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRChangeParts.h"
#include "src/figure/ZRParts.h"
#include "src/figure/ZRTransformParts.h"

#include <stdexcept>

namespace builder {

using namespace engine;

namespace {

// A skinned mesh may lie elsewhere in the tree than the bones that move it, so its root bone is
// asked too.
bool HangsOn(const ModelRenderer& renderer, const SceneObject& part) {
  if (renderer.Owner().IsBelow(part)) return true;
  const auto* skinned = dynamic_cast<const SkinnedMeshRenderer*>(&renderer);
  return skinned != nullptr && skinned->_root_bone && skinned->_root_bone->IsBelow(part);
}

}  // namespace

void ShowOnly(SceneObject& model, const std::string& name) {
  Ref<SceneObject> part = tovrik::Util::GetFindGameObj_ChildAll(model, name);
  if (!part) throw std::runtime_error("it has no part " + name);
  // The first of a group stands for it.
  if (const auto group = part->Get<tovrik::ZRExPartsGroup>())
    if (!group->_zr_parts_list.empty() && group->_zr_parts_list[0]) part = group->_zr_parts_list[0]->Owner();
  if (const auto swapped = part->Get<tovrik::ZRChangeParts>()) {
    // The chosen part shares this group name, so it is hidden with the rest and has to be switched
    // on again below.
    for (auto* other : model.GetAllBelow<tovrik::ZRChangeParts>(true))
      if (other->_group_name == swapped->_group_name) other->Owner().SetActive(false);
    if (const auto skin = part->Get<SkinnedMeshRenderer>(); skin && skin->_root_bone) part = skin->_root_bone;
    // By now part may be the root bone, so the object is looked up by name again.
    tovrik::Util::GetFindGameObj_ChildAll(model, name)->SetActive(true);
  }
  if (const auto arrangement = part->Get<tovrik::ZRTransformParts>()) {
    arrangement->Apply();
    for (const tovrik::ZRTransformPartsElement& element : arrangement->_element_list)
      if (element._obj) part = element._obj->Parent();
  }
  // Stops at the model itself, so part must be the model or lie below it.
  for (SceneObject* above = part.Get(); above != &model; above = above->Parent().Get())
    above->SetActive(true);
  const auto renderers = model.GetAllBelow<ModelRenderer>(true);
  // Some have nothing of their own to show.
  if (std::ranges::none_of(renderers, [&](const auto* renderer) { return HangsOn(*renderer, *part); }))
    return;
  for (ModelRenderer* renderer : renderers) renderer->SetEnabled(HangsOn(*renderer, *part));
}

// The podium is optional so that it can be built after the renderer has started.
Photographer::Photographer() {
  if (!Renderer::IsRunning()) Renderer::Start({.width = 64, .height = 64});
  _podium.emplace();
  _podium->Eye()._background = {0, 0, 0, 0};
}

std::shared_ptr<Texture> Photographer::Take(const Subject& subject) {
  SceneObject& model = subject.model->Instantiate();
  // Runs on a throw as well, for example when the part isn't found.
  const std::unique_ptr<SceneObject, void (*)(SceneObject*)> remove(&model, [](SceneObject* object) {
    object->Destroy();
    Scenes::RemoveDestroyed();  // no frame comes, and the GPU would keep them all
  });
  for (const std::string& pose : subject.poses) sculptor::ApplyPose(model, ParseJson(pose));
  if (!subject.part.empty()) ShowOnly(model, subject.part);
  if (subject.faces_back) model.SetLocalEuler({0, 180, 0});
  _podium->Light(model);
  _podium->Face(sculptor::SeenOf(model), 10, -25);  // a little from above and from the side
  DrawSmoothly(_podium->Eye(), Resize(_photo, SIZE, SIZE), _large);
  return _photo->ReadPixels();
}

std::shared_ptr<Texture> Photographer::Trim(const Texture& photo) {
  int left = photo.Width(), bottom = photo.Height(), right = 0, top = 0;
  for (int y = 0; y < photo.Height(); ++y)
    for (int x = 0; x < photo.Width(); ++x) {
      if (photo.At(x, y).a == 0) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      bottom = std::min(bottom, y);
      top = std::max(top, y + 1);
    }
  // Any visible pixel makes right at least 1, so 0 means that none was found.
  if (right == 0) throw std::runtime_error("there is nothing to see");
  // Adds a sixteenth as margin. A box from 100 to 260 across and 50 to 370 up has a longer side of
  // 320, so the square is 340 wide and starts at (10, 40). Near an edge the start can be negative.
  const int side = std::max(right - left, top - bottom) * 17 / 16;
  return photo.Cut((left + right - side) / 2, (bottom + top - side) / 2, side, side)->Scaled(SIZE, SIZE);
}

}  // namespace builder
