// Says in front of everything that something is done, or that it failed.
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
  // Until it is closed. The text is a key.
  static Task Tell(bool is_successful, std::string text);

  Ref<SceneObject> _doneObject;
  Ref<SceneObject> _failedObject;
  Ref<Button> _maskButton;
  Ref<Button> _closeButton;
  Ref<RichText> _text;

 private:
  void Close();

  Action _closeCallback;

  ENGINE_DESCRIBE(DoneDialog, Component, _doneObject, _failedObject, _maskButton, _closeButton, _text)
};

}  // namespace tovrik
