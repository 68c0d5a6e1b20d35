// The common button: a picture, a shadow and a label in the user's language.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/core/Common.h"
#include "src/core/DefaultSe.h"

namespace tovrik {

class CmnButton : public Component {
 public:
  void SetButtonAct(Action act, DEFAULT_SE se_id = DEFAULT_SE::OK);
  void ChangeButtonTextByKey(const std::string& key);
  void ChangeButtonTextByTextId(int text_id);
  void SetInteractable(bool is_interactable);

  Ref<Button> _button;
  Ref<Image> _drop_shadow;
  Ref<Image> _selected;
  Ref<Image> _button_image;
  Ref<RichText> _button_text;

  // ---- No screen calls these ----
  Ref<Button> button() const { return _button; }
  bool interactable() const { return _button && _button->IsInteractable(); }

 private:
  ENGINE_DESCRIBE(CmnButton, Component, _button, _drop_shadow, _selected, _button_image, _button_text)
};

}  // namespace tovrik
