// The camera of visitors: it looks round a given place in the room, and goes a little nearer.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"
#include "src/core/util/MathUtil.h"

namespace tovrik {

// A place to look from, as the room's table has it. Positions and rotations are those below the camera's
// parent, angles degrees from the rotation, the way goes along it.
struct GalleryViewCamera_CamData {
  Vec3 base_pos{0};
  Quat base_rot = NO_ROTATION;
  FloatMinMax limit_rot_y;
  FloatMinMax limit_rot_x;
  FloatMinMax limit_move_z;
  BOOST_DESCRIBE_CLASS(GalleryViewCamera_CamData, (),
                       (base_pos, base_rot, limit_rot_y, limit_rot_x, limit_move_z), (), ())
};

// Beside the main camera. Whoever moves that calls UpdateCamPosRot afterwards.
class GalleryViewCamera : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override;

  void ResetPosRot();
  void SetData_fromGalleryViewCamera_CamData(const GalleryViewCamera_CamData& data);
  // Back to what the limits allow.
  void UpdateCamPosRot();
  void CalcWorldPosLocalRot(Vec3& world_position, Quat& local_rotation) const;

  Ref<Camera> _cam;
  Vec3 _base_pos{0};
  Quat _base_rot = NO_ROTATION;
  FloatMinMax _limit_rot_y{-30, 30};
  FloatMinMax _limit_rot_x{-30, 30};
  FloatMinMax _limit_move_z{-1, 1};
  bool _debug_force_view_cam = false;  // also in one's own room
  bool _debug_disable_limit = false;
  bool _debug_limit_frame = false;  // the limits apply in each frame

  // ---- No screen calls these ----
  void Setup(Ref<Camera> camera);
  // For whoever looks for new places.
  GalleryViewCamera_CamData CreateData() const;
  void UpdateSamplingCamDataValue();  // the present place becomes the base

 private:
  ENGINE_DESCRIBE(GalleryViewCamera, Component, _cam, _base_pos, _base_rot, _limit_rot_y, _limit_rot_x,
                  _limit_move_z, _debug_force_view_cam, _debug_disable_limit, _debug_limit_frame)
};

}  // namespace tovrik
