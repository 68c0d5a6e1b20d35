/*
 * Switches a notice to one of three texts by turning the other two off, and runs a question whose
 * OK hides the window before the host is told. Init connects that button and leaves the window
 * inactive until it is shown.
 */
#include "src/social/uncalled/ContestNotices.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::Contest {

ENGINE_COMPONENT(DoneObject)
ENGINE_COMPONENT(ConfirmRemoveDialogView)

void DoneObject::SetTextType(TextType type) {
  _joinTextObject->SetActive(type == TextType::JoinText);
  _updateTextObject->SetActive(type == TextType::JoinUpdateText);
  _voteTextObject->SetActive(type == TextType::Vote);
}

void ConfirmRemoveDialogView::Init(Host<IConfirmRemoveDialogView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_okButton, [this] {
    Hide();
    _interfaceObject->OnOK();
  });
  Owner().SetActive(false);
}

}  // namespace tovrik::Contest
