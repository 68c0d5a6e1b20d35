/*
 * Makes a camera follow another: most settings are taken over once on creation, then the pose and
 * field of view each time OnFollow runs. An orthographic camera follows only the pose.
 */
#include "src/core/util/SyncCamera.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(SyncCamera)

void SyncCamera::OnCreated() {
  _cam = Get<Camera>();
  if (!_target_cam) _target_cam = Camera::Main();
  if (!_cam || !_target_cam || _cam->_orthographic) return;
  // Taken before the copy and put back after it, so these three stay this camera's own whatever
  // CopySettings brings.
  const LayerMask own_mask = _cam->_culling_mask;
  const Clear own_clear = _cam->_clear;
  const float own_depth = _cam->_depth;
  _cam->CopySettings(*_target_cam);
  _cam->_culling_mask = own_mask;
  _cam->_clear = own_clear;
  _cam->_depth = own_depth;
}

void SyncCamera::OnFollow() {
  if (!_cam || !_target_cam) return;
  const SceneObject& followed = _target_cam->Owner();
  // Local values: the two cameras coincide in the world only if their parents are placed alike.
  Owner().SetLocalRotation(followed.LocalRotation());
  Owner().SetLocalPosition(followed.LocalPosition());
  if (!_cam->_orthographic) _cam->_field_of_view = _target_cam->_field_of_view;
}

}  // namespace tovrik
