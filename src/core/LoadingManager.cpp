/*
 * Shows a loading sign by switching its own object on and off, and pulses the text on it
 * meanwhile. Startup must come first: it hides the sign and stores the host that runs the pulse.
 */
#include "src/core/LoadingManager.h"

#include "engine/ui/Graphic.h"

namespace tovrik {

ENGINE_COMPONENT(LoadingManager)

void LoadingManager::Startup(Component& host) {
  _vek_app_sys_obj = host;
  _is_displaying = false;
  _text_obj = Find("Text");
  Owner().SetActive(false);
}

void LoadingManager::Show() {
  if (_is_displaying) return;
  _is_displaying = true;
  Owner().SetActive(true);
  if (_text_obj) _text_anim_task = _vek_app_sys_obj->StartTask(PulseText());
}

void LoadingManager::Hide() {
  if (!_is_displaying) return;
  _is_displaying = false;
  _text_anim_task.Stop();
  Owner().SetActive(false);
}

// Falls and rises in a second each.
Task LoadingManager::PulseText() {
  static constexpr float FAINTEST = 0.1f;
  const Ref<Graphic> text = _text_obj->Get<Graphic>();
  if (!text) co_return;
  const Color color = text->GetColor();
  bool is_falling = true;
  float elapsed = 0;
  while (true) {
    co_await NextFrame{};
    if (!text) co_return;
    elapsed += Time::UnscaledDelta();
    // Falling ends after 0.9 s, when 1 - elapsed reaches 0.1. Rising counts from 0 again, so the
    // clamp holds the text at 0.1 for the first 0.1 s, and it is back at 1 after a full second.
    const float alpha = is_falling ? 1 - elapsed : elapsed;
    if (is_falling ? alpha <= FAINTEST : alpha >= 1) {
      is_falling = !is_falling;
      elapsed = 0;
    }
    text->SetColor(color.WithAlpha(std::clamp(alpha, FAINTEST, 1.0f)));
  }
}

}  // namespace tovrik
