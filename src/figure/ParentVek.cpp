/*
 * Sets an object's place from another object's and two offsets whenever it follows, and turns that
 * tie into a saved form and back. The saved form names the parent by its path from the figure, so
 * it must be restored on a figure where that path leads to the same place.
 */
#include "src/figure/ParentVek.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRObj.h"
#include "src/figure/ZRParts.h"

namespace tovrik {

ENGINE_COMPONENT(ParentVek)

void ParentVek::Apply() {
  // Without a parent the object stays where it was last put.
  if (!_parent_obj) return;
  Owner().SetPosition(_parent_obj->Position() + _offset_pos);
  // Unlike the position's, this offset turns with the parent: it is along the parent's own axes.
  Owner().SetRotation(_parent_obj->Rotation() * _offset_rot);
}

void ParentVek::SetParent(Ref<SceneObject> parent, Vec3 offset_pos, Quat offset_rot) {
  _parent_obj = parent;
  _offset_pos = offset_pos;
  _offset_rot = offset_rot;
}

ParentVek::MODEL ParentVek::CreateModel(const ZRObj& figure) const {
  // An empty path stands for no parent, and toParentVek reads it back as such.
  return {_parent_obj ? Util::GetLocalObjPath(figure.Owner(), _parent_obj) : "", _offset_pos, _offset_rot};
}

std::string ParentVek::CreateAttachString(const ZRObj& figure, Ref<SceneObject> target) {
  if (!target) return "";
  const Ref<ZRExPartsGroup> group = ZRExPartsGroup::GetZRExPartsGroup_OnThePathToTheParent(target);
  if (!group) return Util::GetLocalObjPath(figure.Owner(), target);
  const Ref<ZRPartsJointPoint> point = target->Get<ZRPartsJointPoint>();
  // A target that is no joint point itself leaves the last field empty, but the second colon is
  // still written.
  return ZRExPartsGroup::ATTACH_MARK + ":" + group->GetName() + ":" + (point ? point->_point_name : "");
}

ParentVek& ParentVek::MODEL::toParentVek(SceneObject& part, const ZRObj& figure) const {
  // Child and component are reused when they exist, so restoring again replaces the tie instead of
  // adding a second one.
  ParentVek& follower = Util::CreateOrGetGameObj("Root", part).GetOrAdd<ParentVek>();
  const Ref<SceneObject> parent =
      parent_obj_path.empty() ? nullptr : Util::GetFindGameObj(figure.Owner(), parent_obj_path);
  follower.SetParent(parent, offset_pos, offset_rot);
  return follower;
}

bool ParentVek::MODEL::IsValEqual(const MODEL& other) const {
  // The paths must match exactly, while the offsets need only be near.
  return parent_obj_path == other.parent_obj_path && Near(offset_pos, other.offset_pos) &&
         Near(offset_rot, other.offset_rot);
}

}  // namespace tovrik
