/*
 * Brings the app from its start to the first page the user can work with: connection, terms,
 * login, content, tables, then home or unfinished work. Run awaits these steps in order, and a
 * step that returns false ends it. UpdateFrame runs beside Run and shows the progress for as long
 * as _is_downloading is set. Subclasses such as DirectStartPage replace the questions and the last
 * step, while the order in Run stays the same.
 */
#include "src/startup/DownloadPage.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/Acknowledgment.h"
#include "src/app/NewsReadData.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialManager.h"
#include "src/content/DownloadManager.h"
#include "src/core/Localization.h"
#include "src/core/PushNotification.h"
#include "src/core/VekDbg.h"
#include "src/core/util/Storage.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopPage.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionService.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/UserProfile.h"
#include "src/net/WebApi_Mission.h"
#include "src/social/AppSNSCache.h"
#include "src/social/uncalled/SNSMain.h"
#include "src/startup/AccountChoiceView.h"
#include "src/startup/AccountTransfer.h"
#include "src/startup/NameEntryView.h"
#include "src/startup/TermsView.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/ErrorDialog.h"
#include "src/ui/SimpleDialog.h"
#include "src/works/WorkOwner.h"
#include "src/works/WorkingDataService.h"
#include "src/works/ZRDataServerService.h"

#include <cmath>
#include <cstdio>

namespace tovrik {

ENGINE_COMPONENT(DownloadPage)

namespace {

constexpr double MB = 1024 * 1024;

// Rounded up: little isn't nothing.
std::string Megabytes(double bytes) {
  char text[32];
  // One byte gives 0.1 MB and 12.34 MB gives 12.4 MB, as the tenths are rounded up before the
  // division by ten.
  std::snprintf(text, sizeof text, "%.1f MB", std::ceil(bytes / MB * 10) / 10);
  return Util::WithDecimalSign(text);
}

}  // namespace

void DownloadPage::StartFrame() {
  PageBase::StartFrame();
  // Has to be read before Run starts, as Login looks there for a transfer.
  _params = GetParams<AccountParams>();
  VekApp& app = VekApp::Instance();
  Time::SetTargetFrameRate(60);  // each of its many steps goes on in the next frame
  app.CrearPrevSceneData();
  app.AndroidBackBtnMgr().AddBackBtnAct({});  // only what opens here closes on the back key
  if (app.FooterObj()) app.FooterObj()->SetActive(false);
  _progress->SetActive(false);
  MissionNoticeManager::EnableNotices(false);
  app.FadeInScene();
  StartTask(Run());
}

Task DownloadPage::Run() {
  if (!co_await Connect()) co_return;
  if (!co_await Login()) co_return;
  // The first time the tables can't be read, the content is installed again without a question. If
  // they fail in the second round too, the user is asked, and is_again stays true, so each later
  // failure asks as well. Otherwise broken content could be fetched forever.
  for (bool is_again = false;; is_again = true) {
    if (!co_await InstallContent()) co_return;
    if (ReadTables()) break;
    if (!is_again) continue;  // what can't be read is deleted now, and fetched anew
    const bool is_retry = co_await AskForRetry();
    if (!is_retry) co_return;
  }
  SNSMain::StartDeleteCacheFileCoroutine();
  AppSNS::AppSNSCache::StartDeleteCacheFileCoroutine();
  co_await FinishInstallation();
  // Virtual: DirectStartPage goes to a scene of its own here.
  GoOn();
}

void DownloadPage::GoOn() {
  StartTask(ResumeWorkOrGoHome());
}

Task DownloadPage::ResumeWorkOrGoHome() {
  VekApp& app = VekApp::Instance();
  // True means that the tutorial leads on by itself, so no scene may be loaded here.
  if (app.tutorial_manager()->GoOn()) co_return;
  WorkingDataService& work = WorkingDataService::Instance();
  if (work.ExistsWorkData() && !app.IsTutorialMainPlaying()) {
    // If a tutorial is playing at this point, the user isn't asked: this stays false, and the
    // saved work is cleared below as after a no.
    bool is_to_resume = false;
    if (!app.IsTutorialPlaying())
      is_to_resume = co_await work.StartWorkingRestartConfirmationDialog(_confirm_dialog->Owner().Parent());
    if (is_to_resume) {
      MissionNoticeManager::EnableNotices(true);  // as from home
      work.RestartWork();
      co_return;
    }
    work.Clear();
  }
  app.LoadScene("Home");
}

TaskOf<bool> DownloadPage::Connect() {
  VekApp& app = VekApp::Instance();
  ShowState("サーバーに接続しています");
  co_await app.StartApplicationFirstConnection_Enumerator();
  if (!app.IsEndFirstConnection()) co_return false;
  Acknowledgment& accepted = Acknowledgment::Instance();
  // Agreement is checked for the current version of the terms, so a new version asks again.
  if (!accepted.IsAgreed(app.TermsVer)) {
    if (!co_await AskForTerms()) co_return BackToTitle();
    accepted.Agree(app.TermsVer);
  }
  co_return true;
}

TaskOf<bool> DownloadPage::Login() {
  if (_params.ACCOUNT == AccountChoice::TRANSFER)
    if (!co_await AccountTransfer()) co_return BackToTitle();
  ShowState("ログインしています");
  // No user file means a user who is new here, so what was kept of a former one goes before the
  // login.
  if (!UserData::IsExistsUserFile()) UserProfile::ForgetFormerUser();
  VekApp::AdvertiseId = AdidFunction::GetAdid();
  co_await VekApp::Instance().LoginGame_AndEndWait();
  if (!VekApp::IsLoginGame()) co_return false;
  co_await FinishAccountTransfer();

  UserIcon::CreateDefaultUserIcon();
  // The profile is a local object and must live until its update has ended, which is why the wait
  // comes right after the start.
  UserProfile profile;
  profile.StartUserProfileUpdate(true);
  co_await Until{[&profile] { return profile.IsUpdateEnd(); }};
  if (!UserData::Instance()._user_data.is_name_set) co_await AskForName();
  co_return true;
}

TaskOf<bool> DownloadPage::AskForTerms() {
  return _terms_view->Ask();
}

Task DownloadPage::AskForName() {
  return _name_entry->EnterName();
}

TaskOf<bool> DownloadPage::InstallContent() {
  ShowState("データを確認しています");
  DownloadManager& downloads = DownloadManager::Instance();
  if (!co_await LoadLists()) co_return false;
  if (!downloads.IsUpdateFile()) {
    // No file has to be fetched and just the version differs, so noting it is enough.
    if (!downloads.EqualVer()) downloads.WriteVerDataFromWeb();
    co_return true;
  }
  if (!HasRoomForDownload()) co_return false;
  if (!co_await AskForDownload()) co_return BackToTitle();

  ShowState("データをダウンロードしています");
  // UpdateFrame and OnAppPause do their work only while this is set, so it encloses the download
  // and nothing else.
  _is_downloading = true;
  _progress->SetActive(true);
  co_await downloads.StartDownloadData();
  _is_downloading = false;
  if (downloads.GetErrorFlg()) co_return BackToTitle();
  // The full list is taken over after success only; otherwise files that never came would count as
  // present.
  downloads.WriteLocalListFromWebList();
  co_return true;
}

TaskOf<bool> DownloadPage::LoadLists() {
  DownloadManager& downloads = DownloadManager::Instance();
  for (;;) {
    co_await downloads.LoadAllLists();
    if (!downloads.GetErrorFlg()) co_return true;
    const bool is_retry = co_await AskForRetry();
    if (!is_retry) co_return false;
  }
}

TaskOf<bool> DownloadPage::AskForRetry() {
  const auto dialog = ErrorDialog::Create();
  dialog->SetWindowText(GetTextData("データの取得に失敗しました。"))
      .SetButton2(GetTextData("リトライ"), nullptr)
      .RecommendButton2()
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_TWO, ErrorDialog::FadeType::TYPE_LIGHT);
  // Just the second button means a retry; any other end of the dialog counts as no.
  co_return co_await dialog->WaitAnswer() == ErrorDialog::Status::CLICK_BUTTON2;
}

bool DownloadPage::HasRoomForDownload() {
  const float megabytes = DownloadManager::Instance().GetUpdateAllSizeMByte();
  // Free space must exceed the size: 500 MB free for 500 MB isn't enough.
  if (static_cast<float>(Storage::GetFreeDiscSpaceMB()) > megabytes) return true;
  ErrorDialog::Create()
      ->SetWindowText(GetTextData("ストレージの空き容量が不足しています。"))
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  return false;
}

TaskOf<bool> DownloadPage::AskForDownload() {
  // The size is added to a clone, so the text from the table stays without it.
  const auto text = GetTextData("データをダウンロードします。")->Clone();
  text->text += "\n" + Megabytes(double{DownloadManager::Instance().GetUpdateAllSizeMByte()} * MB);
  const Answer<bool> agrees;
  _confirm_dialog->OpenDialog(GetTextData("ダウンロード"), text, agrees.Gives(false), agrees.Gives(true));
  co_await agrees;
  co_return *agrees;
}

// Turns an exception into false, which Run answers with another installation or a question.
bool DownloadPage::ReadTables() {
  try {
    VekApp::Instance().OnEndCoreDataInstall();
    return true;
  } catch (const std::exception& error) {
    VekDbg::LogError(std::string("The tables can't be read: ") + error.what());
    return false;
  }
}

Task DownloadPage::FinishInstallation() {
  ShowState("データを読み込んでいます");
  _progress->SetActive(false);
  VekApp& app = VekApp::Instance();
  app.ReloadLocalizationTable();
  co_await WorkOwner::Settle();
  ShopPage::BadgeManager::Instance().Load();
  app.GetNewsReadData().Load();
  co_await LoadMissions();
  co_await ZRDataServerService::Instance().DifferencialCheckAndDownload();
  app.OnEndInstall();
  co_await InAppPurchaseController::Setup();  // leads home when the shop is closed
}

Task DownloadPage::LoadMissions() {
  MissionService::Instance().Load();  // until now another account's may have been here
  const auto reply = co_await SendMessage<WebApi_MissionCntList>({});
  const Ref<MissionNoticeManager> notices = MissionNoticeManager::OfApp();
  // Without a notice manager the reply is dropped; MissionService has loaded by then.
  if (!notices) co_return;
  notices->LoadPoolList();
  notices->SetIMissionCntModelList(reply.i_mission_cnt_model_list);
}

void DownloadPage::UpdateFrame() {
  if (!_is_downloading) return;
  const DownloadManager& downloads = DownloadManager::Instance();
  const auto total = static_cast<double>(downloads.GetTotalDownloadSize());
  // Capped at the total, so the text can't read 10.2 MB / 10.0 MB.
  const double done = std::min(static_cast<double>(downloads.GetTotalDownloadedSize()), total);
  // A total of 0 leaves the bar empty and avoids a division by zero.
  _progress_bar->SetFillAmount(total > 0 ? static_cast<float>(done / total) : 0);
  _progress_text->SetText(Megabytes(done) + " / " + Megabytes(total));
}

// The system may end an app in the background: what has arrived is kept.
void DownloadPage::OnAppPause(bool paused) {
  if (paused && _is_downloading) DownloadManager::Instance().WriteLocalListFromSuspension();
}

bool DownloadPage::BackToTitle() {
  _state->SetText("");
  VekApp::Instance().LoadScene("Title");
  // The fixed result lets a step load the title and end Run in one statement.
  return false;
}

void DownloadPage::ShowState(const std::string& key) {
  GetTextData(key)->Apply_ToUI(_state);
}

}  // namespace tovrik
