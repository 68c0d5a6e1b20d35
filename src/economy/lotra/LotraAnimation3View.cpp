/*
 * Plays a draw as a chain of states that moves at most one step a frame. SetData rewinds
 * everything, StartAnimation sets the controller's graph going and hands it the models, and from
 * then on OnFrame asks NextState where to go. NextState reads the finger and the graph's own
 * state, sets the graph's parameters and returns the following state; OnFrame stores it. The index
 * of the next item is shared by RevealNext and IsLotraEnd, so the last press is recognised by
 * there being nothing left to reveal. The skip button and that last press both finish in End,
 * which works once per SetData.
 */
#include "src/economy/lotra/LotraAnimation3View.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiDrawing.h"
#include "src/core/VekDbg.h"
#include "src/economy/lotra/LotraAnimation3Controller.h"
#include "src/economy/lotra/LotraPage.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LotraAnimation3View)

namespace {

constexpr float COVER_STEP = 0.1f;  // a frame

}  // namespace

void LotraAnimation3View::SetData(std::shared_ptr<const ResponseLotraResultModel> reply) {
  _lotra_result = std::move(reply);
  _lotra_result_item_index = 0;
  _lotra_animation_controller->Init();
  _lotra_state = LotraState::Initialize;
  Util::SetButtonAct(_lotra_skip_button, [this] { End(); });
  _lotra_skip_button->Owner().SetActive(true);
  if (_lotra_fade) _lotra_fade->_alpha = 1;
}

void LotraAnimation3View::StartAnimation() {
  _lotra_animation_controller->StartAnimation();
  if (_lotra_result) _lotra_animation_controller->LoadModels(_lotra_result->result_data);
}

void LotraAnimation3View::OnFrame() {
  if (!_lotra_result) return;
  // The cover thins by frames, not by seconds: from 1 in steps of 0.1 it is gone after about ten
  // of them, and the max keeps it from going below 0.
  _lotra_fade->_alpha = std::max(_lotra_fade->_alpha - COVER_STEP, 0.0f);
  const LotraState next = NextState();
  if (next == _lotra_state) return;
  const auto number = [](LotraState state) { return std::to_string(static_cast<int>(state)); };
  // The first step out of Initialize isn't logged. A later one reads like "LotraState 1 -> 2" for
  // Start to TapWaitInit. An end through End() isn't logged either, since the state has already
  // changed when next is compared.
  if (_lotra_state != LotraState::Initialize)
    VekDbg::Log("LotraState " + number(_lotra_state) + " -> " + number(next));
  _lotra_state = next;
}

// ---- States -----------------------------------------------------------------------------------

LotraAnimation3View::LotraState LotraAnimation3View::NextState() {
  using enum LotraState;
  LotraAnimation3Controller& graph = *_lotra_animation_controller;
  const bool is_pressed = Input::PointerWentDown();
  switch (_lotra_state) {
    case Initialize: {
      // Starting at 0 gives an empty result the parameter 0. Otherwise the highest rank of the
      // draw sets it, before the gate is shown.
      int best = 0;
      for (const ResponseLotraResultData& result : _lotra_result->result_data)
        best = std::max(best, LotraAnimation3Controller::RankOf(result));
      graph.SetRarityParam(best);
      return Start;
    }
    case Start:
      // Two ways lead on: a press during the intro, which also tells the graph to skip, or the
      // graph reaching its wait state by itself. In any other graph state a press does nothing.
      if (graph.IsIntoroAnimationState()) {
        if (!is_pressed) return Start;
        graph.SetWaitSkipParam();
      } else if (!graph.IsWaitAnimationState()) {
        return Start;
      }
      graph.StartTask(graph.ShowGateGauge());
      return TapWaitInit;
    case TapWaitInit:
      // The press that cut the beginning short doesn't charge.
      if (Input::PointerIsDown()) return TapWaitInit;
      _lotra_gauge_add_state = false;
      _delta_time = 0;
      graph.SetLotraNum(static_cast<int>(_lotra_result->result_data.size()));
      return TapWait;
    case TapWait:
      return UpdateGauge() ? Generate : TapWait;
    case Generate:
      // A press here moves on at once, though the graph may still be on its way;
      // AfterGenerationWait allows for that. Without a press the graph's own progress decides.
      if (graph.IsGenerateAnimationState()) {
        if (!is_pressed) return Generate;
        graph.SetRenSkipParam();
        return AfterGeneration;
      }
      return graph.IsAfterGenerationAnimationState() ? AfterGeneration : Generate;
    case AfterGeneration:
      // Runs for one frame only, so the first item is taken exactly once. The skip parameters are
      // cleared here, before the next state may set one again.
      RevealNext();
      graph.ReSetSkipParam();
      graph.SetActiveLotraRenObject(_lotra_result->result_data);
      return AfterGenerationWait;
    case AfterGenerationWait:
      if (!is_pressed) return AfterGenerationWait;
      // A press before the graph has arrived only hurries it. It takes another press, once it is
      // there, to go on to the item.
      if (!graph.IsAfterGenerationAnimationState()) {
        graph.SetSkipParam();
        return AfterGenerationWait;
      }
      graph.SetTapParam();
      return Initialize2;
    case Initialize2:
      // Lets a frame pass after SetTapParam, so that Result doesn't ask about the end of the
      // animation in the frame of the tap.
      return Result;
    case Result:
      return is_pressed && graph.IsResultAnimationEnd() ? ShowNextResult() : Result;
    case End:
      break;
  }
  return End;
}

bool LotraAnimation3View::UpdateGauge() {
  LotraAnimation3Controller& gauge = *_lotra_animation_controller;
  const bool is_held = Input::PointerIsDown();
  // Pressing or letting go starts the sound's interval afresh, so time gathered while filling
  // doesn't count for the sound of draining.
  if (std::exchange(_lotra_gauge_add_state, is_held) != is_held) _delta_time = 0;
  if (!is_held) {
    if (!gauge.IsNoneGateGauge()) SoundGauge(_lotra_page->LotraGaugeSubSeId());
    gauge.SubGateGauge();
    return false;
  }
  SoundGauge(_lotra_page->LotraGaugeAddSeId());
  gauge.AddGateGauge();
  if (!gauge.IsMaxGateGauge()) return false;
  gauge.GateOpen();
  return true;
}

void LotraAnimation3View::SoundGauge(int se_id) {
  if (se_id <= 0) return;
  _delta_time += Time::Delta();
  // With the interval at 0.05 and frames of 0.02 seconds the sum goes 0.02, 0.04, 0.06 and the
  // sound plays on the third. The surplus is dropped, so there is at most one sound a frame.
  if (_delta_time < _lotra_gauge_se_interval_seconds) return;
  _delta_time = 0;
  SoundManager::OfApp()->PlaySE(se_id);
}

LotraAnimation3View::LotraState LotraAnimation3View::ShowNextResult() {
  // With three items the first is revealed in AfterGeneration and two presses here reveal the
  // others. The index is then 3, and the third press ends the presentation.
  if (IsLotraEnd()) {
    End();
    return LotraState::End;
  }
  RevealNext();
  _lotra_animation_controller->SetTapParam();
  return LotraState::Initialize2;
}

void LotraAnimation3View::RevealNext() {
  if (!IsLotraEnd())
    _lotra_animation_controller->SetLotraResultData(_lotra_result->result_data[_lotra_result_item_index++]);
}

void LotraAnimation3View::End() {
  if (_lotra_state == LotraState::End) return;
  // Set before the page is told, so a second call, even one from within the page's reaction,
  // returns at the top.
  _lotra_state = LotraState::End;
  _lotra_skip_button->Owner().SetActive(false);
  _lotra_page->OnLotraAnimationEnd();
}

}  // namespace tovrik
