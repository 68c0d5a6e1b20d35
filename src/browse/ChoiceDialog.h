// What the dialogs have in common that ask how a list is shown.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

// Its toggles sound.
class ChoiceDialog : public ClosableWindow {
 public:
  void Show() override;

 private:
  ENGINE_DESCRIBE(ChoiceDialog, ClosableWindow)
};

}  // namespace tovrik
