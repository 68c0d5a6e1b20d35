/*
 * Cuts a fresh photo to shape, shows it, and either writes it to the album or lets it go.
 * StartPanel prepares the picture and the buttons; SaveToAlbum runs as a task, awaits
 * WriteAlbumEntry and tells the user how it went. The save button's state links them: while it is
 * off, a save is running and the panel refuses to close. A failed save leaves the panel open for
 * another try.
 */
#include "src/photo/PhotoDecorationPanel.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Photo.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "platform/Storage.h"
#include "src/core/LightLoadingPanel.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilBinding.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/figure/MissionService.h"
#include "src/figure/Screenshot.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/ui/DoneDialog.h"

namespace tovrik {

ENGINE_COMPONENT(PhotoDecorationPanel)

namespace {

// The middle, 4 wide and 5 high.
std::shared_ptr<Texture> CutPhoto(const Texture& screen) {
  // Multiplies before dividing, to keep the whole numbers exact. A screen of 1080 by 1920 gives
  // 1080 by 1350, cut 285 from the edge; 1920 by 1080 gives 864 by 1080, cut 528 from the side.
  const int width = std::min(screen.Width(), screen.Height() * 4 / 5);
  const int height = std::min(screen.Height(), screen.Width() * 5 / 4);
  return screen.Cut((screen.Width() - width) / 2, (screen.Height() - height) / 2, width, height);
}

}  // namespace

void PhotoDecorationPanel::StartPanel(EditPage_Sub_DioramaEdit& sub, std::shared_ptr<Texture> photo) {
  _sub = &sub;
  _photo = CutPhoto(*photo);
  _photo_img->SetSprite(Sprite::Of(_photo));
  // A successful save leaves the button off, so each new photo has to turn it on again.
  _album_button->SetInteractable(true);
  Util::SetButtonAct(_album_button, [this] { StartTask(SaveToAlbum()); });
  // Cancel goes through OnBackKey, so it is held back during a save too.
  Util::SetButtonAct(
      _cancel_button, [this] { OnBackKey(); }, DEFAULT_SE::CANCEL);
  Show();
}

// Not while the photo is saved: that would end with the panel.
void PhotoDecorationPanel::OnBackKey() {
  if (_album_button->IsInteractable()) CancelHideAnim();
}

Task PhotoDecorationPanel::SaveToAlbum() {
  // Turned off before the first await, since taps can arrive while the task waits.
  _album_button->SetInteractable(false);  // one entry for each photo
  const bool is_saved = co_await WriteAlbumEntry();
  if (is_saved)
    for (const char* counter : {"SAVE_PHOTO", "SAVE_PHOTO_DAILY", "SAVE_PHOTO_WEEKLY"})
      MissionService::Instance().AddMissionCnt(counter, 1);
  // Awaited, so the panel stays behind the message until the user has seen it.
  co_await DoneDialog::Tell(is_saved, is_saved ? "アルバムに保存しました。" : "保存できませんでした。");
  if (is_saved)
    HideAnim();
  else
    _album_button->SetInteractable(true);
}

// All of its files, or none.
TaskOf<bool> PhotoDecorationPanel::WriteAlbumEntry() {
  // A local of the coroutine, so it lives across the await until the function returns.
  const LightLoadingPanel panel;
  // The photo, its data file and its thumbnail all derive their paths from this one name.
  const std::string name = Screenshot::CreatePhotoName();
  const std::string photo_path = Screenshot::GetPhotographingFilePath(name, true);
  const std::string thumbnail_path = Screenshot::GetPhotographingThumbnailFilePath(name);
  constexpr int THUMBNAIL_SIZE = 256;
  // A second pointer is handed over, so _photo itself goes on pointing to the picture that is
  // encoded below.
  auto thumbnail = _photo;
  VekApp::ProcessImageForThumbnail(thumbnail, THUMBNAIL_SIZE, THUMBNAIL_SIZE);
  // The steps run in this order and stop at the first failure.
  const bool is_saved =
      platform::Storage::WriteFile(photo_path, co_await EncodePngLater(_photo)) &&
      Screenshot::CreateAndSavePhotoDataFile(*_sub->_zr_diorama, ZRPhotoDecorationModel::Create(), photo_path,
                                             _sub->GetEditPage().IsEditMode_Diorama(), false, false) &&
      VekApp::SaveTextureToApp(thumbnail, thumbnail_path, 1, false);
  // Goes through all three paths, whichever step failed, so some of these files may never have
  // been written.
  if (!is_saved)
    for (const std::string& path :
         {photo_path, Screenshot::GetPhotographingDataFilePath(name), thumbnail_path})
      VekPath::FileDelete(path);
  co_return is_saved;
}

}  // namespace tovrik
