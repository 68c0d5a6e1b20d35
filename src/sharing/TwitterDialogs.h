// What the link with the user's Twitter account asks.
#pragma once

#include "engine/core/Answer.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace tovrik {

// The answer counts from the press on, while the dialog still closes.
class TwitterDialog : public AnimEndBehaviour {
 public:
  void OnHideCallback() override { Owner().Destroy(); }
  void OnBackKey() override { End(false); }

  Ref<Button> _maskButton;
  Ref<Button> _okButton;
  Ref<Button> _cancelButton;

 protected:
  // Shows the template's dialog; its answer arrives in `is_ok`.
  static TwitterDialog& Open(const char* path, const Answer<bool>& is_ok);

 private:
  void End(bool is_ok);
  Answer<bool> _is_ok;

  ENGINE_DESCRIBE(TwitterDialog, AnimEndBehaviour, _maskButton, _okButton, _cancelButton)
};

// Whether the link may go.
class TwitterUnauthDialog : public TwitterDialog {
 public:
  static TaskOf<bool> Ask();

 private:
  ENGINE_DESCRIBE(TwitterUnauthDialog, TwitterDialog)
};

// The number that the network's page shows. No screen calls this.
class TwitterPinCodeDialog : public TwitterDialog {
 public:
  static TaskOf<std::optional<std::string>> Ask();  // none: cancelled

  Ref<InputField> _pincodeInputField;

 private:
  ENGINE_DESCRIBE(TwitterPinCodeDialog, TwitterDialog, _pincodeInputField)
};

}  // namespace tovrik
