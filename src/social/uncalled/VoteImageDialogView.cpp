/*
 * Shows one contest picture with a vote button that opens a second dialog, where the vote is
 * confirmed. Init makes this view the host of that dialog, so a confirmed vote comes back through
 * OnDecide. SetData asks the host for the sprite and therefore needs Init first.
 */
#include "src/social/uncalled/VoteImageDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::Contest {

ENGINE_COMPONENT(VoteConfirmDialogView)
ENGINE_COMPONENT(VoteImageDialogView)

void VoteConfirmDialogView::Init(Host<IVoteConfirmDialogView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_decideButton, [this] {
    _interfaceObject->OnDecide(1);
    Hide();
  });
  Owner().SetActive(false);
}

void VoteImageDialogView::Init(Host<IVoteImageDialogView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_voteButton, [this] { _voteConfirmDialogView->Show(); });
  _voteConfirmDialogView->Init(*this);
  Owner().SetActive(false);
}

void VoteImageDialogView::SetData(AppSNS::Contest::ContestStatus status, const ExcellentImage& image,
                                  int left_vote) {
  _excellentImage = image;
  _image->SetSprite(_interfaceObject->GetSprite(image.img_url));
  _text->SetText(image.comment);
  _userNameText->SetText(image.user_name);
  const bool is_open = status == AppSNS::Contest::ContestStatus::VotePeriod;
  // With left_vote 0 in the vote period the button stays visible but can't be pressed, and the
  // cost is hidden.
  const bool can_vote = left_vote > 0 && image.image_no >= 0;
  _voteButton->Owner().SetActive(is_open);
  _voteButton->SetInteractable(can_vote);
  _itemObject->SetActive(is_open && can_vote);
  _itemNumText->SetText("1");
}

}  // namespace tovrik::Contest
