// Takes an account over from another device.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class InputField;
class RichText;
}  // namespace engine

namespace tovrik {

struct WebApi_InheritResponse;

// Asks by which way, then for code and password or the group's account, and in the end whether the account
// that was found is the right one. Nothing changes before that.
class AccountTransferView : public ClosableWindow {
 public:
  void Show() override;
  void OnHideCallback() override { _is_end = true; }
  void OnBackKey() override;  // a step back
  bool IsEnd() const { return _is_end; }
  bool IsTransferred() const { return _is_transferred; }

 private:
  void ShowPart(Ref<SceneObject> part);
  void UpdateSearchButton();
  Task SearchByCode();
  Task SearchByGroup();
  // The key of a text that says why there is no account; or shows the account.
  void ShowResult(const WebApi_InheritResponse& account, const std::string& name, const char* not_found_key);
  void TakeOver();

  Ref<SceneObject> _choice;
  Ref<Button> _code_button;
  Ref<Button> _group_button;
  Ref<SceneObject> _input;
  Ref<InputField> _code;
  Ref<InputField> _password;
  Ref<Button> _input_back_button;
  Ref<Button> _search_button;
  Ref<SceneObject> _confirm;
  Ref<RichText> _name;
  Ref<RichText> _id;
  Ref<Button> _confirm_back_button;
  Ref<Button> _take_button;
  Ref<RichText> _problem;

  std::shared_ptr<WebApi_InheritResponse> _account;  // that was found
  bool _is_end = false;
  bool _is_transferred = false;

  ENGINE_DESCRIBE(AccountTransferView, ClosableWindow, _choice, _code_button, _group_button, _input, _code,
                  _password, _input_back_button, _search_button, _confirm, _name, _id, _confirm_back_button,
                  _take_button, _problem)
};

}  // namespace tovrik
