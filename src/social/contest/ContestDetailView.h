// One entry of a contest: its picture, its user, its rank, and the vote for it.
#pragma once

#include "src/social/AppSNSMenu.h"
#include "src/social/contest/ContestVoteDialogView.h"

namespace engine {
class ScrollView;
class Text;
}

namespace tovrik::AppSNS::Contest {

// For each entry: SetData, then Show. Its record is changed in place, so that lists show the same.
class ContestDetailView : public AnimEndBehaviour,
                          public AppSNSMenu::IAppSNSMenu,
                          public ContestVoteDialogView::IContestVoteDialogView {
 public:
  using Entry = std::shared_ptr<ContestData>;

  class IContestDetailView {
   public:
    virtual ~IContestDetailView() = default;
    virtual void OnTouchUser(const AppSNSUser& user) = 0;  // the host hides the view for that
    virtual void OnClose(const Entry& entry) = 0;          // its picture is no longer shown
    virtual void Block(const AppSNSUser& user) = 0;
    virtual void Revoke(const Entry& entry) = 0;  // it is withdrawn
  };

  void Init(Host<IContestDetailView> host);
  // The pictures may be none.
  void SetData(int contest_id, const Entry& entry, std::shared_ptr<Sprite> image,
               std::shared_ptr<Sprite> icon);
  void SetPictures(const std::shared_ptr<Sprite>& image, std::shared_ptr<Sprite> icon);
  bool IsShown(const Entry& entry) const { return _contestData == entry; }
  void OnHideCallback() override;
  void OnFrame() override;

  void Report(bool /*is_user*/) override {}
  void Block(const AppSNSUser& user) override;
  void AfterVoteCallback() override { UpdateAfterVoteCallback(); }
  void UpdateAfterVoteCallback();
  void OnRevoke();

  Ref<Button> _menuButton;
  Ref<Button> _footerBackButton;
  Ref<ScrollView> _imageScrollRect;
  Ref<Image> _image;
  Ref<Button> _iconButton;
  Ref<Image> _iconImage;
  Ref<Text> _nameText;
  Ref<Text> _lvText;
  Ref<Text> _snsUniqueIdText;
  Ref<Text> _rankText;
  Ref<Text> _rankingPointText;
  Ref<SceneObject> _voteParentObject;  // what the user has given it
  Ref<Text> _voteNumText;
  Ref<Button> _voteButton;
  Ref<Button> _revokeButton;  // hidden: the contest's page has one
  Ref<ContestVoteDialogView> _contestVoteDialogView;

 private:
  bool CanVote() const;
  void FitImage(const std::shared_ptr<Sprite>& image);

  Host<IContestDetailView> _interfaceObject;
  int _contestId = 0;
  Entry _contestData;
  Vec2 _fittedRoom{0};  // the view's size, when the picture got its own

  ENGINE_DESCRIBE(ContestDetailView, AnimEndBehaviour, _menuButton, _footerBackButton, _imageScrollRect,
                  _image, _iconButton, _iconImage, _nameText, _lvText, _snsUniqueIdText, _rankText,
                  _rankingPointText, _voteParentObject, _voteNumText, _voteButton, _revokeButton,
                  _contestVoteDialogView)
};

}  // namespace tovrik::AppSNS::Contest
