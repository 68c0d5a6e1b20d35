// Asks for the user's birthday, which the server must know before anything is bought with money.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class InputField;
class RichText;
}  // namespace engine

namespace tovrik {

class SimpleDialog;

class AgeVerificationDialog : public AnimEndBehaviour {
 public:
  // Told the eight digits of a day that has been.
  void OpenDialog(std::function<void(const std::string& birthday)> on_ok);

  Ref<RichText> _age_verification_text;
  Ref<RichText> _agelimits_info_text;
  Ref<RichText> _age_verification_warning_text;
  Ref<RichText> _age_input_warning_text;
  Ref<InputField> _age_input_field;
  Ref<Button> _maskButton;
  Ref<Button> _terms_of_service_button;
  Ref<Button> _okButton;
  Ref<SceneObject> _okInvalidButtonObject;  // stands there instead

 private:
  static bool IsBirthday(const std::string& text);
  void ShowTerms();

  ENGINE_DESCRIBE(AgeVerificationDialog, AnimEndBehaviour, _age_verification_text, _agelimits_info_text,
                  _age_verification_warning_text, _age_input_warning_text, _age_input_field, _maskButton,
                  _terms_of_service_button, _okButton, _okInvalidButtonObject)
};

class AgeVerificationView : public Component {
 public:
  // Told the day as a number, year first, once the user has confirmed it.
  void OpenDialog(std::function<void(int birthday)> callback);

  Ref<AgeVerificationDialog> _age_verification_dialog;
  Ref<SimpleDialog> _age_check_dialog;

  // ---- No screen calls these ----
  void Hide();

 private:
  void Check(const std::string& birthday);

  std::function<void(int)> _callback;

  ENGINE_DESCRIBE(AgeVerificationView, Component, _age_verification_dialog, _age_check_dialog)
};

}  // namespace tovrik
