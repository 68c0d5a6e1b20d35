// What a figure can put on: one part of a group at a time, at a point of the figure or of another part. A
// part's name, in poses and in the tables, is that of its object; the user owns groups, not their parts.
#pragma once

#include "src/content/FigureTables.h"
#include "src/core/Common.h"
#include "src/figure/ZRPartsJoint.h"

namespace tovrik {

class ZRObj;
class ZRExPartsGroup;

// What kind of part an object belongs to.
enum class ZR_PARTS_TYPE { NONE, ZR_EX_PARTS_GROUP, ZR_TRANS_FORM_PARTS, ZR_CHANGE_PARTS };

class ZRPartsBase : public Component {
 public:
  virtual void Setup(Ref<ZRObj> owner) { _zr_obj = owner; }
  virtual std::string GetName() const { return Owner().Name(); }

  // Its row; none before the set-up, nor for a part without one.
  MZRPartsModelMgr::RowPtr GetMZRPartsModel() const;
  MZRPartsModel::PARTS_TYPE GetPartsType() const;
  bool IsPartsType_Funnel() const;

  Ref<ZRObj> _zr_obj;  // the figure; none before its set-up

  // ---- No screen calls these ----
  virtual void SetName(const std::string& name) { Owner().SetName(name); }
  bool IsPartsType(MZRPartsModel::PARTS_TYPE type) const { return GetPartsType() == type; }

  ENGINE_DESCRIBE(ZRPartsBase, Component)
};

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
  // For lists of where a part can go.
  struct MODEL {
    std::string parts_name;
    std::string disp_name;
    std::string zr_ex_parts_group_name;
    std::vector<std::string> can_zr_joint_point_path_list;

    // ---- No screen calls these ----
    // Gives the figure's part what it says; none when there is no such part.
    Ref<ZRParts> toZRParts(ZRObj& figure) const;

    BOOST_DESCRIBE_CLASS(MODEL, (),
                         (parts_name, disp_name, zr_ex_parts_group_name, can_zr_joint_point_path_list), (),
                         ())
  };

  using ZRPartsBase::Setup;
  void Setup(Ref<ZRObj> owner, Ref<ZRExPartsGroup> group);
  bool IsUse() const { return Owner().IsActive(); }
  Ref<ZRPartsJoint> GetZRPartsJoint() const;

  bool IsTargetJointPoint(Ref<ZRPartsJointPoint> point) const;
  // Puts it on an object, or lets it stand free. Gives its joint; none when it has none.
  Ref<ZRPartsJoint> SetUse_ParentType(Ref<SceneObject> parent, Vec3 offset_pos, Quat offset_rot);
  Ref<ZRPartsJoint> SetUse_ParentWorldType();

  std::string _disp_name;
  Ref<ZRExPartsGroup> _zr_ex_parts_group;
  std::vector<Ref<ZRPartsJointPoint>> _can_zr_parts_joint_point_list;

  // ---- No screen calls these ----
  std::string GetPartsName() const { return GetName(); }
  void RemoveUseJoint();
  Ref<SceneObject> GetRootObj() const { return Find("Root"); }
  Ref<SceneObject> GetFindCanZRJointPartsPointObj(const std::string& name) const;
  MODEL CreateModel(SceneObject& base) const;

  ENGINE_DESCRIBE(ZRParts, ZRPartsBase, _disp_name, _can_zr_parts_joint_point_list)
};

class ZRExPartsGroup : public ZRPartsBase {
 public:
  inline static const std::string ATTACH_MARK = "#ZRExPartsGroup";

  void Setup(Ref<ZRObj> owner) override;

  Ref<ZRParts> GetFindUseZRParts() const;
  Ref<ZRParts> GetFindZRParts(const std::string& name) const;
  Ref<ZRParts> GetParts_fromJointPoint(Ref<ZRPartsJointPoint> point) const;
  // On the part in use.
  Ref<ZRPartsJointPoint> GetFindUseZRPartsJointPoint(const std::string& point_name) const;
  ZRPartsJoint::JointType GetUseParsJointType() const;
  Ref<ZRParts> GetFunnelFloatParts() const;

  void RemoveUseParts(ZRObj& owner, bool is_child_remove);
  // Sets the part in use free where it is; the group's floating part takes its place if it has one. Gives the
  // part that is free now.
  Ref<ZRParts> SetParentWorldFree(ZRObj& owner);

  // Where the part in use hangs, as ParentVek::CreateAttachString tells it. Applying does nothing when that
  // place isn't there any more.
  std::string CreateAttachString(const ZRObj& owner) const;
  void ApplyAttachString(ZRObj& owner, const std::string& text);
  static bool IsAttachPathString(const std::string& text) { return text.starts_with(ATTACH_MARK); }

  static Ref<ZRExPartsGroup> GetZRExPartsGroup_OnThePathToTheParent(Ref<SceneObject> obj);

  std::vector<Ref<ZRParts>> _zr_parts_list;  // entries may be none

  // ---- No screen calls these ----
  bool IsUse() const { return static_cast<bool>(GetFindUseZRParts()); }
  // What the object belongs to: the nearest part, up to the figure.
  static ZR_PARTS_TYPE GetZRPartsType(Ref<SceneObject> obj);
  // For authoring: the list comes to have all that stand below, and whether one of those is shown.
  void UpdateZRPartsList_Editor();
  bool IsUse_Editor() const;

  ENGINE_DESCRIBE(ZRExPartsGroup, ZRPartsBase, _zr_parts_list)
};

// Marks the part of a group that can float freely.
class ZRFunnelFloat : public Component {
 public:
  int dummy = 0;

  ENGINE_DESCRIBE(ZRFunnelFloat, Component, dummy)
};

}  // namespace tovrik
