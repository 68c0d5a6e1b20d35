/*
 * Asks for a birthday in two steps and passes it on as a number. The first dialog offers its OK
 * button only while the typed text is a real day that isn't in the future. The view then has a
 * second dialog repeat the date, and runs its callback once that is confirmed. Check cuts up and
 * converts the text without testing it again, so it relies on the first dialog's test for eight
 * digits.
 */
#include "src/economy/shop/AgeVerificationView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/WebviewDialogView.h"

namespace tovrik {

ENGINE_COMPONENT(AgeVerificationDialog)
ENGINE_COMPONENT(AgeVerificationView)

// ---- The birthday -----------------------------------------------------------------------------

void AgeVerificationDialog::OpenDialog(std::function<void(const std::string&)> on_ok) {
  for (const auto& [label, key] : {std::pair(_age_verification_text, "age_verification_text"),
                                   {_agelimits_info_text, "agelimits_info_text"},
                                   {_age_verification_warning_text, "age_verification_warning_text"},
                                   {_age_input_warning_text, "age_input_warning_text"}})
    GetTextData(key)->Apply_ToUI(label);
  Util::SetButtonAct(
      _maskButton, [this] { Hide(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_terms_of_service_button, [this] { ShowTerms(); });
  // The text is read at the moment of the press. The dialog stays open here; the view closes it
  // after the confirmation, so until then the typed date is still there.
  Util::SetButtonAct(_okButton, [this, on_ok = std::move(on_ok)] { on_ok(_age_input_field->GetText()); });
  const auto show_ok = [this](const std::string& text) {
    _okButton->Owner().SetActive(IsBirthday(text));
    _okInvalidButtonObject->SetActive(!IsBirthday(text));
  };
  _age_input_field->SetTextQuietly("");
  _age_input_field->Changed().Set(show_ok);
  // Run by hand, so that the buttons match the emptied field before the user has typed anything.
  show_ok("");
  Show();
}

bool AgeVerificationDialog::IsBirthday(const std::string& text) {
  // Both tests are needed: "2001-2-3" has eight characters but not just digits. What passes can
  // still be no day, as 20010231, and counts as no birthday when Parse throws.
  if (text.size() != 8 || text.find_first_not_of("0123456789") != text.npos) return false;
  try {
    return DateTime::Parse(text, "yyyyMMdd") <= TimeUtil::GetNowDateTime();
  } catch (const std::invalid_argument&) {
    return false;
  }
}

// They stand in front of the dialog, which comes back after them.
void AgeVerificationDialog::ShowTerms() {
  Hide();
  // The dialog may be destroyed while the page is open, so a Ref is held and tested instead of
  // using this. Show, unlike OpenDialog, keeps the typed text and the OK action.
  Prefab::WebviewDialogView::OpenPage(VekApp::Instance().GetTermsURL()).SetEndAction([dialog = Ref(*this)] {
    if (dialog) dialog->Show();
  });
}

// ---- The whole question -------------------------------------------------------------------------

void AgeVerificationView::OpenDialog(std::function<void(int)> callback) {
  _callback = std::move(callback);
  _age_verification_dialog->OpenDialog([this](const std::string& birthday) { Check(birthday); });
}

void AgeVerificationView::Check(const std::string& birthday) {
  // "20010203" is shown as year 2001, month 02 and day 03, and reaches the callback as the number
  // 20010203. Eight digits fit easily into a 32-bit int.
  const auto text = FilledText(
      "age_check_dialog_text",
      {{"YYYY", birthday.substr(0, 4)}, {"MM", birthday.substr(4, 2)}, {"DD", birthday.substr(6, 2)}});
  // The birthday is captured by value, because the reference is no longer good when the user
  // answers.
  _age_check_dialog->OpenDialog(GetTextData("確認"), text, nullptr, [this, birthday] {
    _age_verification_dialog->HideAnim();
    _callback(std::stoi(birthday));
  });
}

// Both are hidden because the second dialog opens while the first is still there. The callback
// isn't run.
void AgeVerificationView::Hide() {
  _age_verification_dialog->Hide();
  _age_check_dialog->Hide();
}

}  // namespace tovrik
