/*
 * Projects a material onto what stands in a box, which is a unit cube moved and scaled by
 * BoxToWorld. AddParts leaves out a projector without a material, so Draw can use it unchecked.
 */
#include "engine/graphics/DecalProjector.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/WorldDrawing.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

ENGINE_COMPONENT(DecalProjector)

// Of a box with edges of length 1.
Mat4 DecalProjector::BoxToWorld() const {
  return glm::scale(glm::translate(Owner().LocalToWorld(), _pivot), _size);
}

Bounds DecalProjector::WorldBounds() const {
  return Moved({Vec3(0), Vec3(0.5f)}, BoxToWorld());
}

void DecalProjector::AddParts(std::vector<WorldPart>& parts) const {
  if (_material) parts.push_back({this, _material.get()});
}

void DecalProjector::AddAppearance(Appearance& all) const {
  all.Add(BoxToWorld());
  all.Add(_material.get());
}

void DecalProjector::Draw(const View& view, const WorldPart&) const {
  // Transposing makes the inverse's rows available as columns. A dot product with each gives one
  // box coordinate; the fourth row isn't needed for that.
  const Mat4 rows = glm::transpose(glm::inverse(BoxToWorld()));
  _material->Set("_to_box_x", rows[0]);
  _material->Set("_to_box_y", rows[1]);
  _material->Set("_to_box_z", rows[2]);
  DrawOver(view, WorldBounds(), *_material);
}

}  // namespace engine
