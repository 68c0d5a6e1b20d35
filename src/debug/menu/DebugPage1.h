// The debug menu's general page: which build and servers, and the game server's clock.
#pragma once

#include "src/debug/menu/DebugPageView.h"

namespace engine {
class Button;
class InputField;
class TextGraphic;
}  // namespace engine

namespace tovrik {

class DebugPage1 : public DebugPageView {
 public:
  std::string GetTitle() const override { return "汎用"; }
  void Initialize() override;
  // Writes the current time over whatever was left in _timeInputFiled.
  void Show() override;
  void OnFrame() override;

 private:
  void SetupTimeCtrlDebug();
  // Needs no page: it only logs and plays a sound.
  static void RefuseInput();
  // paramType says how param is to be read: as a date, a number of hours or days, or empty for a
  // reset.
  Task TimeCtrlCoroutine(int paramType, std::string param);

  Ref<Button> _title_button;
  Ref<TextGraphic> _debugInfoText;
  Ref<InputField> _timeInputFiled;
  Ref<Button> _timeInputButton;
  // Must hold at least one digit, as _dayInputFiled must, or its button sends nothing.
  Ref<InputField> _hourInputFiled;
  Ref<Button> _hourInputbutton;
  Ref<InputField> _dayInputFiled;
  Ref<Button> _dayInputbutton;
  Ref<Button> _timeResetButton;
  Ref<TextGraphic> _debugTimeText;  // the app's clock

  ENGINE_DESCRIBE(DebugPage1, DebugPageView, _title_button, _debugInfoText, _timeInputFiled, _timeInputButton,
                  _hourInputFiled, _hourInputbutton, _dayInputFiled, _dayInputbutton, _timeResetButton,
                  _debugTimeText)
};

}  // namespace tovrik
