// The live form of a package: on the top object of every figure, prop and background.
#pragma once

#include "engine/physics/Collider.h"
#include "src/core/Common.h"
#include "src/figure/ZRParts.h"

namespace tovrik {

class ZRObj : public Component {
 public:
  // Templates list their parts; entries may be none.
  std::vector<Ref<ZRParts>> _zr_parts_list;  // outside groups
  std::vector<Ref<ZRExPartsGroup>> _zr_parts_group_list;
  std::vector<Ref<ZRChangeParts>> _zr_change_parts_list;
  std::vector<Ref<ZRTransformParts>> _zr_transform_parts;
  std::vector<Ref<ZRPartsJoint>> _zr_parts_joint_list;

  ENGINE_DESCRIBE(ZRObj, Component, _zr_parts_list, _zr_parts_group_list, _zr_change_parts_list,
                  _zr_transform_parts, _zr_parts_joint_list)
};

// On the child "BoundingBoxOR": a box made by hand, in place of the one around all that is seen.
class BoundingBoxOR : public Component {
 public:
  Ref<BoxCollider> _collider;

  ENGINE_DESCRIBE(BoundingBoxOR, Component, _collider)
};

}  // namespace tovrik
