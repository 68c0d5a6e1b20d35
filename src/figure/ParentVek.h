// Keeps an object where another one is, without being its child.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class ParentVek : public Component {
 public:
  void Apply();
  void SetParent(Ref<SceneObject> parent, Vec3 offset_pos = Vec3(0), Quat offset_rot = NO_ROTATION);
  void ClearParent() { _parent_obj = nullptr; }  // the offsets stay
  bool IsParent() const { return static_cast<bool>(_parent_obj); }
  Ref<SceneObject> GetParentObj() const { return _parent_obj; }

  void OnFrame() override { Apply(); }

  Ref<SceneObject> _parent_obj;
  Vec3 _offset_pos{0};  // along the world's axes, however the parent is turned
  Quat _offset_rot = NO_ROTATION;

  ENGINE_DESCRIBE(ParentVek, Component, _parent_obj, _offset_pos, _offset_rot)
};

}  // namespace tovrik
