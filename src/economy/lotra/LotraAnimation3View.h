// The presentation of a draw, from the gate to the last item.
#pragma once

#include "src/core/Common.h"
#include "src/economy/LotraApi.h"

namespace engine {
class Button;
class GroupAlpha;
}  // namespace engine

namespace tovrik {

class LotraAnimation3Controller;
class LotraPage;

// Leads the user's finger through the animation's graph: he charges the gate, may hurry what follows, and
// taps from one item to the next. It tells the page once when it's over: LotraPage::OnLotraAnimationEnd. It
// is shown, started and hidden by the page.
class LotraAnimation3View : public Component {
 public:
  enum class LotraState {
    Initialize,
    Start,
    TapWaitInit,
    TapWait,
    Generate,
    AfterGeneration,
    AfterGenerationWait,
    Initialize2,
    Result,
    End
  };

  // The beginning of a new presentation, whatever the last one was at.
  void SetData(std::shared_ptr<const ResponseLotraResultModel> reply);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  void StartAnimation();

  void OnFrame() override;

  Ref<LotraPage> _lotra_page;
  Ref<LotraAnimation3Controller> _lotra_animation_controller;
  Ref<Button> _lotra_skip_button;
  Ref<GroupAlpha> _lotra_fade;  // covers the first frames; may be none
  float _lotra_gauge_se_interval_seconds = 0.05f;

  // ---- No screen calls these ----
  LotraState State() const { return _lotra_state; }

 protected:
  // The gauge follows the finger; true once it's full.
  bool UpdateGauge();
  bool IsLotraEnd() const { return _lotra_result_item_index >= _lotra_result->result_data.size(); }
  void RevealNext();
  // Tells the page, once.
  void End();

  std::shared_ptr<const ResponseLotraResultModel> _lotra_result;

 private:
  LotraState NextState();
  LotraState ShowNextResult();
  void SoundGauge(int se_id);

  size_t _lotra_result_item_index = 0;  // the next one to reveal
  bool _lotra_gauge_add_state = false;  // the finger was down in the last frame of the gauge
  float _delta_time = 0;                // since the gauge's last sound
  LotraState _lotra_state = LotraState::End;

  ENGINE_DESCRIBE(LotraAnimation3View, Component, _lotra_page, _lotra_animation_controller,
                  _lotra_skip_button, _lotra_fade, _lotra_gauge_se_interval_seconds)
};

}  // namespace tovrik
