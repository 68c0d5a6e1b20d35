// The page of one contest: what it is about, how far it is, the user's own entry, and the lists of all.
#pragma once

#include "src/social/AppSNSView.h"
#include "src/social/contest/ContestPostConfirmDialogView.h"
#include "src/social/contest/ContestRecords.h"

#include <array>
#include <map>

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

namespace tovrik {
class AlbumDialogWithCanvas;
class HomeTopViewToggleText;
}  // namespace tovrik

namespace tovrik::AppSNS::Contest {

//   _contest->Init(*this, _media, *this);   // the host calls UpdateFrame each frame
//   _contest->SetupContest(contest_id);     // and Show, once IsSetupEnd(contest_id)
class ContestMainView : public Component,
                        public AppSNSView::IAppSNSView,
                        public ContestPostConfirmDialogView::IContestPostConfirmDialogView {
 public:
  static constexpr const char* ABOUT_CONTEST_URL = "/help/help.html#menu2.2";
  static constexpr const char* NOTES_FOR_CONTEST_URL = "/contest/notes.html";

  class IContestMainView {
   public:
    virtual ~IContestMainView() = default;
    virtual void OnCallbackSelectContestData(int contest_id, const std::shared_ptr<ContestData>& entry) = 0;
    virtual void OnCallbackSelectUser(int user_id, const std::string& user_name) = 0;
    virtual void OnShowContestList() = 0;  // the user looks for other contests
    virtual void OnChangeEntry() {}        // the user has entered, or has withdrawn
  };

  // The manager and the runner of its tasks must outlive the view, which loads while it is hidden.
  void Init(Host<IContestMainView> host, AppSNSResourceManager& media, Component& task_runner);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  void Close();  // nobody looks any more: gives back what it shows

  // A negative id means the contest that is on.
  void SetupContest(int contest_id);
  bool IsSetupEnd(int contest_id) const;
  void UpdateFrame();
  void UpdateAfterRevoke();  // the user's entry is withdrawn
  // The list, if it is shown; else it is fetched anew when it is opened.
  void ReSearch();
  void BlockRefresh();

  // ---- The lists ----
  void OnCallbackRevoke() override {}
  void OnCallbackGetData(SearchType /*type*/, const AppSNSView::Reply& /*reply*/) override {}
  void OnCallbackSelectAppSNSData(bool is_revoke_mode, const AppSNSView::Work& work) override;
  void OnCallbackSelectUser(int user_id, const std::string& user_name) override;
  void OnCallbackEndGetSNSData() override { EnableToggles(true); }
  void OnCallbackAction(const std::shared_ptr<AppSNSData>& /*post*/) override {}

  // ---- The preview of a photo that is to enter ----
  void OnChangeImage() override;
  void AfterPostCallback(const PhotographingData& photo) override;
  void OnCancel() override { ClosePicker(); }

  Ref<SceneObject> _noContestObject;
  Ref<SceneObject> _contestObject;
  Ref<SceneObject> _toggleGroupObject;
  Ref<HomeTopViewToggleText> _toggleTop;
  Ref<HomeTopViewToggleText> _toggleAllList;
  Ref<HomeTopViewToggleText> _toggleVoteList;
  Ref<HomeTopViewToggleText> _toggleFollowList;
  Ref<HomeTopViewToggleText> _toggleRankingList;
  Ref<HomeTopViewToggleText> _toggleResultRankingList1;
  Ref<HomeTopViewToggleText> _toggleResultRankingList2;

  Ref<ScrollView> _topPageScrollRect;  // the top page
  Ref<SceneObject> _artListObject;     // the page of the lists
  Ref<AppSNSView> _appSNSView;

  Ref<Image> _backImage;
  Ref<Text> _titleText;
  Ref<Text> _mainThema;
  Ref<Text> _subThema;
  Ref<SceneObject> _inYokokuPeriodObject;
  Ref<Text> _inYokokuPeriodDateText;
  Ref<SceneObject> _inPeriodObject;
  Ref<Text> _inPeriodDateText;
  Ref<SceneObject> _inVotePeriodObject;
  Ref<Text> _inVotePeriodDateText;
  Ref<SceneObject> _inResultWaitObject;
  Ref<SceneObject> _inResultPeirodObject;

  Ref<SceneObject> _rankObject;
  Ref<Text> _rankText;
  Ref<Text> _rankingPointText;
  Ref<SceneObject> _imageFrameImage;  // around the user's entry
  Ref<Image> _postImage;
  Ref<SceneObject> _notPostObject;
  Ref<SceneObject> _alreadyPostObject;
  Ref<Button> _joinButtonFirst;
  Ref<Button> _joinButtonEdit;  // to enter with another photo
  Ref<Button> _revokeButton;

  Ref<Button> _aboutContestButton;
  Ref<Button> _rewardButton;
  Ref<Button> _notesButton;
  Ref<Button> _kakoButton;  // to earlier contests

 private:
  std::array<Ref<HomeTopViewToggleText>, 7> Toggles() const;
  void BindButtons();
  void BindToggle(const Ref<HomeTopViewToggleText>& toggle, Action action);
  void EnableToggles(bool is_enabled);
  void SetToggleOnNoCallback(const Ref<HomeTopViewToggleText>& toggle);

  // ---- The top page ----
  void ShowTopPage(MContestPtr contest);
  Task LoadContest(MContestPtr contest);
  Task LoadTopImage(int contest_id);
  Task FetchJoinInfo(int contest_id);
  void ShowContestInfo();
  void ShowPeriod(ContestStatus status);
  void ShowOwnEntry(ContestStatus status);
  void ShowTabs(ContestStatus status);
  void UpdatePostImage();

  void ShowList(SearchType type);

  // ---- The user's entry ----
  void OpenPicker();
  void OnSelectPhoto(const std::shared_ptr<const PhotographingData>& photo);
  void ClosePicker();
  Task ShowNewEntry();
  void AskToRevoke();

  Host<IContestMainView> _interfaceObject;
  AppSNSResourceManager* _appSNSResourceManager = nullptr;
  Ref<Component> _taskRunner;
  TaskHandle _loading;  // of the contest that was asked for last
  TaskHandle _loadingTopImage;
  ContestInfo _contestInfo;
  std::map<int, std::shared_ptr<JoinInfo>> _contestJoinInfoDict;  // by contest, until the next phase begins
  int _begunPhases = -1;
  Ref<AlbumDialogWithCanvas> _albumDialogWithCanvas;
  Vec2 _postImageSize{0};  // as the template has it
  bool _isSetPostImage = false;
  double _pictureDeadline = 0;  // after which the contest is shown without them
  bool _isShowList = false;
  bool _isEnableToggle = true;  // off while code chooses a tab
  SearchType _nowSearchType = SearchType::ContestALL;

  ENGINE_DESCRIBE(ContestMainView, Component, _noContestObject, _contestObject, _toggleGroupObject,
                  _toggleTop, _toggleAllList, _toggleVoteList, _toggleFollowList, _toggleRankingList,
                  _toggleResultRankingList1, _toggleResultRankingList2, _topPageScrollRect, _artListObject,
                  _appSNSView, _backImage, _titleText, _mainThema, _subThema, _inYokokuPeriodObject,
                  _inYokokuPeriodDateText, _inPeriodObject, _inPeriodDateText, _inVotePeriodObject,
                  _inVotePeriodDateText, _inResultWaitObject, _inResultPeirodObject, _rankObject, _rankText,
                  _rankingPointText, _imageFrameImage, _postImage, _notPostObject, _alreadyPostObject,
                  _joinButtonFirst, _joinButtonEdit, _revokeButton, _aboutContestButton, _rewardButton,
                  _notesButton, _kakoButton)
};

}  // namespace tovrik::AppSNS::Contest
