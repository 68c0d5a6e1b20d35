/*
 * Holds the texts, buttons and state of a dialog apart from its views, which exist only while
 * something is shown. Setters store a value and redraw an open error view through UpdateUI. The
 * show tasks create a view and wait in WaitClosed; a button runs the action made by Press, which
 * gives the answer, removes the views, restores the defaults and then runs the button's own
 * action. Dialogs must be owned by a shared pointer, as the tasks and button actions take their
 * references from it.
 */
#include "src/ui/ErrorDialog.h"

#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/ui/ErrorDialogCanvas.h"
#include "src/ui/MaintenanceDialogCanvas.h"

namespace tovrik {

namespace {

// Both views have the same backdrops.
template <class View>
void SetBackdrop(View& view, ErrorDialog::FadeType type) {
  // TYPE_NONE turns both off.
  view.GetFadeLightObj()->SetActive(type == ErrorDialog::FadeType::TYPE_LIGHT);
  view.GetFadeBlackObj()->SetActive(type == ErrorDialog::FadeType::TYPE_BLACK);
}

template <class View>
void Remove(Ref<View>& view) {
  if (view) view->Hide().GetObject().Destroy();
  view = nullptr;
}

// Weak, so that the list keeps no dialog alive; the running show tasks do that.
std::vector<std::weak_ptr<ErrorDialog>> shown_dialogs;

}  // namespace

std::shared_ptr<ErrorDialog> ErrorDialog::Create() {
  // The constructor is private, so make_shared can't reach it.
  return std::shared_ptr<ErrorDialog>(new ErrorDialog);
}

ErrorDialog& ErrorDialog::OfApp() {
  static const auto* const dialog = new std::shared_ptr(Create());  // never destroyed: views refer to it
  return **dialog;
}

ErrorDialog& ErrorDialog::ShowForApp(Label text, DialogType type, FadeType fade) {
  ErrorDialog& dialog = OfApp();
  // Buttons are reset first, or those of an earlier failure would stay. In an open dialog these
  // calls already change the view, so Show2 is left out.
  dialog.ResetButtons().SetWindowText(std::move(text)).SetDialogType(type).SetFadeType(fade);
  if (!dialog.IsShowDialog()) dialog.Show2();
  return dialog;
}

ErrorDialog::ErrorDialog() {
  Init();
}

ErrorDialog::~ErrorDialog() = default;

void ErrorDialog::Init() {
  // The views go first: ResetButtons calls UpdateUI, which does nothing without an error view.
  // Type, backdrop, debug text and error code keep their values.
  Remove(_error_dialog_canvas);
  Remove(_mainte_dialog_canvas);
  _window_text = GetTextData("通信エラーが発生しました。");
  ResetButtons();
  _dialog_status = Status::HIDE;
}

ErrorDialog& ErrorDialog::ResetButtons() {
  _button1_text = GetTextData("タイトル");
  _button1_action = [] { AppRoot::Get().LoadScene("Title"); };
  _button2_text = LocalizationTextData::Nop();
  _button2_action = nullptr;
  _is_button2_recommended = false;
  return UpdateUI();
}

ErrorDialog& ErrorDialog::SetWindowText(Label text) {
  _window_text = std::move(text);
  return UpdateUI();
}

ErrorDialog& ErrorDialog::SetDbgInfoText(std::string text) {
  _dbg_info_str = std::move(text);
  return UpdateUI();
}

ErrorDialog& ErrorDialog::SetVekErrorCode(const std::string& code) {
  _vek_error_code = code;
  _window_text = _window_text->Clone();  // the text may be the table's own
  // Appends to the present message, so SetWindowText has to come before: "Failed" and "12" make
  // two lines, and a second call adds a third.
  _window_text->text += "\n" + code;
  return UpdateUI();
}

ErrorDialog& ErrorDialog::SetDialogType(DialogType type) {
  _dialog_type = type;
  return UpdateUI();
}

ErrorDialog& ErrorDialog::SetFadeType(FadeType type) {
  _fade_type = type;
  return UpdateUI();
}

ErrorDialog& ErrorDialog::SetButton1(Label label, Action action) {
  if (label) _button1_text = std::move(label);
  if (action) _button1_action = std::move(action);
  return UpdateUI();
}

ErrorDialog& ErrorDialog::SetButton2(Label label, Action action) {
  if (label) _button2_text = std::move(label);
  if (action) _button2_action = std::move(action);
  return UpdateUI();
}

ErrorDialog& ErrorDialog::RecommendButton2() {
  _is_button2_recommended = true;
  return UpdateUI();
}

// What was answered is closed first: the action, or a failure in the same frame, may open this dialog again.
Action ErrorDialog::Press(Status status, Action action) {
  return [self = weak_from_this(), status, action = std::move(action)] {
    const auto dialog = self.lock();
    // Once answered, the dialog isn't shown any more, so a second press does nothing.
    if (!dialog || !dialog->IsShowDialog()) return;
    // Given before Init, which replaces the texts that Message reads.
    dialog->_answer.Give({status, dialog->Message()});
    dialog->Init();
    // After Init, which sets HIDE.
    dialog->_dialog_status = status;
    Run(action);
  };
}

std::string ErrorDialog::Message() const {
  // Identifies what the user saw, e.g. "Failed\nRetry". The second label counts only when there
  // are two buttons.
  std::string message = _window_text->text + "\n" + _button1_text->text;
  if (_dialog_type == DialogType::TYPE_BUTTON_TWO) message += "\n" + _button2_text->text;
  return message;
}

ErrorDialog& ErrorDialog::UpdateUI() {
  if (!_error_dialog_canvas) return *this;
  ErrorDialogCanvas& view = *_error_dialog_canvas;
  SetBackdrop(view, _fade_type);
  // The view is set up afresh, and the actions are wrapped anew, so a changed button action takes
  // effect at once.
  view.Init()
      .SetWindowText(_window_text)
      .SetButton1(_button1_text, Press(Status::CLICK_BUTTON1, _button1_action));
  if (_dialog_type == DialogType::TYPE_BUTTON_TWO) {
    view.SetButton2(_button2_text, Press(Status::CLICK_BUTTON2, _button2_action));
    view.Recommend(_is_button2_recommended);
  }
  view.SetDbgInfo(_dbg_info_str);
  view.GetObject().MoveToFront();
  return *this;
}

void ErrorDialog::Show(DialogType type, FadeType fade) {
  CoroutineHandler::StartStaticCoroutine(ShowDialog(type, fade));
}

Task ErrorDialog::ShowDialog(DialogType type, FadeType fade) {
  // Keeps the dialog alive until the task ends, even if the caller lets go of it.
  const auto self = shared_from_this();
  // A second call while the view is open ends at once, and leaves its type and backdrop unused.
  if (_error_dialog_canvas) {
    VekDbg::Log("Error : 既にエラーダイアログが表示されています[ ErrorDialog:ShowDialog ]");
    co_return;
  }
  _error_dialog_canvas =
      AppRoot::Get().CreateSysObj("Common/Dialog_box/ErrorDialogCanvas").Get<ErrorDialogCanvas>();
  _dialog_type = type;
  _fade_type = fade;
  UpdateUI();
  _error_dialog_canvas->Show();
  co_await WaitClosed();
}

void ErrorDialog::CloseAll() {
  // The list is emptied before the loop, since closing may lead to another dialog that adds itself
  // to it.
  for (const auto& shown : std::exchange(shown_dialogs, {}))
    if (const auto dialog = shown.lock()) dialog->Close();
}

Task ErrorDialog::WaitClosed() {
  // Runs once for a showing. If the error and the maintenance view are both open, they share one
  // answer, and a press on either removes both.
  if (!IsShowDialog()) {
    _answer = {};
    // Drops what is gone or closed, and also this dialog's own former entry, so that it isn't
    // listed twice.
    std::erase_if(shown_dialogs, [](const auto& shown) {
      const auto dialog = shown.lock();
      return !dialog || !dialog->IsShowDialog();
    });
    shown_dialogs.push_back(weak_from_this());
  }
  _dialog_status = Status::SHOW;
  // A copy, as the next showing puts a new answer in the member.
  const Answer<Click> answer = _answer;
  co_await answer;
  // The action may have opened the dialog again by now; its SHOW must stay then.
  if (!IsShowDialog()) _dialog_status = Status::HIDE;
}

TaskOf<ErrorDialog::Status> ErrorDialog::WaitAnswer() {
  if (!IsShowDialog()) co_return Status::HIDE;
  const Answer<Click> answer = _answer;
  // Remembered to compare later. If "A\nRetry" was shown now and "B\nTitle" when the button was
  // pressed, the result is HIDE.
  const std::string message = Message();
  co_await answer;
  co_return answer->message == message ? answer->button : Status::HIDE;
}

void ErrorDialog::ShowMaintenance(std::string top_text, std::string middle_text, std::string free_text,
                                  Label button_label, Action button_action, FadeType fade) {
  // The texts are moved into the task, which goes on after this call has returned.
  CoroutineHandler::StartStaticCoroutine(ShowMaintenanceDialog(std::move(top_text), std::move(middle_text),
                                                               std::move(free_text), std::move(button_label),
                                                               std::move(button_action), fade));
}

Task ErrorDialog::ShowMaintenanceDialog(std::string top_text, std::string middle_text, std::string free_text,
                                        Label button_label, Action button_action, FadeType fade) {
  const auto self = shared_from_this();
  if (_mainte_dialog_canvas) {
    VekDbg::Log("Error : 既にメンテナンスダイアログが表示されています[ MaintenanceDialog:ShowDialog ]");
    co_return;
  }
  _mainte_dialog_canvas =
      AppRoot::Get().CreateSysObj("Common/Dialog_box/MaintenanceDialogCanvas").Get<MaintenanceDialogCanvas>();
  MaintenanceDialogCanvas& view = *_mainte_dialog_canvas;
  SetBackdrop(view, fade);
  const Action press = Press(Status::CLICK_BUTTON1, std::move(button_action));
  // A free text replaces the top and middle texts, which aren't used then.
  if (free_text.empty())
    view.InitNormal()
        .SetWindowTopText(top_text)
        .SetWindowMiddleText(middle_text)
        .SetNormalButton(button_label, press);
  else
    view.InitFree().SetFreeWindowText(free_text).SetFreeButton(button_label, press);
  view.GetObject().MoveToFront();
  view.Show();
  co_await WaitClosed();
}

}  // namespace tovrik
