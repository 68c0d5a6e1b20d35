// A bone that the user may pose.
#pragma once

#include "src/core/Common.h"
#include "src/core/util/MathUtil.h"
#include "src/figure/AxisType.h"

namespace tovrik {

class ZRBoneObj : public Component {
 public:
  // What its control point does: moves the bone by inverse kinematics and turns it, or only turns it.
  enum class CTRL_POINT_TYPE { NONE, ANY, ROT, HIDDEN };
  BOOST_DESCRIBE_NESTED_ENUM(CTRL_POINT_TYPE, NONE, ANY, ROT, HIDDEN)

  // The part of the body that it is listed with.
  enum class VIEW_CATEGORY {
    NONE,
    UPPER,
    LOWER,
    HEAD,
    L_ARM,
    R_ARM,
    L_HAND,
    R_HAND,
    L_LEG,
    R_LEG,
    L_FOOT,
    R_FOOT,
    ETC = 100,
    FORCE_VIEW = 200
  };
  BOOST_DESCRIBE_NESTED_ENUM(VIEW_CATEGORY, NONE, UPPER, LOWER, HEAD, L_ARM, R_ARM, L_HAND, R_HAND, L_LEG,
                             R_LEG, L_FOOT, R_FOOT, ETC, FORCE_VIEW)

  void Setup();

  bool IsCtrl_Any() const { return _ctrl_point_type == CTRL_POINT_TYPE::ANY; }
  bool IsCtrl_Rot() const { return _ctrl_point_type == CTRL_POINT_TYPE::ROT; }
  bool IsCtrl_MultiHinge() const { return _multi_hinge_target_bone_list.size() > 2; }
  bool IsZRPartsBone() const;
  // That the rings for turning it may offer.
  BoolVec3 GetCalcCtrlRotAxis() const;

  // Where inverse kinematics begins that moves this bone; none when nothing above ends it.
  Ref<ZRBoneObj> GetNextTopZRBoneObjOrRootZRBoneObj() const;
  // What turns to move this bone: the joints from there down to its parent. Bones without limits are none, as
  // they carry the whole figure.
  std::vector<Ref<SceneObject>> GetLimbJointList() const;

  VIEW_CATEGORY _view_category = VIEW_CATEGORY::NONE;
  int _view_lv = 10;  // the point shows from this level of detail on: 10 to 12
  CTRL_POINT_TYPE _ctrl_point_type = CTRL_POINT_TYPE::NONE;
  bool _is_ctrl_point_top = false;  // inverse kinematics goes no further up
  BoolVec3 _ui_enable_axis;

  std::vector<Ref<SceneObject>> _multi_hinge_target_bone_list;  // a chain that this bone bends as a whole
  bool _is_multi_hinge_limit = false;
  Vec3 _multi_hinge_limit_min{-180};
  Vec3 _multi_hinge_limit_max{180};

  AXIS_TYPE _multi_hinge2_axis_type = AXIS_TYPE::NONE;  // of a bone that turns about one axis only
  FloatMinMax _multi_hinge2_limit;
  Vec3 _multi_hinge2_zero_angle_dir{0};  // as the parent sees it

  // ---- No screen calls these ----
  // Of a bone that turns about one axis, in the world.
  bool IsMultiHinge2() const { return _multi_hinge2_axis_type != AXIS_TYPE::NONE; }
  Vec3 GetMultiHinge2Axis() const;
  Vec3 GetMultiHinge2ZeroAngleDir() const;
  void SetMultiHinge2ZeroAngleDir(Vec3 direction);
  // That points it at a place, within its limits.
  float GetCalcNowMultiHinge2Angle(Vec3 target) const;

  ENGINE_DESCRIBE(ZRBoneObj, Component, _view_category, _view_lv, _ctrl_point_type, _is_ctrl_point_top,
                  _ui_enable_axis, _multi_hinge_target_bone_list, _is_multi_hinge_limit,
                  _multi_hinge_limit_min, _multi_hinge_limit_max, _multi_hinge2_axis_type,
                  _multi_hinge2_limit, _multi_hinge2_zero_angle_dir)
};

}  // namespace tovrik
