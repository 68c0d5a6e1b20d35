// The panel over the home page's tabs: a user with all posts, or what a keyword finds.
#pragma once

#include "src/core/Host.h"
#include "src/home/HomeMyProfile.h"
#include "src/social/AppSNSMenu.h"
#include "src/social/AppSNSView.h"
#include "src/social/DeleteDoneObject.h"
#include "src/social/FollowerListDialogView.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Animator;
class Button;
class Image;
class RichText;
class Text;
}  // namespace engine

namespace tovrik {

class FooterButtonLock;
class LocalizationString;

namespace AppSNS {
class FollowButton;
}

// The user's own page has the profile, and lets posts be withdrawn; others' can be followed and reported.
class HomeSNSView : public AnimEndBehaviour,
                    public AppSNS::AppSNSView::IAppSNSView,
                    public AppSNS::AppSNSMenu::IAppSNSMenu,
                    public AppSNS::FollowerListDialogView::IFollowerListDialogView,
                    public AppSNS::DeleteDoneObject::IDeleteDoneObject,
                    public HomeMyProfile::IHomeMyProfile {
 public:
  using Post = std::shared_ptr<AppSNS::AppSNSData>;
  using Reply = AppSNS::AppSNSView::Reply;

  class IHomeSNSView {
   public:
    virtual ~IHomeSNSView() = default;
    virtual void OnCloseHomeSNSView() = 0;
    virtual void OnCallbackBlockUser(const AppSNS::AppSNSUser& user) = 0;
    virtual void OnCallbackGetData(const Reply& reply, bool is_first) = 0;  // first: of a search
    virtual void OnCallbackSelectAppSNSData(const Post& post) = 0;
    virtual void OnCallbackChangeUserInfo() = 0;
    virtual void OnCallbackRevoke() = 0;
    virtual void OnCallbackFollow() = 0;  // the user follows one more, or one less
    virtual void OnCallbackAction(const Post& post) = 0;
  };

  // Shows again what a search was opened from; it ends when that covers the panel.
  using WayBack = std::function<Task()>;

  void Init(Host<IHomeSNSView> host, AppSNS::AppSNSResourceManager& media);
  void Show(const AppSNS::SearchInfo& query, WayBack way_back = nullptr);
  // The own profile, with the own page behind it.
  void ShowStartByProfile();
  void UpdateFrame();  // pictures have come
  void UpdateList() { _appSNSView->UpdateList(); }
  void BlockRefresh();  // after the user has blocked somebody from a post
  void willClose();     // leads to the search before, if there was one
  void OnBackKey() override { willClose(); }
  void EndAnimationCallback();  // it stands where it stays

  // ---- The list ----
  void OnCallbackRevoke() override;
  void OnCallbackGetData(AppSNS::SearchType type, const Reply& reply) override;
  void OnCallbackSelectAppSNSData(bool is_revoke_mode, const AppSNS::AppSNSView::Work& work) override;
  void OnCallbackSelectUser(int /*user_id*/, const std::string& /*user_name*/) override {}
  void OnCallbackEndGetSNSData() override {}
  void OnCallbackAction(const Post& post) override { _interfaceObject->OnCallbackAction(post); }

  // ---- Menu and follow list ----
  void Report(bool is_user) override;
  void Block(const AppSNS::AppSNSUser& user) override;
  void SelectUser(const AppSNS::AppSNSUser& user) override;
  void OnClose() override {}
  void ChangeFollowState(const AppSNS::AppSNSUser& user, bool is_follower, bool is_follow_start) override;

  void Close() override {}  // the notice that posts are withdrawn

  // ---- The own profile ----
  void Close(bool is_changed) override;
  void OnBlockCallback(const AppSNS::AppSNSUser& user, bool is_start_block) override;

  bool IsSetupEnd = false;  // there was something to see

  Ref<SceneObject> _mainObject;
  Ref<SceneObject> _userInfoHaaderObject;
  Ref<SceneObject> _keywordHaaderObject;
  Ref<SceneObject> _deleteModeObject;
  Ref<AppSNS::DeleteDoneObject> _deleteDoneObject;
  Ref<AppSNS::AppSNSView> _appSNSView;
  Ref<LocalizationString> _title;
  Ref<Button> _backButton;
  Ref<Button> _menuButton;
  Ref<Button> _galleryButton;
  Ref<SceneObject> _galleryInvalidButton;
  Ref<FooterButtonLock> _galary_btn_lock;
  Ref<Button> _profileButton;
  Ref<Image> _userIconImage;
  Ref<Text> _userLvText;
  Ref<Text> _userNameText;
  Ref<SceneObject> _limitObject;
  Ref<Text> _limitImageText;
  Ref<Text> _limitMovieText;
  Ref<Button> _followeeButton;  // to those who follow the user
  Ref<Text> _followeeNumText;
  Ref<Button> _followerButton;  // to those whom the user follows
  Ref<Text> _followerNumText;
  Ref<AppSNS::FollowButton> _followButton;
  Ref<Image> _honerImage;
  Ref<RichText> _honorText;
  Ref<Button> _deleteOnButton;
  Ref<Button> _deleteButton;
  Ref<Button> _deleteCancelButton;
  Ref<Animator> _scrollViewAnimator;  // the list comes anew in each of its states
  Ref<SceneObject> _userNoneObject;
  Ref<SceneObject> _keywordNoneObject;
  Ref<Text> _keywordText;

 private:
  struct Visit {
    AppSNS::SearchInfo query;
    WayBack way_back;  // may be none
  };

  bool AddVisit(const AppSNS::SearchInfo& query, WayBack way_back = nullptr);
  Task GoBack();
  void BindButtons();
  void SetSearchInfo(const AppSNS::SearchInfo& query, bool is_shown_during_loading);
  Task WaitForFirstReply();
  void SetupGameObject();
  void ShowTitle(const char* key);
  void ShowListAs(const std::string& state);
  void SetUser(const Reply& reply);
  void UpdateUserInfo();
  void ShowOwnInfo();
  void ShowGallery();
  void SetUserIcon(int user_id);
  void ShowHonor(int honor_id);
  void UpdateMyUserInfo();
  void ShowProfile();
  void EnableDeleteMode(bool is_on);
  void OpenFollowList(bool is_follower);
  void OpenMenu();
  void OpenGallery();
  void Follow(const AppSNS::AppSNSUser& user, bool is_start);
  bool IsOwn() const;

  Host<IHomeSNSView> _interfaceObject;
  AppSNS::AppSNSResourceManager* _appSNSResourceManager = nullptr;
  bool IsGetFirstData = true;  // the next reply is the first of a search
  AppSNS::SearchInfo _nowSearchInfo;
  std::vector<Visit> _visits;  // since the panel was opened; the last one is shown
  bool _isReturning = false;   // to an earlier one: what has led on from there stays
  TaskHandle _goingBack;
  TaskHandle _waiting;                                    // for the first reply
  std::optional<AppSNS::SearchUserInfo> _searchUserInfo;  // none for a keyword
  bool _isStartFromProfile = false;
  int _oldHonorId = -1;  // whose picture is shown
  TaskHandle _honorLoading;

  ENGINE_DESCRIBE(HomeSNSView, AnimEndBehaviour, _mainObject, _userInfoHaaderObject, _keywordHaaderObject,
                  _deleteModeObject, _deleteDoneObject, _appSNSView, _title, _backButton, _menuButton,
                  _galleryButton, _galleryInvalidButton, _galary_btn_lock, _profileButton, _userIconImage,
                  _userLvText, _userNameText, _limitObject, _limitImageText, _limitMovieText, _followeeButton,
                  _followeeNumText, _followerButton, _followerNumText, _followButton, _honerImage, _honorText,
                  _deleteOnButton, _deleteButton, _deleteCancelButton, _scrollViewAnimator, _userNoneObject,
                  _keywordNoneObject, _keywordText)
};

// Tells the panel of the end of its opening animation.
class HomeSNSViewAnimationEvent : public Component {
 public:
  void EndAnimationCallback() { _homeSNSView->EndAnimationCallback(); }

  Ref<HomeSNSView> _homeSNSView;

 private:
  ENGINE_DESCRIBE(HomeSNSViewAnimationEvent, Component, _homeSNSView, EndAnimationCallback)
};

}  // namespace tovrik
