// The debug menu's page for the tutorial and for purchases that are paid later.
#pragma once

#include "src/debug/menu/DebugPageView.h"

namespace engine {
class Button;
class InputField;
class TextGraphic;
}  // namespace engine

namespace tovrik {

// Leads to any step of the main tutorial, also for a user who has it behind him.
class DebugTutorial : public Component {
 public:
  void Initialize();
  void OnDisabled() override;

 private:
  void OnTutorialIdValueChange(const std::string& text);
  void OnTutorialButton();
  static Task WaitHideObject(Ref<SceneObject> object);

  Ref<InputField> _tutorial_id_input;
  Ref<TextGraphic> _tutorial_result_text;
  Ref<Button> _tutorial_button;
  int _tutorial_id = 1;

  ENGINE_DESCRIBE(DebugTutorial, Component, _tutorial_id_input, _tutorial_result_text, _tutorial_button)
};

class DebugPage4 : public DebugPageView {
 public:
  std::string GetTitle() const override { return "チュートリアル＆課金関連"; }
  void Initialize() override;

 private:
  Ref<DebugTutorial> _debug_tutorial;
  Ref<Button> _endDeferredPurchaseButton;

  ENGINE_DESCRIBE(DebugPage4, DebugPageView, _debug_tutorial, _endDeferredPurchaseButton)
};

}  // namespace tovrik
