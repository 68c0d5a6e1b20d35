// The automatic camera: it goes round the figures by itself, in works that are animations.
#pragma once

#include "engine/anim/AnimationClip.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Image.h"
#include "src/editor/tools/AutoCameraPatternManager.h"
#include "src/figure/CameraData.h"
#include "src/figure/ZRObj.h"
#include "src/ui/FadeManager.h"

namespace tovrik {

class EditPage;

// What a work asks for while it plays: its clip's events call these. Values that take their time come as one
// text: the new value, a blank, and the seconds.
//
// A work's lengths are parts of the figure's height, above the bone that is its target: the same close-up
// shows the face of a child and of a giant.
class CameraWorkAnimationEvent : public Component {
 public:
  struct TimedValue {
    float value = 0;
    float seconds = 0;
  };

  void ChangeTarget(const std::string& bone_name) { _change_target_bone_name = bone_name; }
  void EnableDepthOfField(int is_on) { _change_depth_of_field = is_on != 0; }
  void ChangeFocusDistance(const std::string& timed) { _dof_values[0] = Read(timed); }
  void ChangeFocalLength(const std::string& timed) { _dof_values[1] = Read(timed); }
  void ChangeAperture(const std::string& timed) { _dof_values[2] = Read(timed); }
  // What stays sharp for the rest of the work, wherever the camera goes.
  void FocusOn(const std::string& bone_name) { _focus_bone_name = bone_name; }
  // Into the dark; the next work comes out of it in as long.
  void Fade(float seconds) { _fade_param = seconds; }
  bool IsFade() const { return _fade_param.has_value(); }
  void CrossFade(float seconds) { _cross_fade_seconds = seconds; }  // into the next work
  // Whether the camera keeps out of what is larger than the work was made for.
  void AdjustPosition(int is_on) { _camera_pos_adjustment = is_on != 0; }
  void EndAnimation() { _is_end_animation = true; }
  void ResetInfo();

  std::optional<std::string> _change_target_bone_name;
  std::optional<std::string> _focus_bone_name;
  std::optional<bool> _change_depth_of_field;
  std::array<std::optional<TimedValue>, 3> _dof_values;  // in the order of DOF_VALUES
  std::optional<float> _fade_param;                      // seconds
  std::optional<float> _cross_fade_seconds;
  std::optional<bool> _camera_pos_adjustment;
  bool _is_end_animation = false;

 private:
  static TimedValue Read(const std::string& timed);

  ENGINE_DESCRIBE(CameraWorkAnimationEvent, Component, ChangeTarget, EnableDepthOfField, ChangeFocusDistance,
                  ChangeFocalLength, ChangeAperture, FocusOn, Fade, CrossFade, AdjustPosition, EndAnimation)
};

// On the rig that the works move: the main camera goes where its "Eye" is and looks at its "Look". Walls and
// whatever else of the base stands between them stay behind the camera.
class CameraSyncEx : public Component {
 public:
  // On: the camera keeps away from the base. Off without a base or distance.
  void SetPosDistanceAdjustment(bool is_on, Ref<SceneObject> base, float distance);
  void SetWalls(const SceneObject& base);
  void BeginWork() { _sharp = nullptr, _part.reset(); }
  void OnFollow() override;
  void OnDestroyed() override;

  Ref<Camera> _camera;
  Ref<SceneObject> _eye;
  Ref<SceneObject> _look;
  Ref<SceneObject> _sharp;  // what the lens is set to; may be none
  float _field_of_view = 60;

 private:
  Vec3 KeepBeforeWalls(Vec3 place);

  std::vector<Ref<MeshCollider>> _walls;
  std::optional<float> _part;  // of its way that the camera goes; none: the work has just begun
  Ref<SceneObject> _base;
  float _distance = 0;

  ENGINE_DESCRIBE(CameraSyncEx, Component, _eye, _look, _field_of_view)
};

// The player. Between CreateCamera and Delete the main camera is its own.
class ZR_AutoCamera : public Component {
 public:
  static constexpr const char* RIG = "EditPage/AutoCamera/Rig";

  // The targets come in turn, one a work, in any order.
  void CreateCamera(EditPage& page, std::vector<Ref<ZRObj>> targets);
  void Delete();
  bool IsPlaying() const { return static_cast<bool>(_rig); }
  // A pattern names its works: states of the rig's animator. They come in any order.
  void ChangeAutoCameraPattern(const MAutoCameraModel& pattern);
  // How long all works of a pattern last, in whole seconds.
  int GetAnimationSec(const MAutoCameraModel& pattern) const;
  void OnPause(bool is_pause);
  void OnFrame() override;
  void OnLateFrame() override;

  Task SysFadeOut() { return _sys_fade->FadeOut(nullptr); }  // covers the scene
  Task SysFadeIn() { return _sys_fade->FadeIn(nullptr); }

  void SetEnd() { _is_end = true; }
  // Both are harmless while it doesn't play: a photo was taken, and the user is done with it.
  void SetShutterEnd();
  void PhotographingEnd() { _is_shutter_end = false; }

  bool _is_end = false;
  bool _is_shutter_end = false;
  bool _is_pause = false;

  Ref<AutoCameraPatternManager> _pattern_manager;
  Ref<FadeView> _sys_fade;
  Ref<RawImage> _cross_fade;  // the last picture of the work before
  Ref<Image> _dark;           // what the works fade into

 private:
  static constexpr std::array<float DOFParam::*, 3> DOF_VALUES{&DOFParam::focusDistance,
                                                               &DOFParam::focalLength, &DOFParam::aperture};
  // One of the lens's values on its way.
  struct DofTrack {
    CameraWorkAnimationEvent::TimedValue to;
    float from = 0;
    float elapsed = 0;
  };

  void PlayAutoCameraAnimation();
  void NextWork();
  void MoveTo(const ZRObj& figure, const SceneObject& target);
  void TurnToFreeSide(const ZRObj& figure);
  std::shared_ptr<AnimationClip> ClipOf(const std::string& work) const;  // none: there is no such work
  void ApplyRequests(CameraWorkAnimationEvent& event);
  void UpdateTimeDepthOfFieldParam();
  Task CrossFadeTextureCoroutine2(float seconds);
  Task AutoCameraFade(float alpha, float seconds);
  void EndAutoCameraFade();
  static float GetMostFarDistance(const SceneObject& base);

  Ref<EditPage> _edit_page;
  Ref<SceneObject> _rig;
  std::vector<Ref<ZRObj>> _targets;
  size_t _target_index = 0;
  std::vector<std::string> _works;
  size_t _work_index = 0;
  bool _is_work_over = false;
  float _far_distance = 0;
  std::optional<float> _cross_fade_seconds;  // that the work asks for at its end
  std::array<std::optional<DofTrack>, 3> _dof_tracks;
  TaskHandle _cross_fade_task;
  TaskHandle _fade_task;
  float _fade_seconds = 0;

  ENGINE_DESCRIBE(ZR_AutoCamera, Component, _pattern_manager, _sys_fade, _cross_fade, _dark)
};

}  // namespace tovrik
