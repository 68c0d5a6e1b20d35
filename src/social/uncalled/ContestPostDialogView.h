// Lets the user enter a contest with a photo and a comment, and change both later. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/social/contest/ContestRecords.h"
#include "src/ui/ClosableWindow.h"

namespace engine {
class Image;
class InputField;
class Text;
}  // namespace engine

namespace tovrik::AppSNS::Contest {

// Init comes first, since both ways of showing an entry ask the host for its picture.
class ContestPostDialogView : public ClosableWindow {
 public:
  // The limit is inclusive: 120 can be posted, 121 can't.
  static constexpr int MaxMojiCount = 120;
  using PostData = Contest::PostData;

  class IContestPostDialogView {
   public:
    virtual ~IContestPostDialogView() = default;
    // Gets the original name of the photo being edited, or an empty string when there is none yet.
    virtual void OnChangeImage(const std::string& file_name) = 0;
    virtual void OnPost(const PostData& post_data) = 0;
    virtual void OnRevoke() = 0;
    // The result is put on screen at once, so a picture that is ready only later needs another
    // SetImage.
    virtual std::shared_ptr<Sprite> GetImage(const std::string& file_path) = 0;
  };

  void Init(Host<IContestPostDialogView> host);
  // Only stores the status. The controls follow at the next Show or change of the comment, so set
  // it before showing.
  void SetContestJoinStatus(ContestStatus status) { _contestStatus = status; }
  // The entry that the user has.
  void ShowWithBeforeData(const std::string& file_path, const std::string& comment,
                          const std::string& meta_data, const std::string& original_file_name);
  // A photo that they have chosen.
  void ShowAfterSelect(const std::string& file_path, const std::string& meta_data,
                       const std::string& original_file_name);
  void SetComment(const std::string& comment);
  // Changes only the picture on screen; the path in the edited record stays as it was.
  void SetImage(const std::string& file_path);
  // Needed before ShowAfterSelect once the user has no entry any more, or the new photo counts as
  // a change to the old one and the button keeps its update label.
  void ClearBeforeData() { _beforePostData.reset(); }
  void Show() override;
  void OnHideCallback() override;

  Ref<Button> _changeImageButton;
  Ref<Button> _postButton;
  Ref<SceneObject> _postButtonPostTextObject;
  Ref<SceneObject> _postButtonUpdateTextObject;
  Ref<Button> _revokeButton;
  Ref<Image> _postImage;
  Ref<InputField> _commentInputField;
  Ref<Text> _mojiCountText;

 private:
  void SetData(const PostData& data);
  void UpdatePostButton();
  bool CanPost() const;

  Host<IContestPostDialogView> _interfaceObject;
  // Empty until an entry or a photo is shown, and kept when the window hides.
  std::optional<PostData> _editPostData;
  std::optional<PostData> _beforePostData;  // none: the user hasn't entered yet
  ContestStatus _contestStatus = ContestStatus::JoinPeriod;

  ENGINE_DESCRIBE(ContestPostDialogView, ClosableWindow, _changeImageButton, _postButton,
                  _postButtonPostTextObject, _postButtonUpdateTextObject, _revokeButton, _postImage,
                  _commentInputField, _mojiCountText)
};

}  // namespace tovrik::AppSNS::Contest
