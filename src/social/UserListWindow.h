// What windows that list users of the social network have in common.
#pragma once

#include "src/social/AppSNSResourceManager.h"
#include "src/social/FrontWindow.h"
#include "src/ui/CustomScroll.h"

namespace tovrik::AppSNS {

// One user a row, with icon and name: "AppSNS/UserRow", to which the windows add their buttons.
class UserListWindow : public FrontWindow,
                       public CustomScroll::ICustomScroll,
                       public AppSNSResourceManager::IAppSNSResourceManager {
 public:
  void OnFrame() override { _appSNSResourceManager.Update(); }
  void OnHideCallback() override;

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}
  void OnCallbackLoadEndResource() override { _customScroll->UpdateList(); }

  Ref<SceneObject> _listObject;  // a row
  Ref<CustomScroll> _customScroll;

 protected:
  void InitList();
  template <class Users>
  void SetupList(const Users& users, bool is_scroll_position_reset) {
    SetupList(std::vector<AppSNSUser>(users.begin(), users.end()), is_scroll_position_reset);
  }
  // Whenever the row is drawn; rows are used again for other users.
  virtual void ShowUser(SceneObject& row, const AppSNSUser& user) = 0;

  AppSNSResourceManager _appSNSResourceManager;  // for icons

 private:
  struct UserListData;
  class ListElementOwn;
  void SetupList(const std::vector<AppSNSUser>& users, bool is_scroll_position_reset);

  ENGINE_DESCRIBE(UserListWindow, FrontWindow, _listObject, _customScroll)
};

}  // namespace tovrik::AppSNS
