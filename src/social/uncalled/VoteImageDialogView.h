// One of the best entries, with a vote for it that is asked about first. No screen calls this.
#pragma once

#include "src/social/uncalled/ContestGridObject.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class Text;
}

namespace tovrik::Contest {

// The question before a vote. It knows nothing of the picture and reports just a number; its host
// adds the picture.
class VoteConfirmDialogView : public CostQuestion {
 public:
  class IVoteConfirmDialogView {
   public:
    virtual ~IVoteConfirmDialogView() = default;
    // Called with 1 from the decide button, before the dialog hides.
    virtual void OnDecide(int num) = 0;
  };

  VoteConfirmDialogView() { _closing_sound = DEFAULT_SE::OK; }
  void Init(Host<IVoteConfirmDialogView> host);

  Ref<Button> _decideButton;

 private:
  Host<IVoteConfirmDialogView> _interfaceObject;

  ENGINE_DESCRIBE(VoteConfirmDialogView, CostQuestion, _decideButton)
};

// It is the host of the confirmation dialog and passes a decision on to its own host, together
// with the picture.
class VoteImageDialogView : public ClosableWindow, public VoteConfirmDialogView::IVoteConfirmDialogView {
 public:
  class IVoteImageDialogView {
   public:
    virtual ~IVoteImageDialogView() = default;
    virtual std::shared_ptr<Sprite> GetSprite(const std::string& img_url) = 0;
    virtual void OnVote(const ExcellentImage& image, int num) = 0;
    virtual void OnClose() = 0;
  };

  VoteImageDialogView() { _closing_sound = DEFAULT_SE::OK; }
  void Init(Host<IVoteImageDialogView> host);
  void SetData(AppSNS::Contest::ContestStatus status, const ExcellentImage& image, int left_vote);
  // The host must be set by Init before the window can hide, as it is called here without a check.
  void OnHideCallback() override { _interfaceObject->OnClose(); }
  void OnDecide(int num) override { _interfaceObject->OnVote(_excellentImage, num); }

  Ref<Image> _image;
  Ref<Text> _text;
  Ref<Text> _userNameText;
  Ref<Button> _voteButton;
  Ref<SceneObject> _itemObject;  // what a vote costs
  Ref<Text> _itemNumText;
  Ref<VoteConfirmDialogView> _voteConfirmDialogView;

 private:
  Host<IVoteImageDialogView> _interfaceObject;
  // A copy from SetData, so OnDecide can still name the picture after the caller's own has gone.
  ExcellentImage _excellentImage;

  ENGINE_DESCRIBE(VoteImageDialogView, ClosableWindow, _image, _text, _userNameText, _voteButton, _itemObject,
                  _itemNumText, _voteConfirmDialogView)
};

}  // namespace tovrik::Contest
