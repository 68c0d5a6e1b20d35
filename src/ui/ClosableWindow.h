// A window that the user may close without an answer.
#pragma once

#include "src/core/DefaultSe.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
}

namespace tovrik {

// The button, the mask behind it and the back key close it. How that sounds and looks stands in its template.
class ClosableWindow : public AnimEndBehaviour {
 public:
  void Show() override;
  void Close();  // as after an answer
  void OnBackKey() override { Leave(); }
  // Until its close begins. Whoever waits for a window that goes with its page never goes on.
  Task WaitClosed();
  // A question in front of it, by the keys of its texts.
  static void Ask(const char* title, const char* text, Action on_no, Action on_yes);

  Ref<Button> _mask;
  Ref<Button> _close_button;
  DEFAULT_SE _closing_sound = DEFAULT_SE::CANCEL;  // of both
  bool _looks_cancelled = false;                   // unless it closes with an answer

 protected:
  void BindClosing();  // of mask and button, as Show does it

 private:
  void Leave();

  ENGINE_DESCRIBE(ClosableWindow, AnimEndBehaviour, _mask, _close_button, _closing_sound, _looks_cancelled)
};

}  // namespace tovrik
