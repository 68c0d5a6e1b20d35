/*
 * Measures a press frame by frame and calls the press function at shrinking intervals with 1, 2, 3
 * and so on. A press that ends before the first of these calls gives a single 0.
 */
#include "src/ui/widgets/LongPressButton.h"

#include "engine/core/ComponentType.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(LongPressButton)

void LongPressButton::OnPointerDown(PointerEvent& event) {
  Button::OnPointerDown(event);
  if (!IsInteractable()) return;
  _is_press = true;
  _delta_time = 0;
  _delay_time = _delay_default_time;
  _long_press_func_call_count = 0;
}

void LongPressButton::OnPointerUp(PointerEvent& event) {
  Button::OnPointerUp(event);
  if (event.dragging && event.dragged != &Owner() && _long_press_func_call_count == 0)
    _is_press = false;  // the finger scrolls the page
  SetForceEndPress();
}

void LongPressButton::OnFrame() {
  if (!_is_press) return;
  _delta_time += Time::Delta();
  if (_delta_time < _delay_time) return;
  _delta_time = 0;
  // With the defaults the waits are 0.7, 0.35, 0.175, 0.0875 and then 0.05 seconds.
  _delay_time = std::max(_delay_min, _delay_time * _delay_reduction_rate);
  CallPressDown(++_long_press_func_call_count);
}

void LongPressButton::SetForceEndPress() {
  // After a forced end, the finger that leaves later finds no press and calls nothing.
  if (!std::exchange(_is_press, false)) return;
  if (_long_press_func_call_count == 0) {
    _long_press_func_call_count = 1;
    CallPressDown(0);
  }
  Run(_on_press_up_func);
}

void LongPressButton::CallPressDown(int count) {
  // Calls a copy, so that the function may replace itself while it runs.
  if (const auto called = _on_press_down_func) called(count);
}

void LongPressButton::OnDisabled() {
  Button::OnDisabled();
  _is_press = false;
}

}  // namespace tovrik
