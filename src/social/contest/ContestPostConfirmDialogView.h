// Shows the photo that is about to enter a contest, and enters it.
#pragma once

#include "src/social/PostConfirmDialogView.h"

namespace tovrik::AppSNS::Contest {

// For a first entry and for another one in its place.
//
//   ContestPostConfirmDialogView::Create(*this, contest_id, photo).Show();
class ContestPostConfirmDialogView : public PostConfirmDialogView {
 public:
  using IContestPostConfirmDialogView = IPostConfirmDialogView;

  static ContestPostConfirmDialogView& Create(Host<IContestPostConfirmDialogView> host, int contest_id,
                                              const PhotographingData& photo) {
    auto& window =
        FrontWindow::Create<ContestPostConfirmDialogView>("Prefabs/ContestPostConfirmDialogViewWithCanvas");
    window.Setup(host, photo, contest_id);
    return window;
  }

 private:
  ENGINE_DESCRIBE(ContestPostConfirmDialogView, PostConfirmDialogView)
};

}  // namespace tovrik::AppSNS::Contest
