/*
 * Fills the tiles of the home page's top with a contest's results or a theme's posts. In both
 * kinds SetData copies its data, binds the buttons and ends in UpdateObject, which can run again
 * at a later time and judges anew which entries belong to blocked users. Button handlers keep an
 * index or read the copied data when pressed, and lead to the page through _homeTopView, which
 * therefore has to be set before SetData. A press on a post's action goes to the server and comes
 * back through the view, so that the other tiles hear of it too.
 */
#include "src/home/HomeTopObject.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/home/HomeMode.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/WorkCell.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(HomeTopObject)
ENGINE_COMPONENT(HomeTopViewInformationBannerObject)
ENGINE_COMPONENT(HomeTopViewContestObject)
ENGINE_COMPONENT(HomeTopViewAppSNSThemeObject)

static bool IsBlocked(const AppSNS::AppSNSDataSuperClass& work) {
  // Asked afresh at each call and not stored with the post, so another UpdateObject is enough
  // after somebody has been blocked.
  return UserData::Instance().IDataMgr().IAppSNSBlockMgr().IsBlock(work.user_id);
}

// ---- A contest's results ----------------------------------------------------------------------

void HomeTopViewContestObject::SetData(const WebApi_HomeTop2::ContestResultData& result) {
  // Copied before the buttons are bound: their handlers run long after the parameter may be gone,
  // and read this member.
  _contestResultData = result;
  Util::SetButtonAct(_button, [this] {
    _homeTopView->Page().ChangeMode(static_cast<int>(HomeMode::Contest), _contestResultData.contest_id);
  });
  // Index 0 is the winner; the place i of _rankObjectList belongs to entry i + 1, here as in
  // UpdateObject.
  Util::SetButtonAct(_imageButton, [this] { OpenContestData(0); });
  for (size_t i = 0; i < _rankObjectList.size(); ++i)
    Util::SetButtonAct(_rankObjectList[i], "", [this, i] { OpenContestData(i + 1); });
  Util::SetButtonAct(_userIconButton, [this] {
    // A contest may come without entries, and front() of an empty list is undefined.
    if (_contestResultData.contest_data_list.empty()) return;
    const AppSNS::ContestData& winner = *_contestResultData.contest_data_list.front();
    _homeTopView->Page().ShowUserPage(winner.user_id, winner.user_name);
  });
  UpdateObject();
}

void HomeTopViewContestObject::UpdateObject() {
  const auto& entries = _contestResultData.contest_data_list;
  // The size is checked first, so an index past the end counts as not shown and is not read.
  const auto is_shown = [&](size_t i) { return i < entries.size() && !IsBlocked(*entries[i]); };
  const auto contest = MDataMgr::Instance().GetMContestHolder().GetData(_contestResultData.contest_id);
  // A contest without entries still shows its title. With a blocked winner the title goes as well,
  // though the entries after the winner may stay.
  _contestTitle->Owner().SetActive(contest && (entries.empty() || is_shown(0)));
  if (contest) MDataMgr::Instance().SetText(_contestTitle, contest->title_id);
  _winnerObject->SetActive(is_shown(0));
  if (is_shown(0)) {
    const AppSNS::ContestData& winner = *entries.front();
    ShowEntry(_image->Owner(), winner);
    _userNameText->SetText(winner.user_name);
    _userIcon->SetSprite(_homeTopView->Media().GetShownUserIcon(winner.user_id));
  }
  bool has_others = false;
  for (size_t i = 0; i < _rankObjectList.size(); ++i) {
    // Nobody moves up: with three entries and the second blocked, place 0 is off and place 1 still
    // shows the third.
    _rankObjectList[i]->SetActive(is_shown(i + 1));
    if (!is_shown(i + 1)) continue;
    ShowEntry(*_rankObjectList[i], *entries[i + 1]);
    has_others = true;
  }
  _rankObjectParent->SetActive(has_others);
}

void HomeTopViewContestObject::ShowEntry(SceneObject& place, const AppSNS::ContestData& entry) const {
  AppSNS::ShowWork(place, entry, _homeTopView->Media());
  // The number is the entry's own rank and not its position in the list, so it stays right when a
  // neighbour is hidden.
  Util::SetUIText(place, "Contest/_rankText",
                  FilledText("{0}位", {{"{0}", Util::WithSeparators(entry.rank)}})->text);
}

void HomeTopViewContestObject::OpenContestData(size_t index) const {
  const auto& entries = _contestResultData.contest_data_list;
  // Without entries a press on the large image ends here.
  if (index < entries.size())
    _homeTopView->Page().OnClickContestData(_contestResultData.contest_id, entries[index]);
}

// ---- A theme ----------------------------------------------------------------------------------

static std::pair<const char*, const char*> TitlesOf(HomeMode mode, int category) {
  switch (mode) {
    case HomeMode::Pickup:
      return {"ピックアップ", "おススメの投稿作品"};
    case HomeMode::ActionRanking:
      return {"いいねランキング", "イイネが多い投稿作品"};
    case HomeMode::New:
      // The category matters for this mode alone: 1 is the posts of followed users, whatever else
      // gets the general titles.
      if (category == 1) return {"フォロー中", "フォローしている人の投稿作品"};
      return {"新着", "新しい投稿作品"};
    default:
      return {"", ""};
  }
}

void HomeTopViewAppSNSThemeObject::SetData(int mode, int category, const Posts& posts) {
  _appSNSDataList = posts;
  const auto [title, sub_title] = TitlesOf(static_cast<HomeMode>(mode), category);
  GetTextData(title)->Apply_ToUI(_titleText);
  GetTextData(sub_title)->Apply_ToUI(_subText);
  Util::SetButtonAct(_button, [this, mode, category] { _homeTopView->Page().ChangeMode(mode, category); });
  for (size_t i = 0; i < _appSNSGameObjectList.size(); ++i) {
    // The handler reads the list by index without a check. It relies on UpdateObject, which
    // switches off the places that have no post.
    Util::SetButtonAct(_appSNSGameObjectList[i], "",
                       [this, i] { _homeTopView->Page().OnClickSNSData(_appSNSDataList[i]); });
    Util::SetButtonAct(_appSNSGameObjectList[i], "action", [this, i] { OnNice(i); });
  }
  UpdateObject();
}

static bool HasActiveChild(const SceneObject& row) {
  // The child's own flag is asked, not whether it can be seen: a row that is off can thus come
  // back when one of its places is on again.
  for (const SceneObject& place : row.Children())
    if (place.IsActiveSelf()) return true;
  return false;
}

// The posts of blocked users leave their places empty: the others don't jump.
void HomeTopViewAppSNSThemeObject::UpdateObject() {
  for (size_t i = 0; i < _appSNSGameObjectList.size(); ++i) {
    SceneObject& place = *_appSNSGameObjectList[i];
    const bool is_shown = i < _appSNSDataList.size() && !IsBlocked(*_appSNSDataList[i]);
    place.SetActive(is_shown);
    if (is_shown) Show(place, *_appSNSDataList[i]);
  }
  // Must follow the loop over the places, whose flags decide here. With two places in a row and
  // three posts, the third of a blocked user, places 2 and 3 are off and the second row closes.
  for (const Ref<SceneObject>& row : _rowList) row->SetActive(HasActiveChild(*row));
}

void HomeTopViewAppSNSThemeObject::Show(SceneObject& place, const AppSNS::AppSNSData& post) const {
  AppSNS::ShowWork(place, post, _homeTopView->Media());
  AppSNS::ShowNices(place, post);
}

void HomeTopViewAppSNSThemeObject::UpdateAfterAction(const HomeTopView::Post& post) {
  // Either list may be the longer one, so the loop ends with the shorter. Posts are compared as
  // pointers: another record of the same post would not be found.
  for (size_t i = 0; i < std::min(_appSNSDataList.size(), _appSNSGameObjectList.size()); ++i)
    if (_appSNSDataList[i] == post) AppSNS::ShowNices(*_appSNSGameObjectList[i], *post);
}

// The same post may stand in other tiles.
void HomeTopViewAppSNSThemeObject::OnNice(size_t index) {
  const HomeTopView::Post post = _appSNSDataList[index];
  // The tile may be destroyed by a rebuild before the answer comes, so the callback holds the post
  // and the view instead of this, and checks that the view is still there.
  AppSNS::AppSNSActionApiHandler::StartAction(post, [view = _homeTopView, post] {
    if (view) view->UpdateAfterAction(post);
  });
}

}  // namespace tovrik
