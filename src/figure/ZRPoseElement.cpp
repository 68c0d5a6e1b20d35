#include "src/figure/ZRPoseElement.h"

#include "src/core/util/UtilObject.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRParts.h"

namespace tovrik {

namespace {

// In hundredths of a degree, as a text with two decimals would show them.
glm::dvec3 Hundredths(Quat rotation) {
  return glm::roundEven(glm::dvec3(ToEuler(rotation)) * 100.0);
}

}  // namespace

bool ZRPoseElement::MODEL::IsValEqual(const MODEL& other) const {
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

std::vector<ZRPoseElement> ZRPoseElement::CreateZRPoseElementList(Ref<SceneObject> bone_root,
                                                                  SceneObject& base) {
  std::vector<ZRPoseElement> elements;
  if (bone_root)
    for (const ZRBoneObj* bone : bone_root->GetAllBelow<ZRBoneObj>(true))
      elements.push_back(CreateZRPoseElement(bone->Owner(), Util::GetLocalObjPath(base, bone->Owner())));
  return elements;
}

void ZRPoseElement::Apply(SceneObject& bone) const {
  bone.SetLocalRotation(_rot);
  bone.SetLocalPosition(_pos);
}

}  // namespace tovrik
