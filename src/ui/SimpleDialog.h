// The app's message box: a title, a text and up to three buttons.
#pragma once

#include "src/core/DefaultSe.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

class LocalizationString;
struct LocalizationTextData;

// The mask and the back key close it the way that its Cancel button does (of three buttons, Close, which
// changes nothing), and the key also the way of the only one. So does the footer's back button while the box
// is on top. Opening a box that is shown changes it in place; one that is just closing opens anew. The
// actions run when the close has begun: they may open the next box, also the same one.
//
// Texts are shown as they are, tags and all: `GetTextData` gives them by their keys, and what users have
// typed goes through `Util::PlainText`. Only where it says so is a text a key.
class SimpleDialog : public AnimEndBehaviour {
 public:
  enum class SimpleDialogButtonType { Cancel, OK, Close, Cancel_OK, All };
  using TextData = std::shared_ptr<LocalizationTextData>;

  // A font name that is empty leaves the font.
  void OpenDialog(const std::string& title, const std::string& text, SimpleDialogButtonType button_type,
                  Action cancel_func, Action ok_func, Action close_func,
                  const std::string& title_font_name = "", const std::string& text_font_name = "");
  void OpenDialog(const std::string& text, SimpleDialogButtonType button_type, Action cancel_func,
                  Action ok_func, Action close_func);
  // Close.
  void OpenDialog(const std::string& title, const std::string& text, Action close_func);
  void OpenDialog(const TextData& title, const TextData& text, Action close_func);
  void OpenDialog(int title_id, int text_id, Action close_func);  // of the master texts; -1: none
  // Cancel and OK.
  void OpenDialog(const std::string& title, const std::string& text, Action cancel_func, Action ok_func);
  void OpenDialog(const TextData& title, const TextData& text, Action cancel_func, Action ok_func);
  // All three.
  void OpenDialog(const TextData& title, const TextData& text, Action cancel_func, Action ok_func,
                  Action close_func);
  // Whether the user agrees. `yes` is the key of the button that says so.
  TaskOf<bool> Ask(TextData title, TextData text, std::string yes);

  void CloseDialog() { HideAnim(); }
  void CloseCancelDialog() { CancelHideAnim(); }
  void OnBackKey() override { Run(_back_func); }
  // Until it opens again. For questions whose "no" loses something: a stray tap must not answer them.
  void TakeButtonsOnly();

  // The label stays so until it is changed again, in whatever language.
  void ChangeOkButtonText(const TextData& text);
  void ChangeCancelButtonText(const TextData& text);
  void ChangeCloseButtonText(const TextData& text);

  // Whether an opening chooses the window's height by the number of lines. A window that fits its content,
  // such as "Prefabs/SimpleDialogWindow", takes no notice.
  void SetIsAutoWindowSize(bool is_auto) { _is_auto_window_size = is_auto; }

  Ref<Button> _mask;
  Ref<SceneObject> _window;
  Ref<RichText> _title_text;
  Ref<RichText> _text;
  Ref<Button> _cancel_button;
  Ref<RichText> _cancel_button_text;
  Ref<Button> _ok_button;
  Ref<RichText> _ok_button_text;
  Ref<Button> _close_button;
  Ref<RichText> _close_button_text;
  DEFAULT_SE _cancel_sound = DEFAULT_SE::CANCEL;  // of the mask, too
  float _window_small_height = 480;
  int _window_middle_line_num = 4;  // from so many lines on the window is of middle height
  float _window_middle_height = 750;

  // ---- No screen calls these ----
  bool IsAutoWindowSize() const { return _is_auto_window_size; }

 private:
  void OpenDialog(const TextData& title, const TextData& text, SimpleDialogButtonType button_type,
                  Action cancel_func, Action ok_func, Action close_func);
  void SizeWindow(const std::string& text);
  void SetupButtons(SimpleDialogButtonType type);
  static void SetupButton(Ref<Button> button, bool is_shown, const Action& action, DEFAULT_SE se_id);
  static void ChangeButtonText(Ref<RichText> label, Ref<LocalizationString>& localizer, const TextData& text);

  Action _cancel_func;
  Action _ok_func;
  Action _close_func;
  Action _back_func;
  bool _is_auto_window_size = false;
  Ref<LocalizationString> _cancel_text_localization_string;
  Ref<LocalizationString> _ok_text_localization_string;
  Ref<LocalizationString> _close_text_localization_string;

  ENGINE_DESCRIBE(SimpleDialog, AnimEndBehaviour, _mask, _window, _title_text, _text, _cancel_button,
                  _cancel_button_text, _ok_button, _ok_button_text, _close_button, _close_button_text,
                  _cancel_sound, _window_small_height, _window_middle_line_num, _window_middle_height,
                  _is_auto_window_size)
};

class ConfirmDialog : public SimpleDialog {
  ENGINE_DESCRIBE(ConfirmDialog, SimpleDialog)
};

}  // namespace tovrik
