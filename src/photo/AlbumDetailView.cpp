/*
 * Shows one album entry and lets the user mark, export or post it. Open() fills the view and
 * starts either the loading of the photo or a movie player; the two buttons stay off until that
 * has succeeded. From then on _photo tells the cases apart: it is set for a photo and null for a
 * movie. Hiding the view lets go of the picture and destroys the player.
 */
#include "src/photo/AlbumDetailView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Work.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "src/app/VekApp.h"
#include "src/content/TextTables.h"
#include "src/core/DeviceGalleryWrapper.h"
#include "src/sharing/LogoAndCopyrightWindowView.h"
#include "src/sharing/SNSPostDialogView.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/MoviePlayerManager.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/CustomToggle.h"

namespace tovrik {

ENGINE_COMPONENT(AlbumDetailView)

namespace {

struct SharingTexts {
  explicit SharingTexts(const PhotographingData& data) {
    CopyrightBuilder builder;
    PhotographingData::PickupTextDataFormPhoto(data, hashtags, builder);
    copyright = builder.GetCopyrightText();
  }
  std::vector<std::string> hashtags;
  std::string copyright;
};

// The path is moved into the work, which therefore needs nothing of the view while it loads.
TaskOf<std::shared_ptr<Texture>> ReadPhoto(std::string path) {
  return Work([path = std::move(path)] { return VekApp::LoadTexture(path); });
}

}  // namespace

void AlbumDetailView::Open(Album::Entry entry, AlbumFavorites& favorites) {
  Show();
  _entry = std::move(entry);
  // Without notice, as showing the state is no change: a handler left from an earlier Open() would
  // save the favourites.
  _favorite_toggle->SetIsOnWithoutNotify(favorites.Contains(*_entry));
  // The handler reads _entry when the toggle is used, and holds the favourites by reference.
  _favorite_toggle->SetOnValueChangedAct(
      [this, &favorites](bool is_on) { is_on ? favorites.Add(*_entry) : favorites.Remove({_entry}); });
  Util::SetButtonAct(_export_button, [this] { Export(); });
  Util::SetButtonAct(_post_button, [this] { Post(); });
  // ShowPhoto() or OnMovieReady() turns the buttons on again.
  SetUsable(false);
  _missing_obj->SetActive(false);
  const bool is_photo = _entry->data.IsPhotoData();
  // Hidden until its texture is there, so that no empty image shows meanwhile.
  _photo_img->Owner().SetActive(false);
  _movie_area->SetActive(!is_photo);
  if (is_photo)
    StartTask(ShowPhoto());
  else
    ShowMovie();
}

void AlbumDetailView::OnHideCallback() {
  // The image lets go of the sprite before the view drops its own hold on the texture.
  _photo_img->SetSprite(nullptr);
  _photo = nullptr;
  if (_movie) _movie->Owner().Destroy();
}

void AlbumDetailView::SetUsable(bool is_usable) {
  _export_button->SetInteractable(is_usable);
  _post_button->SetInteractable(is_usable);
}

Task AlbumDetailView::ShowPhoto() {
  TaskOf<std::shared_ptr<Texture>> photo = ReadPhoto(_entry->MediaPath());
  _photo = co_await std::move(photo);
  _missing_obj->SetActive(!_photo);
  // The buttons stay off for a missing photo. Export() and Post() rely on this, since they take a
  // null _photo for a movie.
  if (!_photo) co_return;
  _photo_img->SetSprite(Sprite::Of(_photo));
  // Divided as floats: 1920 by 1080 gives about 1.78, where whole numbers would give 1.
  _photo_img->Get<AspectFitter>()->SetRatio(static_cast<float>(_photo->Width()) /
                                            static_cast<float>(_photo->Height()));
  _photo_img->Owner().SetActive(true);
  SetUsable(true);
}

void AlbumDetailView::ShowMovie() {
  _movie = Resources::Load<Template>("Photo/MoviePlayer")->Instantiate<MoviePlayerManager>(*_movie_area);
  // The player may report after the view is gone or hidden, so both the view and its player are
  // checked first.
  _movie->SetData(_entry->MediaPath(), [self = Ref(*this)] {
    if (self && self->_movie) self->OnMovieReady();
  });
}

void AlbumDetailView::OnMovieReady() {
  if (IsClosing()) return;
  // After an error the buttons stay off, and the view closes when the user has dealt with the
  // dialog.
  if (_movie->IsFileEerror) {
    _movie->OpenFileErrorDialog([self = Ref(*this)] {
      if (self) self->Close();
    });
    return;
  }
  SetUsable(true);
}

// ---- Out of the app ---------------------------------------------------------------------------

void AlbumDetailView::Export() {
  // Saving may outlast the view; the result is then dropped.
  const auto tell_result = [self = Ref(*this)](bool is_success) {
    if (self)
      self->StartTask(
          DoneDialog::Tell(is_success, is_success ? "端末に保存しました。" : "保存できませんでした。"));
  };
  // The permission comes first, for both kinds. A movie is then saved as it is, under its own
  // name, while a photo passes through the logo window.
  if (DeviceGalleryWrapper::CheckPermission() != DeviceGalleryWrapper::Permission::Granted)
    _goto_setting.ShowDialog();
  else if (!_photo)
    VekApp::SaveMovieToDevice_Path(_entry->MediaPath(), _entry->data.GetFileName(), tell_result);
  else
    LogoAndCopyright::LogoAndCopyrightWindowView::LogoAndCopyrightWindowViewClass::Show(
        _photo, SharingTexts(_entry->data).copyright, GetTextData("端末に出力")->text,
        [tell_result](const std::shared_ptr<Texture>& stamped) {
          // The stamped picture gets a name of its own, so it doesn't take that of the album's
          // photo.
          VekApp::SaveTextureToDevice(stamped, Screenshot::CreatePhotoName() + ".png", true, tell_result);
          return false;
        });
}

void AlbumDetailView::Post() {
  const SharingTexts texts(_entry->data);
  // Paused before the dialog covers it.
  if (_movie) _movie->Pause();
  using Dialog = SNSPostDialogView::SNSPostDialogViewClass;
  if (_photo)
    Dialog::ShowDialogForPhoto(_photo, texts.hashtags, texts.copyright);
  else
    Dialog::ShowDialogForVideo(_entry->MediaPath(), texts.hashtags, texts.copyright);
}

}  // namespace tovrik
