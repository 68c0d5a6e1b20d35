// The choice of the app's language, on the title screen and in the settings.
#pragma once

#include "src/core/Common.h"
#include "src/core/Localization.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

class LanguageButton : public Component {
 public:
  void SetData(int index, std::function<void(int index)> on_select);
  void SetSelect(bool is_select, bool is_force = false);

 private:
  Ref<Button> _button;
  Ref<RichText> _text;
  Ref<SceneObject> _select_object;  // shown when selected
  Color _default_text_color{0, 0, 0, 1};
  Color _select_text_color{1, 1, 1, 1};
  ENGINE_DESCRIBE(LanguageButton, Component, _button, _text, _select_object, _default_text_color,
                  _select_text_color)
};

// The buttons stand in the order of LocalizationType, from Japanese on. Everything on the screen speaks the
// chosen language at once; it is saved when the view closes.
class LanguageSelectView : public Component {
 public:
  void SetData();
  void Show();
  void Hide();
  void OnSelectLanguage(int index);

 private:
  void Mark(int index);
  void Speak();

  Ref<Button> _mask;
  Ref<Button> _close_button;
  std::vector<Ref<LanguageButton>> _language_button_list;
  int _select_index = 0;
  ENGINE_DESCRIBE(LanguageSelectView, Component, _mask, _close_button, _language_button_list)
};

class LanguageManager : public Component {
 public:
  void Initialize() { _language_select_view->SetData(); }
  void ShowFirst() { _language_select_view->Show(); }
  // Leaves the language as it is.
  void Close() { _language_select_view->Owner().SetActive(false); }

 private:
  Ref<LanguageSelectView> _language_select_view;
  ENGINE_DESCRIBE(LanguageManager, Component, _language_select_view)
};

}  // namespace tovrik
