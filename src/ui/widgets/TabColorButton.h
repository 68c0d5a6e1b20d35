// A tab that takes other colours while it is chosen.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

class TabColorButton : public Component {
 public:
  // A click calls it with the parameter.
  void SetSelectFunc(std::function<void(int)> func, int param);
  void SetButtonColor(bool is_select);
  int GetFuncParam() const { return _func_param; }

  Ref<Button> _tab_button;
  Ref<Image> _tab_image;
  Ref<RichText> _tab_text;
  Color _default_type_button_color{1, 1, 1, 1};
  Color _default_type_text_color{0, 0, 0, 1};
  Color _select_type_button_color{1, 0, 0, 1};
  Color _select_type_text_color{1, 1, 1, 1};

 private:
  std::function<void(int)> _on_select_func;
  int _func_param = 0;

  ENGINE_DESCRIBE(TabColorButton, Component, _tab_button, _tab_image, _tab_text, _default_type_button_color,
                  _default_type_text_color, _select_type_button_color, _select_type_text_color)
};

}  // namespace tovrik
