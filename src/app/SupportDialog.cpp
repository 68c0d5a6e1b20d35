/*
 * Builds the contact dialog from its template below the footer's dialog canvas, fills it in for
 * the id in the saved user file, and shows it. Open makes a new object at every call, and hiding
 * the dialog destroys that object, so nothing carries over from one opening to the next.
 */
#include "src/app/SupportDialog.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/net/UserData.h"
#include "src/ui/BrowserDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(SupportDialog)

SupportDialog& SupportDialog::Open() {
  auto& dialog = Resources::Load<Template>("Prefabs/SupportDialog")
                     ->Instantiate<SupportDialog>(VekApp::Instance().Footer()->dialog_canvas()->Owner());
  dialog.Setup();
  dialog.Show();
  return dialog;
}

void SupportDialog::Setup() {
  const int user_id = UserData::GetLoadUserId_fromUserDataFile();
  // An id of 0 or less counts as no user: both user parts stay hidden and the form address carries
  // no user_id.
  const bool is_user = user_id > 0;
  for (const Ref<SceneObject>& part : {_user_note, _user}) part->SetActive(is_user);
  _user_id->SetText(std::to_string(user_id));
  Util::SetButtonAct(_copy_button, [user_id] {
    Clipboard::SetText(std::to_string(user_id));
    VekApp::Instance().ShowInfoPopup("コピーしました。");
  });
  // The browser can send the form; the app's own view only shows pages.
  const std::string form = VekApp::Instance().GetEnquireURL() +
                           "?language=" + LanguageCodes::GetCode(CurrentLanguage()) +
                           (is_user ? "&user_id=" + std::to_string(user_id) : "");
  // The "?" is added above, so GetEnquireURL has to return an address without a query. With id 42
  // the form address ends in "&user_id=42", with id 0 right after the language code.
  Util::SetButtonAct(_form_button, [form] { BrowserDialog::OpenWebPage(form); });
}

void SupportDialog::OnHideCallback() {
  Owner().Destroy();
}

}  // namespace tovrik
