// Tells the user of errors and of maintenance.
#pragma once

#include "engine/core/Answer.h"
#include "src/core/Basics.h"

namespace tovrik {

struct LocalizationTextData;
class ErrorDialogCanvas;
class MaintenanceDialogCanvas;

// Decides what its views show and what their buttons do; it shows at most one error and one maintenance
// notice at a time. Whoever needs one creates it; while something is shown it keeps itself.
class ErrorDialog : public std::enable_shared_from_this<ErrorDialog> {
 public:
  enum class DialogType { TYPE_BUTTON_ONE = 0, TYPE_BUTTON_TWO = 1 };
  enum class FadeType { TYPE_NONE = 0, TYPE_LIGHT = 1, TYPE_BLACK = 2 };
  enum class Status { HIDE = 0, SHOW = 1, CLICK_BUTTON1 = 2, CLICK_BUTTON2 = 3 };
  using Label = std::shared_ptr<LocalizationTextData>;

  static std::shared_ptr<ErrorDialog> Create();
  // The one that failures all over the app share.
  static ErrorDialog& OfApp();
  // In it; changes it when it is open already.
  static ErrorDialog& ShowForApp(Label text, DialogType type, FadeType fade);
  ~ErrorDialog();

  // Changes show at once when the dialog is open.
  ErrorDialog& SetWindowText(Label text);
  ErrorDialog& SetDbgInfoText(std::string text);
  // Adds the code as the message's last line.
  ErrorDialog& SetVekErrorCode(const std::string& code);
  ErrorDialog& SetDialogType(DialogType type);
  ErrorDialog& SetFadeType(FadeType type);
  // None keeps what is set, at first that of ResetButtons.
  ErrorDialog& SetButton1(Label label, Action action);
  ErrorDialog& SetButton2(Label label, Action action);
  // The second has the looks and the place of "OK" then: the first one gives up. Until ResetButtons.
  ErrorDialog& RecommendButton2();

  void Show(DialogType type, FadeType fade);
  void Show2() { Show(_dialog_type, _fade_type); }
  // Ends with the button that answered what is shown now. HIDE when that was no answer to it, because
  // another failure had put its own message there: ask again. Whoever shows the same message with the same
  // buttons gets the same answer.
  TaskOf<Status> WaitAnswer();
  // These end when a button was pressed and the view is gone.
  Task ShowDialog(DialogType type, FadeType fade);
  Task ShowMaintenanceDialog(std::string top_text, std::string middle_text, std::string free_text,
                             Label button_label, Action button_action, FadeType fade);
  void ShowMaintenance(std::string top_text, std::string middle_text, std::string free_text,
                       Label button_label, Action button_action, FadeType fade);

  // Needs no answer any more. Whoever waits for one goes on as after the first button, whose action doesn't
  // run.
  void Close() { Press(Status::CLICK_BUTTON1, {})(); }
  // For the title: failures may come together, and the others need no answer once one of them has led there.
  static void CloseAll();

  bool IsShowDialog() const { return _dialog_status == Status::SHOW; }
  // To the title with the first one, nothing for the second.
  ErrorDialog& ResetButtons();
  // Shows the present values in the open view.
  ErrorDialog& UpdateUI();

  // ---- No screen calls these ----
  Status GetStatus() const { return _dialog_status; }
  const std::string& GetVekErrorCode() const { return _vek_error_code; }

 private:
  struct Click {
    Status button;
    std::string message;  // what was shown then
  };

  ErrorDialog();
  void Init();
  Action Press(Status status, Action action);
  std::string Message() const;
  Task WaitClosed();

  Ref<ErrorDialogCanvas> _error_dialog_canvas;
  Ref<MaintenanceDialogCanvas> _mainte_dialog_canvas;
  Label _window_text;
  Label _button1_text;
  Action _button1_action;
  Label _button2_text;
  Action _button2_action;
  Status _dialog_status = Status::HIDE;
  Answer<Click> _answer;  // to what is shown, or was last
  std::string _vek_error_code;
  std::string _dbg_info_str;
  DialogType _dialog_type = DialogType::TYPE_BUTTON_ONE;
  FadeType _fade_type = FadeType::TYPE_NONE;
  bool _is_button2_recommended = false;
};

}  // namespace tovrik
