/*
 * Lists blocked users with a button that turns each block off or on. A tap goes to
 * OnBlockButtonDown, which asks first if a block is to start, and SendBlock then sends the change
 * and reports it to the host.
 */
#include "src/social/BlockUserListDialogView.h"

#include "engine/core/ComponentType.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/AppSNSBlockUtil.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(BlockUserListDialogView)

static const IAppSNSBlockMgr& BlockMgr() {
  return UserData::Instance().IDataMgr().IAppSNSBlockMgr();
}

BlockUserListDialogView& BlockUserListDialogView::CreateBlockUserListDialogView(
    Host<IBlockUserListDialogView> host) {
  auto& list = FrontWindow::Create<BlockUserListDialogView>("Prefabs/BlockUserListDialogView");
  list._interfaceObject = host;
  list.InitList();
  return list;
}

void BlockUserListDialogView::Show() {
  // The users are read only here, so one who is unblocked keeps a row until the list is shown
  // again.
  SetupList(BlockMgr().GetBlockList(), true);
  UserListWindow::Show();
}

void BlockUserListDialogView::ShowUser(SceneObject& row, const AppSNSUser& user) {
  // Asked at each binding and not stored with the row. The button keeps this answer and requests
  // its opposite: a blocked user is let go, another is blocked.
  const bool is_block = BlockMgr().IsBlock(user.user_id);
  row.Find("Button/_blockButtonText")->SetActive(is_block);
  row.Find("Button/_notBlockButtonText")->SetActive(!is_block);
  Util::SetButtonAct(row, "Button", [this, user, is_block] { OnBlockButtonDown(user, !is_block); });
}

void BlockUserListDialogView::OnBlockButtonDown(const AppSNSUser& user, bool is_start_block) {
  // Letting go needs no question.
  if (!is_start_block) return SendBlock(user, false);
  AppSNSBlockUtil::ShowConfirmDialogView([list = Ref(*this), user] {
    if (list) list->SendBlock(user, true);
  });
}

void BlockUserListDialogView::SendBlock(const AppSNSUser& user, bool is_start_block) {
  AppSNSBlockApiHandler::StartBlock(user, is_start_block,
                                    [list = Ref(*this), host = _interfaceObject, user, is_start_block] {
                                      // The host is told even if this window has been closed
                                      // meanwhile; each of the two is tested on its own.
                                      if (host) host->OnBlockCallback(user, is_start_block);
                                      if (list) list->_customScroll->UpdateList();
                                    });
}

}  // namespace tovrik::AppSNS
