/*
 * Puts arrangements on a figure's objects and records which one holds in each group. An
 * arrangement is a list of elements, each with one object and the state it should have; SaveMotion
 * fills that state from the objects, and Apply sets it. Snapshots keep names alone, so the figure
 * must still have the arrangement when one is applied.
 */
#include "src/figure/ZRTransformParts.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilFile.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

ENGINE_COMPONENT(ZRTransformParts)

void ZRTransformPartsElement::Apply() const {
  if (!_obj) return;
  if (_is_use_rot) _obj->SetLocalRotation(_rot);
  if (_is_use_pos) _obj->SetLocalPosition(_pos);
  _obj->SetActive(_is_active);
}

// With a use flag off, the stored rotation or position is kept as it was.
void ZRTransformPartsElement::SaveMotion() {
  if (!_obj) return;
  if (_is_use_rot) _rot = _obj->LocalRotation();
  if (_is_use_pos) _pos = _obj->LocalPosition();
  _is_active = _obj->IsActiveSelf();
}

void ZRTransformParts::Apply() const {
  // Elements go in list order, so the later one wins where two set the same object.
  for (const ZRTransformPartsElement& element : _element_list) element.Apply();
}

void ZRTransformParts::SaveMotion() {
  for (ZRTransformPartsElement& element : _element_list) element.SaveMotion();
}

// One record for each group, in order of first appearance: arrangements of groups A, B, A give two
// records. A group where none holds still gets one, with an empty name.
std::vector<ZRTransformParts::SNAPSHOT_MODEL> ZRTransformParts::CreateSnapshotModel(const ZRObj& figure) {
  std::vector<std::string> groups;
  for (const Ref<ZRTransformParts>& parts : figure._zr_transform_parts)
    if (parts) Util::AddList_NoDuplication(groups, parts->_group_name);
  std::vector<SNAPSHOT_MODEL> models;
  for (const std::string& group : groups) {
    const Ref<ZRTransformParts> active = figure.GetFindActiveZRTransformParts_fromGroupName(group);
    models.push_back({group, active ? active->GetName() : ""});
  }
  return models;
}

// Stops at the first arrangement of that name in the group. Without a match nothing on the figure
// changes.
Ref<ZRTransformParts> ZRTransformParts::SNAPSHOT_MODEL::Apply(const ZRObj& figure) const {
  for (const Ref<ZRTransformParts>& parts : figure.GetFindZRTransformPartsList_fromGroupName(group_name)) {
    if (parts->GetName() != active_obj_name) continue;
    parts->Apply();
    return parts;
  }
  return nullptr;
}

}  // namespace tovrik
