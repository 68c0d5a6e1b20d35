/*
 * Computes how large things look to a camera, and moves the camera over time. Each move with a
 * fixed end becomes a function from a part of the way to a Sight, which Go plays frame by frame
 * and closes with the exact end. LockOn and LookOn_FitDistance_Hei have no fixed end: they work
 * out their goal anew each frame and approach it. Both kinds are timed by Way, which stops them
 * when the camera is gone or when the move count of the CameraFreeMove beside it changes.
 */
#include "src/figure/CamUtil.h"

#include "src/figure/CameraFreeMove.h"

#include <cmath>

namespace tovrik::CamUtil {

float GetCalcFrustumHeight(Vec3 camera_position, float field_of_view, Vec3 point) {
  // At distance 2 with an angle of 90 degrees this is 2 * 2 * tan(45°) = 4.
  return 2 * glm::distance(camera_position, point) * std::tan(glm::radians(field_of_view) / 2);
}

float GetCalcFitCamDistance_Hei(const Camera& camera, float height, float view_scale) {
  // The reverse of the frustum's height: at 90 degrees, a height of 1 that is to take 0.5 of the
  // picture needs a visible height of 2, so a distance of 1. The scale must not be 0.
  return height / view_scale / (2 * std::tan(glm::radians(camera._field_of_view) / 2));
}

namespace {

struct Sight {
  Vec3 position;
  Quat rotation;
  float field_of_view;
};

Sight SightOf(const Camera& camera) {
  return {camera.Owner().Position(), camera.Owner().Rotation(), camera._field_of_view};
}

// From 0 to 1 in so many seconds. It ends early when the camera goes, or when someone else moves it.
class Way {
 public:
  // Needs a live camera, since the count is read through it at once. That count is the mark
  // against which later moves are noticed.
  Way(Ref<Camera> camera, float seconds) : _camera(camera), _seconds(seconds), _moves(MoveCount()) {}

  bool IsOurs() const { return _camera && MoveCount() == _moves; }
  bool IsGoing() {
    if (!IsOurs()) return false;
    // The time grows before the test, so the first frame already moves. With 0 seconds this is
    // false at once, Part is not reached with its division, and Go sets the end directly.
    _time += Time::Delta();
    return _time < _seconds;
  }
  // After a quarter of the time it gives 0.15625, after half of it 0.5.
  float Part() const { return glm::smoothstep(0.0f, 1.0f, _time / _seconds); }

 private:
  int MoveCount() const {
    const Ref<CameraFreeMove> free_move = _camera->Get<CameraFreeMove>();
    // Without a CameraFreeMove the count stays 0, so moves by others go unnoticed and only the
    // loss of the camera ends the way early.
    return free_move ? free_move->MoveCount() : 0;
  }

  Ref<Camera> _camera;
  float _seconds;
  int _moves;
  float _time = 0;
};

// Writes to the object directly and leaves the move count alone; a move that went through ResetVal
// each frame would end itself.
void Place(Camera& camera, const Sight& sight) {
  camera.Owner().SetPosition(sight.position);
  camera.Owner().SetRotation(sight.rotation);
  camera._field_of_view = sight.field_of_view;
}

// `sight` tells it for each part of the way, from 0 to 1.
Task Go(Ref<Camera> camera, std::function<Sight(float)> sight, Vec3 look_at_point, float seconds) {
  Way way(camera, seconds);
  while (way.IsGoing()) {
    Place(*camera, sight(way.Part()));
    co_await NextFrame{};
  }
  // The loop ends when the time is up or when the move was overtaken. In the second case the
  // camera must stay where the other move put it.
  if (!way.IsOurs()) co_return;
  const Sight end = sight(1);
  // ResetVal makes the new point known and raises the count, which ends other moves under way. It
  // may also turn the camera toward the point, so Place comes after it to restore the exact end
  // rotation, with any roll, and to set the field of view.
  if (const Ref<CameraFreeMove> free_move = camera->Get<CameraFreeMove>())
    free_move->ResetVal(end.position, look_at_point);
  Place(*camera, end);
}

Task GoStraight(Ref<Camera> camera, const Sight& end, Vec3 look_at_point, float seconds) {
  // Both sights are captured by value, because the function is used over many frames, long after
  // the caller's `end` is gone.
  const auto sight = [start = SightOf(*camera), end](float part) {
    // Returns the end itself, so that no rounding of the blend remains in the last position.
    if (part >= 1) return end;
    return Sight{Lerp(start.position, end.position, part), Lerp(start.rotation, end.rotation, part),
                 Lerp(start.field_of_view, end.field_of_view, part)};
  };
  return Go(camera, sight, look_at_point, seconds);
}

// The part of the way that is left after this frame.
float Left(float rate) {
  // Makes the pace independent of the frame rate: with a rate of 0.1, a frame of 1/60 second
  // leaves 0.9 of the way and one of 1/30 leaves 0.9² = 0.81, as two short frames would. The clamp
  // keeps the base from going negative.
  return std::pow(1 - std::clamp(rate, 0.0f, 1.0f), Time::Delta() * 60);
}

}  // namespace

Task MoveTo_Look_Coroutine(Ref<Camera> camera, Vec3 look_at_point, float seconds) {
  return MoveTo_Pos_Look_Coroutine(camera, camera->Owner().Position(), look_at_point, seconds);
}

Task MoveTo_Pos_Look_Coroutine(Ref<Camera> camera, Vec3 position, Vec3 look_at_point, float seconds) {
  return MoveTo_Pos_Look_FOV_Coroutine(camera, position, look_at_point, camera->_field_of_view, seconds);
}

Task MoveTo_Pos_Look_FOV_Coroutine(Ref<Camera> camera, Vec3 position, Vec3 look_at_point, float field_of_view,
                                   float seconds) {
  return GoStraight(camera, {position, LookRotation(look_at_point - position), field_of_view}, look_at_point,
                    seconds);
}

Task MoveTo_Pos_Rot_FOV_Coroutine(Ref<Camera> camera, Vec3 position, Quat rotation, float field_of_view,
                                  float seconds) {
  // The point stays as far away as it was.
  const Ref<CameraFreeMove> free_move = camera->Get<CameraFreeMove>();
  // The rotation alone names no point to look at, so one is set straight ahead of the end
  // position, at the present distance, or 1 unit ahead without a CameraFreeMove.
  const float distance =
      free_move ? glm::distance(camera->Owner().Position(), free_move->_to_look_at_pos) : 1.0f;
  return GoStraight(camera, {position, rotation, field_of_view}, position + rotation * Vec3(0, 0, distance),
                    seconds);
}

Task MoveAddPos_Coroutine(Ref<Camera> camera, Vec3 way, float seconds, bool is_camera_space) {
  Sight end = SightOf(*camera);
  // In camera space the way is turned by the camera's rotation first, so (0, 0, 1) goes forward
  // wherever it looks.
  end.position += is_camera_space ? end.rotation * way : way;
  return MoveTo_Pos_Rot_FOV_Coroutine(camera, end.position, end.rotation, end.field_of_view, seconds);
}

Task MoveToRotate_Pos_Coroutine(Ref<Camera> camera, Vec3 look_at_point, Vec3 axis, float degrees,
                                float seconds) {
  const auto sight = [=, start = SightOf(*camera)](float part) {
    // Each frame turns the starting offset by the whole angle so far, so errors don't add up, and
    // a full 360 degrees goes all the way round, which a blend between two rotations could not do.
    const Vec3 way = AngleAxis(degrees * part, axis) * (start.position - look_at_point);
    return Sight{look_at_point + way, LookRotation(-way), start.field_of_view};
  };
  return Go(camera, sight, look_at_point, seconds);
}

Task MoveAround_Coroutine(Ref<Camera> camera, Vec3 look_at_point, Quat rotation, float seconds) {
  const auto sight = [=, start = SightOf(*camera)](float part) {
    // The rotation is blended and the position follows from it, which keeps the starting distance
    // to the point on the whole way; a blended position would cut across the circle.
    const Quat turned = part < 1 ? Lerp(start.rotation, rotation, part) : rotation;
    const float distance = glm::distance(start.position, look_at_point);
    return Sight{look_at_point - turned * Vec3(0, 0, distance), turned, start.field_of_view};
  };
  return Go(camera, sight, look_at_point, seconds);
}

Task MoveTo_FitDistance_Hei(Ref<Camera> camera, Vec3 look_at_point, float height, float seconds,
                            float view_scale) {
  // Only the distance changes, not the side from which the camera looks. The camera must not stand
  // on the point itself, where there is no direction.
  const Vec3 way = Normalized(camera->Owner().Position() - look_at_point);
  return MoveTo_Pos_Look_Coroutine(
      camera, look_at_point + way * GetCalcFitCamDistance_Hei(*camera, height, view_scale), look_at_point,
      seconds);
}

Task LockOn(Ref<Camera> camera, Ref<SceneObject> target, float seconds, float rate) {
  for (Way way(camera, seconds); way.IsGoing() && target;) {
    SceneObject& eye = camera->Owner();
    // Blends from the goal back to the present rotation, so the share that Left gives is what
    // stays undone. There is no final step: when the time is up, the camera keeps what it has
    // reached.
    eye.SetRotation(Lerp(LookRotation(target->Position() - eye.Position()), eye.Rotation(), Left(rate)));
    co_await NextFrame{};
  }
}

Task LookOn_FitDistance_Hei(Ref<Camera> camera, Ref<SceneObject> target, float height, float seconds,
                            float rate, float view_scale) {
  for (Way way(camera, seconds); way.IsGoing() && target;) {
    SceneObject& eye = camera->Owner();
    const Vec3 from_target = Normalized(eye.Position() - target->Position());
    // The goal lies on the line from the target to the camera, at the fitting distance. Only the
    // position is changed here; the rotation stays.
    const Vec3 end =
        target->Position() + from_target * GetCalcFitCamDistance_Hei(*camera, height, view_scale);
    eye.SetPosition(Lerp(end, eye.Position(), Left(rate)));
    co_await NextFrame{};
  }
}

}  // namespace tovrik::CamUtil
