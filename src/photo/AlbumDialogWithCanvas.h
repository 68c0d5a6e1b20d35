// Lets the user choose a photo of the album on whatever screen is shown.
#pragma once

#include "src/photo/AlbumScroller.h"
#include "src/ui/ClosableWindow.h"

namespace engine {
class Camera;
class RichText;
class UiLayer;
}  // namespace engine

namespace tovrik {

// The window. What it offers depends on what the choice is for.
class AlbumDialog : public ClosableWindow {
 public:
  enum class Mode { None = -1, UserIconSelect, AppSNSPost, ContestPost, GalleryPhotoSelect };
  // None: the user wants the usual icon back.
  using SelectCallback = std::function<void(const std::shared_ptr<const PhotographingData>& photo)>;

  void Init(Mode mode, SelectCallback on_select, const std::string& selected_name);
  void Show() override;
  void OnHideCallback() override;

  Ref<Button> _decide_button;
  Ref<Button> _help_button;
  Ref<AlbumScroller> _scroller;
  Ref<SceneObject> _none_obj;
  Ref<SceneObject> _left_out_obj;  // says why some photos of the album are missing
  Ref<SceneObject> _post_limit_obj;
  Ref<RichText> _post_limit_text;
  Ref<RichText> _post_limit_warning_text;
  bool _is_use_decide_button = false;  // a tap only marks the photo

 private:
  Scroller::Rows CreateRows() const;
  std::shared_ptr<AlbumScrollerData> CreateCell(const Album::Entry& entry) const;  // none: not offered
  void ShowPostLimit();
  void SetupScroller();
  void OnTapToMark(std::shared_ptr<AlbumScrollerData> cell);
  void Mark(std::shared_ptr<AlbumScrollerData> cell);
  void Select(const AlbumScrollerData& cell);

  Mode _mode = Mode::None;  // offers everything
  SelectCallback _on_select;
  std::string _selected_name;  // at first
  std::shared_ptr<AlbumScrollerData> _marked;

  ENGINE_DESCRIBE(AlbumDialog, ClosableWindow, _decide_button, _help_button, _scroller, _none_obj,
                  _left_out_obj, _post_limit_obj, _post_limit_text, _post_limit_warning_text,
                  _is_use_decide_button)
};

// The window in front of all others, for one use: it is gone once it is closed.
//
//   _picker = AlbumDialogWithCanvas::CreateForUserIcon([this](const auto& photo) { ... });
//   _picker->Show();
//
// After a choice it stays open: its owner hides it, or lets it sleep below the next dialog. Only those for
// the gallery and for no purpose of their own close by themselves.
class AlbumDialogWithCanvas : public Component {
 public:
  using SelectCallback = AlbumDialog::SelectCallback;
  static AlbumDialogWithCanvas& CreateAlbumDialogWithCanvas(AlbumDialog::Mode mode, SelectCallback on_select,
                                                            const std::string& selected_name = "");
  static AlbumDialogWithCanvas& CreateForUserIcon(SelectCallback on_select);
  static AlbumDialogWithCanvas& CreateForAppSNSPost(SelectCallback on_select);
  static AlbumDialogWithCanvas& CreateForContestPost(SelectCallback on_select,
                                                     const std::string& selected_name);
  static AlbumDialogWithCanvas& CreateForGalleryPhotoSelect(Ref<Camera> camera, SelectCallback on_select);

  void Show() { _album_dialog->Show(); }
  void Hide() { Owner().Destroy(); }  // at once, also asleep
  void SleepHide();
  void WakeupShow();

  Ref<UiLayer> _canvas;
  Ref<AlbumDialog> _album_dialog;

 private:
  ENGINE_DESCRIBE(AlbumDialogWithCanvas, Component, _canvas, _album_dialog)
};

}  // namespace tovrik
