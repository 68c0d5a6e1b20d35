/*
 * Brings the app back to its starting state and offers the ways on from there. StartFrame clears
 * what earlier pages left and gives each button its act. The start button leads to Enter, which
 * goes by the user file: without one the account choice opens, with an id above 0 the download
 * page loads, and otherwise the user is told of the damage first.
 */
#include "src/startup/TitlePage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "platform/Storage.h"
#include "src/app/ContentClear.h"
#include "src/app/Footer.h"
#include "src/app/LanguageSelectView.h"
#include "src/app/SupportDialog.h"
#include "src/app/VekApp.h"
#include "src/debug/DebugTitleMenu.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/AccountParams.h"
#include "src/net/UserData.h"
#include "src/startup/AccountChoiceView.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(TitlePage)

void TitlePage::OnPlayBgm() {
  if (const Ref<SoundManager> sound = VekApp::Instance().Sound())
    sound->PlayLoadBGM(1, -1, SoundManager::FADE_TYPE::None);
}

void TitlePage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = VekApp::Instance();
  app.Reset();
  app.CrearPrevSceneData();
  // Drops the actions of earlier pages and of closed views; a view that is still open keeps its
  // own.
  app.AndroidBackBtnMgr().Reset();
  MissionNoticeManager::EnableNotices(false);
  if (app.FooterObj()) {
    app.FooterObj()->SetActive(false);
    // Hidden as it is, the footer still matters: with no action pushed, the back key does what its
    // back button would, here asking whether to end the app.
    app.Footer()->_back_btn_act = app.ActionToConfirmAppEnd();
  }
  _version->SetText("Ver. " + VekApp::GetVerStr());
  Util::SetButtonAct(_start_button, [this] { Enter(); });
  _language_manager->Initialize();
  Util::SetButtonAct(_language_button, [this] { _language_manager->ShowFirst(); });
  Util::SetButtonAct(_news_button, [&app] { app.ShowNewsDialog(); });
  Util::SetButtonAct(_cache_clear_button, [this] { AskToClearCache(); });
  Util::SetButtonAct(_support_button, [] { SupportDialog::Open(); });
  DebugTitleMenu::Open(*_version->Owner().Parent());
  app.FadeInScene();
  // A page that leads here with this choice spares the user the tap on start.
  if (GetParams<AccountParams>().ACCOUNT == AccountChoice::OTHER) _account_choice->Ask(_confirm_dialog);
}

void TitlePage::Enter() {
  const bool is_file = UserData::IsExistsUserFile();
  if (!is_file)
    _account_choice->Ask(_confirm_dialog);
  else if (UserData::GetLoadUserId_fromUserDataFile() > 0)
    VekApp::Instance().LoadScene("download");
  else
    TellOfDamage();
}

// No login would succeed with that file. One that can't even be read may be whole: it stays in its place.
void TitlePage::TellOfDamage() {
  // The read is only a test of whether the file can be opened; its content isn't used.
  if (platform::Storage::ReadFile(UserData::GetUserDataPath())) UserData::SetUserFileAside();
  _confirm_dialog->OpenDialog(GetTextData("ユーザーデータの破損"),
                              GetTextData("この端末のユーザーデータが壊れていて、読み込めません。"),
                              [this] { _account_choice->Ask(_confirm_dialog); });
}

void TitlePage::AskToClearCache() {
  _confirm_dialog->OpenDialog(
      GetTextData("キャッシュの削除"),
      GetTextData("ダウンロードしたデータを削除します。\n次回の開始時に再ダウンロードします。"), nullptr, [] {
        // Runs as the dialog's last action, so opening the question deletes nothing yet.
        ClearContent();
        VekApp::Instance().ShowInfoPopup("削除しました。");
      });
}

}  // namespace tovrik
