// Home: the root of all other pages, and the social network.
#pragma once

#include "src/app/HomeParams.h"
#include "src/app/PageBase.h"
#include "src/home/HomeContestView.h"
#include "src/home/HomeMode.h"
#include "src/home/HomeSNSView.h"
#include "src/home/HomeTopView.h"
#include "src/social/AppSNSDialogView2.h"
#include "src/social/AppSNSPostConfirmDialogView.h"
#include "src/social/contest/ContestDetailView.h"
#include "src/ui/widgets/HomeTopViewToggleText.h"

namespace engine {
class Animator;
}

namespace tovrik {

class AlbumDialogWithCanvas;
class NewsData;
class PlayerInfo;
class PresentBoxManager;
class StoneBar;

// Five tabs over one content area: the top, contests, and three feeds that share a list. A panel with a user
// or a search may lie over them, and a post over all. The source files: HomeWithSNS.cpp has the start and
// what opens by itself, HomeWithSNSTabs.cpp the tabs, HomeWithSNSPosts.cpp posts and what the views report.
class HomeWithSNS : public PageBase,
                    public HomeTopView::IHomeTopView,
                    public HomeSNSView::IHomeSNSView,
                    public HomeContestView::IHomeContestView,
                    public AppSNS::Contest::ContestDetailView::IContestDetailView,
                    public AppSNS::AppSNSView::IAppSNSView,
                    public AppSNS::AppSNSDialogView2::IAppSNSDialogView,
                    public AppSNS::AppSNSPostConfirmDialogView::IAppSNSPostConfirmDialogView,
                    public AppSNS::AppSNSResourceManager::IAppSNSResourceManager {
 public:
  using Mode = HomeMode;
  using Post = HomeTopView::Post;
  using Entry = HomeTopView::Entry;
  using User = AppSNS::AppSNSUser;

  void OnPreStartFrame() override;
  void StartFrame() override;
  void UpdateFrame() override;
  void DestroyFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  // ---- The top ----
  void OnCallbackGetData(const HomeTopView::Reply& reply) override;
  void OnClickSNSData(const Post& post) override { StartShowAppSNSDetail(post); }
  void OnClickContestData(int contest_id, const Entry& entry) override {
    StartShowContestImgDetail(contest_id, entry);
  }
  void ShowUserPage(int user_id, const std::string& user_name) override;
  void ChangeMode(int mode, int category) override;

  // ---- The panel ----
  void OnCloseHomeSNSView() override;
  void OnCallbackBlockUser(const User& user) override;
  void OnCallbackGetData(const HomeSNSView::Reply& reply, bool is_first) override;
  void OnCallbackSelectAppSNSData(const Post& post) override { StartShowAppSNSDetail(post); }
  void OnCallbackChangeUserInfo() override;
  void OnCallbackRevoke() override;  // only the panel lets posts be withdrawn
  void OnCallbackFollow() override;
  void OnCallbackAction(const Post& post) override;

  // ---- Contests ----
  void OnCallbackSelectContestData(int contest_id, const Entry& entry) override {
    StartShowContestImgDetail(contest_id, entry);
  }
  void OnCallbackSelectUser(int user_id, const std::string& user_name) override {
    ShowUserPage(user_id, user_name);
  }
  void OnClose(const Entry& entry) override;
  void Revoke(const Entry& entry) override;

  // ---- The list ----
  void OnCallbackGetData(AppSNS::SearchType type, const AppSNS::AppSNSView::Reply& reply) override;
  void OnCallbackSelectAppSNSData(bool is_revoke_mode, const AppSNS::AppSNSView::Work& work) override;
  void OnCallbackEndGetSNSData() override { SetEnableToggle(true); }

  // ---- A post; its user, and blocking, also from an entry ----
  void OnTouchUser(const User& user) override { ShowUserPage(user.user_id, user.name); }
  void OnClose(const Post& post) override;
  void Action(const Post& post) override { OnCallbackAction(post); }
  void Block(const User& user) override;

  // ---- The preview of a new post ----
  void OnChangeImage() override;
  void AfterPostCallback(const PhotographingData& photo) override;
  void OnCancel() override { CloseAlbum(); }

  void OnCallbackLoadEndResource() override;

  Ref<Animator> _animation;                 // with which the page opens
  Ref<SceneObject> _headerAnimationObject;  // lights up once when it is switched on
  Ref<SceneObject> _homeTopObject;
  Ref<SceneObject> _appSNSObject;
  Ref<SceneObject> _toggle2GroupObject;
  Ref<StoneBar> _stone_bar;
  Ref<Button> _present_button;
  Ref<Button> _mission_button;
  Ref<Button> _searchButton;
  Ref<Button> _news_button;
  Ref<SceneObject> _puresent_badge_obj;
  Ref<SceneObject> _news_badge_obj;
  Ref<SceneObject> _mission_badge_obj;
  Ref<SceneObject> _pickupKeywordObject;
  Ref<Text> _pickupKeywordText;
  Ref<PlayerInfo> _playerInfo;
  Ref<HomeTopView> _homeTopView;
  Ref<HomeContestView> _homeContestView;
  Ref<AppSNS::Contest::ContestDetailView> _contestDetailDialogView;
  Ref<AppSNS::AppSNSView> _appSNSView;
  Ref<HomeSNSView> _homeSNSView;
  Ref<SceneObject> _windowCanvas;
  Ref<AppSNS::AppSNSDialogView2> _appSNSDialogView2;
  Ref<Button> _postButton;
  std::vector<Ref<HomeTopViewToggleText>> _toggles;   // of the tabs, in their order
  std::vector<Ref<HomeTopViewToggleText>> _toggle2s;  // of what a feed can be narrowed to

 private:
  // ---- The start ----
  Task StartupCoroutine();
  static bool IsGuideDue();
  void BindButtons();
  void SetFooterActions();
  bool OpenFirstView(const HomeParams& params);
  bool IsFirstViewReady() const;
  void RequestNews();
  void ShowBadges();
  void ShowMoney();

  // ---- What opens by itself, one after the other ----
  Task StartLoginBonusCoroutine();
  void ShowVarietyWindow();
  Task AskForWork();
  bool ShowPurchases();
  Task ShowOpenPayment();
  void ShowNewlyNews();
  void ShowNewsDialog();
  void ShowPresentDialog(tovrik::Action end_action);

  // ---- Tabs ----
  void BindToggles();
  void BindContestTab();
  void FitTabs();
  void OnToggle(Mode mode);
  void OnToggle2(size_t index);
  void ShowTopPage();
  void ShowContestPage(int contest_id);
  void ShowAppSNSListPickupPage();
  void ShowAppSNSListNewPage(NewCategory category);
  void ShowAppSNSListActionRakningPage();
  void ShowOnly(const Ref<SceneObject>& content, Mode mode);
  void ChangeNewCategory(NewCategory category);
  void ChangeActionRankingType(AppSNS::ActionRankingType type);
  void UpdateToggle2GroupButton(const std::vector<const char*>& labels);
  void Search(const AppSNS::SearchInfo& query);
  void ReSearch();
  void SetKeyword(bool is_on, const std::string& keyword = "");
  void SetEnableToggle(bool is_on);
  void SetToggleOnNoCallback(const std::vector<Ref<HomeTopViewToggleText>>& group, size_t index);
  void UpdateTab();  // pictures have come
  bool IsListMode() const { return _mode >= Mode::Pickup; }

  // ---- Users and searches ----
  void ShowHomeSNSView(const AppSNS::SearchInfo& query);
  void ShowOwnPage();
  void OpenSearchDialog();

  // ---- Posts ----
  void StartShowAppSNSDetail(const Post& post);
  void StartShowContestImgDetail(int contest_id, const Entry& entry);
  Task ShowAppSNSDialogView(Post post, bool is_again);
  Task ShowContestImgDetailCoroutinue(int contest_id, Entry entry);
  Task WaitForPictures(AppSNS::AppSNSView::Work work);
  Task AddLatePictures(AppSNS::AppSNSView::Work work, tovrik::Action add);
  std::shared_ptr<Sprite> PictureOf(const AppSNS::AppSNSDataSuperClass& work);
  void OnPostButtonDown();
  void ShowAlbumSelectDialog();
  void CloseAlbum();
  void RefreshAfterPost();

  AppSNS::AppSNSResourceManager _appSNSResourceManager;
  AppSNS::ActionRankingType _selectActionRankingType = AppSNS::ActionRankingType::Recent;
  Mode _mode = Mode::Top;
  bool _isHomeSNSView = false;      // the panel is open
  bool _isEnableToggle = false;     // off while code chooses a tab
  bool _isContestResearch = false;  // when the panel closes
  bool _isNeedUpdateData = true;    // the list no longer is as the server has it
  TaskHandle _detailTask;
  TaskHandle _latePictures;       // of the post or entry that is open
  HomeSNSView::WayBack _wayBack;  // to the post or entry that is open
  Ref<AlbumDialogWithCanvas> _albumDialogWithCanvas;

  bool _isShowIndividualNotice = false;
  bool _isEnableVarietyWindow = false;
  bool _asks_for_payments = true;
  bool _isFirstTimeShowWindow = true;
  bool _is_present_box_open = false;
  bool _exists_newly_news = false;
  std::shared_ptr<NewsData> _tmp_news_data;
  Ref<PresentBoxManager> _present_box;  // while it is open

  ENGINE_DESCRIBE(HomeWithSNS, PageBase, _animation, _headerAnimationObject, _homeTopObject, _appSNSObject,
                  _toggle2GroupObject, _stone_bar, _present_button, _mission_button, _searchButton,
                  _news_button, _puresent_badge_obj, _news_badge_obj, _mission_badge_obj,
                  _pickupKeywordObject, _pickupKeywordText, _playerInfo, _homeTopView, _homeContestView,
                  _contestDetailDialogView, _appSNSView, _homeSNSView, _windowCanvas, _appSNSDialogView2,
                  _postButton, _toggles, _toggle2s)
};

}  // namespace tovrik
