// Makes a panel a half-sheet at the bottom, whose height the user drags.
#pragma once

#include "src/core/Common.h"

namespace engine {
struct PointerEvent;
}

namespace tovrik {

// Stands on the grabber. When that is let go, the sheet settles at its largest or smallest height, or closes.
class DialogScalingAnimator : public Component {
 public:
  enum class SCALING_MODE { scale_up, scale_down };
  enum class DIALOG_SCALE_MODE { scale_max, scale_min, scale_close };

  // More pixels than this within one event are a flick.
  static constexpr float flick_direction = 90;

  // The close action also runs when the user drags the sheet away.
  void Setup(Ref<SceneObject> canvas_obj, Ref<SceneObject> panel_obj, Ref<SceneObject> target_obj,
             Action dialog_close_act);
  Task OpenDialogAnim(DIALOG_SCALE_MODE scale_mode);
  Task CloseDialogAnim();
  // The action runs at the end of a shrinking animation only.
  void StartScalingAnim(SCALING_MODE mode, float target_height, Action end_act = {});
  float GetDialogHeight(DIALOG_SCALE_MODE mode) const;
  void RemoveEvent();
  void OnFrame() override;

  // Eased from p0 to p1.
  static float Calc(float p0, float p1, float t);
  // How far the running animation is between two times.
  float GetNomarizedTime(float t0, float t1) const;

  float _max_size_ratio = 0.94f;  // of the layer's height
  float _min_size_ratio = 0.42f;
  float _up_anim_speed = 1;
  float _down_anim_speed = 1;
  float _up_start_time = 0;
  float _up_total_time = 0.45f;
  float _down_start_time = 0;
  float _down_total_time = 0.32f;

  // ---- No screen calls these ----
  bool IsEndAnim() const { return _is_end_anim; }
  bool IsMinMode() const { return _is_min_mode; }

 private:
  Task Animate(SCALING_MODE mode, float target_height, Action end_act);
  void MeasureCanvas();
  void OnBeginDrag(PointerEvent& event);
  void OnDrag(PointerEvent& event);
  void OnEndDrag(PointerEvent& event);
  void SettleAt(SCALING_MODE mode, bool is_min_mode);
  void ShrinkAway();
  void StopAnim();
  float PanelHeight() const;
  void SetPanelHeight(float height);

  float _total_time = 0;
  float _start_time = 0;
  float _end_time = 0;
  Ref<SceneObject> _canvas_obj;
  Ref<SceneObject> _panel_obj;
  Ref<SceneObject> _target_obj;
  bool _is_min_mode = true;
  bool _is_flick = false;
  bool _is_end_anim = true;
  int _panel_max_height = 798;
  int _panel_min_height = 358;
  int _panel_close_height = 0;
  float _canvas_height = 0;  // by which they were measured
  float _distance_y = 0;     // of the last drag event, in pixels
  Vec2 _drag_start_pos{0};
  TaskHandle _scaling_anim_task;
  Action _dialog_close_act;

  ENGINE_DESCRIBE(DialogScalingAnimator, Component, _max_size_ratio, _min_size_ratio, _up_anim_speed,
                  _down_anim_speed, _up_start_time, _up_total_time, _down_start_time, _down_total_time)
};

}  // namespace tovrik
