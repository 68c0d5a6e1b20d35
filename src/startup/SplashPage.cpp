#include "src/startup/SplashPage.h"

#include "src/core/AnalyticsLib.h"
#include "src/core/VekApp.h"
#include "src/ui/AndroidBackButtonMgr.h"

namespace tovrik {

ENGINE_COMPONENT(SplashPage)

// Nothing here may ask for the app root: it's the page's start that finds none and makes it.
void SplashPage::OnCreated() {
  AnalyticsLib::Init();
  if (VekApp::PushNotificationDeviceToken.empty()) _push_notification.StartGetToken(*this);
}

void SplashPage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = Singleton<VekApp>::Instance();
  app.AndroidBackBtnMgr().SetEnableByPage(false);
  if (app.FooterObj()) app.FooterObj()->SetActive(false);
  StartTask(Show());
}

Task SplashPage::Show() {
  co_await Seconds{1.5f};
  co_await Until{[this] { return !_push_notification.IsWaitGetToken(); }};
  if (VekApp::PushNotificationDeviceToken.empty())
    VekApp::PushNotificationDeviceToken = PushNotification::GetDeviceToken();
  Singleton<VekApp>::Instance().LoadScene("Title");
}

}  // namespace tovrik
