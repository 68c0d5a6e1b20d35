// Lets the user say that they want to see no more of someone. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/net/AppSNS.h"
#include "src/social/FrontWindow.h"

namespace tovrik::AppSNS {

// It asks; what comes of the answer is the host's business.
//
//   AbominableDialogView::Create(*this, user).Show();
class AbominableDialogView : public FrontWindow {
 public:
  class IAbominableDialogView {
   public:
    virtual ~IAbominableDialogView() = default;
    virtual void ReportUser(const AppSNSUser& user) = 0;
    virtual void BlockUser(const AppSNSUser& user) = 0;
  };

  static AbominableDialogView& Create(Host<IAbominableDialogView> host, const AppSNSUser& user);

  Ref<Button> _blockButton;
  Ref<Button> _reportUserButton;

 private:
  ENGINE_DESCRIBE(AbominableDialogView, FrontWindow, _blockButton, _reportUserButton)
};

}  // namespace tovrik::AppSNS
