/*
 * Fills a message box and wires its buttons. Every OpenDialog overload ends in the first one,
 * which stores the three actions, sets title, text, window height and buttons, and then shows the
 * box. A button's handler starts the closing and then runs the action that the latest opening
 * stored. The mask and the back key share one of these handlers through _back_func. ShowPicture
 * and TakeButtonsOnly change an opened box, so they are called after OpenDialog, which resets what
 * they do.
 */
#include "src/ui/SimpleDialog.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/ui/DialogPicture.h"
#include "src/ui/UtilBinding.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(SimpleDialog)
ENGINE_COMPONENT(ConfirmDialog)

namespace {

// Null stands for the Nop text, so callers read text and font name without a check. The reference
// points into the shared object and is good only as long as that lives.
const LocalizationTextData& OrEmpty(const SimpleDialog::TextData& text) {
  return text ? *text : *LocalizationTextData::Nop();
}

SimpleDialog::TextData MasterText(int id) {
  return id == -1 ? nullptr : MDataMgr::Instance().GetTextData(id);
}

// Does nothing without a label, so a window may lack one. As an empty font name changes nothing, a
// box that is opened again keeps the font of the opening before.
void SetLabel(Ref<RichText> label, const std::string& text, const std::string& font_name) {
  if (!label) return;
  label->SetText(text);
  if (!font_name.empty()) label->SetFont(Util::LoadFont(font_name));
}

constexpr const char* PICTURE = "Picture";  // in the window; templates may do without

}  // namespace

void ShowPicture(SimpleDialog& dialog, const Ref<Image>& shown) {
  const Ref<SceneObject> picture = dialog._window ? dialog._window->Find(PICTURE) : nullptr;
  // Without a sprite to show, the picture stays hidden, as OpenDialog left it. A "Picture" needs a
  // child "Image" that carries an Image.
  if (!picture || !shown || !shown->GetSprite()) return;
  picture->Find("Image")->Get<Image>()->SetSprite(shown->GetSprite());
  picture->SetActive(true);
}

// ---- Opening ----------------------------------------------------------------------------------

void SimpleDialog::OpenDialog(const std::string& title, const std::string& text,
                              SimpleDialogButtonType button_type, Action cancel_func, Action ok_func,
                              Action close_func, const std::string& title_font_name,
                              const std::string& text_font_name) {
  if (IsClosing()) Hide();
  _cancel_func = std::move(cancel_func);
  _ok_func = std::move(ok_func);
  _close_func = std::move(close_func);
  SetLabel(_title_text, title, title_font_name);
  if (_title_text) _title_text->Owner().SetActive(!title.empty());  // its place goes to the text
  // Hides the picture of an earlier opening, which would otherwise stand beside the new text.
  if (_window)
    if (const Ref<SceneObject> picture = _window->Find(PICTURE)) picture->SetActive(false);
  SetLabel(_text, text, text_font_name);
  SizeWindow(text);
  SetupButtons(button_type);
  Show();
}

void SimpleDialog::OpenDialog(const std::string& text, SimpleDialogButtonType button_type, Action cancel_func,
                              Action ok_func, Action close_func) {
  // The empty title also switches off the title's label.
  OpenDialog("", text, button_type, std::move(cancel_func), std::move(ok_func), std::move(close_func));
}

void SimpleDialog::OpenDialog(const std::string& title, const std::string& text, Action close_func) {
  OpenDialog(title, text, SimpleDialogButtonType::Close, nullptr, nullptr, std::move(close_func));
}

void SimpleDialog::OpenDialog(const std::string& title, const std::string& text, Action cancel_func,
                              Action ok_func) {
  OpenDialog(title, text, SimpleDialogButtonType::Cancel_OK, std::move(cancel_func), std::move(ok_func),
             nullptr);
}

// The overloads with localized texts meet here, where each text is split into its string and its
// font name.
void SimpleDialog::OpenDialog(const TextData& title, const TextData& text, SimpleDialogButtonType button_type,
                              Action cancel_func, Action ok_func, Action close_func) {
  OpenDialog(OrEmpty(title).text, OrEmpty(text).text, button_type, std::move(cancel_func), std::move(ok_func),
             std::move(close_func), OrEmpty(title).font_name, OrEmpty(text).font_name);
}

void SimpleDialog::OpenDialog(const TextData& title, const TextData& text, Action close_func) {
  OpenDialog(title, text, SimpleDialogButtonType::Close, nullptr, nullptr, std::move(close_func));
}

void SimpleDialog::OpenDialog(int title_id, int text_id, Action close_func) {
  OpenDialog(MasterText(title_id), MasterText(text_id), std::move(close_func));
}

void SimpleDialog::OpenDialog(const TextData& title, const TextData& text, Action cancel_func,
                              Action ok_func) {
  OpenDialog(title, text, SimpleDialogButtonType::Cancel_OK, std::move(cancel_func), std::move(ok_func),
             nullptr);
}

void SimpleDialog::OpenDialog(const TextData& title, const TextData& text, Action cancel_func, Action ok_func,
                              Action close_func) {
  OpenDialog(title, text, SimpleDialogButtonType::All, std::move(cancel_func), std::move(ok_func),
             std::move(close_func));
}

void SimpleDialog::SizeWindow(const std::string& text) {
  if (!_is_auto_window_size || !_window) return;
  // Counts line breaks, not the lines that the label wraps. With the default limit of 4, "a\nb\nc"
  // has two breaks, so 3 lines and the small height; a fourth line gives the middle height. An
  // empty text counts as one line.
  const auto lines = std::ranges::count(text, '\n') + 1;
  _window->Rect().SetSize(Axis::Vertical,
                          lines < _window_middle_line_num ? _window_small_height : _window_middle_height);
}

// ---- Buttons ----------------------------------------------------------------------------------

void SimpleDialog::SetupButtons(SimpleDialogButtonType type) {
  using Type = SimpleDialogButtonType;
  // Relies on Cancel being the first and All the last of the enum. Other values leave buttons,
  // mask and _back_func as they were.
  if (type < Type::Cancel || type > Type::All) return;
  // The handlers read the stored actions at the tap, not here.
  const Action cancel = [this] {
    CloseCancelDialog();
    Run(_cancel_func);
  };
  const Action ok = [this] {
    CloseDialog();
    Run(_ok_func);
  };
  // Beside Cancel and OK, Close leaves the way Cancel does; as the only button it leaves the way
  // OK does.
  const Action close = [this, is_all = type == Type::All] {
    is_all ? CloseCancelDialog() : CloseDialog();
    Run(_close_func);
  };

  const bool has_cancel = type == Type::Cancel || type == Type::Cancel_OK || type == Type::All;
  const bool has_ok = type == Type::OK || type == Type::Cancel_OK || type == Type::All;
  const bool has_close = type == Type::Close || type == Type::All;
  SetupButton(_cancel_button, has_cancel, cancel, _cancel_sound);
  SetupButton(_ok_button, has_ok, ok, DEFAULT_SE::OK);
  SetupButton(_close_button, has_close, close, DEFAULT_SE::OK);
  // All gives close, Cancel and Cancel_OK give cancel, OK gives ok, and what remains is Close
  // alone. So with three buttons the mask, too, runs close and not cancel.
  _back_func = type == Type::All ? close : has_cancel ? cancel : has_ok ? ok : close;
  if (_mask) {
    // Without a way to cancel it only keeps touches from what lies behind.
    Util::SetButtonAct(_mask, has_cancel ? _back_func : nullptr, _cancel_sound);
    // Set in both cases, since TakeButtonsOnly or an earlier opening may have switched the mask
    // off.
    _mask->SetInteractable(has_cancel);
  }
}

// The buttons keep their handlers; only the two ways round them go.
void SimpleDialog::TakeButtonsOnly() {
  _back_func = nullptr;
  if (_mask) _mask->SetInteractable(false);
}

// A window may lack any of the buttons. A hidden one keeps its earlier handler until an opening
// shows it again.
void SimpleDialog::SetupButton(Ref<Button> button, bool is_shown, const Action& action, DEFAULT_SE se_id) {
  if (!button) return;
  button->Owner().SetActive(is_shown);
  if (is_shown) Util::SetButtonAct(button, action, se_id);
}

// ---- Labels -----------------------------------------------------------------------------------

void SimpleDialog::ChangeOkButtonText(const TextData& text) {
  ChangeButtonText(_ok_button_text, _ok_text_localization_string, text);
}

void SimpleDialog::ChangeCancelButtonText(const TextData& text) {
  ChangeButtonText(_cancel_button_text, _cancel_text_localization_string, text);
}

void SimpleDialog::ChangeCloseButtonText(const TextData& text) {
  ChangeButtonText(_close_button_text, _close_text_localization_string, text);
}

void SimpleDialog::ChangeButtonText(Ref<RichText> label, Ref<LocalizationString>& localizer,
                                    const TextData& text) {
  if (!label) return;
  // Looked up once and kept in the caller's member, which is passed by reference. It is switched
  // off so that it doesn't put its own text back over the new one.
  if (!localizer) localizer = label->Get<LocalizationString>();
  if (localizer) localizer->SetEnabled(false);
  SetLabel(label, OrEmpty(text).text, OrEmpty(text).font_name);
}

// Cancel, mask and back key all answer false. The parameters are taken by value because the
// coroutine outlives the call that started it while it waits for the user.
TaskOf<bool> SimpleDialog::Ask(TextData title, TextData text, std::string yes) {
  const Answer<bool> agrees;
  OpenDialog(title, text, agrees.Gives(false), agrees.Gives(true));
  ChangeOkButtonText(GetTextData(yes));
  co_await agrees;
  co_return *agrees;
}

}  // namespace tovrik
