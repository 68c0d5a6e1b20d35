/*
 * Covers the screen at once while the app is busy, but fades its sign in only when the wait lasts.
 * Show and Hide flip a flag and the panel; ShowSign follows that flag frame by frame and switches
 * the owner off when the sign has run down. The text pulses in a task of its own, which Hide
 * stops.
 */
#include "src/ui/LoadingManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiDrawing.h"
#include "src/content/DownloadDialog_Lite.h"

namespace tovrik {

ENGINE_COMPONENT(LoadingManager)

void LoadingManager::Startup(Component& host) {
  _vek_app_sys_obj = host;
  _is_displaying = false;
  Owner().SetActive(false);
}

void LoadingManager::Show() {
  if (_is_displaying) return;
  _is_displaying = true;
  _panel_obj->SetActive(true);
  // An owner that is still active means that ShowSign still runs from the last time. It sees the
  // flag again, and a second task would fight it over the alpha.
  if (!Owner().IsActiveSelf()) {
    Owner().SetActive(true);
    _vek_app_sys_obj->StartTask(ShowSign());
  }
  if (_text_obj) _text_anim_task = _vek_app_sys_obj->StartTask(PulseText());
}

void LoadingManager::Hide() {
  if (!_is_displaying) return;
  _is_displaying = false;
  _text_anim_task.Stop();
  _panel_obj->SetActive(false);
}

// It neither comes for a short wait nor blinks between requests that follow each other.
Task LoadingManager::ShowSign() {
  static constexpr float DELAY = 0.3f, FADE = 0.15f, GAP = 0.1f, LONGEST_FRAME = 0.05f;
  float waited = 0, idle = 0;
  do {
    _sign->_alpha = std::clamp((waited - DELAY) / FADE, 0.0f, 1.0f);
    _waiting->SetActive(!DownloadDialog_Lite::IsShown());
    co_await NextFrame{};
    const float passed = std::min(Time::UnscaledDelta(), LONGEST_FRAME);  // else it blinks after a long one
    idle = _is_displaying ? 0 : idle + passed;
    if (idle == 0) waited = std::min(waited + passed, DELAY + FADE);
    // For 0.1 s after Hide the count stands still, so a request that follows finds the sign as it
    // was. Then it runs down: 0.45 is full alpha, 0.375 is half, 0.3 is none, and at 0 the loop
    // ends.
    if (idle > GAP) waited -= passed;
  } while (_is_displaying || waited > 0);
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
    const float alpha = is_falling ? 1 - elapsed : elapsed;
    // Falling ends at 0.1, after 0.9 s. Rising starts from 0, so the clamp below holds the text at
    // 0.1 for the first tenth of a second.
    if (is_falling ? alpha <= FAINTEST : alpha >= 1) {
      is_falling = !is_falling;
      elapsed = 0;
    }
    text->SetColor(color.WithAlpha(std::clamp(alpha, FAINTEST, 1.0f)));
  }
}

}  // namespace tovrik
