/*
 * Switches between the two windows of a notice and fills their texts and buttons. Each setter
 * returns the canvas, so that a caller can chain an Init, the texts, the button and Show. The
 * setters don't choose a window: the normal and the free ones write to different objects, so they
 * have to match the Init that was called.
 */
#include "src/ui/MaintenanceDialogCanvas.h"

#include "engine/core/ComponentType.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/ErrorDialogCanvas.h"

namespace tovrik {

ENGINE_COMPONENT(MaintenanceDialogCanvas)

MaintenanceDialogCanvas& MaintenanceDialogCanvas::InitNormal() {
  // Both windows are set in either Init, so a canvas that showed the other one before changes over
  // completely.
  _window->SetActive(true);
  _button->SetActive(true);
  _free_window->SetActive(false);
  return *this;
}

MaintenanceDialogCanvas& MaintenanceDialogCanvas::InitFree() {
  _window->SetActive(false);
  _free_window->SetActive(true);
  _free_button->SetActive(true);
  return *this;
}

MaintenanceDialogCanvas& MaintenanceDialogCanvas::SetWindowTopText(const std::string& text) {
  _window_top_text->SetText(text);
  return *this;
}

MaintenanceDialogCanvas& MaintenanceDialogCanvas::SetWindowMiddleText(const std::string& text) {
  _window_middle_text->SetText(text);
  return *this;
}

MaintenanceDialogCanvas& MaintenanceDialogCanvas::SetFreeWindowText(const std::string& text) {
  _free_window_text->SetText(text);
  return *this;
}

MaintenanceDialogCanvas& MaintenanceDialogCanvas::SetNormalButton(const Label& label, Action action) {
  SetDialogButton(*_button, _button_text, label, std::move(action));
  return *this;
}

MaintenanceDialogCanvas& MaintenanceDialogCanvas::SetFreeButton(const Label& label, Action action) {
  SetDialogButton(*_free_button, _free_button_text, label, std::move(action));
  return *this;
}

MaintenanceDialogCanvas& MaintenanceDialogCanvas::Show() {
  Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct(nullptr, Owner());  // it wants its answer
  return *this;
}

// Only switches the object off. Nothing is reset here, so set the texts and the button anew before
// it shows another notice.
MaintenanceDialogCanvas& MaintenanceDialogCanvas::Hide() {
  Owner().SetActive(false);
  return *this;
}

}  // namespace tovrik
