/*
 * Shows a notice that has to be agreed to on the first visit and can simply be closed otherwise.
 * OpenDialog chooses between the two, and StartFirstVisit adds the steps: a scroll frees the
 * toggle, the toggle brings out the OK button, and OK stores the agreement. The handlers that run
 * later go by _is_first_dialog.
 */
#include "src/economy/shop/WarningTovrikDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "platform/Preferences.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik {

ENGINE_COMPONENT(WarningTovrikDialog)

void WarningTovrikDialog::OpenDialog(bool is_first_dialog) {
  // One key for each user: for id 42 it ends in 42, so another account on the device is asked for
  // itself.
  const std::string agreed =
      "WarningTovrikDialog" + std::to_string(UserData::Instance().IDataMgr().IUser().user_id);
  if (is_first_dialog && platform::Preferences::Has(agreed)) return;
  _is_first_dialog = is_first_dialog;
  Show();
  // A listener from an earlier opening has to be gone before the jump to the top, or it could be
  // told of it.
  _scroll_rect->Changed().RemoveAll();
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, 1);
  _toggle_text->Owner().SetActive(is_first_dialog);
  _cancel_button->Owner().SetActive(is_first_dialog);
  ShowOk(!is_first_dialog);
  if (is_first_dialog) StartFirstVisit();
  Util::SetButtonAct(_ok_button, [this, agreed] {
    if (_is_first_dialog) platform::Preferences::SetInt(agreed, 1);
    HideAnim();
  });
}

void WarningTovrikDialog::StartFirstVisit() {
  MissionNoticeManager::EnableNotices(false);  // they'd lie over what has to be read
  AllowToAgree(false);
  _toggle_text->SetValueChangedFunc([this](bool is_on) { ShowOk(is_on); });
  Util::SetButtonAct(
      _cancel_button, [this] { Leave(); }, DEFAULT_SE::CANCEL);
  // A text that fits has nothing to scroll.
  _scroll_rect->Changed().Add([this](Vec2 position) {
    // With a content of 1200 and a viewport of 800, 400 are hidden and a report at the top, 1, is
    // ignored, while 0.99 counts as scrolled. With a content of 700 the first report is enough.
    const float hidden = _scroll_rect->_content->Rect().Height() - _scroll_rect->_viewport->Rect().Height();
    if (hidden > 1 && std::abs(position.y - 1) < 0.001f) return;
    _scroll_rect->Changed().RemoveAll();
    AllowToAgree(true);
  });
}

void WarningTovrikDialog::OnDisabled() {
  if (_is_first_dialog) MissionNoticeManager::EnableNotices(true);
}

void WarningTovrikDialog::AllowToAgree(bool is_read) {
  _toggle_text->SetEnableToggle(is_read, false);
  _toggle_text->GetText()->SetText(
      GetTextData(is_read ? "読んで、わかりました" : "先に、スクロールして読んでください")->text);
}

void WarningTovrikDialog::ShowOk(bool is_shown) {
  _ok_button->Owner().SetActive(is_shown);
  _ok_button_mask_obj->SetActive(!is_shown);
}

void WarningTovrikDialog::Leave() {
  CancelHideAnim();
  VekApp::Instance().LoadPrevScene("");
}

void WarningTovrikDialog::OnBackKey() {
  _is_first_dialog ? Leave() : CancelHideAnim();
}

}  // namespace tovrik
