#include "src/figure/ParentVek.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

void ParentVek::Apply() {
  if (!_parent_obj) return;
  Owner().SetPosition(_parent_obj->Position() + _offset_pos);
  Owner().SetRotation(_parent_obj->Rotation() * _offset_rot);
}

void ParentVek::SetParent(Ref<SceneObject> parent, Vec3 offset_pos, Quat offset_rot) {
  _parent_obj = parent;
  _offset_pos = offset_pos;
  _offset_rot = offset_rot;
}

ENGINE_COMPONENT(ParentVek)

}  // namespace tovrik
