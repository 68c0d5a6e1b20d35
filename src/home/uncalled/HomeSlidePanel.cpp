/*
 * Opens and closes a sliding panel. The scroll view's active flag says whether it is on screen,
 * and _closing holds the task that plays the closing animation and then switches the view off.
 * Show and Hide stop that task before they go on, or it could switch off a panel that has just
 * been opened again.
 */
#include "src/home/uncalled/HomeSlidePanel.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiDrawing.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(HomeSnsView)

void HomeSnsView::Startup() {
  Util::SetButtonAct(_open_button, [this] { Show(); });
  Util::SetButtonAct(
      _close_button, [this] { Hide(); }, DEFAULT_SE::CANCEL);
}

void HomeSnsView::Show() {
  // A panel that is still closing is active too, so the flag alone would make Show ignore it.
  if (_scroll_view_obj->IsActive() && !_closing.IsRunning()) return;
  _closing.Stop();
  _group->_catches_touches = true;
  _scroll_view_obj->SetActive(false);  // its animation starts anew
  _scroll_view_obj->SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { Hide(); }, _scroll_view_obj);
}

void HomeSnsView::Hide() {
  if (!_scroll_view_obj->IsActive()) return;  // else it would open with the closing animation
  _closing.Stop();
  AndroidBackButtonMgr::Instance().RemoveBackBtnAct(*_scroll_view_obj);
  _group->_catches_touches = false;
  _closing = StartTask(WaitHide());
}

Task HomeSnsView::WaitHide() {
  _animator->Play("Home_sns_close");
  // Gives the animator a frame to begin the clip. A time of 1 left from a finished opening
  // animation would end the wait below at once.
  co_await NextFrame{};
  co_await Until{[this] { return _animator->NormalisedTime() >= 1; }};
  _scroll_view_obj->SetActive(false);
}

}  // namespace tovrik
