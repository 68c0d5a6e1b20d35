// Whom a user follows, and who follows that user.
#pragma once

#include "src/social/UserListWindow.h"

namespace engine {
class Toggle;
}

namespace tovrik::AppSNS {

// What is called follower here and in its hosts are the users whom the target follows; the followees follow
// the target.
//
//   auto& list = FollowerListDialogView::CreateFollowerListDialogView(*this);
//   list.SetData(user_id, true);
//   list.Show();
class FollowerListDialogView : public UserListWindow {
 public:
  class IFollowerListDialogView {
   public:
    virtual ~IFollowerListDialogView() = default;
    virtual void SelectUser(const AppSNSUser& user) = 0;  // the list closes
    virtual void OnClose() = 0;
    // The server has accepted it.
    virtual void ChangeFollowState(const AppSNSUser& user, bool is_follower, bool is_follow_start) = 0;
  };

  static FollowerListDialogView& CreateFollowerListDialogView(Host<IFollowerListDialogView> host);
  void SetData(int64_t target_user_id, bool is_follower);
  void Show() override;
  void OnHideCallback() override;
  void OnContentsEnd() override;

  Ref<Toggle> _toggleFollower;
  Ref<Toggle> _toggleFollowee;

 private:
  struct FollowTypeData {
    std::vector<AppSNSFollowUser> UserList;
    std::string ListTailDate;  // from which the next page goes on; none at first
    bool IsListEnd = false;
    bool IsFirstTimeGetData = true;
    TaskHandle Request;
  };

  FollowTypeData& Data(bool is_follower) { return is_follower ? _followerData : _followeeData; }
  void ChangeFollowType(bool is_follower);
  void StartRequest(bool is_follower);
  Task RequestPage(bool is_follower);
  void ShowList(bool is_scroll_position_reset);
  void ShowUser(SceneObject& row, const AppSNSUser& user) override;
  void OnSelectUser(const AppSNSUser& user);
  bool OnFollowButtonDown(const AppSNSUser& user, bool is_start_follow);

  Host<IFollowerListDialogView> _interfaceObject;
  int64_t _targetUserId = -1;
  bool _isFollower = false;  // what the chosen tab shows
  JapanTime _dataRequestDateTime;
  FollowTypeData _followerData;
  FollowTypeData _followeeData;

  ENGINE_DESCRIBE(FollowerListDialogView, UserListWindow, _toggleFollower, _toggleFollowee)
};

}  // namespace tovrik::AppSNS
