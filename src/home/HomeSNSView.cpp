/*
 * Shows the posts of one search, either a user's page or a keyword's, and keeps the trail of
 * searches that led there. Show and SelectUser add to _visits and call SetSearchInfo, which starts
 * the search; the first reply, marked by IsGetFirstData, sets up the header and, for a user,
 * _searchUserInfo. willClose goes back by one visit, runs its way back if it has one, and tells
 * the host when no visit is left. Init must come first, because it supplies the host and the
 * picture manager that the other methods use.
 */
#include "src/home/HomeSNSView.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/Footer.h"
#include "src/app/FooterButtonLock.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialReleaseFunctionLockManager.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/FollowButton.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/works/WorkParams.h"

namespace tovrik {

ENGINE_COMPONENT(HomeSNSView)
ENGINE_COMPONENT(HomeSNSViewAnimationEvent)

using AppSNS::AppSNSUser;
using AppSNS::SearchType;

static IDataMgr& Own() {
  return UserData::Instance().IDataMgr();
}

bool HomeSNSView::IsOwn() const {
  // Before a user's first reply, and during a keyword search, there is no user info, so the answer
  // is false.
  return _searchUserInfo && _searchUserInfo->UserId == Own().IUser().user_id;
}

// ---- Opening and closing ----------------------------------------------------------------------

void HomeSNSView::Init(Host<IHomeSNSView> host, AppSNS::AppSNSResourceManager& media) {
  _interfaceObject = host;
  _appSNSResourceManager = &media;
  BindButtons();
  _appSNSView->Init(*this, media);
  _appSNSView->EnableMultiColnumMode(true);
  _followButton->Init([this](const AppSNSUser& user, bool is_start) {
    Follow(user, is_start);
    return true;
  });
  _deleteDoneObject->Init(*this);
  _deleteModeObject->SetActive(false);
}

void HomeSNSView::BindButtons() {
  Util::SetButtonAct(
      _backButton, [this] { willClose(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_menuButton, [this] { OpenMenu(); });
  Util::SetButtonAct(_profileButton, [this] { ShowProfile(); });
  Util::SetButtonAct(_followeeButton, [this] { OpenFollowList(false); });
  Util::SetButtonAct(_followerButton, [this] { OpenFollowList(true); });
  Util::SetButtonAct(_galleryButton, [this] { OpenGallery(); });
  Util::SetButtonAct(_deleteButton, [this] { _appSNSView->RevokeSelectedData(); });
  Util::SetButtonAct(_deleteOnButton, [this] { EnableDeleteMode(true); });
  Util::SetButtonAct(
      _deleteCancelButton, [this] { EnableDeleteMode(false); }, DEFAULT_SE::CANCEL);
}

// Opens the view on a search, or adds the search to the trail if the view is already open.
void HomeSNSView::Show(const AppSNS::SearchInfo& query, WayBack way_back) {
  _isStartFromProfile = false;
  // Hiding ends the closing at once, so that the next line can find the view inactive and drop the
  // old trail.
  if (IsClosing()) Hide();  // it opens anew
  if (!IsActive()) _visits.clear();
  // A repeated query is ignored only once its first reply is in; while that is still awaited, the
  // search is started again.
  if (!AddVisit(query, std::move(way_back)) && !IsGetFirstData) return;  // it stays as it is
  AnimEndBehaviour::Show();
  _deleteDoneObject->Hide();
  SetSearchInfo(query, false);
}

// What is shown already doesn't open on top of itself: false.
bool HomeSNSView::AddVisit(const AppSNS::SearchInfo& query, WayBack way_back) {
  const auto page_of = [](const AppSNS::SearchInfo& info) {
    // The user's name is left out: the same user under a changed name is still the same page.
    return std::tie(info.SearchType, info.SearchUserId, info.Keyword);
  };
  // A visit with a way back is added even if it shows the same page, or that way back would be
  // lost.
  if (!way_back && !_visits.empty() && page_of(_visits.back().query) == page_of(query)) return false;
  _visits.push_back({query, std::move(way_back)});
  return true;
}

void HomeSNSView::ShowStartByProfile() {
  // Read by Close: when the profile closes, the view goes on to the user's own posts.
  _isStartFromProfile = true;
  AnimEndBehaviour::Show();
  _keywordHaaderObject->SetActive(false);
  ShowTitle("プロフィール");
  ShowListAs("Normal");
  // No search has run yet, so the header is filled from the user data on the device.
  UpdateMyUserInfo();
  ShowProfile();
  // Set by hand, since otherwise only the first reply of a search does it.
  IsSetupEnd = true;
}

void HomeSNSView::willClose() {
  // Going back takes time, and a second tap meanwhile would remove two visits.
  if (!IsActive() || IsClosing() || _goingBack.IsRunning()) return;
  // While posts are being chosen for deletion, the first step back only ends that mode.
  if (_deleteModeObject->IsActiveSelf()) return EnableDeleteMode(false);
  _goingBack = StartTask(GoBack());
}

Task HomeSNSView::GoBack() {
  // The visit is taken off before its way back runs, so the trail already ends with the page to
  // return to.
  const Visit left = _visits.empty() ? Visit() : std::move(_visits.back());
  if (!_visits.empty()) _visits.pop_back();
  // Pages of users blocked meanwhile are skipped. With A, B and C in the trail and B blocked,
  // leaving C leads to A.
  std::erase_if(_visits,
                [](const Visit& visit) { return Own().IAppSNSBlockMgr().IsBlock(visit.query.SearchUserId); });
  if (left.way_back) {
    const TaskHandle showing =
        StartTask(left.way_back());  // on its own: if it fails, the way back stays open
    co_await Until{[&showing] { return !showing.IsRunning(); }};
  }
  if (!_visits.empty()) {
    // The present page stays visible during this search, because it counts as shown during
    // loading.
    SetSearchInfo(_visits.back().query, true);
    // Must follow SetSearchInfo, which clears it; OnCallbackGetData then tells the host that this
    // is not a new page.
    _isReturning = true;
    co_return;
  }
  CancelHideAnim();
  // With no visit left, it is the host that decides what happens to the view.
  _interfaceObject->OnCloseHomeSNSView();
}

// ---- Searching --------------------------------------------------------------------------------

void HomeSNSView::SetSearchInfo(const AppSNS::SearchInfo& query, bool is_shown_during_loading) {
  _deleteModeObject->SetActive(false);
  _appSNSView->EnableRevokeMode(false);
  // Marks the next reply as the first, the one that rebuilds the header.
  IsGetFirstData = true;
  _isReturning = false;
  if (!is_shown_during_loading) _mainObject->SetActive(false);
  _menuButton->Owner().SetActive(false);
  _deleteOnButton->Owner().SetActive(false);
  _nowSearchInfo = query;
  // One task serves searches that overlap: it watches the flag, which each new search sets again,
  // and not a particular search.
  if (!_waiting.IsRunning()) _waiting = StartTask(WaitForFirstReply());
  // Comes last, because the reply is read against _nowSearchInfo and the flags set above.
  _appSNSView->Search(query);
}

// Until then the buttons are those of the search before.
Task HomeSNSView::WaitForFirstReply() {
  // Held by the coroutine, so it goes when the wait ends or the task is stopped.
  const LightLoadingPanel panel;
  co_await Until{[this] { return !IsGetFirstData; }};
}

void HomeSNSView::OnCallbackGetData(SearchType /*type*/, const Reply& reply) {
  // Later replies to the same search find the flag cleared; they leave the header alone and are
  // only passed on to the host.
  const bool is_first = std::exchange(IsGetFirstData, false);
  if (is_first) {
    // Has to come before SetUser, since it clears _searchUserInfo, which SetUser then fills.
    SetupGameObject();
    if (_nowSearchInfo.SearchType == SearchType::UserId) SetUser(reply);
    _appSNSView->Layout();
    IsSetupEnd = true;
  }
  // The second value is true only for the first reply of a newly opened page, not after going
  // back.
  _interfaceObject->OnCallbackGetData(reply, is_first && !_isReturning);
}

void HomeSNSView::SetupGameObject() {
  const bool is_user = _nowSearchInfo.SearchType == SearchType::UserId;
  _searchUserInfo.reset();
  _mainObject->SetActive(true);
  _userInfoHaaderObject->SetActive(is_user);
  _keywordHaaderObject->SetActive(!is_user);
  _keywordText->SetText(_nowSearchInfo.Keyword);
  for (const Ref<SceneObject>& none : {_userNoneObject, _keywordNoneObject}) none->SetActive(false);
  // Both notices were switched off above; the list gets the one that suits this kind of search.
  _appSNSView->SetNoneObject(is_user ? _userNoneObject : _keywordNoneObject);
  ShowTitle(is_user ? "プロフィール" : "投稿作品");
  ShowListAs(is_user ? "User" : "Keyword");
}

void HomeSNSView::ShowTitle(const char* key) {
  _title->SetKey(key);
}

void HomeSNSView::ShowListAs(const std::string& state) {
  // Sets one flag and clears the others, so two states are never on together: "User" turns
  // "Normal", "Delete" and "Keyword" off.
  for (const char* name : {"Normal", "User", "Delete", "Keyword"})
    _scrollViewAnimator->SetBool(name, name == state);
}

void HomeSNSView::EndAnimationCallback() {
  // An animation may end before Init has run, when there is no list to lay out yet.
  if (_interfaceObject) _appSNSView->Layout();
}

void HomeSNSView::SetUser(const Reply& reply) {
  const int user_id = _nowSearchInfo.SearchUserId;
  // Must come before the icon is asked for, so that a picture older than the user's last change is
  // not shown again.
  _appSNSResourceManager->DeleteUserIconCache(user_id, reply.user_set_icon_date);
  SetUserIcon(user_id);
  _searchUserInfo = {.TotalAction = reply.total_action_num,
                     .FollowNum = reply.follow_num,
                     .FollowedNum = reply.followed_num,
                     .UserId = user_id,
                     .UserLv = reply.user_lv,
                     .HonorId = reply.user_honor_id,
                     .UserName = reply.search_user_name,
                     .IsReport = reply.is_user_report,
                     .IsOpenGallery = reply.is_open_gallery};
  UpdateUserInfo();
}

void HomeSNSView::UpdateFrame() {
  // Asked anew each frame, so the header follows whatever picture the manager holds for the user
  // by now.
  if (_nowSearchInfo.SearchType == SearchType::UserId) SetUserIcon(_nowSearchInfo.SearchUserId);
  _appSNSView->UpdateFrame();
}

// ---- The user ---------------------------------------------------------------------------------

void HomeSNSView::SetUserIcon(int user_id) {
  _userIconImage->SetSprite(_appSNSResourceManager->GetShownUserIcon(user_id));
}

void HomeSNSView::UpdateUserInfo() {
  // The info must be there: callers fill it first or test for it.
  const AppSNS::SearchUserInfo& user = *_searchUserInfo;
  const bool is_own = IsOwn();
  _userNameText->SetText(user.UserName);
  // The own level comes from the user data, because UpdateMyUserInfo doesn't fill UserLv.
  _userLvText->SetText("Lv." + Util::WithSeparators(is_own ? Own().IUser().lv : user.UserLv));
  _followeeNumText->SetText(Util::WithSeparators(user.FollowedNum));
  _followerNumText->SetText(Util::WithSeparators(user.FollowNum));
  for (const Ref<SceneObject>& object :
       {Ref(_profileButton->Owner()), Ref(_deleteOnButton->Owner()), _limitObject})
    object->SetActive(is_own);
  // Following and the menu make sense only for other users, so these two are the reverse of the
  // three above.
  for (const Ref<SceneObject>& object : {Ref(_followButton->Owner()), Ref(_menuButton->Owner())})
    object->SetActive(!is_own);
  if (is_own)
    ShowOwnInfo();
  else
    _followButton->SetUser({.user_id = user.UserId, .name = user.UserName});
  ShowHonor(user.HonorId);
  ShowGallery();
}

void HomeSNSView::ShowOwnInfo() {
  const IAppSNSInfo& posts = Own().IAppSNSInfo();
  const IAppSNSLimit& limits = Own().IAppSNSLimit();
  _limitImageText->SetText(Util::Format("{0}/{1}", posts.post_photo_num, limits.limit_photo));
  _limitMovieText->SetText(Util::Format("{0}/{1}", posts.post_movie_num, limits.limit_movie));
}

void HomeSNSView::ShowHonor(int honor_id) {
  // This runs at each refresh of the header; the same honour is loaded again only if its last load
  // didn't complete.
  if (honor_id == _oldHonorId && _honorLoading.IsCompleted()) return;  // closing the panel stops the load
  _oldHonorId = honor_id;
  // An earlier load must not finish later and put its picture over the new one.
  _honorLoading.Stop();
  const auto honor = MDataMgr::Instance().GetMHonorHolder().GetMHonor(honor_id);
  _honerImage->Owner().SetActive(honor != nullptr);
  _honerImage->SetSprite(Util::NullSprite());
  if (!honor) return;
  _honorLoading = StartTask(Util::SetHonorImage(_honerImage, honor_id));
  MDataMgr::Instance().SetText(_honorText, honor->honor_text_id);
}

void HomeSNSView::ShowGallery() {
  // Two separate things decide here: the user's setting chooses which of the two buttons is seen,
  // and the tutorial's lock decides whether the gallery button can be used.
  const bool is_open = _searchUserInfo->IsOpenGallery;
  _galleryButton->Owner().SetActive(is_open);
  _galleryInvalidButton->SetActive(!is_open);
  const auto target = ProjectDefine::ReleaseFunctionLockTarget::Galary;
  const bool is_locked =
      VekApp::Instance().Footer()->tutorial_release_function_lock_manager()->IsLock(target);
  _galleryButton->SetInteractable(!is_locked);
  if (!is_locked) return _galary_btn_lock->HideLock();
  _galary_btn_lock->ShowLock([] {
    const VekApp& app = VekApp::Instance();
    app.GetSimpleDialog()->OpenDialog(GetTextData("lotra_lock_dialog_title"),
                                      GetTextData("galary_lock_dialog_text"), nullptr);
  });
}

void HomeSNSView::OpenGallery() {
  VekApp::Instance().LoadScene(
      "gallery", ParamsStr::Write(GalleryParams{.TARGET_USER_ID = _searchUserInfo->UserId,
                                                .TARGET_USER_NAME = _searchUserInfo->UserName}));
}

// ---- The own profile --------------------------------------------------------------------------

void HomeSNSView::UpdateMyUserInfo() {
  const IUser& user = Own().IUser();
  // Existing info is kept, so the counts from the last reply survive a change of name or honour.
  if (!_searchUserInfo) _searchUserInfo.emplace();
  _searchUserInfo->UserId = user.user_id;
  _searchUserInfo->UserName = user.name;
  _searchUserInfo->HonorId = user.honor_id;
  UpdateUserInfo();
  SetUserIcon(user.user_id);
}

void HomeSNSView::ShowProfile() {
  HomeMyProfile::Open(*this);
}

void HomeSNSView::OnBlockCallback(const AppSNSUser& user, bool /*is_start_block*/) {
  // Starting and ending a block are passed on alike; the host has to look up which it was.
  _interfaceObject->OnCallbackBlockUser(user);
}

void HomeSNSView::Close(bool is_changed) {
  if (is_changed) {
    // The profile can be closed while another user's page is shown, whose header must then stay as
    // it is. The host is told in either case.
    if (IsOwn()) UpdateMyUserInfo();
    _interfaceObject->OnCallbackChangeUserInfo();
  }
  const IUser& user = Own().IUser();
  // The exchange makes this happen once, for a view that began with the profile; later closings of
  // the profile stay on the page.
  if (std::exchange(_isStartFromProfile, false)) SelectUser({.user_id = user.user_id, .name = user.name});
}

// ---- Withdrawing posts ------------------------------------------------------------------------

void HomeSNSView::EnableDeleteMode(bool is_on) {
  _appSNSView->EnableRevokeMode(is_on);
  _deleteModeObject->SetActive(is_on);
  _deleteOnButton->Owner().SetActive(!is_on);
  // Nothing is chosen yet in either direction; OnCallbackSelectAppSNSData turns the button on with
  // the first choice.
  _deleteButton->SetInteractable(false);
  _userInfoHaaderObject->SetActive(!is_on);
  ShowListAs(is_on ? "Delete" : "User");
  // The header has just come or gone, so the list needs its places worked out again.
  _appSNSView->Layout();
}

// In delete mode a tap only changes the choice and the button follows it. Otherwise the work is
// passed to the host, unless it is of another kind than AppSNSData, which is ignored.
void HomeSNSView::OnCallbackSelectAppSNSData(bool is_revoke_mode, const AppSNS::AppSNSView::Work& work) {
  if (is_revoke_mode)
    _deleteButton->SetInteractable(_appSNSView->IsExistRevokeSelect());
  else if (const Post post = std::dynamic_pointer_cast<AppSNS::AppSNSData>(work))
    _interfaceObject->OnCallbackSelectAppSNSData(post);
}

void HomeSNSView::OnCallbackRevoke() {
  _deleteDoneObject->Show();
  EnableDeleteMode(false);
  for (Visit& visit : _visits) visit.way_back = nullptr;  // it may be one of those posts
  // Reads the user's numbers of photos and movies again for the header.
  UpdateUserInfo();
  _interfaceObject->OnCallbackRevoke();
}

// ---- Others -----------------------------------------------------------------------------------

void HomeSNSView::OpenMenu() {
  AppSNS::AppSNSMenu& menu = AppSNS::AppSNSMenu::Create(*this);
  menu.SetUser(_searchUserInfo->UserId, _searchUserInfo->UserName, _searchUserInfo->IsReport);
  menu.Show();
}

void HomeSNSView::Report(bool /*is_user*/) {
  // Kept in the info so that the menu, when it is opened again on this page, knows of the report.
  if (_searchUserInfo) _searchUserInfo->IsReport = true;
}

void HomeSNSView::Block(const AppSNSUser& user) {
  _interfaceObject->OnCallbackBlockUser(user);
  willClose();
}

void HomeSNSView::BlockRefresh() {
  if (Own().IAppSNSBlockMgr().IsBlock(_nowSearchInfo.SearchUserId))
    willClose();  // nothing is left of that user's page
  else
    _appSNSView->BlockRefresh();
}

void HomeSNSView::OpenFollowList(bool is_follower) {
  auto& list = AppSNS::FollowerListDialogView::CreateFollowerListDialogView(*this);
  list.SetData(_searchUserInfo->UserId, is_follower);
  list.Show();
}

void HomeSNSView::SelectUser(const AppSNSUser& user) {
  // Nothing is added if this user's page is already the last visit. Either way the trail is not
  // empty afterwards, so back() below is valid.
  AddVisit({.SearchType = SearchType::UserId, .SearchUserId = user.user_id, .SearchUserName = user.name});
  SetSearchInfo(_visits.back().query, true);
}

void HomeSNSView::ChangeFollowState(const AppSNSUser& /*user*/, bool /*is_follower*/, bool is_follow_start) {
  _interfaceObject->OnCallbackFollow();
  if (!_searchUserInfo) return;
  // Only the own page counts whom the own user follows: 12 becomes 13 after a follow there, and
  // another user's number stays.
  if (IsOwn()) _searchUserInfo->FollowNum += is_follow_start ? 1 : -1;
  _followeeNumText->SetText(Util::WithSeparators(_searchUserInfo->FollowedNum));
  _followerNumText->SetText(Util::WithSeparators(_searchUserInfo->FollowNum));
}

// Another user may be shown when the answer comes.
void HomeSNSView::Follow(const AppSNSUser& user, bool is_start) {
  _interfaceObject->OnCallbackFollow();
  // The answer is dropped if the view has gone or shows someone else, whose count would otherwise
  // be changed.
  const auto update = [view = Ref(*this), user](int change) {
    if (!view || !view->_searchUserInfo || view->_searchUserInfo->UserId != user.user_id) return;
    view->_searchUserInfo->FollowedNum += change;
    view->UpdateUserInfo();
  };
  // Success moves the count by one. Failure passes 0, which leaves the count but redraws the
  // header, so that the button is given its user again.
  AppSNS::AppSNSFollowApiHandler::StartFollow(
      user, is_start, [update, is_start] { update(is_start ? 1 : -1); }, [update] { update(0); });
}

}  // namespace tovrik
