// Says in front of everything that something is done.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

// Destroys itself when it is closed.
class DoneDialog : public Component {
 public:
  static DoneDialog& Show(const std::string& text, Action close_callback);

  Ref<Button> _maskButton;
  Ref<Button> _closeButton;
  Ref<RichText> _text;

 private:
  void Close();

  Action _closeCallback;

  ENGINE_DESCRIBE(DoneDialog, Component, _maskButton, _closeButton, _text)
};

}  // namespace tovrik
