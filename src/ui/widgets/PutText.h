// Shows a label letter by letter, each time that its text changes.
#pragma once

#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

class PutText : public Component {
 public:
  void OnFrame() override;
  void OnDisabled() override;

  Ref<TextGraphic> _ui_text;
  float _delay_put_second = 0.1f;

  // ---- No screen calls these ----
  void SetText(const std::string& text);

 private:
  void Show(const std::string& text);
  Task Put();

  std::string _base_text;   // what is shown in the end
  std::string _shown_text;  // what this has written so far; another text on the label is a new one
  TaskHandle _put_task;

  ENGINE_DESCRIBE(PutText, Component, _ui_text, _delay_put_second)
};

}  // namespace tovrik
