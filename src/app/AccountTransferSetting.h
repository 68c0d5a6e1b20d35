// Prepares the account for another device.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class InputField;
class RichText;
}  // namespace engine

namespace tovrik {

// Makes the code that brings the account there together with a password, and links it with one of the maker's
// group, which does so without.
class AccountTransferSetting : public ClosableWindow {
 public:
  void Show() override;

 private:
  Task Load();
  Task MakeCode();
  Task Link();
  Task Unlink();
  void AskToUnlink();
  void ShowCode(const std::string& code);
  void ShowGroupAccount(const std::string& account);

  Ref<RichText> _code;
  Ref<Button> _copy_button;
  Ref<InputField> _password;
  Ref<Button> _make_button;
  Ref<RichText> _group_account;
  Ref<Button> _link_button;
  Ref<Button> _unlink_button;

  ENGINE_DESCRIBE(AccountTransferSetting, ClosableWindow, _code, _copy_button, _password, _make_button,
                  _group_account, _link_button, _unlink_button)
};

}  // namespace tovrik
