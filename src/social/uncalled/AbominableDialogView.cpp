/*
 * Builds a dialog with two buttons, one to block a user and one to report them, and puts a second
 * question between each button and the host. The callbacks hold their own copies of the host and
 * the user, so they don't depend on the arguments of Create. The host is tested only when the
 * answer comes, and an empty one drops it.
 */
#include "src/social/uncalled/AbominableDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/social/AppSNSBlockUtil.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(AbominableDialogView)

AbominableDialogView& AbominableDialogView::Create(Host<IAbominableDialogView> host, const AppSNSUser& user) {
  auto& dialog = FrontWindow::Create<AbominableDialogView>("AppSNS/AbominableDialogView");
  Util::SetButtonAct(dialog._blockButton, [host, user] {
    AppSNSBlockUtil::ShowConfirmDialogView([host, user] {
      if (host) host->BlockUser(user);
    });
  });
  Util::SetButtonAct(dialog._reportUserButton, [host, user] {
    SimpleDialogWithCanvas::CreateDeleteDialogWithCanvas().Show(GetTextData("AppSNS_レポートユーザー_title"),
                                                                GetTextData("AppSNS_レポートユーザー_text"),
                                                                [host, user] {
                                                                  if (host) host->ReportUser(user);
                                                                });
  });
  return dialog;
}

}  // namespace tovrik::AppSNS
