// A tab with a mark below its name while it is chosen.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

class ShopTagButton : public Component {
 public:
  void SetButtonFunc(Action action);
  void SetSelected(bool is_selected) { is_selected ? OnEnableSelect() : OnDisableSelect(); }
  void OnEnableSelect();
  void OnDisableSelect();

  Ref<Button> _button;
  Ref<SceneObject> _select_obj;
  Ref<RichText> _text;
  Color _default_text_color{0, 0, 0, 1};
  Color _select_text_color{1, 1, 1, 1};

  // ---- No screen calls these ----
  void SetInteractable();  // no longer

 private:
  ENGINE_DESCRIBE(ShopTagButton, Component, _button, _select_obj, _text, _default_text_color,
                  _select_text_color)
};

}  // namespace tovrik
