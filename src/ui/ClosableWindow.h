// A window that the user may close without an answer.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
}

namespace tovrik {

// The button, the mask behind it and the back key close it.
class ClosableWindow : public AnimEndBehaviour {
 public:
  void Show() override;
  void Close();
  void OnBackKey() override { Close(); }
  // Until its close begins. Whoever waits for a window that goes with its page never goes on.
  Task WaitClosed();
  // A question in front of it, by the keys of its texts.
  static void Ask(const char* title, const char* text, Action on_no, Action on_yes);

  Ref<Button> _mask;
  Ref<Button> _close_button;

 private:
  ENGINE_DESCRIBE(ClosableWindow, AnimEndBehaviour, _mask, _close_button)
};

}  // namespace tovrik
