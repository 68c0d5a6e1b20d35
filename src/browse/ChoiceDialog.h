// What the dialogs have in common that ask how a list is shown.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

// Whatever closes it but its OK takes the choice back, and looks like that. Its toggles sound.
class ChoiceDialog : public ClosableWindow {
 public:
  void Show() override;
  void OnBackKey() override;

 private:
  ENGINE_DESCRIBE(ChoiceDialog, ClosableWindow)
};

}  // namespace tovrik
