// A bone that the user may pose.
#pragma once

#include "src/core/Common.h"
#include "src/core/util/MathUtil.h"
#include "src/editor/tools/AxisType.h"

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

  ENGINE_DESCRIBE(ZRBoneObj, Component, _view_category, _view_lv, _ctrl_point_type, _is_ctrl_point_top,
                  _ui_enable_axis, _multi_hinge_target_bone_list, _is_multi_hinge_limit,
                  _multi_hinge_limit_min, _multi_hinge_limit_max, _multi_hinge2_axis_type,
                  _multi_hinge2_limit, _multi_hinge2_zero_angle_dir)
};

}  // namespace tovrik
