/*
 * Asks the user to agree, then has the server delete the account and leads back to the title. Open
 * builds the dialog from its prefab and wires the toggle to the button, and the button to Delete,
 * which closes the dialog and sends the request.
 */
#include "src/app/AccountDeletionDialog.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiLayer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/UserApi.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AccountDeletionDialog)

AccountDeletionDialog& AccountDeletionDialog::Open() {
  auto& dialog =
      Resources::Load<Template>("Prefabs/AccountDeletionDialog")
          ->Instantiate<AccountDeletionDialog>(VekApp::Instance().Footer()->dialog_canvas()->Owner());
  dialog._delete_button->SetInteractable(false);
  Util::SetToggleAct(dialog._agreement,
                     [&dialog](bool is_on) { dialog._delete_button->SetInteractable(is_on); });
  Util::SetButtonAct(dialog._delete_button, [&dialog] { dialog.Delete(); });
  dialog.Show();
  return dialog;
}

void AccountDeletionDialog::Delete() {
  Close();
  ApiManager::Instance().SendApi<ApiUserDeleteRegisterMgr>([] {
    // Nothing of the dialog is captured, because closing destroys it and the reply may come later.
    VekApp& app = VekApp::Instance();
    DoneDialog::Show(
        GetTextData("アカウントの削除を受け付けました。\n30日以内なら、ログインして元に戻せます。")->text,
        [&app] { app.LoadScene("Title"); });
  });
}

void AccountDeletionDialog::OnHideCallback() {
  // Open makes a new instance each time, so a hidden one has no further use.
  Owner().Destroy();
}

}  // namespace tovrik
