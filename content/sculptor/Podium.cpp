/*
 * Puts an eye and a set of lamps into the scene, lights a model by its own moods or by those
 * lamps, and moves the eye until a box fills the picture. SeenOf measures such a box from the
 * vertices as the bones hold them now, so call it after the model has taken its pose and before
 * Face. The lamps go with the Podium, but ambient light, fog, light maps and probes are shared
 * settings, which only UseLamps puts back here.
 */
#include "content/sculptor/Podium.h"

#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/ui/ModelView.h"
#include "src/figure/ZRBGInfo.h"

#include <cmath>
#include <stdexcept>

using namespace engine;

namespace sculptor {

Podium::Podium() {
  _eye = SceneObject::Create("Eye").Add<Camera>();
  _eye->_field_of_view = 24;
  _lamps = SceneObject::Create("Lamps");
  ModelView::AddLamps(*_lamps);
}

// Its lamps would shine on the next one, too.
Podium::~Podium() {
  if (_eye) _eye->Owner().Destroy();
  if (_lamps) _lamps->Destroy();
}

// Without moods of its own, the model gets the lamps. A model with two moods takes 0 and 1; 2
// throws before anything has changed.
void Podium::Light(const SceneObject& model, int mood) {
  const Ref<tovrik::ZRBGInfo> moods = model.Get<tovrik::ZRBGInfo>();
  if (!moods) return UseLamps();
  if (mood < 0 || mood >= moods->GetBGLightNum())
    throw std::runtime_error("it has moods from 0 to " + std::to_string(moods->GetBGLightNum() - 1));
  moods->ApplyBG(mood);
  _lamps->SetActive(false);
}

void Podium::UseOwnLight() {
  _lamps->SetActive(false);
}

void Podium::UseLamps() {
  _lamps->SetActive(true);
  Surroundings::SetAmbient(Surroundings::STANDARD_AMBIENT);
  Surroundings::SetFog({});
  Surroundings::SetLightMaps({});
  Surroundings::SetProbes(nullptr);
}

void Podium::Face(const Bounds& box, float height, float side, float aspect, float closeness) {
  SceneObject& eye = _eye->Owner();
  eye.SetLocalEuler({height, 180 - side, 0});
  const float slope = std::tan(glm::radians(_eye->_field_of_view) / 2) * 0.94f;
  float distance = 0;
  for (int corner = 0; corner < 8; ++corner) {
    const Vec3 way(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
    const Vec3 seen = glm::inverse(eye.LocalRotation()) * (way * box.extents);
    // A corner lies at depth distance + seen.z, where half the picture's height is that depth
    // times slope. With a field of view of 24 degrees slope is about 0.2, so a corner 0.1 up at
    // seen.z = 0 asks for a distance of 0.5. The corner that asks for most wins; the factor 0.94
    // leaves a margin.
    distance = std::max(distance, std::max(std::abs(seen.x) / aspect, std::abs(seen.y)) / slope - seen.z);
  }
  distance /= closeness;
  eye.SetPosition(box.center - eye.LocalRotation() * Vec3(0, 0, distance));
  _eye->_near = distance * 0.01f;
  _eye->_far = distance * 10;
}

namespace {

// Around the very corners, as its bones hold them.
Bounds BoxOf(const ModelRenderer& renderer) {
  const Mesh& mesh = *renderer._mesh;
  const auto* skin = dynamic_cast<const SkinnedMeshRenderer*>(&renderer);
  std::vector<Mat4> from_mesh;
  // Where a bone is null or the list is too short, the renderer's own place stands in. Without a
  // skin the list stays empty.
  for (size_t i = 0; skin != nullptr && i < mesh.BonesFromMesh().size(); ++i) {
    const Ref<SceneObject> bone = i < skin->_bones.size() ? skin->_bones[i] : nullptr;
    from_mesh.push_back((bone ? *bone : renderer.Owner()).LocalToWorld() * mesh.BonesFromMesh()[i]);
  }
  std::optional<Bounds> box;
  for (const MeshVertex& vertex : mesh.Vertices()) {
    // The sum over bones starts from a zero matrix, since the weighted matrices make up the whole
    // place.
    Mat4 place = from_mesh.empty() ? renderer.Owner().LocalToWorld() : Mat4(0);
    for (int i = 0; i < 4 && !from_mesh.empty(); ++i)
      if (vertex.weights[i] > 0) place += from_mesh.at(vertex.bones[i]) * vertex.weights[i];
    Include(box, {Vec3(place * Vec4(vertex.position, 1)), Vec3(0)});
  }
  return box.value_or(Bounds{renderer.Owner().Position(), Vec3(0)});
}

}  // namespace

Bounds SeenOf(const SceneObject& model) {
  std::optional<Bounds> box;
  for (const ModelRenderer* renderer : model.GetAllBelow<ModelRenderer>())
    if (renderer->IsEnabled() && renderer->_mesh) Include(box, BoxOf(*renderer));
  if (!box) throw std::runtime_error("there is nothing to see");
  return *box;
}

}  // namespace sculptor
