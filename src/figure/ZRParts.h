// What a figure can put on, swap and rearrange. A part's name, in poses and in the tables, is that of its
// object.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class ZRObj;
class ZRExPartsGroup;

class ZRPartsBase : public Component {
 public:
  Ref<ZRObj> _zr_obj;  // the figure; none before its set-up

  ENGINE_DESCRIBE(ZRPartsBase, Component)
};

// ---- Parts that are put on: one of a group at a time, at a point of the figure or of another part ----

// A place that parts can be put on.
class ZRPartsJointPoint : public Component {
 public:
  std::string _kind_name;   // points of one kind hold one part together
  std::string _point_name;  // within its part

  ENGINE_DESCRIBE(ZRPartsJointPoint, Component, _kind_name, _point_name)
};

// In use while its object is active. Its bones stand below its child "Root".
class ZRParts : public ZRPartsBase {
 public:
  std::string _disp_name;
  Ref<ZRExPartsGroup> _zr_ex_parts_group;
  std::vector<Ref<ZRPartsJointPoint>> _can_zr_parts_joint_point_list;

  ENGINE_DESCRIBE(ZRParts, ZRPartsBase, _disp_name, _can_zr_parts_joint_point_list)
};

class ZRExPartsGroup : public ZRPartsBase {
 public:
  std::vector<Ref<ZRParts>> _zr_parts_list;

  ENGINE_DESCRIBE(ZRExPartsGroup, ZRPartsBase, _zr_parts_list)
};

// Says how a part hangs; on the part's object.
class ZRPartsJoint : public Component {
 public:
  enum class JointType { NOT_USE, PARENT_CONSTRAINT, WORLD };
  BOOST_DESCRIBE_NESTED_ENUM(JointType, NOT_USE, PARENT_CONSTRAINT, WORLD)

  JointType _joint_type = JointType::NOT_USE;

  ENGINE_DESCRIBE(ZRPartsJoint, Component, _joint_type)
};

// Marks the part of a group that can float freely.
class ZRFunnelFloat : public Component {
 public:
  int dummy = 0;

  ENGINE_DESCRIBE(ZRFunnelFloat, Component, dummy)
};

// ---- Parts that are swapped: one of a group is shown ----

class ZRChangeParts : public ZRPartsBase {
 public:
  std::string _group_name;
  bool _is_active = false;
  std::string _disp_name;

  ENGINE_DESCRIBE(ZRChangeParts, ZRPartsBase, _group_name, _is_active, _disp_name)
};

// ---- Arrangements of what the figure has: one of a group holds ----

struct ZRTransformPartsElement {
  Ref<SceneObject> _obj;
  bool _is_use_rot = true;
  bool _is_use_pos = true;
  bool _is_use_active = true;
  bool _is_active = true;
  Quat _rot = NO_ROTATION;
  Vec3 _pos{0};
  BOOST_DESCRIBE_CLASS(ZRTransformPartsElement, (),
                       (_obj, _is_use_rot, _is_use_pos, _is_use_active, _is_active, _rot, _pos), (), ())
};

class ZRTransformParts : public ZRPartsBase {
 public:
  std::string _group_name;
  std::vector<ZRTransformPartsElement> _element_list;

  ENGINE_DESCRIBE(ZRTransformParts, ZRPartsBase, _group_name, _element_list)
};

}  // namespace tovrik
