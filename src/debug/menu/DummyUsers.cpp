/*
 * Makes users one after another by deleting the device's user data and logging in afresh.
 * DebugCreateUser backs up the device's own user, runs the caller's task as each new one, then
 * applies the backup and logs in again. A failed login ends the loop and skips that last part.
 */
#include "src/debug/menu/DummyUsers.h"

#include "engine/core/Answer.h"
#include "src/app/UserLogin.h"
#include "src/app/VekApp.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilRandom.h"
#include "src/core/util/UtilText.h"
#include "src/net/AuthInfo.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/UserApi.h"
#include "src/ui/LightLoadingPanel.h"

namespace tovrik {

namespace {

// As after a start: each login needs what the settings of a run bring.
Task LogInAnew() {
  UserLogin::Instance().Logout();
  VekApp::AuthInfo() = {};
  co_await VekApp::Instance().StartApplicationFirstConnection_Enumerator();
  co_await UserLogin::Instance().Login();
}

// Gives the id; none when the login fails.
TaskOf<std::optional<int>> CreateDummyContributor() {
  UserData::DBG_DeleteUserData();
  co_await LogInAnew();
  if (!UserLogin::Instance().IsLogin()) co_return std::nullopt;
  ApiManager& api = ApiManager::Instance();
  RequestUserChangeNameModel request;
  request.name = "DC_" + Util::Digits(Util::DrawNumber(0, 999998), 6);
  // Turns the callback of the request into something to await, so the id is given only after the
  // name request was answered.
  const Answer<> named;
  api.CreateRequest<ApiUserChangeNameMgr>(request);
  api.SendApi<ApiUserChangeNameMgr>(named.Gives());
  co_await named;
  co_return UserData::Instance()._user_data.user_id;
}

}  // namespace

TaskOf<std::vector<int>> DebugCreateUser(int count, std::function<Task()> act_as_each) {
  const LightLoadingPanel panel;
  std::vector<int> ids;
  // Has to come before the first user is made, since that deletes the data on the device.
  if (!UserData::DBG_CreateBackupUserData()) {
    VekDbg::LogError("the device's user can't be kept: no dummy users are made");
    co_return ids;
  }
  // True from the start, so that a count of 0 also goes through the restoring below.
  bool is_login = true;
  for (int i = 0; i < count; ++i) {
    const std::optional<int> id = co_await CreateDummyContributor();
    is_login = id.has_value();
    if (!is_login) break;
    ids.push_back(*id);
    if (act_as_each) co_await act_as_each();
  }
  if (is_login) {
    UserData::DBG_ApplyUserBackupData();
    co_await LogInAnew();
  }
  // Asked anew, because the login after the restoring can fail too.
  if (UserLogin::Instance().IsLogin()) {
    VekApp::Instance().StartupTutorial();
  } else {
    VekApp::Instance().HideDebugMenu();  // and this task with it; the error leads to the title
  }
  co_return ids;
}

}  // namespace tovrik
