// The box by which a finger finds a piece of a figure.
#pragma once

#include "engine/graphics/ModelRenderer.h"
#include "engine/physics/Collider.h"
#include "src/figure/ZRBoneObj.h"

namespace tovrik {

class MeshHitData : public Component {
 public:
  // Somewhat smaller than the piece, which hardly fills its box.
  void UpdateCollider();

  Ref<ModelRenderer> _renderer;
  Ref<ZRBoneObj> _bone_obj;  // that moves the piece; none for stiff ones
  Ref<BoxCollider> _collider;

  ENGINE_DESCRIBE(MeshHitData, Component, _renderer, _bone_obj, _collider)
};

}  // namespace tovrik
