// The editor's camera: where it looks from, and at what.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"
#include "src/core/ProjectDefine.h"

namespace tovrik {

// Stands beside a camera. It moves at once; whatever moves the camera itself ends with ResetVal. Each move
// here ends one of CamUtil's that is under way: the finger wins.
class CameraFreeMove : public Component {
 public:
  enum class AxisTarget { FREE, X, Y, Z };

  Ref<Camera> cam() const { return Get<Camera>(); }
  void Startup();
  void ResetVal(Vec3 camera_position, Vec3 look_at_point);
  void ResetFOV();
  void MovePos(float x, float y, float z);  // with the point, as the camera sees it
  // About the point, which it goes on looking at. The rotation is as the camera sees it, or as the world
  // does. This is the device's turning, which never rests: CamUtil's moves go on.
  void RotLookPosCenter_old(Quat rotation, bool is_world);
  // A slider for the angle runs the other way round.
  void UpdateFOV(int slider_value);
  int CalcSliderValFromFOV() const;
  int MoveCount() const { return _move_count; }

  int _default_fov = ProjectDefine::cam_default_fov;
  int _max_fov = ProjectDefine::cam_max_fov;
  int _min_fov = ProjectDefine::cam_min_fov;
  Vec3 _to_look_at_pos{0};

  // ---- No screen calls these ----
  void ResetCam();  // 2 units before the origin

 private:
  void Place(Vec3 camera_position, Vec3 look_at_point);

  int _move_count = 0;

  ENGINE_DESCRIBE(CameraFreeMove, Component, _default_fov, _max_fov, _min_fov)
};

}  // namespace tovrik
