/*
 * Shows a chosen photo or movie and sends it as a post, or lets the user go back to choose
 * another. Every way out passes through the hide callback, which reports a cancel unless the
 * answered flag was set before. The derived window calls Setup before Show, because Show already
 * reads the photo data.
 */
#include "src/social/PostConfirmDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/core/util/UtilJson.h"
#include "src/figure/Screenshot.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/PictureFile.h"
#include "src/ui/MoviePlayerManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT_BASE(PostConfirmDialogView)

void PostConfirmDialogView::Setup(Host<IPostConfirmDialogView> host, const PhotographingData& photo,
                                  int contest_id) {
  _interfaceObject = host;
  _photoData = photo;
  _contestId = contest_id;
  Util::SetButtonAct(_changeImageButton, [this] {
    // Set before Close, or the hide callback would report a cancel on top of this.
    _isAnswered = true;
    _interfaceObject->OnChangeImage();
    Close();
  });
  Util::SetButtonAct(_postButton, [this] { OnPost(); });
}

void PostConfirmDialogView::Show() {
  // Stays hidden until ShowPhoto has a picture, so no blank image appears; for a movie it is not
  // shown at all.
  _postImage->Owner().SetActive(false);
  FrontWindow::Show();
  if (_photoData.IsMovie())
    Resources::Load<Template>("Photo/MoviePlayer")
        ->Instantiate<MoviePlayerManager>(*_movieParentObject)
        .SetData(Screenshot::GetFilePath(_photoData.GetFileName()), nullptr);
  else if (_photoData.IsPhotoData())
    StartTask(ShowPhoto());
}

Task PostConfirmDialogView::ShowPhoto() {
  const auto photo = co_await ReadPictureFile(Screenshot::GetFilePath(_photoData.GetFileName()));
  _postImage->SetSprite(photo ? Sprite::Of(photo) : nullptr);
  _postImage->Owner().SetActive(photo != nullptr);
}

void PostConfirmDialogView::OnPost() {
  const AppSNSPostApiHandler::PostData post{._contest_id = _contestId,
                                            ._isVideo = _photoData.IsMovie(),
                                            ._metaData = Util::JsonSerializeObject_WebApi(_photoData),
                                            ._originalFileName = _photoData.file_name};
  _postButton->SetInteractable(false);  // a second tap would post it twice
  // The callbacks may run after the window is gone, so they hold references that they test, and
  // their own copy of the photo.
  AppSNSPostApiHandler::StartPost(
      post,
      [window = Ref(*this), host = _interfaceObject, photo = _photoData] {
        if (window) window->_isAnswered = true;
        if (host) host->AfterPostCallback(photo);
        // Tested again, since the host's callback just before may have done away with the window.
        if (window) window->Hide();
      },
      [button = _postButton] {
        if (button) button->SetInteractable(true);
      });
}

void PostConfirmDialogView::OnHideCallback() {
  if (!_isAnswered && _interfaceObject) _interfaceObject->OnCancel();
  FrontWindow::OnHideCallback();
}

}  // namespace tovrik::AppSNS
