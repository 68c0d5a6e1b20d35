// Asks whether to save a changed diorama before it is left.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

// "EditPage/DioramaSaveCheckDialog" in a scene, hidden.
class DioramaSaveCheckDialog : public ClosableWindow {
 public:
  enum class ANSWER { CANCEL, SAVE, NOT_SAVE };

  TaskOf<ANSWER> StartDialog();

  Ref<Button> _save_button;
  Ref<Button> _not_save_button;

 private:
  void End(ANSWER answer);

  ANSWER _answer = ANSWER::CANCEL;

  ENGINE_DESCRIBE(DioramaSaveCheckDialog, ClosableWindow, _save_button, _not_save_button)
};

}  // namespace tovrik
