// The photos and movies that the user has kept in the app.
#pragma once

#include "src/app/PageBase.h"
#include "src/browse/SortDialog.h"
#include "src/photo/AlbumScroller.h"

namespace engine {
class RichText;
class Toggle;
}  // namespace engine

namespace tovrik {

// Forward declarations are enough here because the page holds these through Ref; code that calls
// into them needs their headers.
class AlbumDetailView;
class ConfirmDialog;
class CustomToggle;

class AlbumPage : public PageBase {
 public:
  void StartFrame() override;
  void DestroyFrame() override;

  Ref<AlbumScroller> _album_scroller;
  Ref<Toggle> _all_button;
  Ref<Toggle> _photo_button;
  Ref<Toggle> _movie_button;
  Ref<Toggle> _favorite_button;
  Ref<RichText> _photo_count_text;
  Ref<RichText> _movie_count_text;
  Ref<SceneObject> _none_obj;
  Ref<SceneObject> _none_obj_fav;
  Ref<Button> _sort_button;
  Ref<Sort::SortDialog> _sort_dialog;
  Ref<AlbumDetailView> _detail_view;
  Ref<CustomToggle> _delete_icon_tgl;
  Ref<ClosableWindow> _delete_mode_ui;
  Ref<Button> _delete_button;
  Ref<ConfirmDialog> _delete_dialog;

 private:
  bool IsInTab(const AlbumEntry& entry) const;
  Scroller::Rows CreateRows() const;
  void UpdateList();
  void UpdatePhotoCount();
  // Takes a share of the cell, so the cell stays alive through the call even if the rows are
  // rebuilt meanwhile.
  void OnTap(std::shared_ptr<AlbumScrollerData> cell);
  // Takes a plain reference, so the caller has to keep the cell alive for the whole call.
  void OnEndDetail(AlbumScrollerData& cell);

  // ---- Deleting several ----
  void StartDeleteMode();
  void EndDeleteMode();
  void UpdateDeleteButton();
  // The result is a vector of its own, so it stays as it is when _entries changes, but its
  // elements are handles to entries and not plain values.
  std::vector<Album::Entry> GetSelectedEntries() const;
  void AskToDelete();
  void Delete(const std::vector<Album::Entry>& entries);

  std::vector<Album::Entry> _entries;  // the latest first
  AlbumFavorites _favorites;
  Sort::SortData _sort_data;
  // False at the start, so a new page begins outside the delete mode.
  bool _is_delete_mode = false;

  // Names the public references in the order of their declaration; the private state below them
  // isn't described to the engine.
  ENGINE_DESCRIBE(AlbumPage, PageBase, _album_scroller, _all_button, _photo_button, _movie_button,
                  _favorite_button, _photo_count_text, _movie_count_text, _none_obj, _none_obj_fav,
                  _sort_button, _sort_dialog, _detail_view, _delete_icon_tgl, _delete_mode_ui, _delete_button,
                  _delete_dialog)
};

}  // namespace tovrik
