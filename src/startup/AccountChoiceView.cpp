/*
 * Offers two ways to the download scene: as a new user, or with a parameter that makes that scene
 * ask for an account from another device.
 */
#include "src/startup/AccountChoiceView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/net/AccountParams.h"
#include "src/net/UserData.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AccountChoiceView)

void AccountChoiceView::Ask(Ref<ConfirmDialog> confirm_dialog) {
  Util::SetButtonAct(_new_button, [confirm_dialog] {
    VekApp& app = VekApp::Instance();
    // Without a user file there is nothing to lose, so no question is asked.
    if (!UserData::IsExistsUserFile()) return app.LoadScene("download");
    confirm_dialog->OpenDialog(GetTextData("新しくはじめる"),
                               GetTextData("この端末のアカウントには、もう戻れなくなります。"), nullptr,
                               [&app] {
                                 // The file is set aside before the scene loads, since
                                 // DownloadPage::Login looks whether one exists.
                                 UserData::SetUserFileAside();
                                 app.LoadScene("download");
                               });
  });
  Util::SetButtonAct(_transfer_button, [] {
    VekApp::Instance().LoadScene("download", ParamsStr::Write(AccountParams{AccountChoice::TRANSFER}));
  });
  Show();
}

}  // namespace tovrik
