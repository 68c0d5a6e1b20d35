/*
 * Plays the start pictures one after another and then loads the title. StartFrame switches off the
 * back key, the footer and the mission notices, then starts the permission request and Show side
 * by side. Show first waits until the folders can be used, then goes through the pictures, and at
 * the end waits for the push token if it is still on its way.
 */
#include "src/startup/SplashPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiDrawing.h"
#include "platform/Permissions.h"
#include "platform/Preferences.h"
#include "src/app/VekApp.h"
#include "src/core/AnalyticsLib.h"
#include "src/core/Localization.h"
#include "src/core/RequestPermissionByCameraDevice.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/photo/Album.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(SplashPage)

namespace {

constexpr float PICTURE_TIME = 0.8f;
constexpr float READING_TIME = 2;  // of the caution, between the logos
constexpr float FADE_TIME = 0.25f;
// Runs from before the first picture. With three of them the show takes 0.8 + 2 + 0.8 s and four
// fades of 0.25 s, about 4.6 s, so some 0.4 s of waiting can be left at the end.
constexpr float TOKEN_TIME_LIMIT = 5;

}  // namespace

// Nothing here may ask for the app root: it's the page's start that finds none and makes it.
void SplashPage::OnCreated() {
  AnalyticsLib::Init();
  if (VekApp::PushNotificationDeviceToken.empty()) _push_notification.StartGetToken(*this);
}

void SplashPage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = VekApp::Instance();
  app.AndroidBackBtnMgr().SetEnableByPage(false);
  if (app.FooterObj()) app.FooterObj()->SetActive(false);
  MissionNoticeManager::EnableNotices(false);
  Util::SetButtonAct(
      _skip_button, [this] { _is_skipped = true; }, DEFAULT_SE::NONE);
  StartTask(RequestPermissionByCameraDevice::RequestPermission(nullptr));
  StartTask(Show());
}

Task SplashPage::Show() {
  co_await WaitForFolders();
  Album::ClearUp();
  // Taken after the folders are ready, so that time spent in the error dialog doesn't use up the
  // token's.
  const double token_deadline = Time::Now() + TOKEN_TIME_LIMIT;
  for (const Ref<GroupAlpha>& picture : _pictures) {
    // The first picture is there without a fade, and the last stays until the title replaces it.
    if (picture != _pictures.front()) co_await Fade(picture, 0, 1);
    // Cleared after the fade in: a tap during a fade doesn't skip the picture that follows.
    _is_skipped = false;
    const bool is_logo = picture == _pictures.front() || picture == _pictures.back();
    const double end = Time::Now() + (is_logo ? PICTURE_TIME : READING_TIME);
    co_await Until{[this, &end] { return _is_skipped || Time::Now() >= end; }};
    if (picture != _pictures.back()) co_await Fade(picture, 1, 0);
  }
  co_await Until{[this, &token_deadline] {
    return !_push_notification.IsWaitGetToken() || Time::Now() >= token_deadline;
  }};
  // After a timeout the token stays empty and the title loads without it.
  if (VekApp::PushNotificationDeviceToken.empty() && !_push_notification.IsWaitGetToken())
    VekApp::PushNotificationDeviceToken = PushNotification::GetDeviceToken();
  VekApp::Instance().LoadScene("Title");
}

// Without them nothing could be kept, not even who the user is.
Task SplashPage::WaitForFolders() {
  // Init gives an empty text on success, else the reason, which the dialog shows. The retry button
  // needs no act of its own, since the loop calls Init again once the dialog has closed.
  for (std::string problem = VekPath::Init(); !problem.empty(); problem = VekPath::Init()) {
    const auto text = GetTextData("データを保存できません。")->Clone();
    text->text += "\n\n" + problem;
    const auto dialog = ErrorDialog::Create();
    dialog->SetWindowText(text)
        .SetButton1(GetTextData("リトライ"), [] {})
        .SetButton2(GetTextData("終了する"), &Engine::Quit);
    co_await dialog->ShowDialog(ErrorDialog::DialogType::TYPE_BUTTON_TWO, ErrorDialog::FadeType::TYPE_LIGHT);
    // The title reads everything again.
    SavedText::ForgetUnwritten();
    platform::Permissions::ForgetUnwritten();
    platform::Preferences::ForgetUnwritten();
  }
}

Task SplashPage::Fade(Ref<GroupAlpha> picture, float from, float to) {
  picture->Owner().SetActive(true);
  for (float time = 0; time < FADE_TIME; time += Time::Delta()) {
    picture->_alpha = std::lerp(from, to, time / FADE_TIME);
    co_await NextFrame{};
  }
  // The loop ends before it reaches the full time, so the exact end value is set here. At 0 the
  // picture is switched off too.
  picture->_alpha = to;
  picture->Owner().SetActive(to > 0);
}

}  // namespace tovrik
