/*
 * Sends the user to the group's login page in the browser and waits for the code in the answer.
 */
#include "src/sharing/GroupLogin.h"

#include "platform/DeviceInfo.h"
#include "src/core/BootSetting.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/sharing/BrowserVisit.h"

namespace tovrik {

TaskOf<std::string> LogInToGroup() {
  BrowserVisit browser("ログインしました。アプリに戻ってください。");
  // Sent with the page and handed to Wait too, so both sides name the same login.
  const std::string state = platform::NewGuid();
  const std::string page =
      Util::Format("{0}/group/login?language={1}&state={2}&return={3}", BootSetting::ApiServerUrl(),
                   LanguageCodes::GetCode(CurrentLanguage()), state, browser.ReturnAddress());
  auto answer = co_await browser.Wait(page, "グループアカウント", "state", state);
  co_return answer["code"];
}

}  // namespace tovrik
