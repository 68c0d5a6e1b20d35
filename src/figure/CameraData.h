// Views of a diorama that the user has set up, each with its depth of field.
#pragma once

#include "src/core/Common.h"

namespace engine {
class DepthOfField;
}

namespace tovrik {

struct DOFParam {
  static const DOFParam Non;  // off

  void SetData_formDepthOfField(const DepthOfField& effect);
  void Apply(Ref<DepthOfField> effect) const;
  bool operator==(const DOFParam&) const = default;

  bool is_enable = false;
  float focusDistance = 0;
  float focalLength = 0;
  float aperture = 0;
  BOOST_DESCRIBE_CLASS(DOFParam, (), (is_enable, focusDistance, focalLength, aperture), (), ())
};

struct CAMERA_DATA {
  Vec3 position{0};
  Quat rotation{0, 0, 0, 0};
  float fov = 0;
  Vec3 look_at_pos{0};
  DOFParam dof;
  BOOST_DESCRIBE_CLASS(CAMERA_DATA, (), (position, rotation, fov, look_at_pos, dof), (), ())
};

}  // namespace tovrik
