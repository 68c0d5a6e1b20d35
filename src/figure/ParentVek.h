// Keeps an object where another one is, without being its child: so parts hang on a figure.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class ZRObj;
struct ParentConstraintModel;

class ParentVek : public Component {
 public:
  // As it is saved.
  struct MODEL {
    std::string parent_obj_path;  // from the figure: "/Root/Hips"
    Vec3 offset_pos{0};
    Quat offset_rot = NO_ROTATION;

    // On the child "Root" of the part.
    ParentVek& toParentVek(SceneObject& part, const ZRObj& figure) const;
    bool IsValEqual(const MODEL& other) const;

    // ---- No screen calls these ----
    const std::string& ToString() const { return parent_obj_path; }
    static MODEL ConvFromParentConstraintModel(const ParentConstraintModel& older);

    BOOST_DESCRIBE_CLASS(MODEL, (), (parent_obj_path, offset_pos, offset_rot), (), ())
  };

  void Apply();
  void SetParent(Ref<SceneObject> parent, Vec3 offset_pos = Vec3(0), Quat offset_rot = NO_ROTATION);
  void ClearParent() { _parent_obj = nullptr; }  // the offsets stay
  bool IsParent() const { return static_cast<bool>(_parent_obj); }
  Ref<SceneObject> GetParentObj() const { return _parent_obj; }
  MODEL CreateModel(const ZRObj& figure) const;
  // Says where something that hangs on the target hangs: by the target's path from the figure, or, when it is
  // on a part that was put on, as "#ZRExPartsGroup:<its group>:<its point>", which finds the point on
  // whatever part of the group is in use. Empty without a target.
  static std::string CreateAttachString(const ZRObj& figure, Ref<SceneObject> target);

  void OnFollow() override { Apply(); }

  Ref<SceneObject> _parent_obj;
  Vec3 _offset_pos{0};  // along the world's axes, however the parent is turned
  Quat _offset_rot = NO_ROTATION;

  ENGINE_DESCRIBE(ParentVek, Component, _parent_obj, _offset_pos, _offset_rot)
};

}  // namespace tovrik
