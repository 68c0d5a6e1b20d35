/*
 * Gives a window its ways to close: the mask, the close button and the back key all lead to Close.
 * The back key's actions are added and removed in pairs, by Show and Close for the window, and by
 * the question and its answer in Ask.
 */
#include "src/startup/ClosableWindow.h"

#include "engine/ui/Button.h"
#include "src/core/VekApp.h"
#include "src/core/util/UtilBinding.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/Footer.h"
#include "src/ui/SimpleDialog.h"

namespace tovrik {

ENGINE_COMPONENT(ClosableWindow)

void ClosableWindow::Show() {
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button, [this] { Close(); }, DEFAULT_SE::CANCEL);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([window = Ref(*this)] {
    if (window) window->Close();
  });
  AnimEndBehaviour::Show();
}

void ClosableWindow::Close() {
  // A window that is closed already has no back action left to remove.
  if (IsClosing() || !IsActive()) return;
  VekApp::Instance().AndroidBackBtnMgr().RemoveBackBtnAct();
  HideAnim();
}

void ClosableWindow::Ask(const char* title, const char* text, Action on_no, Action on_yes) {
  const VekApp& app = VekApp::Instance();
  AndroidBackButtonMgr& back_key = app.AndroidBackBtnMgr();
  const Ref<ConfirmDialog> question = app.Footer()->GetConfirmDialog();
  // Wraps an answer so that the question's back action is gone before the answer runs, which may
  // add one itself.
  const auto answer = [&back_key](Action action) {
    return [&back_key, action = std::move(action)] {
      back_key.RemoveBackBtnAct();
      Run(action);
    };
  };
  const Action no = answer(std::move(on_no));
  back_key.AddBackBtnAct([question, no] {
    question->CloseCancelDialog();
    no();
  });
  question->OpenDialog(app.GetTextData(title), app.GetTextData(text), no, answer(std::move(on_yes)));
}

}  // namespace tovrik
