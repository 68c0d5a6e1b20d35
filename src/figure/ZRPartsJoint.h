// Says how a part hangs; on the part's object.
#pragma once

#include "src/figure/ParentVek.h"
#include "src/figure/ZRPoseElement.h"

namespace engine {
class ParentConstraint;
}

namespace tovrik {

class ZRObj;
class ZRParts;
struct ParentConstraintModel;

class ZRPartsJoint : public Component {
 public:
  enum class JointType { NOT_USE, PARENT_CONSTRAINT, WORLD };  // WORLD: free
  BOOST_DESCRIBE_NESTED_ENUM(JointType, NOT_USE, PARENT_CONSTRAINT, WORLD)

  using ParentConstraintModel = tovrik::ParentConstraintModel;

  // As it is saved.
  struct MODEL {
    std::string parts_name;
    JointType joint_type = JointType::NOT_USE;
    std::string zr_ex_parts_gorup_name;
    std::vector<ZRPoseElement::MODEL> zr_pose_element_list;  // seen from the part
    std::shared_ptr<ParentVek::MODEL> parent_component_model;

    // Hangs the figure's part of that name as it says. Gives its joint; none when there is no such part.
    Ref<ZRPartsJoint> Apply(ZRObj& figure) const;
    // The joint knows it all, but nothing is shown, hidden or moved yet.
    Ref<ZRPartsJoint> toZRPartsJoint(SceneObject& part, const ZRObj& figure) const;
    // Which part it is doesn't count.
    bool IsValEqual(const MODEL& other) const;

    // ---- No screen calls these ----
    std::string ToString() const;

    BOOST_DESCRIBE_CLASS(MODEL, (),
                         (parts_name, joint_type, zr_ex_parts_gorup_name, zr_pose_element_list,
                          parent_component_model),
                         (), ())
  };

  static Ref<ZRPartsJoint> GetFindZRPartsJoint(Ref<SceneObject> obj);  // of the part that it belongs to

  Ref<ZRParts> GetZRParts() const;
  std::string GetPartsName() const;
  bool IsUse() const { return _joint_type != JointType::NOT_USE; }
  Ref<SceneObject> GetAttachObj() const;
  // Of the point that it hangs on, at the end of the chain: for a sword in a gauntlet, that of the arm.
  std::string GetJointPointKindName() const;
  std::string GetJointPointKindName_Self() const;

  void SetJointData_Parent(Ref<SceneObject> parent, Vec3 offset_pos, Quat offset_rot);
  void SetParentComponent(ParentVek& follower);
  void SetParentWorldFree();
  void ClearParentConstraint();
  void RemoveUseJoint();  // and hides the part

  // Of the part's root, where it has one.
  Vec3 GetPos() const;
  Quat GetRot() const;
  void SetPos(Vec3 position);
  void SetRot(Quat rotation);

  // Reads the part's bones as they stand.
  void Update_PartsPose();
  MODEL CreateModel(const ZRObj& figure);
  void Apply();

  JointType _joint_type = JointType::NOT_USE;
  std::vector<ZRPoseElement> _zr_pose_element_list;  // seen from the part
  Ref<ParentVek> _parent_component;                  // on the part's root

  // ---- No screen calls these ----
  void SetParentWorldFree(Vec3 position, Quat rotation);
  Ref<ZRObj> GetZRObj() const;
  // For authoring: reads how the part hangs in its template; its bones are seen from the base.
  void SetData_Editor(SceneObject& part, SceneObject& base);
  bool IsUseParentComponent() const;
  // The same of the engine's constraint, by which parts hung before.
  static bool IsUseParentConstraint_s(const ParentConstraint& constraint);
  bool IsUseParentConstraint_del() const;

  ENGINE_DESCRIBE(ZRPartsJoint, Component, _joint_type)

 private:
  Ref<SceneObject> RootObj() const { return Find("Root"); }

  std::optional<PosableBones> _posable_bones;
};

}  // namespace tovrik
