/*
 * Asks for a new name in two steps: typing it, then confirming it beside the old one. After Create
 * the caller gives the current name with SetData and then calls Show. The input field holds the
 * new name all along, so going back from the confirmation loses nothing. The host hears only of a
 * decided name, and the dialog destroys itself once hidden, so each one serves once.
 */
#include "src/ui/NameChangeDialogView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "shared/Accounts.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/NameField.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(NameChangeDialogView)

NameChangeDialogView& NameChangeDialogView::Create(Host<INameChangeDialogView> host) {
  auto& dialog =
      Resources::Load<Template>("Prefabs/NameChangeDialogView")->Instantiate<NameChangeDialogView>();
  Util::PutInFront(*dialog._canvas);
  dialog.Init(host);
  return dialog;
}

void NameChangeDialogView::Init(Host<INameChangeDialogView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_maskButton, [this] { Cancel(); });
  Util::SetButtonAct(_nameChangeCancelButton, [this] { Cancel(); });
  Util::SetButtonAct(_nameChangeDecideButton, [this] { SetConfirmMode(); });
  Util::SetButtonAct(_confirmCancelButton, [this] { SetInputMode(); });
  Util::SetButtonAct(_confirmDecideButton, [this] { OnChangeButtonDown(); });
  // The field's check decides which of the two decide buttons is seen, and so whether the
  // confirmation can be reached.
  SetupNameField(*_nameInputField, *_problem, [this](bool is_name) { ShowDecideButton(is_name); });
}

void NameChangeDialogView::SetData(const std::string& before_name) {
  _beforeName = before_name;
  // Only the shown text goes through PlainText. The name itself is kept as it came, because
  // OnChangeButtonDown compares the input with it.
  _beforeNameText->SetText(Util::PlainText(before_name));
}

void NameChangeDialogView::Show() {
  _nameInputField->SetText("");
  // Starts without a usable button, as the field has just been emptied.
  ShowDecideButton(false);
  SetInputMode();
  AnimEndBehaviour::Show();
  _nameInputField->Focus();
}

void NameChangeDialogView::SetInputMode() {
  _nameInputObject->SetActive(true);
  _nameConfirmObject->SetActive(false);
}

void NameChangeDialogView::SetConfirmMode() {
  _confirmBeforeNameText->SetText(Util::PlainText(_beforeName));
  _confirmAfterNameText->SetText(Util::PlainText(_nameInputField->GetText()));
  _nameInputObject->SetActive(false);
  _nameConfirmObject->SetActive(true);
}

void NameChangeDialogView::OnChangeButtonDown() {
  // A second press while it closes would tell the host twice.
  if (IsClosing()) return;
  const std::string name = _nameInputField->GetText();
  // A blank name or the old one closes the dialog like a cancel, without a word to the host.
  if (!IsBlankName(name) && name != _beforeName && _interfaceObject) _interfaceObject->OnDecide(name);
  Hide();
}

void NameChangeDialogView::Cancel() {
  if (!IsClosing()) HideAnim();
}

void NameChangeDialogView::OnHideCallback() {
  Owner().Destroy();
}

void NameChangeDialogView::ShowDecideButton(bool is_usable) {
  _nameChangeDecideButton->Owner().SetActive(is_usable);
  _nameChangeDecideInvalidButtonObject->SetActive(!is_usable);
}

}  // namespace tovrik
