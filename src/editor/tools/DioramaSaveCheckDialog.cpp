/*
 * Shows the dialog, waits until it is closed and hands back the answer.
 */
#include "src/editor/tools/DioramaSaveCheckDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DioramaSaveCheckDialog)

TaskOf<DioramaSaveCheckDialog::ANSWER> DioramaSaveCheckDialog::StartDialog() {
  // Holds if the dialog closes without either button.
  _answer = ANSWER::CANCEL;
  Util::SetButtonAct(_save_button, [this] { End(ANSWER::SAVE); });
  Util::SetButtonAct(_not_save_button, [this] { End(ANSWER::NOT_SAVE); });
  Show();
  co_await WaitClosed();
  co_return _answer;
}

void DioramaSaveCheckDialog::End(ANSWER answer) {
  // Comes before Close, since the waiting StartDialog returns it afterwards.
  _answer = answer;
  Close();
}

}  // namespace tovrik
