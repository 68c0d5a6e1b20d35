// How one bone stands, as its parent sees it.
#pragma once

#include "src/core/Common.h"

#include <algorithm>

namespace tovrik {

// Whether lists of records are equal, entry by entry.
template <class T>
bool AreValEqual(const std::vector<T>& a, const std::vector<T>& b) {
  return std::ranges::equal(a, b, [](const T& x, const T& y) { return x.IsValEqual(y); });
}

class ZRPoseElement {
 public:
  // As it is saved.
  struct MODEL {
    std::string obj_path;
    Quat rot{0, 0, 0, 0};
    Vec3 pos{0};
    std::string attr_str;

    // The same to the eye: to the hundredth of a degree. Which bone it is doesn't count.
    bool IsValEqual(const MODEL& other) const;
    ZRPoseElement toZRPoseElement() const;
    BOOST_DESCRIBE_CLASS(MODEL, (), (obj_path, rot, pos, attr_str), (), ())
  };

  static ZRPoseElement CreateZRPoseElement(const SceneObject& bone, std::string path);

  MODEL CreateModel() const& { return {_obj_path, _rot, _pos, _attr_str}; }
  MODEL CreateModel() && { return {std::move(_obj_path), _rot, _pos, std::move(_attr_str)}; }
  bool IsValEqual(const ZRPoseElement& other) const { return CreateModel().IsValEqual(other.CreateModel()); }
  void Apply(SceneObject& bone) const;

  std::string _obj_path;  // from the figure, or from the part that the bone belongs to: "/Root/Hips"
  Quat _rot = NO_ROTATION;
  Vec3 _pos{0};
  std::string _attr_str;  // "parts," for a bone that is a part itself

  // ---- No screen calls these ----
  void SetData_fromModel(const MODEL& model) { *this = model.toZRPoseElement(); }
};

// The bones of a figure, or of a part, that a pose has. Their paths are found once: poses are taken often.
class PosableBones {
 public:
  PosableBones() = default;
  // From the root on, inactive ones included, parents first. None without a root.
  PosableBones(Ref<SceneObject> root, SceneObject& base);

  std::vector<ZRPoseElement> Take() const;  // as they stand
  // None when the path isn't that of the bone in this place.
  Ref<SceneObject> Find(std::string_view path, size_t order) const;

 private:
  std::vector<Ref<SceneObject>> _bones;
  std::vector<ZRPoseElement> _elements;
};

}  // namespace tovrik
