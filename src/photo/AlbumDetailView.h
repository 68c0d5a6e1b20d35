// A photo or movie of the album over the whole screen, and what can be done with it.
#pragma once

#include "src/photo/Album.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/GotoSettingDialogView.h"

namespace engine {
class Image;
}  // namespace engine

namespace tovrik {

class CustomToggle;
class MoviePlayerManager;

class AlbumDetailView : public ClosableWindow {
 public:
  // The favourites outlive the view.
  void Open(Album::Entry entry, AlbumFavorites& favorites);
  void OnHideCallback() override;

  Ref<Image> _photo_img;
  Ref<SceneObject> _movie_area;
  Ref<SceneObject> _missing_obj;  // in place of a photo that isn't there
  Ref<CustomToggle> _favorite_toggle;
  Ref<Button> _export_button;
  Ref<Button> _post_button;

 private:
  using ClosableWindow::Show;
  Task ShowPhoto();
  void ShowMovie();
  void OnMovieReady();
  void Export();
  void Post();
  void SetUsable(bool is_usable);

  Album::Entry _entry;
  std::shared_ptr<Texture> _photo;
  Ref<MoviePlayerManager> _movie;
  GotoSettingDialogView::GotoSettingDialogViewClass _goto_setting;

  ENGINE_DESCRIBE(AlbumDetailView, ClosableWindow, _photo_img, _movie_area, _missing_obj, _favorite_toggle,
                  _export_button, _post_button)
};

}  // namespace tovrik
