// Sizes as a camera sees them, and its moves.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"

namespace tovrik::CamUtil {

// Of what a camera with that vertical angle, in degrees, sees at the point's distance.
float GetCalcFrustumHeight(Vec3 camera_position, float field_of_view, Vec3 point);
// From where something of that height takes that part of the picture's.
float GetCalcFitCamDistance_Hei(const Camera& camera, float height, float view_scale);

// The moves begin and end gently, and end with exactly what was asked for. A CameraFreeMove beside the camera
// knows the new place then, and ends the move when something else moves the camera meanwhile.
Task MoveTo_Look_Coroutine(Ref<Camera> camera, Vec3 look_at_point, float seconds);
Task MoveTo_Pos_Look_Coroutine(Ref<Camera> camera, Vec3 position, Vec3 look_at_point, float seconds);
Task MoveTo_Pos_Look_FOV_Coroutine(Ref<Camera> camera, Vec3 position, Vec3 look_at_point, float field_of_view,
                                   float seconds);
Task MoveTo_Pos_Rot_FOV_Coroutine(Ref<Camera> camera, Vec3 position, Quat rotation, float field_of_view,
                                  float seconds);
// By so much, as the camera or as the world sees it; it goes on looking the same way.
Task MoveAddPos_Coroutine(Ref<Camera> camera, Vec3 way, float seconds, bool is_camera_space);
// About an axis through the point.
Task MoveToRotate_Pos_Coroutine(Ref<Camera> camera, Vec3 look_at_point, Vec3 axis, float degrees,
                                float seconds);
// About the point, to where the camera sees it with that rotation.
Task MoveAround_Coroutine(Ref<Camera> camera, Vec3 look_at_point, Quat rotation, float seconds);
// Along the line to the point, to where something of that height takes that part of the picture's.
Task MoveTo_FitDistance_Hei(Ref<Camera> camera, Vec3 look_at_point, float height, float seconds,
                            float view_scale);

// These two follow what moves, for so long: each 60th of a second they go that part of the way that is left.
Task LockOn(Ref<Camera> camera, Ref<SceneObject> target, float seconds, float rate);
Task LookOn_FitDistance_Hei(Ref<Camera> camera, Ref<SceneObject> target, float height, float seconds,
                            float rate, float view_scale);

}  // namespace tovrik::CamUtil
