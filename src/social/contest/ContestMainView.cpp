/*
 * Runs a contest's page: a top page with the user's own entry, and lists of entries behind tabs.
 * SetupContest leads to ShowTopPage, whose task LoadContest gets the user's record, from
 * _contestJoinInfoDict or the server, and then lets ShowContestInfo fill the page. Pictures come
 * later: the top image through a task, the own entry's through UpdateFrame, which asks the
 * resource manager anew on each call. _contestInfo holds the contest on show and is replaced by
 * LoadContest, so the later steps rely on that having run. Posting and withdrawing change the
 * record, tell the host and show the page again.
 */
#include "src/social/contest/ContestMainView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/BootSetting.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/photo/AlbumDialogWithCanvas.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/contest/ContestApiHandlers.h"
#include "src/social/contest/ContestRewardListDialogView.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/WebviewDialogView.h"
#include "src/ui/widgets/HomeTopViewToggleText.h"

namespace tovrik::AppSNS::Contest {

ENGINE_COMPONENT(ContestMainView)

namespace {

// Any negative id means the default contest. Callers have to expect none.
MContestPtr FindContest(int contest_id) {
  return contest_id < 0 ? MContest::GetSceneDefualtContestData()
                        : MDataMgr::Instance().GetMContestHolder().GetData(contest_id);
}

void OpenPage(const std::string& path) {
  Prefab::WebviewDialogView::OpenPage(BootSetting::HtmlServerUrl() + path);
}

// BeforeVotePeriod belongs here too: the page still shows the entry part, but ShowOwnEntry lets
// the join buttons be pressed in JoinPeriod alone.
bool IsForEntries(ContestStatus status) {
  return status == ContestStatus::JoinPeriod || status == ContestStatus::BeforeVotePeriod;
}

bool HasResults(ContestStatus status) {
  return status == ContestStatus::ResultPeriod || status == ContestStatus::EndResult;
}

}  // namespace

void ContestMainView::Init(Host<IContestMainView> host, AppSNSResourceManager& media,
                           Component& task_runner) {
  _interfaceObject = host;
  _appSNSResourceManager = &media;
  _taskRunner = task_runner;
  // Taken before the first picture: UpdatePostImage changes the height, and needs the template's
  // own to go back to when there is no picture.
  _postImageSize = _postImage->Owner().Rect().Size();
  BindButtons();
  _appSNSView->Init(*this, media);
  _appSNSView->EnableMultiColnumMode(true);
  _contestObject->SetActive(false);
  _noContestObject->SetActive(false);
}

void ContestMainView::BindButtons() {
  Util::SetButtonAct(_aboutContestButton, [] { OpenPage(ABOUT_CONTEST_URL); });
  Util::SetButtonAct(_notesButton, [] { OpenPage(NOTES_FOR_CONTEST_URL); });
  Util::SetButtonAct(_kakoButton, [this] { _interfaceObject->OnShowContestList(); });
  Util::SetButtonAct(_rewardButton, [this] {
    auto& rewards = ContestRewardListDialogView::Create();
    rewards.SetData(_contestInfo.MContest);
    rewards.Show();
  });
  for (const Ref<Button>& button : {_joinButtonFirst, _joinButtonEdit})
    Util::SetButtonAct(button, [this] { OpenPicker(); });
  Util::SetButtonAct(_revokeButton, [this] { AskToRevoke(); });

  BindToggle(_toggleTop, [this] { ShowTopPage(_contestInfo.MContest); });
  for (const auto& [toggle, type] : {std::pair(_toggleAllList, SearchType::ContestALL),
                                     {_toggleFollowList, SearchType::ContestFollwer},
                                     {_toggleVoteList, SearchType::ContestVote},
                                     {_toggleRankingList, SearchType::ContestRanking},
                                     {_toggleResultRankingList1, SearchType::ContestResultRanking1},
                                     {_toggleResultRankingList2, SearchType::ContestResultRanking2}})
    BindToggle(toggle, [this, type] { ShowList(type); });
}

void ContestMainView::Close() {
  // Tasks first, or one still waiting could put a picture or a record back after the release.
  _loading.Stop();
  _loadingTopImage.Stop();
  SetPicture(*_backImage, nullptr);
  _contestInfo.Release();
}

// ---- Tabs -------------------------------------------------------------------------------------

std::array<Ref<HomeTopViewToggleText>, 7> ContestMainView::Toggles() const {
  return {_toggleTop,
          _toggleAllList,
          _toggleVoteList,
          _toggleFollowList,
          _toggleRankingList,
          _toggleResultRankingList1,
          _toggleResultRankingList2};
}

void ContestMainView::BindToggle(const Ref<HomeTopViewToggleText>& toggle, Action action) {
  // Acts on switching on only; a toggle that goes off does nothing, and neither does a change made
  // by SetToggleOnNoCallback.
  toggle->SetValueChangedFunc([this, action = std::move(action)](bool is_on) {
    if (is_on && _isEnableToggle) action();
  });
}

void ContestMainView::EnableToggles(bool is_enabled) {
  for (const auto& toggle : Toggles()) toggle->EnableToggle(is_enabled);
}

void ContestMainView::SetToggleOnNoCallback(const Ref<HomeTopViewToggleText>& toggle) {
  // The flag mutes the actions while the toggles are set; without it, marking the top tab in
  // ShowTopPage could call ShowTopPage again.
  _isEnableToggle = false;
  for (const auto& other : Toggles()) other->SetIsOn(other == toggle);  // hidden ones are in no group
  toggle->Select();
  _isEnableToggle = true;
}

void ContestMainView::ShowTabs(ContestStatus status) {
  const bool is_vote = status == ContestStatus::VotePeriod, has_results = HasResults(status);
  _toggleGroupObject->SetActive(is_vote || has_results);
  for (const auto& toggle : {_toggleAllList, _toggleFollowList, _toggleVoteList, _toggleRankingList})
    toggle->Owner().SetActive(is_vote);
  for (const auto& toggle : {_toggleResultRankingList1, _toggleResultRankingList2})
    toggle->Owner().SetActive(has_results);
}

// ---- The top page -----------------------------------------------------------------------------

void ContestMainView::SetupContest(int contest_id) {
  EnableToggles(true);  // a list may have been left while it was fetched
  ShowTopPage(FindContest(contest_id));
}

// True without a contest, as there is nothing to wait for. Else the user's record has to be there,
// and after it both pictures or the deadline that ShowContestInfo sets, so a slow picture holds
// the page up for a limited time.
bool ContestMainView::IsSetupEnd(int contest_id) const {
  const MContestPtr contest = FindContest(contest_id);
  if (!contest) return true;
  if (!_contestJoinInfoDict.contains(contest->contest_id) || !_contestInfo._response) return false;
  return (_contestInfo.IsEndLoadTopImage && _isSetPostImage) || Time::Now() >= _pictureDeadline;
}

// Takes its own copy of the pointer: the top tab passes _contestInfo.MContest, and LoadContest
// replaces _contestInfo.
void ContestMainView::ShowTopPage(MContestPtr contest) {
  _isShowList = false;
  _isSetPostImage = false;
  _topPageScrollRect->Owner().SetActive(true);
  _artListObject->SetActive(false);
  SetToggleOnNoCallback(_toggleTop);
  // An earlier load is stopped, or it could go on and fill the page for its own contest.
  _loading.Stop();
  _loading = _taskRunner->StartTask(LoadContest(std::move(contest)));
}

Task ContestMainView::LoadContest(MContestPtr contest) {
  // Sets the other fields back to their defaults too, so no record or top image of the last
  // contest counts as loaded.
  _contestInfo = {.MContest = contest};
  _noContestObject->SetActive(!contest);
  _contestObject->SetActive(contest != nullptr);
  if (!contest) co_return;
  const int contest_id = contest->contest_id;
  const int begun_phases = BegunPhases();
  // Records carry the contest's phase, so all are dropped once another phase has begun since they
  // came.
  if (std::exchange(_begunPhases, begun_phases) != begun_phases) _contestJoinInfoDict.clear();
  if (!_contestJoinInfoDict.contains(contest_id)) co_await FetchJoinInfo(contest_id);
  // Shared with the dictionary, not copied: UpdateAfterRevoke changes both at once.
  _contestInfo._response = _contestJoinInfoDict.at(contest_id);
  ShowContestInfo();
}

Task ContestMainView::FetchJoinInfo(int contest_id) {
  // Erased first, since the wait below ends as soon as a record is there and would otherwise take
  // the old one.
  _contestJoinInfoDict.erase(contest_id);
  ContestGetApiHandler::GetData(contest_id, [view = Ref(*this), contest_id](const JoinInfo& info) {
    if (view) view->_contestJoinInfoDict[contest_id] = std::make_shared<JoinInfo>(info);
  });
  co_await Until{[this, &contest_id] { return _contestJoinInfoDict.contains(contest_id); }};
}

Task ContestMainView::LoadTopImage(int contest_id) {
  SetPicture(*_backImage, nullptr);
  _contestInfo._topImage = co_await Contest::LoadTopImage(contest_id);
  // Set whether or not an image came, so IsSetupEnd doesn't wait for one that can't be had.
  _contestInfo.IsEndLoadTopImage = true;
  SetPicture(*_backImage, _contestInfo._topImage);
}

// Needs the contest and the record in _contestInfo. Called again after a post or a withdrawal, and
// then too it starts the deadline, scrolls to the top and loads the top image anew.
void ContestMainView::ShowContestInfo() {
  const MContest& contest = *_contestInfo.MContest;
  const ContestStatus status = _contestInfo._response->contest_status;
  const MDataMgr& master = MDataMgr::Instance();
  _titleText->SetText(master.GetTextString(contest.title_id));
  _mainThema->SetText(master.GetTextString(contest.thema_id));
  _subThema->SetText(master.GetTextString(contest.sub_thema_id));
  _pictureDeadline = Time::Now() + AppSNSResourceManager::PATIENCE;
  ShowTabs(status);
  ShowPeriod(status);
  ShowOwnEntry(status);
  _topPageScrollRect->StopMovement();
  _topPageScrollRect->SetNormalizedPosition(Axis::Vertical, 1);
  _loadingTopImage.Stop();
  _loadingTopImage = _taskRunner->StartTask(LoadTopImage(contest.contest_id));
}

void ContestMainView::ShowPeriod(ContestStatus status) {
  const MContest& contest = *_contestInfo.MContest;
  _inYokokuPeriodObject->SetActive(status == ContestStatus::Yokoku);
  _inPeriodObject->SetActive(IsForEntries(status));
  _inVotePeriodObject->SetActive(status == ContestStatus::VotePeriod);
  _inResultWaitObject->SetActive(status == ContestStatus::WaitingResult);
  _inResultPeirodObject->SetActive(HasResults(status));
  _inYokokuPeriodDateText->SetText(DateText("contest_from_start_date_text", contest.join_start_time));
  _inPeriodDateText->SetText(DateText("contest_until_end_date_text", contest.join_end_time));
  _inVotePeriodDateText->SetText(
      DateText("contest_until_vote_end_date_text", contest.second_period_end_time));
}

void ContestMainView::ShowOwnEntry(ContestStatus status) {
  const JoinInfo& own = *_contestInfo._response;
  const bool is_for_entries = IsForEntries(status);
  _notPostObject->SetActive(is_for_entries && !own.is_join);
  _alreadyPostObject->SetActive(is_for_entries && own.is_join);
  // In the entry phases the frame stands there also without an entry; later only for those who
  // have one.
  _imageFrameImage->SetActive(is_for_entries || (own.is_join && status > ContestStatus::Yokoku));
  _joinButtonFirst->Owner().SetActive(is_for_entries && !own.is_join);
  _joinButtonEdit->Owner().SetActive(is_for_entries && own.is_join);
  for (const Ref<Button>& button : {_joinButtonFirst, _joinButtonEdit})
    button->SetInteractable(status == ContestStatus::JoinPeriod);
  _revokeButton->Owner().SetActive(is_for_entries);
  // Unlike the join buttons, this one works in BeforeVotePeriod too: an entry can then be
  // withdrawn but not changed.
  _revokeButton->SetInteractable(own.is_join);

  _rankObject->SetActive(status == ContestStatus::VotePeriod || HasResults(status));
  _rankText->SetText(RankText(own.ranking, "own_rank"));
  _rankingPointText->SetText(own.ranking > 0 ? FilledText("own_votes", {{"{0}", own.ranking_point}})->text
                                             : "-");
  UpdatePostImage();
}

// As wide as the template has it, and as high as the picture wants.
void ContestMainView::UpdatePostImage() {
  const JoinInfo& own = *_contestInfo._response;
  const bool is_shown = own.is_join && own.contest_status > ContestStatus::Yokoku;
  std::shared_ptr<Sprite> picture;
  if (is_shown) picture = _appSNSResourceManager->GetSpriteAndRequestLoad(own.man_id, own.ImageURL(), true);
  // One that can't be had is stored as none.
  _isSetPostImage =
      !is_shown || picture || _appSNSResourceManager->IsStoredSprite(own.man_id, own.ImageURL());
  // UpdateFrame comes here again and again, so the layout is touched only when the picture
  // changes.
  if (picture == _postImage->GetSprite()) return;
  const float width = _postImageSize.x;
  SetPicture(*_postImage, picture);
  // With a template of 300 by 200, a picture of 600 by 900 gets 300 by 450, and without a picture
  // it is 300 by 200 again.
  _postImage->Owner().Rect().SetSize(
      {width, picture ? width * picture->Size().y / picture->Size().x : _postImageSize.y});
}

void ContestMainView::UpdateFrame() {
  if (_isShowList)
    _appSNSView->UpdateList();
  else if (_contestInfo._response)
    UpdatePostImage();
}

// ---- The lists --------------------------------------------------------------------------------

void ContestMainView::ShowList(SearchType type) {
  // Locked while the list is fetched, so the tabs can't start a second search meanwhile;
  // SetupContest unlocks them in any case.
  EnableToggles(false);
  _isShowList = true;
  _nowSearchType = type;
  _topPageScrollRect->Owner().SetActive(false);
  _artListObject->SetActive(true);
  // Relies on the order of SearchType: ContestResultRanking1 and whatever follows it get no
  // multi-column mode.
  _appSNSView->EnableMultiColnumMode(type < SearchType::ContestResultRanking1);
  _appSNSView->Search({.SearchType = type, .ContestId = _contestInfo.MContest->contest_id});
}

void ContestMainView::ReSearch() {
  if (_isShowList) _appSNSView->ReSearch();
}

void ContestMainView::BlockRefresh() {
  if (_isShowList) _appSNSView->BlockRefresh();
}

void ContestMainView::OnCallbackSelectAppSNSData(bool /*is_revoke_mode*/, const AppSNSView::Work& work) {
  if (const auto entry = std::dynamic_pointer_cast<ContestData>(work))
    _interfaceObject->OnCallbackSelectContestData(_contestInfo.MContest->contest_id, entry);
}

void ContestMainView::OnCallbackSelectUser(int user_id, const std::string& user_name) {
  _interfaceObject->OnCallbackSelectUser(user_id, user_name);
}

// ---- Entering ---------------------------------------------------------------------------------

void ContestMainView::OpenPicker() {
  // One picker at a time; while it sleeps behind the confirm dialog it counts as open.
  if (_albumDialogWithCanvas) return;
  _albumDialogWithCanvas = AlbumDialogWithCanvas::CreateForContestPost(
      [this](const std::shared_ptr<const PhotographingData>& photo) { OnSelectPhoto(photo); }, "");
  _albumDialogWithCanvas->Show();
}

void ContestMainView::OnSelectPhoto(const std::shared_ptr<const PhotographingData>& photo) {
  // Put to sleep, not closed, so OnChangeImage can wake it for another choice.
  _albumDialogWithCanvas->SleepHide();
  ContestPostConfirmDialogView::Create(*this, _contestInfo.MContest->contest_id, *photo).Show();
}

void ContestMainView::OnChangeImage() {
  if (_albumDialogWithCanvas) _albumDialogWithCanvas->WakeupShow();
}

void ContestMainView::ClosePicker() {
  if (_albumDialogWithCanvas) _albumDialogWithCanvas->Hide();
}

void ContestMainView::AfterPostCallback(const PhotographingData& /*photo*/) {
  ClosePicker();
  _interfaceObject->OnChangeEntry();
  DoneDialog::Show(GetTextData("作品を投稿しました。")->text, [view = Ref(*this)] {
    // Kept in _loading, so Close or a new ShowTopPage stops it.
    if (view) view->_loading = view->_taskRunner->StartTask(view->ShowNewEntry());
  });
}

Task ContestMainView::ShowNewEntry() {
  const MContestPtr contest = _contestInfo.MContest;
  co_await FetchJoinInfo(contest->contest_id);
  const auto own = _contestJoinInfoDict.at(contest->contest_id);
  // Has to come before ShowContestInfo asks for the picture, or the stored one of an earlier photo
  // could be shown for the same id and address.
  _appSNSResourceManager->ReleaseAndDeleteCacheContestData(own->man_id, own->ImageURL());
  _contestInfo._response = own;
  ShowContestInfo();
}

// ---- Withdrawing ------------------------------------------------------------------------------

void ContestMainView::AskToRevoke() {
  // Read now, since the page may have moved to another contest or been closed when the user
  // confirms.
  const int64_t man_id = _contestInfo._response->man_id;
  AppSNSRevokeApiHandler::ShowContestRevokeConfirmDialogView([view = Ref(*this), man_id] {
    AppSNSRevokeApiHandler::StartRevoke({man_id}, [view] {
      if (view) view->UpdateAfterRevoke();
    });
  });
}

void ContestMainView::UpdateAfterRevoke() {
  // The page may be loading when the answer comes, and have no record yet.
  if (!_contestInfo._response) return;
  // Also marks the record in the dictionary, so a later visit in the same phase shows the entry as
  // withdrawn without asking the server.
  _contestInfo._response->is_join = false;
  _interfaceObject->OnChangeEntry();
  if (_isShowList)
    ShowList(_nowSearchType);
  else
    ShowContestInfo();
}

}  // namespace tovrik::AppSNS::Contest
