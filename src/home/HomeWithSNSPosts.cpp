// Posts on the home page: looking at them, making them, and what the views report of them.
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/home/HomeWithSNS.h"
#include "src/home/PlayerInfo.h"
#include "src/missions/MissionService.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/photo/AlbumDialogWithCanvas.h"
#include "src/social/AppSNSCache.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialogWithCanvas.h"

namespace tovrik {

// ---- Looking at one ---------------------------------------------------------------------------

// Somebody may have been blocked since the post was seen first.
static bool IsBlocked(const AppSNS::AppSNSDataSuperClass& work) {
  return UserData::Instance().IDataMgr().IAppSNSBlockMgr().IsBlock(work.user_id);
}

void HomeWithSNS::StartShowAppSNSDetail(const Post& post) {
  // Taps are ignored while another post or entry is still on its way to the screen; both share
  // this task.
  if (!_detailTask.IsRunning()) _detailTask = StartTask(ShowAppSNSDialogView(post, false));
}

Task HomeWithSNS::ShowAppSNSDialogView(Post post, bool is_again) {
  // Opens a post in stages: request its picture or movie, wait a limited time, show what has come,
  // and let AddLatePictures fill in the rest. The post is taken by value, since the coroutine goes
  // on after the caller has returned.
  if (IsBlocked(*post)) co_return;
  if (_appSNSDialogView2->IsClosing()) _appSNSDialogView2->Hide();  // it opens anew
  AppSNS::AppSNSResourceManager& media = _appSNSResourceManager;
  const std::string movie = AppSNS::AppSNSCache::GetCacheFilePath(post->man_id, post->MovieLocalFilePath());
  // Only a request so far: WaitForPictures starts the loading, so this has to come before it.
  if (post->is_movie)
    media.AddAppSNSMovieRequest(*post);
  else
    media.AddAppSNSImageSpriteRequest(*post);
  co_await WaitForPictures(post);
  _appSNSDialogView2->SetUserIcon(media.GetShownUserIcon(post->user_id));
  if (post->is_movie)
    _appSNSDialogView2->SetMovie(post, movie);
  else
    _appSNSDialogView2->SetImage(post, PictureOf(*post));
  // Neither the user's own posts nor a return through _wayBack count for the mission.
  if (!is_again && post->user_id != UserData::Instance().IDataMgr().IUser().user_id)
    MissionService::Instance().AddMissionCnt("SNS_VIEW_CNT_DAILY", 1);
  _appSNSDialogView2->Show();
  // Holds the post as well, so it can be opened again with is_again true until OnClose drops this.
  _wayBack = [this, post] { return ShowAppSNSDialogView(post, true); };
  _latePictures = StartTask(AddLatePictures(post, [this, post, movie] {
    // By now the dialog may be closed or show another post, which must not get this picture.
    if (!_appSNSDialogView2->IsShown(post)) return;
    _appSNSDialogView2->SetUserIcon(_appSNSResourceManager.GetShownUserIcon(post->user_id));
    if (post->is_movie)
      _appSNSDialogView2->ShowMovie(movie);
    else
      _appSNSDialogView2->ShowImage(PictureOf(*post));
  }));
}

void HomeWithSNS::StartShowContestImgDetail(int contest_id, const Entry& entry) {
  if (!_detailTask.IsRunning()) _detailTask = StartTask(ShowContestImgDetailCoroutinue(contest_id, entry));
}

Task HomeWithSNS::ShowContestImgDetailCoroutinue(int contest_id, Entry entry) {
  if (IsBlocked(*entry)) co_return;
  if (_contestDetailDialogView->IsClosing()) _contestDetailDialogView->Hide();
  AppSNS::AppSNSResourceManager& media = _appSNSResourceManager;
  media.AddContestImageRequest(*entry);
  co_await WaitForPictures(entry);
  _contestDetailDialogView->SetData(contest_id, entry, PictureOf(*entry),
                                    media.GetShownUserIcon(entry->user_id));
  _contestDetailDialogView->Show();
  _wayBack = [this, contest_id, entry] { return ShowContestImgDetailCoroutinue(contest_id, entry); };
  _latePictures = StartTask(AddLatePictures(entry, [this, entry] {
    if (_contestDetailDialogView->IsShown(entry))
      _contestDetailDialogView->SetPictures(PictureOf(*entry),
                                            _appSNSResourceManager.GetShownUserIcon(entry->user_id));
  }));
}

// Of the post or entry that is to open. One that hangs keeps nobody from it.
Task HomeWithSNS::WaitForPictures(AppSNS::AppSNSView::Work work) {
  // Lives until this coroutine ends, whether the pictures or the deadline end it.
  const LightLoadingPanel panel;
  // The previous post or entry no longer needs its late pictures; only one such task is kept.
  _latePictures.Stop();
  _appSNSResourceManager.GetShownUserIcon(work->user_id);
  _appSNSResourceManager.StartLoadResource();
  // After PATIENCE the caller goes on with what there is, and AddLatePictures waits for the rest.
  const double deadline = Time::Now() + AppSNS::AppSNSResourceManager::PATIENCE;
  co_await Until{[this, &work, &deadline] {
    return _appSNSResourceManager.IsEndLoadResource(*work) || Time::Now() >= deadline;
  }};
}

Task HomeWithSNS::AddLatePictures(AppSNS::AppSNSView::Work work, tovrik::Action add) {
  if (_appSNSResourceManager.IsEndLoadResource(*work)) co_return;
  // No deadline here: the wait ends when the loading does, or when WaitForPictures stops the task
  // for the next one to open.
  co_await Until{[this, &work] { return _appSNSResourceManager.IsEndLoadResource(*work); }};
  add();
}

// The small one as long as there is no other.
std::shared_ptr<Sprite> HomeWithSNS::PictureOf(const AppSNS::AppSNSDataSuperClass& work) {
  const auto picture = _appSNSResourceManager.GetImageSpriteAndRequestLoad(work);
  return picture ? picture : _appSNSResourceManager.GetThumbnailSpriteAndRequestLoad(work);
}

// ---- Making one -------------------------------------------------------------------------------

void HomeWithSNS::OnPostButtonDown() {
  IDataMgr& own = UserData::Instance().IDataMgr();
  const IAppSNSLimit& limits = own.IAppSNSLimit();
  // One free place is enough, for a photo or for a movie: with photos full and movies not, the
  // album still opens. The dialog below comes only when both are full.
  if (own.IAppSNSInfo().GetCanPostPhoto(limits).second || own.IAppSNSInfo().GetCanPostMovie(limits).second)
    return ShowAlbumSelectDialog();
  SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas().Show(
      GetTextData("投稿の上限に達しています"),
      GetTextData("投稿済みの作品を削除する事で\n新しく投稿できます。"), [page = Ref(*this)] {
        if (page) page->ShowOwnPage();
      });
}

void HomeWithSNS::ShowAlbumSelectDialog() {
  if (_albumDialogWithCanvas) return;
  _albumDialogWithCanvas = AlbumDialogWithCanvas::CreateForAppSNSPost(
      [this](const std::shared_ptr<const PhotographingData>& photo) {
        // Put to sleep and not closed, so OnChangeImage can wake it for another picture;
        // cancelling or posting closes it.
        _albumDialogWithCanvas->SleepHide();
        AppSNS::AppSNSPostConfirmDialogView::Create(*this, *photo).Show();
      });
  _albumDialogWithCanvas->Show();
}

void HomeWithSNS::OnChangeImage() {
  if (_albumDialogWithCanvas) _albumDialogWithCanvas->WakeupShow();
}

void HomeWithSNS::CloseAlbum() {
  if (_albumDialogWithCanvas) _albumDialogWithCanvas->Hide();
}

void HomeWithSNS::AfterPostCallback(const PhotographingData& /*photo*/) {
  CloseAlbum();
  DoneDialog::Show(GetTextData("作品を投稿しました。")->text, [page = Ref(*this)] {
    if (page) page->RefreshAfterPost();
  });
}

void HomeWithSNS::RefreshAfterPost() {
  if (_mode == Mode::Contest) return;
  _homeTopView->Refresh();
  if (!IsListMode()) return;
  _isNeedUpdateData = true;
  ReSearch();
}

// ---- What the views report --------------------------------------------------------------------

void HomeWithSNS::OnCallbackGetData(const HomeTopView::Reply& /*reply*/) {
  ShowBadges();
}

void HomeWithSNS::OnCallbackGetData(AppSNS::SearchType /*type*/, const AppSNS::AppSNSView::Reply& reply) {
  // An answer may come after the tab was changed, and the keyword belongs to this feed alone.
  if (_mode == Mode::Pickup) SetKeyword(true, reply.pickup_keyword);
}

// The panel has something to show: what led to it may go.
void HomeWithSNS::OnCallbackGetData(const HomeSNSView::Reply& /*reply*/, bool is_first) {
  if (!is_first) return;
  _appSNSDialogView2->Hide();
  _contestDetailDialogView->Hide();
}

void HomeWithSNS::OnCallbackSelectAppSNSData(bool /*is_revoke_mode*/, const AppSNS::AppSNSView::Work& work) {
  // The list hands over the base type; work that isn't a post gives null here and opens nothing.
  if (const Post post = std::dynamic_pointer_cast<AppSNS::AppSNSData>(work)) StartShowAppSNSDetail(post);
}

void HomeWithSNS::OnCallbackChangeUserInfo() {
  _playerInfo->UpdateUserInfo();
}

void HomeWithSNS::OnCallbackRevoke() {
  // Marks only: nothing is fetched here while the panel still covers the tabs.
  _homeTopView->SetUpdateFlag();
  _isNeedUpdateData = true;
}

void HomeWithSNS::OnCallbackFollow() {
  _homeTopView->SetUpdateFlag();
  // The second row of toggles also serves the ranking, so its state says something only together
  // with the mode.
  const bool is_of_followed = _toggle2s[static_cast<size_t>(NewCategory::Follower)]->isOn();
  if (_mode == Mode::New && is_of_followed) _isNeedUpdateData = true;
}

void HomeWithSNS::OnCallbackBlockUser(const User& /*user*/) {
  // The top is updated at once from what it has; the list and the contests are only marked, each
  // when its tab is the one below the panel.
  _homeTopView->UpdateObject();
  if (IsListMode()) _isNeedUpdateData = true;
  if (_mode == Mode::Contest) _isContestResearch = true;
}

void HomeWithSNS::OnClose(const Entry& entry) {
  _wayBack = nullptr;
  _appSNSResourceManager.ReleaseImageSprite(*entry);
  UpdateTab();  // the user may have voted for it
}

void HomeWithSNS::OnClose(const Post& post) {
  _wayBack = nullptr;
  _appSNSResourceManager.ReleaseImageSprite(*post);
  OnCallbackAction(post);  // the user may have reacted to it
}

void HomeWithSNS::OnCallbackAction(const Post& post) {
  // The same post may be shown in three places, so each gets the word; the panel only while it is
  // open.
  _homeTopView->UpdateAfterAction(post);
  _appSNSView->UpdateList();
  if (_isHomeSNSView) _homeSNSView->UpdateList();
}

void HomeWithSNS::Block(const User& /*user*/) {
  // Comes from an open detail, so the views are refreshed at once and whatever the tab, where
  // OnCallbackBlockUser only marks the list and the contests.
  _appSNSDialogView2->Hide();
  _homeTopView->UpdateObject();
  _appSNSView->BlockRefresh();
  _homeContestView->BlockRefresh();
  if (_isHomeSNSView) _homeSNSView->BlockRefresh();
}

void HomeWithSNS::Revoke(const Entry& /*entry*/) {
  _contestDetailDialogView->Hide();
  _homeContestView->UpdateAfterRevoke();
}

void HomeWithSNS::OnCallbackLoadEndResource() {
  // An open panel hides the tab, so only the panel is updated.
  if (_isHomeSNSView)
    _homeSNSView->UpdateFrame();
  else
    UpdateTab();
}

void HomeWithSNS::UpdateTab() {
  // IsListMode compares with Mode::Pickup, so the feeds have to stay behind the other tabs in
  // HomeMode.
  if (IsListMode())
    _appSNSView->UpdateFrame();
  else if (_mode == Mode::Contest)
    _homeContestView->UpdateFrame();
  else
    _homeTopView->UpdateObject();
}

}  // namespace tovrik
