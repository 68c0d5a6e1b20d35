// From the decorated photo to the album, the device's gallery and other apps.
#include "engine/core/Work.h"
#include "engine/graphics/PixelReader.h"
#include "engine/ui/Image.h"
#include "platform/Storage.h"
#include "src/app/VekApp.h"
#include "src/content/TextTables.h"
#include "src/core/DeviceGalleryWrapper.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/DioramaSaveCheckDialog.h"
#include "src/figure/Screenshot.h"
#include "src/missions/MissionService.h"
#include "src/sharing/LogoAndCopyrightWindowView.h"
#include "src/sharing/SNSPostDialogView.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

namespace {

constexpr int THUMBNAIL_SIZE = 256;

// The middle, 4 wide and 5 high.
TaskOf<std::shared_ptr<Texture>> CutPhoto(std::shared_ptr<const Texture> screen) {
  // Cut runs as work on the captured share of the screen, so the caller need not keep it alive.
  // Integer division rounds down. A tall screen of 1170 x 2532 gives min(1170, 2025) = 1170 by
  // min(2532, 1462) = 1462, cut from x 0 and y 1266 - 731 = 535. A wide one of 2000 x 1000 gives
  // 800 x 1000 from x 600.
  return Work([screen = std::move(screen)] {
    const int width = std::min(screen->Width(), screen->Height() * 4 / 5);
    const int height = std::min(screen->Height(), screen->Width() * 5 / 4);
    std::shared_ptr<Texture> photo =
        screen->Cut(screen->Width() / 2 - width / 2, screen->Height() / 2 - height / 2, width, height);
    // Whatever alpha the drawing left behind, the photo is opaque; a PNG would otherwise keep
    // see-through spots.
    for (Pixel& pixel : photo->EditPixels()) pixel.a = 255;
    return photo;
  });
}

std::string EncodeThumbnail(std::shared_ptr<Texture> picture, bool is_png) {
  VekApp::ProcessImageForThumbnail(picture, THUMBNAIL_SIZE, THUMBNAIL_SIZE);
  return is_png ? picture->EncodePng() : picture->EncodeJpeg();
}

}  // namespace

// ---- The screen for it ------------------------------------------------------------------------

Task PhotoDecorationPanel::StartSaveDecorationPhotoCoroutine() {
  // The picture has to come first: ShowSaveLayout(true) switches off _picture_obj, which is what
  // TakePicture draws.
  _save_photo = co_await TakePicture();
  _save_photo_img->SetSprite(Sprite::Of(_save_photo));
  // Saving to the album waits for files and a dialog, so it runs as a task of the page; the other
  // two buttons call plain methods that return at once.
  Util::SetButtonAct(_layout_save_obj, "AlbumButton",
                     [this] { _sub->GetEditPage().StartTask(SaveToAlbum()); });
  Util::SetButtonAct(_layout_save_obj, "SaveButton", [this] { SaveToDevice(); });
  Util::SetButtonAct(_layout_save_obj, "ShareButton", [this] { Share(); });
  // Reset before the wait, or a flag left from the last time would end it immediately.
  _is_save_end = false;
  ShowSaveLayout(true);
  // The buttons work while this coroutine rests here. It goes on only when the flag is set, and
  // then brings the decorating layout back.
  co_await Until{[this] { return _is_save_end; }};
  ShowSaveLayout(false);
  _save_photo_img->SetSprite(nullptr);
  _save_photo = nullptr;  // who still works with it has a share
}

// Two sets of objects that are never on together: the live picture with its tools and world area,
// or the finished picture with the save buttons. The aspect mask goes with the first set.
void PhotoDecorationPanel::ShowSaveLayout(bool is_shown) {
  _picture_obj->SetActive(!is_shown);
  _layout_top_obj->SetActive(!is_shown);
  _layout_header_obj->SetActive(!is_shown);
  _world_area_obj->SetActive(!is_shown);
  _save_photo_obj->SetActive(is_shown);
  _layout_save_obj->SetActive(is_shown);
  const Ref<AspectMaskManager> mask = _sub->GetEditPage()._aspect_mask_manager;
  is_shown ? mask->Hide() : mask->Show();
}

// What the user sees, drawn once more without what lies in front of it. Frames go on until it is there.
TaskOf<std::shared_ptr<Texture>> PhotoDecorationPanel::TakePicture() {
  // In scope until the coroutine returns, so it spans each wait below.
  const LightLoadingPanel panel;
  // The snapshot belongs to this picture. The album record and _kept_decoration are later taken
  // from it, so they describe what was drawn and not what the user changes afterwards.
  _save_decoration = CreateSnapshot();
  const glm::ivec2 size = Screenshot::GetPhotographedSize();
  // The target is used again while the photographed size stays the same; another size replaces it.
  if (!_drawn_photo || _drawn_photo->Width() != size.x || _drawn_photo->Height() != size.y) {
    _drawn_photo = std::make_unique<RenderTarget>(size.x, size.y, RenderTarget::Kind::Flat);
    _drawn_photo->GpuTexture();
    co_await NextFrame{};
  }
  RenderTarget& picture = *_drawn_photo;
  Camera& camera = *_sub->GetEditPage()._ui_camera;
  // The camera is narrowed to the picture for a single draw. There is no wait before it is set
  // back, so no ordinary frame is drawn with the controls left out.
  camera._stage = _picture_obj;
  Renderer::Draw(camera, &picture);
  camera._stage = nullptr;
  PixelReader reader;
  reader.Begin(picture);
  std::optional<std::vector<Pixel>> pixels;
  // The pixels come back from the graphics side some frames later; Take gives nothing until then,
  // so it is asked once a frame.
  while (!pixels) {
    co_await NextFrame{};
    pixels = reader.Take();
  }
  co_return co_await CutPhoto(
      std::make_shared<Texture>(picture.Width(), picture.Height(), std::move(*pixels)));
}

// For callers that are no coroutines: it returns at once and the message runs as a task of the
// page.
void PhotoDecorationPanel::OpenSaveConfirm(bool is_successful, bool is_album_save, Action callback) {
  _sub->GetEditPage().StartTask(ConfirmSave(is_successful, is_album_save, std::move(callback)));
}

// The target only chooses between the two success texts; a failure reads the same for both. The
// callback runs after either outcome, once the message is done.
Task PhotoDecorationPanel::ConfirmSave(bool is_successful, bool is_album_save, Action callback) {
  const char* saved = is_album_save ? "アルバムに保存しました。" : "端末に保存しました。";
  co_await DoneDialog::Tell(is_successful, is_successful ? saved : "保存できませんでした。");
  Run(callback);
}

// ---- To the album -----------------------------------------------------------------------------

TaskOf<bool> PhotoDecorationPanel::SaveToAlbum() {
  // Needs _save_photo and _save_decoration, both from TakePicture. The album button and
  // LeaveAfterQuestion share this path, so missions, message and tutorial behave alike in both.
  const bool is_saved = co_await WriteAlbumEntry();
  if (is_saved) {
    for (const char* counter : {"SAVE_PHOTO", "SAVE_PHOTO_DAILY", "SAVE_PHOTO_WEEKLY"})
      MissionService::Instance().AddMissionCnt(counter, 1);
    // From the snapshot, not from the current decoration: changes made after the picture was taken
    // still count as unsaved.
    _kept_decoration = _save_decoration;
  }
  co_await ConfirmSave(is_saved, true, nullptr);
  if (is_saved) _sub->GetEditPage().EndTutorialOperation();
  co_return is_saved;
}

// Whoever put something on the photo doesn't lose it by leaving.
Task PhotoDecorationPanel::LeaveAfterQuestion() {
  using enum DioramaSaveCheckDialog::ANSWER;
  // Cancel returns with _is_end untouched, so the panel stays. Save goes on only after a
  // successful write. The remaining answer leaves without saving.
  const auto answer = co_await _leave_dialog->StartDialog();
  if (answer == CANCEL) co_return;
  if (answer == SAVE) {
    // The save layout isn't shown on this path, so the member that SaveToAlbum reads is filled
    // here and emptied afterwards.
    _save_photo = co_await TakePicture();
    const bool is_saved = co_await SaveToAlbum();
    _save_photo = nullptr;
    if (!is_saved) co_return;
  }
  _is_end = true;
}

// All of its files, or none: without the photo, which comes last, the next start removes the others.
TaskOf<bool> PhotoDecorationPanel::WriteAlbumEntry() {
  const LightLoadingPanel panel;
  const std::string name = Screenshot::CreatePhotoName();
  const std::string photo_path = Screenshot::GetPhotographingFilePath(name, true);
  const std::string data_path = Screenshot::GetPhotographingDataFilePath(name);
  const std::string thumbnail_path = Screenshot::GetPhotographingThumbnailFilePath(name);
  // A share of its own: closing the save layout clears _save_photo, possibly while the work below
  // is still encoding.
  const std::shared_ptr<Texture> photo = _save_photo;
  bool is_saved = CreateAndSavePhotoDataFile(photo_path);
  if (is_saved) {
    // Encoding and writing run as work, with only copies captured. The && keeps the order: when
    // the thumbnail fails, the photo isn't written.
    TaskOf<bool> work = Work([photo, photo_path, thumbnail_path] {
      return platform::Storage::WriteFile(thumbnail_path, EncodeThumbnail(photo, false)) &&
             platform::Storage::WriteFile(photo_path, photo->EncodePng());
    });
    is_saved = co_await std::move(work);
  }
  // A failure can come at any of the three files, so each is looked for before it is deleted.
  if (!is_saved)
    for (const std::string& path : {photo_path, data_path, thumbnail_path})
      if (VekPath::ExistFile(path)) VekPath::FileDelete(path);
  co_return is_saved;
}

// The look that is kept for the next photo isn't in a movie.
PhotographingData PhotoDecorationPanel::CreatePhotographingData(const std::string& file_path) {
  // While the panel runs, _save_decoration is dereferenced, so a picture must have been taken
  // before. Once its main coroutine is over, an empty decoration stands in.
  return Screenshot::CreatePhotographingData(
      *_sub->_zr_diorama, IsEnd() ? ZRPhotoDecorationModel::Create() : *_save_decoration, file_path,
      _is_diorama_mode, _sub->GetEditPage().IsArMode(), _sub->_ar.IsBackCamMode());
}

bool PhotoDecorationPanel::CreateAndSavePhotoDataFile(const std::string& file_path) {
  return Screenshot::CreateAndSavePhotoDataFile(CreatePhotographingData(file_path));
}

bool PhotoDecorationPanel::CreateThumbnailTexture(const std::string& file_name, const Texture& picture,
                                                  bool is_encode_type_png) {
  // The picture is const and the thumbnail is made from the texture that is passed in, so a copy
  // is worked on.
  const auto copy = picture.Cut(0, 0, picture.Width(), picture.Height());
  return platform::Storage::WriteFile(
      Screenshot::GetPhotographingThumbnailFilePath(file_name, is_encode_type_png),
      EncodeThumbnail(copy, is_encode_type_png));
}

// ---- Out of the app ---------------------------------------------------------------------------

void PhotoDecorationPanel::PickupTextDataFormDiorama(std::vector<std::string>& hashtags,
                                                     CopyrightBuilder& builder) {
  PhotographingData::PickupTextDataFormPhoto(CreatePhotographingData(""), hashtags, builder);
}

void PhotoDecorationPanel::SaveToDevice() {
  // Without the permission the notice is shown instead, and nothing is saved.
  if (DeviceGalleryWrapper::CheckPermission() != DeviceGalleryWrapper::Permission::Granted)
    return _permission_notice.ShowDialog();
  std::vector<std::string> hashtags;
  CopyrightBuilder copyright;
  PickupTextDataFormDiorama(hashtags, copyright);
  // The image that goes to the device is the one the window hands to the callback, not _save_photo
  // itself. The callback holds the decoration, as _save_decoration may belong to a newer picture
  // by then.
  LogoAndCopyright::LogoAndCopyrightWindowView::LogoAndCopyrightWindowViewClass::Show(
      _save_photo, copyright.GetCopyrightText(), GetTextData("端末に出力")->text,
      [panel = Ref(*this), decoration = _save_decoration](const std::shared_ptr<Texture>& stamped) {
        VekApp::SaveTextureToDevice(stamped, Screenshot::CreatePhotoName() + ".png", true,
                                    [panel, decoration](bool is_saved) {
                                      // The answer comes later, when the panel may be gone. Only a
                                      // successful save marks the captured decoration as kept.
                                      if (!panel) return;
                                      if (is_saved) panel->_kept_decoration = decoration;
                                      panel->OpenSaveConfirm(is_saved, false);
                                    });
        return false;
      });
}

void PhotoDecorationPanel::Share() {
  std::vector<std::string> hashtags;
  CopyrightBuilder copyright;
  PickupTextDataFormDiorama(hashtags, copyright);
  SNSPostDialogView::SNSPostDialogViewClass::ShowDialogForPhoto(_save_photo, std::move(hashtags),
                                                                copyright.GetCopyrightText());
}

}  // namespace tovrik
