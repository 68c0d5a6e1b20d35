/*
 * Fills the dialog's text and two of its buttons, and switches the whole object on and off. Init
 * brings the template back to one button with the debug parts hidden; it has to run before
 * SetButton2, whose action shows the second button again. The setters return the dialog, so that
 * calls can be chained up to Show, which also registers the dialog with the back button.
 */
#include "src/ui/ErrorDialogCanvas.h"

#include "engine/core/ComponentType.h"
#include "src/core/Localization.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ErrorDialogCanvas)

ErrorDialogCanvas& ErrorDialogCanvas::Init() {
  // Undoes an earlier Recommend(true), whose colours and order would otherwise stay.
  Recommend(false);
  _button1->SetActive(true);
  _button2->SetActive(false);
  _button3->SetActive(false);
  if (_dbg_skip_button) _dbg_skip_button->Owner().SetActive(false);
  if (_dbg_clipboard_button) _dbg_clipboard_button->Owner().SetActive(false);
  if (_dbg_info) _dbg_info->Owner().SetActive(false);
  return *this;
}

void ErrorDialogCanvas::Recommend(bool is_second) {
  const auto paint = [this](SceneObject& button, Image& image, RichText& text, bool is_recommended) {
    // The first button's colours are the recommended look, whichever button wears it: with
    // is_second true, _button2 gets _button1_color and _button1 gets _button2_color.
    image.SetColor(is_recommended ? _button1_color : _button2_color);
    text.SetColor(is_recommended ? _button1_text_color : _button2_text_color);
    if (const Ref<SceneObject> outline = button.Find("Outline")) outline->SetActive(!is_recommended);
    if (is_recommended) button.MoveToFront();
  };
  paint(*_button1, *_button1_image, *_button1_text, !is_second);
  paint(*_button2, *_button2_image, *_button2_text, is_second);
}

ErrorDialogCanvas& ErrorDialogCanvas::SetWindowText(const Label& text) {
  text->Apply_ToUI(_window_text);
  return *this;
}

ErrorDialogCanvas& ErrorDialogCanvas::SetButton1(const Label& label, Action action) {
  SetDialogButton(*_button1, _button1_text, label, std::move(action));
  return *this;
}

ErrorDialogCanvas& ErrorDialogCanvas::SetButton2(const Label& label, Action action) {
  SetDialogButton(*_button2, _button2_text, label, std::move(action));
  return *this;
}

ErrorDialogCanvas& ErrorDialogCanvas::SetDbgInfo(const std::string& text) {
  // Only the text changes; the object that Init has switched off stays off.
  if (_dbg_info) _dbg_info->SetText(text);
  return *this;
}

ErrorDialogCanvas& ErrorDialogCanvas::Show() {
  Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct(nullptr, Owner());  // it wants its answer
  return *this;
}

ErrorDialogCanvas& ErrorDialogCanvas::Hide() {
  Owner().SetActive(false);
  return *this;
}

void SetDialogButton(SceneObject& button, Ref<RichText> text,
                     const std::shared_ptr<LocalizationTextData>& label, Action action) {
  if (label) label->Apply_ToUI(text);
  // Visibility is left as it was: after Init, a first button without an action stays shown and a
  // second one stays hidden.
  if (!action) return;
  Util::SetButtonAct(button, "", std::move(action));
  button.SetActive(true);
}

}  // namespace tovrik
