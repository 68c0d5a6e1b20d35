// The live form of a package: on the top object of every figure, prop and background.
#pragma once

#include "engine/physics/Collider.h"
#include "src/figure/ObjLightParam.h"
#include "src/figure/ZRPackage.h"
#include "src/figure/ZRPose.h"

namespace engine {
class Light;
class WorldRenderer;
}  // namespace engine

namespace tovrik {

class MeshHitData;
class ZRBoneObj;

// It stands below an empty object of its own, "<name>_base", which is what users move, turn and scale.
class ZRObj : public Component {
 public:
  using PoseList = std::vector<ZRPose::Ptr>;
  template <class T>
  using List = std::vector<Ref<T>>;

  // One object of a saved diorama.
  struct SNAPSHOT_MODEL {
    std::string zr_package_name;
    Vec3 pos{0};
    Vec3 scale{0};
    Quat rot{0, 0, 0, 0};
    ZRPose::ModelPtr zr_pose_model;  // none for what has no poses
    std::shared_ptr<ObjLightParam> obj_light_param;
    bool is_lock = false;

    bool IsValEqual(const SNAPSHOT_MODEL& other, bool is_pose_contain) const;
    BOOST_DESCRIBE_CLASS(SNAPSHOT_MODEL, (),
                         (zr_package_name, pos, scale, rot, zr_pose_model, obj_light_param, is_lock), (), ())
  };

  // ---- Beginning and end ----
  // The loader calls the first, whoever places the object the second, once, before all else.
  void Setup(std::shared_ptr<ZRPackage> package, bool is_editor = false);
  void Startup(Ref<SceneObject> parent, bool is_lite_model = false);
  void Delete();

  // ---- What it is ----
  std::string GetZRName() const;
  std::string GetZRPackageName() const;
  ZRPackage::ZR_TYPE GetZRType() const;  // without a row it counts as a figure
  ZRPackage::ZR_TYPE_SUB GetZRTypeSub() const;
  bool IsZRType_ZR() const { return GetZRType() == ZRPackage::ZR_TYPE::ZR; }
  bool IsZRType_BG() const { return GetZRType() == ZRPackage::ZR_TYPE::BG; }
  // Figures, and some props.
  bool IsPoseHasZRType() const { return IsZRType_ZR() || GetZRTypeSub() == ZRPackage::ZR_TYPE_SUB::OBJ_POSE; }

  Ref<ZRBoneObj> GetZRBoneObj(const std::string& name) const;
  Ref<ZRBoneObj> GetZRBoneObj_fromBody(const std::string& name) const;
  std::string GetObjLocalPath(Ref<SceneObject> obj) const;
  // By its path. Poses name the bones in their order: `order` is where to look first.
  Ref<SceneObject> GetFindPoseObj(const std::string& path, size_t order) const;

  // ---- Boxes ----
  void InitBoundsBoxCollider();
  void UpdateBoundsBoxCollider();
  void UpdateMHDCollider();
  // For picking it as a whole: as large on the screen however far it is, but never larger than itself.
  void CreateSelectCollider(float base_x, float base_y, float base_z);
  void UpdateSelectCol();
  void SetEnableSelectCol(bool is_enable);

  // ---- The light of a prop ----
  bool IsEditObjLight() const;
  Ref<Light> GetObjLight() const;
  ObjLightParam CreateObjListParam() const;
  void SetApplyObjLight(const ObjLightParam& param);

  // ---- Snapshots ----
  SNAPSHOT_MODEL CreateeSnapshotModel(bool is_pose_contain);
  void SetData_fromSnapshotModel(const SNAPSHOT_MODEL& snapshot);

  // ---- Poses ----
  const PoseList& GetZRPoseList_Preset() const;
  ZRPose::Ptr GetZRPose_Preset(const std::string& name) const;
  ZRPose::Ptr GetUserZRPose_bySlotNum(int slot_num) const;
  // By name or unique key; the user's come first.
  ZRPose::Ptr GetFindZRPose(const std::string& name) const;
  void LoadPoseAll_User();
  static PoseList s_LoadPoseAll_User(const std::string& zr_name);

  // `is_use_check`: parts that the user doesn't own give way to default ones.
  void SetZRPose(const ZRPose::Ptr& pose, bool is_use_check);
  void SetZRPose(const std::string& name);
  void SetPoseFunnel(const std::shared_ptr<ZRPose_Funnel>& pose, bool is_use_check);
  // Bones and parts, but it doesn't become the current pose.
  void SetupApplyPoseParts(const ZRPose& pose, bool is_use_check);
  std::vector<ZRPoseElement> CreateBodyPoseElementList() const { return _posable_bones.Take(); }
  ZRPose::Ptr CreateZRPose(const std::string& name, int slot_num);
  // From how it stands now; parts change at the end. Another pose, or the figure's end, ends it early.
  Task StartLoadChangePoseMotion(ZRPose::Ptr target, float seconds, Action end_action = {});
  void FinishPoseMotion();  // at once, if there is one

  static std::string GetZRPoseDirPath_User(const std::string& zr_name);
  static std::string s_GetZRPosePath_User(const std::string& zr_name, int slot_num);
  std::string GetZRPosePath_User(int slot_num) const { return s_GetZRPosePath_User(GetZRName(), slot_num); }

  int GetCost();
  std::vector<int> GetUseZRPartsIdList();  // as it stands now, ascending

  // ---- Parts that are swapped, and arrangements ----
  void SetUseChangeParts(const std::string& group_name, const std::string& parts_name);
  void SetUseTransformParts(const std::string& group_name, const std::string& parts_name);
  Ref<ZRChangeParts> GetFindZRChangeParts(const std::string& name) const;
  Ref<ZRTransformParts> GetFindZRTransformParts(const std::string& name) const;
  List<ZRChangeParts> GetFindZRChangePartsList_fromGroupName(const std::string& group_name) const;
  List<ZRTransformParts> GetFindZRTransformPartsList_fromGroupName(const std::string& group_name) const;
  Ref<ZRTransformParts> GetFindActiveZRTransformParts_fromGroupName(const std::string& group_name) const;

  // ---- Parts that are put on ----
  Ref<ZRExPartsGroup> GetFindZRPartsGroup(const std::string& name) const;
  Ref<ZRExPartsGroup> GetFindZRPartsGroup_fromPartsName(const std::string& parts_name) const;
  Ref<ZRParts> GetFindZRParts(const std::string& name) const;
  Ref<ZRPartsJoint> GetFindZRPartsJoint(const std::string& parts_name) const;
  // What hangs on the object.
  Ref<ZRPartsJoint> GetFindZRPartsJoint_fromParentObj(Ref<SceneObject> obj) const;
  Ref<ZRParts> GetFindZRParts_fromParentObj(Ref<SceneObject> obj) const;
  Ref<ZRPartsJoint> GetFindZRPartsJoint_fromZRPartsJointPoint(Ref<ZRPartsJointPoint> point) const;

  Ref<ZRPartsJoint> SetUseJointParts_tmp(const std::string& parts_name, Ref<SceneObject> parent,
                                         Vec3 offset_pos, Quat offset_rot);
  // Puts the group's part on the point at that path; what hung on points of its kind comes off. With
  // `is_attach_resolve` the parts of other groups find their places again.
  void SetUseZRPartsGroup(ZRExPartsGroup& group, const std::string& joint_parent_path, bool is_child_remove,
                          bool is_attach_resolve);
  void SetUseZRPartsGroup_NonRssolve(ZRExPartsGroup& group, const std::string& joint_parent_path,
                                     bool is_child_remove);
  void RemoveUseJoint(Ref<ZRParts> parts, bool is_child_remove);
  void RemoveUseJoint_fromJointPointKindName(const ZRPartsJointPoint& point);
  void RemoveUseJoint_fromKindName(const std::string& kind_name);
  // With everything that hangs on the same point of the figure.
  void RemoveUseJoint_RelationAll(const ZRParts& parts);
  void BackupZRExPartsGroupAttach();
  void RestorZRExPartsGroupAttach(Ref<ZRExPartsGroup> excluded);
  // Takes off what hangs on something hidden.
  void UpdateCheckRemoveUseParts();

  // Templates list their parts; entries may be none.
  List<ZRParts> _zr_parts_list;  // outside groups
  List<ZRExPartsGroup> _zr_parts_group_list;
  List<ZRChangeParts> _zr_change_parts_list;
  List<ZRTransformParts> _zr_transform_parts;
  List<ZRPartsJoint> _zr_parts_joint_list;

  std::shared_ptr<ZRPackage> _zr_package;
  std::shared_ptr<const MZRPackageModel> _m_zr_package;  // none for a package that isn't released
  PoseList _user_zr_pose_list;
  ZRPose::Ptr _now_zr_pose;            // the one applied last
  List<ZRBoneObj> _zr_bone_obj_list;   // with those of parts
  List<ZRBoneObj> _body_zr_bone_list;  // without
  Ref<SceneObject> _top_obj;           // what carries its place
  Ref<SceneObject> _bone_root;
  Ref<SceneObject> _model_root;
  List<SceneObject> _model_obj_ary;  // of every renderer
  Ref<BoxCollider> _bounds_box_col;
  Ref<BoxCollider> _select_col;
  List<MeshHitData> _mhd_list;
  bool _is_lock = false;

  // ---- No screen calls these ----
  // For authoring: fills the template's lists from what stands below.
  void Startup_Editor();
  std::string GetZRObjHashTagIds() const;
  std::string GetCopyrightIds() const;
  Ref<SceneObject> GetFindModelObj_fromBoneObj(Ref<SceneObject> bone) const;
  // The piece that the bone moves, or else one that the bone lies in.
  Ref<MeshHitData> GetFindMeshHitData(Ref<ZRBoneObj> bone) const;
  PoseList GetZRPoseList_All() const;  // presets first
  bool SaveZRPose_User2(const std::string& name, int slot_num);
  std::string GetZRPosePath_Preset() const { return "ZR_Data/" + GetZRName() + "/Pose"; }
  std::string GetZRBGThumbnailPath() const;
  std::vector<std::string> GetUsePartsHashTagIdsList() const;
  Ref<ZRChangeParts> GetFindActiveZRChangeParts_fromGroupName(const std::string& group_name) const;

 private:
  void SetPose(const ZRPose::Ptr& pose, bool is_use_check);
  MZRPartsModelMgr::RowPtr GetPartsRow(const std::string& parts_name) const;
  void ApplyJoints(const PartsOfPose& parts, bool is_use_check);
  void ApplyChangeParts(const PartsOfPose& parts, bool is_use_check);
  std::vector<std::string> ApplyTransformParts(const PartsOfPose& parts);
  void SetupFigure(bool is_lite_model);
  void SetupMaterials(bool is_lite_model);
  void SetupBasePos();

  Vec3 _select_col_base_size{0};  // for each unit of height that the camera sees
  std::vector<std::pair<Ref<ZRExPartsGroup>, std::string>> _zr_ex_parts_group_attach_map;
  PosableBones _posable_bones;
  List<WorldRenderer> _renderers;
  int _pose_changes = 0;
  ZRPose::Ptr _coming_pose;  // into which it is moving

  ENGINE_DESCRIBE(ZRObj, Component, _zr_parts_list, _zr_parts_group_list, _zr_change_parts_list,
                  _zr_transform_parts, _zr_parts_joint_list)
};

namespace ZRUtil {
// What the object belongs to: a figure, prop or background.
Ref<ZRObj> GetFindZRObj(Ref<SceneObject> obj);
}  // namespace ZRUtil

// On the child "BoundingBoxOR": a box made by hand, in place of the one around all that is seen.
class BoundingBoxOR : public Component {
 public:
  void UpdateCollider() { _collider = Get<BoxCollider>(); }

  Ref<BoxCollider> _collider;

  ENGINE_DESCRIBE(BoundingBoxOR, Component, _collider)
};

}  // namespace tovrik
