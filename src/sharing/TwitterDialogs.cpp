#include "src/sharing/TwitterDialogs.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UiLayer.h"
#include "src/core/AppRoot.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(TwitterDialog)
ENGINE_COMPONENT(TwitterUnauthDialog)
ENGINE_COMPONENT(TwitterPinCodeDialog)

TwitterDialog& TwitterDialog::Open(const char* path, const Answer<bool>& is_ok) {
  auto& dialog = Resources::Load<Template>(path)->Instantiate<TwitterDialog>(AppRoot::Get().DialogParent());
  dialog._is_ok = is_ok;
  for (const Ref<Button>& button : {dialog._maskButton, dialog._cancelButton})
    Util::SetButtonAct(button, [&dialog] { dialog.End(false); });
  Util::SetButtonAct(dialog._okButton, [&dialog] { dialog.End(true); });
  dialog.Show();
  return dialog;
}

void TwitterDialog::End(bool is_ok) {
  _is_ok.Give(is_ok);
  HideAnim();
}

TaskOf<bool> TwitterUnauthDialog::Ask() {
  const Answer<bool> is_ok;
  Open("SNS/TwitterUnauthDialog", is_ok);
  co_await is_ok;
  co_return *is_ok;
}

TaskOf<std::optional<std::string>> TwitterPinCodeDialog::Ask() {
  const Answer<bool> is_ok;
  const Ref<InputField> field =
      static_cast<TwitterPinCodeDialog&>(Open("SNS/TwitterPinCodeDialog", is_ok))._pincodeInputField;
  co_await is_ok;
  if (*is_ok) co_return field->GetText();
  co_return std::nullopt;
}

}  // namespace tovrik
