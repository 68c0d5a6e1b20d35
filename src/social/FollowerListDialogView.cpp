/*
 * Lists the users tied to one target user on two tabs, each with its own rows, page position and
 * request. Choosing a tab shows what is held at once and asks for a first page only if none has
 * come; reaching the end of the scroll asks for the next. An answer is merged into its tab's list,
 * sorted, and drawn only if that tab is still the chosen one. The target has to be set before the
 * window is shown, since showing it starts the first request.
 */
#include "src/social/FollowerListDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Toggle.h"
#include "src/core/util/TimeUtil.h"
#include "src/net/IDataMgr.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_AppSNS.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/FollowButton.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(FollowerListDialogView)

namespace {

constexpr std::chrono::seconds PAUSE{1};  // between a page and the next

IDataMgr& Own() {
  return UserData::Instance().IDataMgr();
}

bool IsOwn(int64_t user_id) {
  return user_id == Own().IUser().user_id;
}

}  // namespace

FollowerListDialogView& FollowerListDialogView::CreateFollowerListDialogView(
    Host<IFollowerListDialogView> host) {
  auto& list = FrontWindow::Create<FollowerListDialogView>("AppSNS/FollowerListViewWithCanvas");
  list._interfaceObject = host;
  list.InitList();
  return list;
}

// Setting the same target again keeps both lists and changes only the tab.
void FollowerListDialogView::SetData(int64_t target_user_id, bool is_follower) {
  if (std::exchange(_targetUserId, target_user_id) != target_user_id)
    for (FollowTypeData* data : {&_followerData, &_followeeData}) {
      // RequestPage holds a reference to this data while it waits, so it has to stop before the
      // data is cleared, or users of the former target could land in the new list.
      data->Request.Stop();
      *data = {};
    }
  _isFollower = is_follower;
}

void FollowerListDialogView::Show() {
  UserListWindow::Show();
  (_isFollower ? _toggleFollower : _toggleFollowee)->SetValueQuietly(true);
  // The handlers are attached after the tab is set, so the first list has to be asked for by hand
  // below.
  Util::SetToggleAct(_toggleFollower, [this](bool is_on) {
    if (is_on) ChangeFollowType(true);
  });
  Util::SetToggleAct(_toggleFollowee, [this](bool is_on) {
    if (is_on) ChangeFollowType(false);
  });
  ChangeFollowType(_isFollower);
}

void FollowerListDialogView::ChangeFollowType(bool is_follower) {
  _isFollower = is_follower;
  ShowList(true);
  if (Data(is_follower).IsFirstTimeGetData) StartRequest(is_follower);
}

void FollowerListDialogView::ShowList(bool is_scroll_position_reset) {
  const FollowTypeData& data = Data(_isFollower);
  // Before the first answer an empty list only means that nothing has come yet, so the none object
  // stays off until then.
  _customScroll->EnableNoneObject(!data.IsFirstTimeGetData);
  SetupList(data.UserList, is_scroll_position_reset);
}

// ---- Pages ------------------------------------------------------------------------------------

void FollowerListDialogView::OnContentsEnd() {
  // The time is taken when an answer has been handled and is shared by both tabs, so the pause
  // runs from the latest answer of either.
  if (TimeUtil::GetNowInJapan() - _dataRequestDateTime > PAUSE && !Data(_isFollower).IsListEnd)
    StartRequest(_isFollower);
}

void FollowerListDialogView::StartRequest(bool is_follower) {
  TaskHandle& request = Data(is_follower).Request;
  // One request at a time for each list: two would start from the same tail date and add the same
  // page twice.
  if (!request.IsRunning()) request = StartTask(RequestPage(is_follower));
}

Task FollowerListDialogView::RequestPage(bool is_follower) {
  FollowTypeData& data = Data(is_follower);
  std::vector<AppSNSFollowUser>& users = data.UserList;
  const size_t held = users.size();
  // The own list is already in memory, so it is taken whole, and marking the end skips the loop
  // and sends nothing.
  if (is_follower && IsOwn(_targetUserId)) {
    users = Own().IAppSNSFollowMgr().GetFollowList();
    data.IsListEnd = true;
  }
  // A page may be of none but blocked users.
  while (!data.IsListEnd && users.size() == held) {
    const WebApi_AppSNSFollowList::Request body{
        .target_user_id = _targetUserId, .is_follow = is_follower, .last_data_create_at = data.ListTailDate};
    const auto page = co_await SendMessage<WebApi_AppSNSFollowList>(body);
    // An empty page counts as the end too; it gives no new tail date, so the loop would otherwise
    // repeat the same request.
    data.IsListEnd = page.is_list_end || page.user_list.empty();
    // Taken from the whole page, blocked users included, so that the next request moves past them.
    if (!page.user_list.empty())
      data.ListTailDate = page.user_list.back().follow_date.InJapan().Format("yyyy-MM-dd HH:mm:ss");
    for (const AppSNSFollowUser& user : page.user_list) {
      if (Own().IAppSNSBlockMgr().IsBlock(user.user_id)) continue;
      _appSNSResourceManager.DeleteUserIconCache(user.user_id, user.icon_set_date);
      users.push_back(user);
    }
  }
  // Newest first. Equal dates go by the smaller id, so users 7 and 3 of one moment come as 3, 7
  // after each sort.
  std::ranges::sort(users, [](const AppSNSFollowUser& one, const AppSNSFollowUser& other) {
    if (one.follow_date != other.follow_date) return one.follow_date > other.follow_date;
    return one.user_id < other.user_id;
  });
  // Cleared before ShowList, which reads it. Only the first page scrolls to the top; later ones
  // keep the place.
  const bool is_first = std::exchange(data.IsFirstTimeGetData, false);
  _dataRequestDateTime = TimeUtil::GetNowInJapan();
  if (is_follower == _isFollower) ShowList(is_first);
}

// ---- Rows -------------------------------------------------------------------------------------

void FollowerListDialogView::ShowUser(SceneObject& row, const AppSNSUser& user) {
  Util::SetButtonAct(row, "UserIcon/_userIcon", [this, user] { OnSelectUser(user); });
  FollowButton& button = *row.Find("FollowButton")->Get<FollowButton>();
  button.Owner().SetActive(!IsOwn(user.user_id));
  button.Init([this](const AppSNSUser& shown, bool is_start) { return OnFollowButtonDown(shown, is_start); });
  button.SetUser(user);
}

void FollowerListDialogView::OnSelectUser(const AppSNSUser& user) {
  // A second tap during closing must not report another user to the host.
  if (IsClosing()) return;
  if (_interfaceObject) _interfaceObject->SelectUser(user);
  Close();
}

bool FollowerListDialogView::OnFollowButtonDown(const AppSNSUser& user, bool is_start_follow) {
  // The answer may come after the window is gone, so the host is held apart from it and is told
  // either way. The tab is the one chosen at the tap.
  const auto on_end = [list = Ref(*this), host = _interfaceObject, user, is_follower = _isFollower,
                       is_start_follow] {
    if (host) host->ChangeFollowState(user, is_follower, is_start_follow);
    if (!list) return;
    // A change made on the other tab makes the own list outdated; the empty data counts as never
    // fetched, so choosing its tab reads it anew.
    if (IsOwn(list->_targetUserId) && !is_follower) list->_followerData = {};
    list->_customScroll->UpdateList();  // icons that came meanwhile have drawn the rows as they were before
  };
  AppSNSFollowApiHandler::StartFollow(user, is_start_follow, on_end, [list = Ref(*this)] {
    if (list) list->_customScroll->UpdateList();  // the buttons turn back
  });
  return true;
}

// The host is told first, because the base call ends in destroying the window's layer.
void FollowerListDialogView::OnHideCallback() {
  if (_interfaceObject) _interfaceObject->OnClose();
  UserListWindow::OnHideCallback();
}

}  // namespace tovrik::AppSNS
