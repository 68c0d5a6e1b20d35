// Shows the photo or movie that is about to be posted for all to see, and posts it.
#pragma once

#include "src/social/PostConfirmDialogView.h"

namespace tovrik::AppSNS {

//   AppSNSPostConfirmDialogView::Create(*this, photo).Show();
class AppSNSPostConfirmDialogView : public PostConfirmDialogView {
 public:
  using IAppSNSPostConfirmDialogView = IPostConfirmDialogView;

  static AppSNSPostConfirmDialogView& Create(Host<IAppSNSPostConfirmDialogView> host,
                                             const PhotographingData& photo) {
    auto& window =
        FrontWindow::Create<AppSNSPostConfirmDialogView>("Prefabs/AppSNSPostConfirmDialogViewWithCanvas");
    window.Setup(host, photo, -1);
    return window;
  }

 private:
  ENGINE_DESCRIBE(AppSNSPostConfirmDialogView, PostConfirmDialogView)
};

}  // namespace tovrik::AppSNS
