/*
 * Colours a tab by whether it is chosen and passes its click on, with a stored number, to a
 * function set from outside.
 */
#include "src/ui/widgets/TabColorButton.h"

#include "engine/core/ComponentType.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(TabColorButton)

void TabColorButton::SetSelectFunc(std::function<void(int)> func, int param) {
  _on_select_func = std::move(func);
  _func_param = param;
  Util::SetButtonAct(_tab_button, [this] {
    // The copy keeps the function alive while it runs, even if it sets another one here.
    if (const auto selected = _on_select_func) selected(_func_param);
  });
}

void TabColorButton::SetButtonColor(bool is_select) {
  if (_tab_image) _tab_image->SetColor(is_select ? _select_type_button_color : _default_type_button_color);
  if (_tab_text) _tab_text->SetColor(is_select ? _select_type_text_color : _default_type_text_color);
}

}  // namespace tovrik
