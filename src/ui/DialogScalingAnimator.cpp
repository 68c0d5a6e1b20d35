/*
 * Drives a panel's height from two sides: a task that eases it to a target, and the drag events of
 * a grabber. Setup measures the canvas and binds the events, and has to come before the rest. A
 * drag stops the running animation and sets the height itself; letting go picks the next resting
 * height from the last movement or from where the panel stands, and starts a new animation.
 * Between animations, each frame checks whether the canvas has another height and fits the panel
 * to it.
 */
#include "src/ui/DialogScalingAnimator.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "src/ui/EventUtil.h"

#include <algorithm>
#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(DialogScalingAnimator)

void DialogScalingAnimator::Setup(Ref<SceneObject> canvas_obj, Ref<SceneObject> panel_obj,
                                  Ref<SceneObject> target_obj, Action dialog_close_act) {
  _canvas_obj = canvas_obj;
  _panel_obj = panel_obj;
  _target_obj = target_obj;
  _dialog_close_act = std::move(dialog_close_act);

  // Gives the limits that the drags and the animations use; they are cut to whole units. A canvas
  // 1000 high gives 940 and 420 with the default ratios.
  MeasureCanvas();
  if (const Ref<Animator> animator = _canvas_obj->Get<Animator>()) animator->SetEnabled(false);

  // Cleared first, so that a second Setup doesn't leave the old handlers beside the new ones.
  EventUtil::ClearEventTriggerEntry(*_target_obj);
  const auto bind = [&](PointerEventKind kind, auto call) {
    // The handlers hold a bare pointer to this component; RemoveEvent takes them off the grabber
    // again.
    EventUtil::CreateEventTriggerEntry(*_target_obj, kind).Add([this, call](PointerEvent& event) {
      (this->*call)(event);
    });
  };
  bind(PointerEventKind::BeginDrag, &DialogScalingAnimator::OnBeginDrag);
  bind(PointerEventKind::Drag, &DialogScalingAnimator::OnDrag);
  bind(PointerEventKind::EndDrag, &DialogScalingAnimator::OnEndDrag);
}

void DialogScalingAnimator::RemoveEvent() {
  if (_target_obj) EventUtil::ClearEventTriggerEntry(*_target_obj);
}

void DialogScalingAnimator::MeasureCanvas() {
  _canvas_height = _canvas_obj->Rect().Height();
  _panel_max_height = static_cast<int>(_canvas_height * _max_size_ratio);
  _panel_min_height = static_cast<int>(_canvas_height * _min_size_ratio);
}

// The window may get another size while the sheet is open.
void DialogScalingAnimator::OnFrame() {
  // While an animation runs the old measure stays, so the difference is still there to be found on
  // the first frame after it.
  if (!_canvas_obj || !_is_end_anim || _canvas_obj->Rect().Height() == _canvas_height) return;
  MeasureCanvas();
  // A sheet of height 0 is closed or not yet open, and must not spring up because the window
  // changed.
  if (PanelHeight() > 0)
    SetPanelHeight(
        GetDialogHeight(_is_min_mode ? DIALOG_SCALE_MODE::scale_min : DIALOG_SCALE_MODE::scale_max));
}

float DialogScalingAnimator::GetDialogHeight(DIALOG_SCALE_MODE mode) const {
  switch (mode) {
    case DIALOG_SCALE_MODE::scale_max:
      return static_cast<float>(_panel_max_height);
    case DIALOG_SCALE_MODE::scale_min:
      return static_cast<float>(_panel_min_height);
    case DIALOG_SCALE_MODE::scale_close:
      return static_cast<float>(_panel_close_height);
  }
  return 0;
}

float DialogScalingAnimator::PanelHeight() const {
  return _panel_obj->Rect().Height();
}

void DialogScalingAnimator::SetPanelHeight(float height) {
  _panel_obj->Rect().SetSize(Axis::Vertical, height);
}

// ---- Animations -------------------------------------------------------------------------------

Task DialogScalingAnimator::OpenDialogAnim(DIALOG_SCALE_MODE scale_mode) {
  _is_min_mode = scale_mode == DIALOG_SCALE_MODE::scale_min;
  SetPanelHeight(0);
  StartScalingAnim(SCALING_MODE::scale_up, GetDialogHeight(scale_mode));
  // It may also be stopped, by a finger.
  const TaskHandle task = _scaling_anim_task;
  co_await Until{[&task] { return !task.IsRunning(); }};
}

Task DialogScalingAnimator::CloseDialogAnim() {
  StartScalingAnim(SCALING_MODE::scale_down, GetDialogHeight(DIALOG_SCALE_MODE::scale_close));
  // A copy of the handle: the member goes to the next animation, while this waits for its own. The
  // close action isn't passed here, so it doesn't run; the caller goes on when the task ends.
  const TaskHandle task = _scaling_anim_task;
  co_await Until{[&task] { return !task.IsRunning(); }};
}

void DialogScalingAnimator::StartScalingAnim(SCALING_MODE mode, float target_height, Action end_act) {
  // Two tasks at once would both write the height.
  StopAnim();
  _scaling_anim_task = StartTask(Animate(mode, target_height, std::move(end_act)));
}

void DialogScalingAnimator::StopAnim() {
  _scaling_anim_task.Stop();
  // A stopped task can't set this itself, and OnFrame would then ignore changes of the canvas.
  _is_end_anim = true;
}

Task DialogScalingAnimator::Animate(SCALING_MODE mode, float target_height, Action end_act) {
  const bool is_growing = mode == SCALING_MODE::scale_up;
  const float speed = is_growing ? _up_anim_speed : _down_anim_speed;
  const float start_height = PanelHeight();
  _start_time = is_growing ? _up_start_time : _down_start_time;
  _end_time = is_growing ? _up_total_time : _down_total_time;
  _total_time = 0;
  // The first step runs without waiting for a frame. Speed scales the time: at 2, an animation of
  // 0.45 s takes half as long.
  for (_is_end_anim = false; !_is_end_anim; co_await NextFrame{}) {
    _total_time += Time::Delta() * speed;
    // Times that leave no span count as finished, which also avoids a division by zero.
    const float t =
        _end_time > _start_time ? std::clamp(GetNomarizedTime(_start_time, _end_time), 0.0f, 1.0f) : 1;
    const float height = Calc(start_height, target_height, t);
    // A panel that is already at or past its target ends in the first step. The last step sets the
    // exact target, not the eased value.
    _is_end_anim = t >= 1 || (is_growing ? height >= target_height : height <= target_height);
    SetPanelHeight(_is_end_anim ? target_height : height);
  }
  // The loop waits one more frame after the final height, so the action comes a frame later. When
  // a finger stops the task before that, the action doesn't run.
  if (!is_growing) Run(end_act);
}

// Fast at first, slow at the end: p0 + (p1 - p0) * (2t - t * t). From 0 to 400, half the time
// gives 300.
float DialogScalingAnimator::Calc(float p0, float p1, float t) {
  return ((p0 - p1) * t - 2 * (p0 - p1)) * t + p0;
}

float DialogScalingAnimator::GetNomarizedTime(float t0, float t1) const {
  return (_total_time - t0) / (t1 - t0);
}

// ---- The grabber ------------------------------------------------------------------------------

void DialogScalingAnimator::OnBeginDrag(PointerEvent& event) {
  _drag_start_pos = event.position;
  _is_flick = false;
  StopAnim();
}

void DialogScalingAnimator::OnDrag(PointerEvent& event) {
  // Pointer positions are in pixels, heights in canvas units. On a screen of 2000 pixels and a
  // canvas of 1000, a finger at 1200 makes the panel 600 high.
  const float pixels_per_unit = Renderer::ScreenSize().y / _canvas_obj->Rect().Height();
  SetPanelHeight(std::clamp(event.position.y / pixels_per_unit, static_cast<float>(_panel_close_height),
                            static_cast<float>(_panel_max_height)));
  const Vec2 way = event.position - _drag_start_pos;
  _distance_y = way.y;
  // Judged anew at each event, so only the last movement before letting go counts. 100 up and 40
  // sideways is a flick, 100 up and 120 sideways isn't.
  _is_flick = std::abs(way.y) > flick_direction && std::abs(way.y) > std::abs(way.x);
  _drag_start_pos = event.position;
}

void DialogScalingAnimator::OnEndDrag(PointerEvent&) {
  const float height = PanelHeight();
  const auto min = static_cast<float>(_panel_min_height);
  const auto max = static_cast<float>(_panel_max_height);
  const auto third = static_cast<float>(_panel_min_height + (_panel_max_height - _panel_min_height) / 3);
  const auto half = static_cast<float>(_panel_min_height / 2);
  // A flick goes before the height: up to the largest, down by one stage, from the largest to the
  // smallest and from there to closed. Otherwise the height decides. With limits of 420 and 940,
  // third is 593 and half is 210: let go at 200 it closes, at 300 it returns to 420, at 550 it
  // shrinks to 420, and at 600 it grows to 940.
  if (_is_flick && _distance_y > 0)
    SettleAt(SCALING_MODE::scale_up, false);
  else if (_is_flick)
    _is_min_mode ? ShrinkAway() : SettleAt(SCALING_MODE::scale_down, true);
  else if (height < min)
    height <= half ? ShrinkAway() : SettleAt(SCALING_MODE::scale_up, true);
  else if (height > min && height < max)
    height < third ? SettleAt(SCALING_MODE::scale_down, true) : SettleAt(SCALING_MODE::scale_up, false);
  else if (height == max)
    _is_min_mode = false;
}

void DialogScalingAnimator::SettleAt(SCALING_MODE mode, bool is_min_mode) {
  // Remembered before the animation ends, since the next flick and a change of the canvas go by
  // it.
  _is_min_mode = is_min_mode;
  StartScalingAnim(
      mode, GetDialogHeight(is_min_mode ? DIALOG_SCALE_MODE::scale_min : DIALOG_SCALE_MODE::scale_max));
}

void DialogScalingAnimator::ShrinkAway() {
  // The action is passed as a copy, so it is still there for another try when a finger stops this
  // one.
  StartScalingAnim(SCALING_MODE::scale_down, GetDialogHeight(DIALOG_SCALE_MODE::scale_close),
                   _dialog_close_act);
}

}  // namespace tovrik
