// Shows the photo or movie of the album that is about to be posted, and posts it.
#pragma once

#include "src/core/Host.h"
#include "src/figure/PhotographingData.h"
#include "src/social/FrontWindow.h"

namespace engine {
class Image;
}

namespace tovrik::AppSNS {

// Where the post goes is the derived windows' business; "AppSNS/PostConfirm" is what their templates share.
// Closing it in any way but the other two is giving up.
class PostConfirmDialogView : public FrontWindow {
 public:
  class IPostConfirmDialogView {
   public:
    virtual ~IPostConfirmDialogView() = default;
    virtual void OnChangeImage() = 0;  // the user wants to choose another one
    virtual void AfterPostCallback(const PhotographingData& photo) = 0;
    virtual void OnCancel() = 0;
  };

  void Show() override;
  void OnHideCallback() override;

  Ref<Button> _changeImageButton;
  Ref<Button> _postButton;
  Ref<Image> _postImage;
  Ref<SceneObject> _movieParentObject;

 protected:
  void Setup(Host<IPostConfirmDialogView> host, const PhotographingData& photo, int contest_id);

 private:
  Task ShowPhoto();
  void OnPost();

  Host<IPostConfirmDialogView> _interfaceObject;
  PhotographingData _photoData;
  int _contestId = -1;       // none: it is for the feed
  bool _isAnswered = false;  // the host knows how it ended

  ENGINE_DESCRIBE(PostConfirmDialogView, FrontWindow, _changeImageButton, _postButton, _postImage,
                  _movieParentObject)
};

}  // namespace tovrik::AppSNS
