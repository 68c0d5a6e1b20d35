// The user's own profile, to look at and to change.
#pragma once

#include "src/photo/ClipIconDialogWithCanvas.h"
#include "src/ui/NameChangeDialogView.h"

namespace engine {
class Image;
class RichText;
class Slider;
}  // namespace engine

namespace tovrik {

class AlbumDialogWithCanvas;
struct PhotographingData;

// In front of everything; gone when it has closed. Icon and honour go to the server then.
class HomeMyProfile : public ClosableWindow, public NameChangeDialogView::INameChangeDialogView {
 public:
  // Told at the end whether anything has changed.
  static HomeMyProfile& Open(std::function<void(bool is_changed)> on_close);
  void Show() override;
  void OnBackKey() override { StartClosing(); }
  void OnHideCallback() override { Owner().Destroy(); }
  void OnDecide(const std::string& new_name) override;

  Ref<Button> _icon_button;
  Ref<Image> _icon_image;
  Ref<RichText> _name_text;
  Ref<Button> _name_change_button;
  Ref<RichText> _id_text;
  Ref<Button> _id_copy_button;
  Ref<RichText> _lv_text;
  Ref<RichText> _exp_text;
  Ref<Slider> _exp_gage;
  Ref<Button> _lvup_reward_button;
  Ref<Button> _honor_button;
  Ref<Image> _honor_image;
  Ref<RichText> _honor_text;
  Ref<SceneObject> _no_honor_obj;
  Ref<Button> _block_list_button;

 private:
  void ShowUser();
  void SetUserHonor();
  void ChangeIcon();
  void ClipIcon(const std::shared_ptr<const PhotographingData>& photo);
  void SaveIcon(const Texture& photo, const IconClip::ClipInfo& part);
  void ChangeHonor();
  void StartClosing();
  Task UpdateUserProfileCoroutinue();

  std::function<void(bool)> _on_close;
  Ref<AlbumDialogWithCanvas> _album;
  TaskHandle _closing;
  TaskHandle _honor_loading;
  bool _isChange = false;

  ENGINE_DESCRIBE(HomeMyProfile, ClosableWindow, _icon_button, _icon_image, _name_text, _name_change_button,
                  _id_text, _id_copy_button, _lv_text, _exp_text, _exp_gage, _lvup_reward_button,
                  _honor_button, _honor_image, _honor_text, _no_honor_obj, _block_list_button)
};

}  // namespace tovrik
