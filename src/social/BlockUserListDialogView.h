// The users whom the user has blocked.
#pragma once

#include "src/social/UserListWindow.h"

namespace tovrik::AppSNS {

// Who is let go stays listed until it closes, and can be blocked again.
//
//   BlockUserListDialogView::CreateBlockUserListDialogView(*this).Show();
class BlockUserListDialogView : public UserListWindow {
 public:
  class IBlockUserListDialogView {
   public:
    virtual ~IBlockUserListDialogView() = default;
    virtual void OnBlockCallback(const AppSNSUser& user, bool is_start_block) = 0;  // the server has accepted
  };

  static BlockUserListDialogView& CreateBlockUserListDialogView(Host<IBlockUserListDialogView> host);
  void Show() override;

 private:
  void ShowUser(SceneObject& row, const AppSNSUser& user) override;
  void OnBlockButtonDown(const AppSNSUser& user, bool is_start_block);
  void SendBlock(const AppSNSUser& user, bool is_start_block);

  Host<IBlockUserListDialogView> _interfaceObject;

  ENGINE_DESCRIBE(BlockUserListDialogView, UserListWindow)
};

}  // namespace tovrik::AppSNS
