/*
 * Binds the ways out of a window and starts its closing animation at most once. Close takes the
 * ordinary animation, while Leave, behind both buttons and the back key, may take the cancelled
 * one.
 */
#include "src/ui/ClosableWindow.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/core/AppRoot.h"
#include "src/core/Localization.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ClosableWindow)

void ClosableWindow::Show() {
  // Ends a close that is still running, or IsClosing would make the reopened window ignore its
  // buttons.
  if (IsClosing()) Hide();  // it opens anew
  BindClosing();
  AnimEndBehaviour::Show();
}

void ClosableWindow::BindClosing() {
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button, [this] { Leave(); }, _closing_sound);
}

void ClosableWindow::Close() {
  if (!IsClosing()) HideAnim();
}

void ClosableWindow::Leave() {
  if (!IsClosing()) _looks_cancelled ? CancelHideAnim() : HideAnim();
}

Task ClosableWindow::WaitClosed() {
  // The lambda refers to this local, which lives in the coroutine's frame throughout the wait.
  const Ref<ClosableWindow> window(this);
  co_await Until{[&window] { return window && (!window->IsActive() || window->IsClosing()); }};
}

void ClosableWindow::Ask(const char* title, const char* text, Action on_no, Action on_yes) {
  AppRoot::Get().GetConfirmDialog()->OpenDialog(GetTextData(title), GetTextData(text), std::move(on_no),
                                                std::move(on_yes));
}

}  // namespace tovrik
