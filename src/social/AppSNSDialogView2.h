// One post of the social network: its picture or movie, its user, and what others have answered.
#pragma once

#include "engine/ui/Text.h"
#include "src/net/AppSNS.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/AppSNSMenu.h"
#include "src/social/AppSNSResourceManager.h"
#include "src/ui/AnimEndBehaviour.h"
#include "src/ui/CustomScroll.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace tovrik {
class MoviePlayerManager;
}

namespace tovrik::AppSNS {

// For each post: SetUserIcon, then SetImage or SetMovie, then Show. All of it scrolls as one list, whose rows
// are the reactions.
class AppSNSDialogView2 : public AnimEndBehaviour,
                          public CustomScroll::ICustomScroll,
                          public AppSNSResourceManager::IAppSNSResourceManager,
                          public AppSNSMenu::IAppSNSMenu {
 public:
  using Post = std::shared_ptr<AppSNSData>;

  class IAppSNSDialogView {
   public:
    virtual ~IAppSNSDialogView() = default;
    virtual void OnTouchUser(const AppSNSUser& user) = 0;  // the host hides the dialog for that
    virtual void OnClose(const Post& post) = 0;
    virtual void Action(const Post& post) = 0;  // marked as nice, or no longer
    virtual void Block(const AppSNSUser& user) = 0;
  };

  void Init(Host<IAppSNSDialogView> host);
  void SetUserIcon(std::shared_ptr<Sprite> icon);  // none: the default one; also later
  void SetImage(const Post& post, std::shared_ptr<Sprite> image);
  void SetMovie(const Post& post, const std::string& movie_path);
  // What wasn't there yet; the size may be another one.
  void ShowImage(std::shared_ptr<Sprite> image);
  void ShowMovie(const std::string& movie_path);
  bool IsShown(const Post& post) const { return _appSNSData == post; }
  void Show() override;
  void OnHideCallback() override;
  void UpdateAfterActionAccess();  // the nices of the post have changed
  void OnFrame() override;

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override;
  void OnCallbackLoadEndResource() override { _customScroll->UpdateList(); }
  void Report(bool /*is_user*/) override {}
  void Block(const AppSNSUser& user) override;

  Ref<Button> _menuButton;
  Ref<Button> _footerBackButton;
  Ref<SceneObject> _imageParentObject;
  Ref<Image> _image;
  Ref<SceneObject> _movieParentObject;

  Ref<SceneObject> _underImageObject;
  Ref<Button> _iconButton;
  Ref<Image> _iconImage;
  Ref<Text> _nameText;
  Ref<Text> _lvText;
  Ref<Text> _dateText;
  Ref<Text> _snsUniqueIdText;
  Ref<Text> _reactionNumText;
  Ref<Button> _actionButton;
  Ref<SceneObject> _actionOffObject;
  Ref<SceneObject> _actionOnObject;
  Ref<Text> _actionNumText;

  Ref<SceneObject> _reactionCommandObject;
  Ref<Button> _reactionTextButton;
  Ref<RichText> _reactionText;
  Ref<SceneObject> _reactionTextHint;  // as long as nothing is chosen
  Ref<Button> _reactionIconButton;
  Ref<Image> _reactionIcon;
  Ref<Button> _reactionButton;
  Ref<SceneObject> _reactionInvalidButton;
  Ref<Button> _reactionDeleteButton;
  Ref<SceneObject> _reactionInvalidDeleteButton;

  Ref<CustomScroll> _customScroll;
  Ref<SceneObject> _listElementObject;

  // ---- No screen calls these ----
  // The word as a link for rich texts.
  static std::string AddClickTagString(const std::string& word) {
    return "<color=#ff00ff><link=\"" + word + "\">" + word + "</link></color>";
  }

 private:
  struct Media {
    Ref<SceneObject> place;
    Vec2 size{1};            // of the picture or movie
    float extra_height = 0;  // below it
  };
  struct ReactionListData;
  class RactionListElementObject;

  void BindButtons();
  void BindReactionButtons();
  bool IsOwnPost() const;

  // ---- The post ----
  void SetData(const Post& post);
  void FitMedia(const Media& media);
  void AdjustObjectPosition(float media_height);
  void OnNiceButtonDown();
  void OnTouchUserIcon(const AppSNSUser& user);

  // ---- The user's reaction ----
  void SelectReaction(int text_id, int icon_id);
  void UpdateReactionButton();
  void OnReactionButtonDown();
  void DeleteReaction();

  // ---- All reactions ----
  void RequestActionList();
  void OnReactionPage(const AppSNSReactionListApiHandler& page, int offset);
  Task TellWithdrawn(bool is_first_page);
  void UpdateUserReactionListData(const std::vector<AppSNSReactionUser>& users,
                                  const std::shared_ptr<AppSNSReactionUser>& own, int offset, bool is_end);
  void AddReaction(const AppSNSReactionUser& user);
  void SetReactionScrollList();

  Host<IAppSNSDialogView> _interfaceObject;
  AppSNSResourceManager _appSNSResourceManager;  // for icons
  Post _appSNSData;
  std::shared_ptr<Sprite> _userIconSprite;
  Ref<MoviePlayerManager> _moviePlayerManager;
  Media _media;
  Vec2 _fittedRoom{0};  // the list's size, when the media got theirs
  int _selectReactionTextId = -1;
  int _selectReactionIconId = -1;

  // Of the post whose reactions these are. Opened again it keeps them, unless others have answered since.
  int64_t _listManId = -1;
  int _listReactionNum = 0;
  std::vector<AppSNSReactionUser> _reactionUserList;
  bool _isListEnd = false;
  bool _isResponseIncludeOwnData = false;  // a page has contained the user's own reaction
  JapanTime _getDateDateTime;              // of the server's clock: pages are of that moment
  bool _isFirstGetReactionList = true;
  bool _isEndReqeust = true;
  int _openingNumber = 0;  // replies for earlier ones no longer count

  ENGINE_DESCRIBE(AppSNSDialogView2, AnimEndBehaviour, _menuButton, _footerBackButton, _imageParentObject,
                  _image, _movieParentObject, _underImageObject, _iconButton, _iconImage, _nameText, _lvText,
                  _dateText, _snsUniqueIdText, _reactionNumText, _actionButton, _actionOffObject,
                  _actionOnObject, _actionNumText, _reactionCommandObject, _reactionTextButton, _reactionText,
                  _reactionTextHint, _reactionIconButton, _reactionIcon, _reactionButton,
                  _reactionInvalidButton, _reactionDeleteButton, _reactionInvalidDeleteButton, _customScroll,
                  _listElementObject)
};

}  // namespace tovrik::AppSNS
