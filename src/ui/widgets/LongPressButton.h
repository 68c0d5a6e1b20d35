// A button that repeats itself while it is held, faster and faster.
#pragma once

#include "engine/ui/Button.h"
#include "src/core/Common.h"

namespace tovrik {

class LongPressButton : public Button {
 public:
  // Gets 0 for a short tap, else 1, 2, 3 ... while the button is held.
  void SetPressDownFunc(std::function<void(int)> func) { _on_press_down_func = std::move(func); }
  // As if the finger had left.
  void SetForceEndPress();

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnFrame() override;
  void OnDisabled() override;

  float _delay_default_time = 0.7f;  // seconds
  float _delay_reduction_rate = 0.5f;
  float _delay_min = 0.05f;

  // ---- No screen calls these ----
  void SetPressUpFunc(Action func) { _on_press_up_func = std::move(func); }
  void SetDelayDefaultTime(float seconds) { _delay_default_time = seconds; }
  void SetDelayReduction(float rate) { _delay_reduction_rate = rate; }

 private:
  void CallPressDown(int count);

  std::function<void(int)> _on_press_down_func;
  Action _on_press_up_func;
  bool _is_press = false;
  float _delta_time = 0;
  float _delay_time = 0.7f;
  int _long_press_func_call_count = 0;

  ENGINE_DESCRIBE(LongPressButton, Button, _delay_default_time, _delay_reduction_rate, _delay_min)
};

}  // namespace tovrik
