/*
 * Shows a sheet that slides up, asks and passes one answer to whoever opened it. Buttons and the
 * back key lead to Give, which calls Answered and either closes the sheet or lets it wait. OnFrame
 * moves the panel and destroys the sheet once it has slid out.
 */
#include "platform/PurchaseSheet.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

#include <algorithm>
#include <utility>

namespace platform {

ENGINE_COMPONENT(PurchaseSheet)

PurchaseSheet& PurchaseSheet::Open(const std::string& title, const std::string& price) {
  auto& sheet =
      engine::Resources::Load<engine::Template>("Device/PurchaseSheet")->Instantiate<PurchaseSheet>();
  sheet._title->SetText(title);
  sheet._price->SetText(price);
  const std::pair<engine::Ref<engine::Button>, Answer> answers[] = {{sheet._buy_button, Answer::Buy},
                                                                    {sheet._later_button, Answer::Later},
                                                                    {sheet._cancel_button, Answer::Cancel},
                                                                    {sheet._mask_button, Answer::Cancel},
                                                                    {sheet._problem_button, Answer::Cancel}};
  for (const auto& [button, answer] : answers)
    button->Clicked().Set([&sheet, answer] { sheet.Give(answer); });
  sheet.ShowOnly(sheet._choices);
  // Nothing is shown yet, so the panel starts a full height below its place.
  sheet.Place();
  return sheet;
}

void PurchaseSheet::ShowOnly(const engine::Ref<engine::SceneObject>& part) {
  for (const engine::Ref<engine::SceneObject>& other : {_choices, _waiting, _problem})
    other->SetActive(other == part);
}

void PurchaseSheet::Give(Answer answer) {
  // Emptied before the call, so that a second tap or the sheet's end can't answer again.
  const auto told = std::exchange(Answered, nullptr);
  if (!told) return;  // it is paying, or leaving
  // Before the call, so that a Close or ShowProblem from within it has the last word.
  answer == Answer::Cancel ? Close() : ShowOnly(_waiting);
  told(answer);
}

void PurchaseSheet::ShowProblem() {
  // The yes has emptied Answered: unless it is set again, Give does nothing and the user can't
  // leave this part.
  ShowOnly(_problem);
}

void PurchaseSheet::Close() {
  _is_leaving = true;
}

void PurchaseSheet::OnFrame() {
  if (engine::Input::KeyWentDown(engine::Key::Back)) {
    // Taken even while the sheet waits and Give ignores it.
    engine::Input::TakeKey(engine::Key::Back);
    Give(Answer::Cancel);
  }
  constexpr float SECONDS = 0.2f;
  // In unscaled time, so a paused game doesn't hold it up. At 60 frames a second a step is 1/12.
  const float step = engine::Time::UnscaledDelta() / SECONDS;
  _shown = std::clamp(_is_leaving ? _shown - step : _shown + step, 0.0f, 1.0f);
  Place();
  if (_is_leaving && _shown == 0) Owner().Destroy();
}

void PurchaseSheet::Place() {
  // Fast at first, then slow: half shown, only a quarter of the height is still hidden.
  const float hidden = (1 - _shown) * (1 - _shown);
  engine::UiRect& rect = _panel->Rect();
  rect.SetAnchoredPosition({0, -hidden * rect.Size().y});
}

void PurchaseSheet::OnDestroyed() {
  if (const auto told = std::exchange(Answered, nullptr)) told(Answer::Cancel);
}

}  // namespace platform
