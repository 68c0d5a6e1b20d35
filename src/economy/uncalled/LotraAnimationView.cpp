/*
 * Plays a draw by keeping a state of its own in step with the animation graph. SetData starts
 * both, then OnFrame moves on by at most one state a frame, asking the graph where it is and the
 * pointer whether it was released. From Result the way leads back to Initialize2 until the draws
 * are used up.
 */
#include "src/economy/uncalled/LotraAnimationView.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Bloom.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "src/content/MDataMgr.h"
#include "src/economy/lotra/LotraItemModels.h"
#include "src/economy/lotra/LotraPage.h"
#include "src/economy/lotra/LotraRarityObjects.h"

namespace tovrik {

ENGINE_COMPONENT(LotraAnimationController)
ENGINE_COMPONENT(LotraAnimationView)

// ---- The graph --------------------------------------------------------------------------------

LotraAnimationController::LotraAnimationController() {
  _add_gauge = 0.05f;
  _drain_share = 0.15f;
}

// Clears what an earlier showing may have left set, before the graph plays from its beginning.
void LotraAnimationController::StartAnimation() {
  _animator->SetBool("gage_wait", false);
  for (const char* trigger : {"Tap", "Skip"}) _animator->ResetTrigger(trigger);
  _animator->Play("LotraAnim_initialize");
}

void LotraAnimationController::SetGateIntro(int hope_rarity) {
  _animator->SetInt("gate_intro", hope_rarity);
}

void LotraAnimationController::SetLotraResultData(const ResponseLotraResultData& result) {
  SetNamesLine(_brand_name, result, &ItemCommonData::brand_id, &MDataMgr::GetBrandName);
  SetNamesLine(_series_name, result, &ItemCommonData::series_id, &MDataMgr::GetSeriesName);
  // Only the first item is shown, and front() needs the list not to be empty.
  if (!result.item.empty()) ShowItem(result.item.front());
  _animator->SetInt("rarety_result", result.rarity);
}

// ---- The way through it -----------------------------------------------------------------------

void LotraAnimationView::SetData(std::shared_ptr<const ResponseLotraResultModel> reply) {
  // The base goes first: the reply is moved into it, and the rarity below is read from
  // _lotra_result. The unchecked cast needs the controller to be a LotraAnimationController.
  LotraAnimation3View::SetData(std::move(reply));
  _state = LotraState::Start;
  _lotra_animation_controller->StartAnimation();
  static_cast<LotraAnimationController&>(*_lotra_animation_controller)
      .SetGateIntro(_lotra_result->hope_rarity);
}

LotraAnimationView::LotraState LotraAnimationView::State() const {
  // The base's End overrules _state, so that OnFrame stops however the end came about.
  return LotraAnimation3View::State() == LotraAnimation3View::LotraState::End ? LotraState::End : _state;
}

void LotraAnimationView::OnFrame() {
  if (State() != LotraState::End)
    _state = NextState(static_cast<LotraAnimationController&>(*_lotra_animation_controller));
}

LotraAnimationView::LotraState LotraAnimationView::NextState(LotraAnimationController& graph) {
  using enum LotraState;
  // Read once and used by one state: a release that skips the search doesn't also dismiss the
  // result.
  const bool is_released = Input::PointerWentUp();
  switch (_state) {
    case Start:
      if (!graph.IsGateState()) return Start;
      // Started on the way out of Start, hence once for each showing.
      graph.StartTask(graph.ShowGateGauge());
      return Gate;
    case Gate:
      return UpdateGauge() ? Open : Gate;
    case Open:
      if (!graph.IsOpenState()) return Open;
      RevealNext();
      return Initialize2;
    // Lets a frame pass without asking the graph. Right after SetTapParam it may still be playing
    // the old result, which Searching would take for the next one.
    case Initialize2:
      return Searching;
    case Searching:
      if (is_released) graph.SetSkipParam();
      return graph.IsResultState() ? Result : Searching;
    case Result:
      if (!is_released) return Result;
      if (IsLotraEnd()) {
        LotraAnimation3View::End();
        return LotraState::End;
      }
      RevealNext();
      graph.SetTapParam();
      return Initialize2;
    case LotraState::End:
      break;
  }
  return LotraState::End;
}

}  // namespace tovrik
