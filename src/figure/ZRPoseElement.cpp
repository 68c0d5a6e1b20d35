/*
 * Holds how single bones stand: reads it from an object, sets it again, and compares two records
 * as closely as the eye would. PosableBones finds a figure's bones and their paths once and then
 * takes fresh values from them at each call. Its two lists run in parallel, so an index means the
 * same bone in both.
 */
#include "src/figure/ZRPoseElement.h"

#include "src/core/util/UtilObject.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRParts.h"

namespace tovrik {

namespace {

// In hundredths of a degree, as a text with two decimals would show them.
glm::dvec3 Hundredths(Quat rotation) {
  // 12.336 and 12.344 degrees both become 1234 and count as equal, while 12.346 becomes 1235.
  // Halves go to the even neighbour: 0.125 gives 12.
  return glm::roundEven(glm::dvec3(ToEuler(rotation)) * 100.0);
}

}  // namespace

bool ZRPoseElement::MODEL::IsValEqual(const MODEL& other) const {
  // Equal rotations are settled by the first comparison, without the conversion to angles.
  return Near(pos, other.pos) && (rot == other.rot || Hundredths(rot) == Hundredths(other.rot));
}

ZRPoseElement ZRPoseElement::MODEL::toZRPoseElement() const {
  ZRPoseElement element;
  element._obj_path = obj_path;
  element._rot = rot;
  element._pos = pos;
  element._attr_str = attr_str;
  return element;
}

ZRPoseElement ZRPoseElement::CreateZRPoseElement(const SceneObject& bone, std::string path) {
  ZRPoseElement element;
  element._obj_path = std::move(path);
  element._rot = bone.LocalRotation();
  element._pos = bone.LocalPosition();
  if (bone.Get<ZRParts>()) element._attr_str = "parts,";
  return element;
}

void ZRPoseElement::Apply(SceneObject& bone) const {
  bone.SetLocalRotation(_rot);
  bone.SetLocalPosition(_pos);
}

// Bone and element are added together, which keeps the two lists in step.
PosableBones::PosableBones(Ref<SceneObject> root, SceneObject& base) {
  if (!root) return;
  for (const ZRBoneObj* bone : root->GetAllBelow<ZRBoneObj>(true)) {
    _bones.emplace_back(bone->Owner());
    _elements.push_back(
        ZRPoseElement::CreateZRPoseElement(bone->Owner(), Util::GetLocalObjPath(base, bone->Owner())));
  }
}

std::vector<ZRPoseElement> PosableBones::Take() const {
  std::vector<ZRPoseElement> elements;
  elements.reserve(_bones.size());
  for (size_t i = 0; i < _bones.size(); ++i) {
    const SceneObject* bone = _bones[i].Get();
    // Bones that have gone are left out, so later ones move up: with the second of three gone, the
    // third is at place 1 here but still at place 2 for Find.
    if (bone == nullptr) continue;
    // Path and attributes come from the stored element; rotation and position are then read anew.
    ZRPoseElement& element = elements.emplace_back(_elements[i]);
    element._rot = bone->LocalRotation();
    element._pos = bone->LocalPosition();
  }
  return elements;
}

Ref<SceneObject> PosableBones::Find(std::string_view path, size_t order) const {
  return order < _bones.size() && _elements[order]._obj_path == path ? _bones[order] : nullptr;
}

}  // namespace tovrik
