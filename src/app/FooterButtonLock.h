// The lock over a button whose feature the tutorial hasn't opened yet.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
}

namespace tovrik {

// Stands on the lock itself.
class FooterButtonLock : public Component {
 public:
  // A tap on it runs the action: to say why.
  void ShowLock(Action action);
  void HideLock();

  Ref<Button> _button;

  // ---- No screen calls these ----
  void Hide() { HideLock(); }

 private:
  ENGINE_DESCRIBE(FooterButtonLock, Component, _button)
};

}  // namespace tovrik
