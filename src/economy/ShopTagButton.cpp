/*
 * Switches a tab between its chosen and its plain look, the mark and the text colour changing
 * together.
 */
#include "src/economy/ShopTagButton.h"

#include "engine/core/ComponentType.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopTagButton)

void ShopTagButton::SetButtonFunc(Action action) {
  Util::SetButtonAct(_button, std::move(action));
}

void ShopTagButton::OnEnableSelect() {
  _select_obj->SetActive(true);
  _text->SetColor(_select_text_color);
}

void ShopTagButton::OnDisableSelect() {
  _select_obj->SetActive(false);
  _text->SetColor(_default_text_color);
}

void ShopTagButton::SetInteractable() {
  _button->SetInteractable(false);
  // Halves what is there now: 1 becomes 0.5, and a second call gives 0.25.
  _text->SetAlpha(_text->Alpha() / 2);
}

}  // namespace tovrik
