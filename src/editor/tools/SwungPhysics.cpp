/*
 * A damped spring on a tilt vector: Swung adds speed, OnFrame turns speed into tilt and sets the
 * rotation from it, and UpdateApply copies that to an active target.
 */
#include "src/editor/tools/SwungPhysics.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(SwungPhysics)

void SwungPhysics::Startup(Ref<SceneObject> target) {
  _target_obj = target;
  _swung_obj = Find("obj");
}

void SwungPhysics::Swung(Vec3 direction, float power) {
  constexpr float SPEED = 220;  // degrees a second
  _speed += glm::cross(Vec3(0, 1, 0), direction) * power * SPEED;
}

void SwungPhysics::ResetPos() {
  _tilt = _speed = Vec3(0);
  if (!_swung_obj) return;
  _swung_obj->SetLocalRotation(NO_ROTATION);
  UpdateApply();
}

void SwungPhysics::UpdateApply() {
  if (_swung_obj && _target_obj && _target_obj->IsActive())
    _target_obj->SetLocalRotation(_swung_obj->LocalRotation());
}

void SwungPhysics::OnFrame() {
  constexpr float PULL = 160, FRICTION = 4.5f, STEP = 0.01f, REST = 0.05f;
  if (!_swung_obj || (_tilt == Vec3(0) && _speed == Vec3(0))) return;
  for (float left = Time::Delta(); left > 0; left -= STEP) {
    // Short steps keep the spring stable on slow frames: 0.025 s runs as 0.01, 0.01 and 0.005.
    const float step = std::min(left, STEP);
    _speed -= (_tilt * PULL + _speed * FRICTION) * step;
    _tilt += _speed * step;
  }
  if (glm::length(_tilt) < REST && glm::length(_speed) < REST) return ResetPos();
  // The vector's length is the angle and its direction the axis.
  _swung_obj->SetLocalRotation(AngleAxis(glm::length(_tilt), Normalized(_tilt)));
  UpdateApply();
}

}  // namespace tovrik
