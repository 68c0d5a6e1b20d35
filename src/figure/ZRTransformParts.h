// Arrangements of what a figure has: one of a group holds.
#pragma once

#include "src/figure/ZRParts.h"

namespace tovrik {

struct ZRTransformPartsElement {
  void Apply() const;

  Ref<SceneObject> _obj;
  bool _is_use_rot = true;
  bool _is_use_pos = true;
  bool _is_use_active = true;
  bool _is_active = true;
  Quat _rot = NO_ROTATION;
  Vec3 _pos{0};

  // ---- No screen calls these ----
  void SaveMotion();  // takes the object as it stands

  BOOST_DESCRIBE_CLASS(ZRTransformPartsElement, (),
                       (_obj, _is_use_rot, _is_use_pos, _is_use_active, _is_active, _rot, _pos), (), ())
};

class ZRTransformParts : public ZRPartsBase {
 public:
  // Which one of a group holds, as it is saved; "" for none.
  struct SNAPSHOT_MODEL {
    std::string group_name;
    std::string active_obj_name;

    bool IsValEqual(const SNAPSHOT_MODEL& other) const {
      return group_name == other.group_name && active_obj_name == other.active_obj_name;
    }

    // ---- No screen calls these ----
    // Gives the arrangement; none when the figure hasn't got it.
    Ref<ZRTransformParts> Apply(const ZRObj& figure) const;

    BOOST_DESCRIBE_CLASS(SNAPSHOT_MODEL, (), (group_name, active_obj_name), (), ())
  };

  static std::vector<SNAPSHOT_MODEL> CreateSnapshotModel(const ZRObj& figure);
  void Apply() const;

  std::string _group_name;
  std::vector<ZRTransformPartsElement> _element_list;

  // ---- No screen calls these ----
  void SaveMotion();

  ENGINE_DESCRIBE(ZRTransformParts, ZRPartsBase, _group_name, _element_list)
};

}  // namespace tovrik
