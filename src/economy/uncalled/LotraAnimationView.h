// The earlier, simpler presentation of a draw: no capsules, no models, and the reply says what the gate
// promises. No screen calls this.
#pragma once

#include "src/economy/lotra/LotraAnimation3Controller.h"
#include "src/economy/lotra/LotraAnimation3View.h"

namespace tovrik {

class LotraAnimationController : public LotraAnimation3Controller {
 public:
  LotraAnimationController();
  void StartAnimation() override;
  void SetGateIntro(int hope_rarity);
  bool IsGateState() const { return IsPlaying("LotraAnim2"); }
  bool IsOpenState() const { return IsPlaying("LotraAnim_initialize2"); }
  bool IsResultState() const { return IsPlaying("LotraAnim5"); }
  void SetLotraResultData(const ResponseLotraResultData& result) override;

  Ref<RichText> _series_name;  // its row is the parent

 private:
  ENGINE_DESCRIBE(LotraAnimationController, LotraAnimation3Controller, _series_name)
};

class LotraAnimationView : public LotraAnimation3View {
 public:
  enum class LotraState { Start, Gate, Open, Initialize2, Searching, Result, End };

  void SetData(std::shared_ptr<const ResponseLotraResultModel> reply);
  LotraState State() const;
  void OnFrame() override;

 private:
  LotraState NextState(LotraAnimationController& graph);

  LotraState _state = LotraState::End;

  ENGINE_DESCRIBE(LotraAnimationView, LotraAnimation3View)
};

}  // namespace tovrik
