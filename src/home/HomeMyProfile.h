// The user's own profile, to look at and to change.
#pragma once

#include "src/photo/ClipIconDialogWithCanvas.h"
#include "src/social/BlockUserListDialogView.h"
#include "src/ui/NameChangeDialogView.h"

namespace engine {
class Image;
class RichText;
class Slider;
}  // namespace engine

namespace tovrik {

class AlbumDialogWithCanvas;
class CircleButton;
struct PhotographingData;

// In front of everything. A new name goes to the server at once, icon and honour when it closes.
//
//   HomeMyProfile::Open(*this);
class HomeMyProfile : public ClosableWindow,
                      public NameChangeDialogView::INameChangeDialogView,
                      public AppSNS::BlockUserListDialogView::IBlockUserListDialogView {
 public:
  class IHomeMyProfile {
   public:
    virtual ~IHomeMyProfile() = default;
    virtual void Close(bool is_changed) = 0;  // it closes, and whether anything may have changed
    virtual void OnBlockCallback(const AppSNS::AppSNSUser& user, bool is_start_block) = 0;
  };

  // Each page has one, made when it is first asked for.
  static HomeMyProfile& Open(Host<IHomeMyProfile> host);

  // The first one shows the user's name, icon and level; on this page only a change made here alters them.
  void Setup(Host<IHomeMyProfile> host);
  void Show() override;
  void OnBackKey() override { StartClosing(); }
  void OnHideCallback() override;
  void OnDecide(const std::string& new_name) override { StartChangeName(new_name); }
  void OnBlockCallback(const AppSNS::AppSNSUser& user, bool is_start_block) override;

  Ref<Button> _changeHonorButton;
  Ref<Button> _lvupRewardButton;
  Ref<Image> _honorImage;
  Ref<RichText> _honorText;
  Ref<SceneObject> _noHonorObject;
  Ref<CircleButton> _userIconButton;
  Ref<Image> _userIconImage;
  Ref<RichText> _playerNameText;
  Ref<Button> _playerNameChangeButton;
  Ref<RichText> _playerIDText;
  Ref<Button> _playerIDCopyButton;
  Ref<RichText> _levelText;
  Ref<Slider> _expGage;
  Ref<RichText> _expText;
  Ref<SceneObject> _copyDoneObject;
  Ref<Button> _blockListButton;

 private:
  void BindButtons();
  void ShowUser();
  void SetUserIcon();
  void SetUserHonor();
  void CopyId();
  void StartChangeName(const std::string& name);
  void OnEndChangeName();
  void ChangeIcon();
  void ResetIcon();
  void ClipIcon(const std::shared_ptr<const PhotographingData>& photo);
  void SaveIcon(const Texture& photo, const IconClip::ClipInfo& part);
  void ChangeHonor();
  void StartClosing();
  Task UpdateUserProfileCoroutinue();

  Host<IHomeMyProfile> _interfaceObject;
  bool _isChange = false;  // since it was opened
  bool _isSetupEnd = false;
  std::string _afterName;  // that the server is asked for
  Ref<AlbumDialogWithCanvas> _album;
  TaskHandle _closing;
  TaskHandle _honorLoading;

  ENGINE_DESCRIBE(HomeMyProfile, ClosableWindow, _changeHonorButton, _lvupRewardButton, _honorImage,
                  _honorText, _noHonorObject, _userIconButton, _userIconImage, _playerNameText,
                  _playerNameChangeButton, _playerIDText, _playerIDCopyButton, _levelText, _expGage, _expText,
                  _copyDoneObject, _blockListButton)
};

}  // namespace tovrik
