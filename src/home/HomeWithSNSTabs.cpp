// The tabs of the home page, and the panel over them.
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "src/app/PrevScene.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/home/HomeWithSNS.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/SearchConditionView.h"
#include "src/social/TrendDataUtil.h"

#include <utility>

namespace tovrik {

using AppSNS::ActionRankingType;
using AppSNS::SearchType;

// ---- Toggles ----------------------------------------------------------------------------------

void HomeWithSNS::BindToggles() {
  // The captured index doubles as the Mode value, so _toggles must stay in the order of that enum.
  // BindContestTab and ShowOnly look tabs up by the same number.
  for (size_t i = 0; i < _toggles.size(); ++i)
    _toggles[i]->SetValueChangedFunc([this, i](bool is_on) {
      // A toggle that goes off is ignored; only the one that goes on changes the page.
      // _isEnableToggle is false while SetToggleOnNoCallback sets the toggles, so a page that
      // marks its own tab isn't opened a second time.
      if (is_on && _isEnableToggle) OnToggle(static_cast<Mode>(i));
    });
  for (size_t i = 0; i < _toggle2s.size(); ++i)
    _toggle2s[i]->SetValueChangedFunc([this, i](bool is_on) {
      if (is_on && _isEnableToggle) OnToggle2(i);
    });
  BindContestTab();
  FitTabs();
}

// Each as wide as its word, which differs from language to language.
void HomeWithSNS::FitTabs() {
  constexpr float MARGINS = 12;
  for (const Ref<HomeTopViewToggleText>& tab : _toggles) {
    const Ref<LayoutElement> place = tab->Owner().Get<LayoutElement>();
    place->SetPreferred({tab->GetText()->PreferredWidth() + MARGINS, place->Preferred().y});
  }
}

// From a contest its own tab leads back to the list.
void HomeWithSNS::BindContestTab() {
  const Ref<HomeTopViewToggleText> tab = _toggles[static_cast<size_t>(Mode::Contest)];
  // A tap on the chosen tab gets nowhere through OnToggle, which returns when the mode is
  // unchanged, so the click itself is heard here. -1 is also the id that OnToggle passes for this
  // tab.
  tab->Owner().GetOrAdd<EventTrigger>().Add(PointerEventKind::Click, [this](PointerEvent&) {
    if (_mode == Mode::Contest) _homeContestView->Show(-1);
  });
}

void HomeWithSNS::OnToggle(Mode mode) {
  if (mode == _mode) return;
  // Skips ChangeMode, which would call SetUpdateFlag first.
  if (mode == Mode::Top) return ShowTopPage();  // with what it has, while that is fresh
  // ChangeMode reads the second argument by mode: for Contest it is a contest id, for New a
  // category, where 0 means no filter.
  ChangeMode(static_cast<int>(mode), mode == Mode::Contest ? -1 : 0);
}

void HomeWithSNS::OnToggle2(size_t index) {
  // The second row serves two pages, so _mode decides what an index means. Ranking types count
  // from 1: the first button, index 0, gives type 1.
  if (_mode == Mode::New)
    ChangeNewCategory(static_cast<NewCategory>(index));
  else
    ChangeActionRankingType(static_cast<ActionRankingType>(index + 1));
}

void HomeWithSNS::SetEnableToggle(bool is_on) {
  for (const auto* group : {&_toggles, &_toggle2s})
    for (const auto& toggle : *group) toggle->EnableToggle(is_on);
}

void HomeWithSNS::SetToggleOnNoCallback(const std::vector<Ref<HomeTopViewToggleText>>& group, size_t index) {
  // The old value is put back at the end instead of true, so a call made while callbacks are
  // already off doesn't turn them on.
  const bool is_enabled = std::exchange(_isEnableToggle, false);
  // The index must be below the size of the group, as nothing checks it.
  for (const auto& toggle : group) toggle->SetIsOn(toggle == group[index]);  // hidden ones are in no group
  group[index]->Select();
  _isEnableToggle = is_enabled;
}

// ---- Tabs -------------------------------------------------------------------------------------

void HomeWithSNS::ChangeMode(int mode, int category) {
  // The mode comes as a plain number, and one that fits no case leaves the switch and ends at the
  // top page. The category counts only for Contest and New.
  switch (static_cast<Mode>(mode)) {
    case Mode::Top:
      _homeTopView->SetUpdateFlag();
      return ShowTopPage();
    case Mode::Contest:
      return ShowContestPage(category);
    case Mode::Pickup:
      return ShowAppSNSListPickupPage();
    case Mode::New:
      return ShowAppSNSListNewPage(category == 1 ? NewCategory::Follower : NewCategory::NoFilter);
    case Mode::ActionRanking:
      return ShowAppSNSListActionRakningPage();
  }
  ShowTopPage();  // a banner or notice of a newer time
}

void HomeWithSNS::ShowOnly(const Ref<SceneObject>& content, Mode mode) {
  _mode = mode;
  // The contest view is neither of these two objects, so for Contest both are hidden and
  // ShowContestPage shows the view afterwards.
  for (const Ref<SceneObject>& object : {_homeTopObject, _appSNSObject}) object->SetActive(object == content);
  if (mode != Mode::Contest) _homeContestView->Hide();
  _toggle2GroupObject->SetActive(mode == Mode::New || mode == Mode::ActionRanking);
  _postButton->Owner().SetActive(mode != Mode::Contest);
  // For Pickup this hides the search button, and the keyword label as well, since no keyword is
  // passed; the label needs a call with a word.
  SetKeyword(mode == Mode::Pickup);
  SetToggleOnNoCallback(_toggles, static_cast<size_t>(mode));
  // The way back from another page leads to this tab.
  VekApp::Instance().PrevScene().AddPrevSceneData(
      "Home", mode == Mode::Top ? "" : ParamsStr::Write(HomeParams{.DEFUALT_MODE1 = static_cast<int>(mode)}));
}

void HomeWithSNS::ShowTopPage() {
  ShowOnly(_homeTopObject, Mode::Top);
  _headerAnimationObject->SetActive(true);
  _homeTopView->Show();
  ShowVarietyWindow();
}

void HomeWithSNS::ShowContestPage(int contest_id) {
  // Must be read before ShowOnly, which overwrites _mode with Contest.
  const bool is_from_top = _mode == Mode::Top;
  ShowOnly(_homeContestView->Owner(), Mode::Contest);
  // Only a visit from the top page gets an action that leads back there. From another tab, or with
  // Contest already open, it is null.
  _homeContestView->Show(contest_id, is_from_top ? tovrik::Action([this] { ShowTopPage(); }) : nullptr);
}

void HomeWithSNS::ShowAppSNSListPickupPage() {
  ShowOnly(_appSNSObject, Mode::Pickup);
  Search({.SearchType = SearchType::Pickup});
}

void HomeWithSNS::ShowAppSNSListNewPage(NewCategory category) {
  ShowOnly(_appSNSObject, Mode::New);
  UpdateToggle2GroupButton({"全ユーザー", "フォロー中"});
  // Marks the button without a callback, which is why the search is started explicitly on the next
  // line.
  SetToggleOnNoCallback(_toggle2s, static_cast<size_t>(category));
  ChangeNewCategory(category);
}

void HomeWithSNS::ShowAppSNSListActionRakningPage() {
  ShowOnly(_appSNSObject, Mode::ActionRanking);
  UpdateToggle2GroupButton({"6時間", "24時間", "7日", "30日", "すべて"});
  // The reverse of the step in OnToggle2: type 3 marks button 2. The type must be at least 1, or
  // the unsigned subtraction wraps to a huge index.
  SetToggleOnNoCallback(_toggle2s, static_cast<size_t>(_selectActionRankingType) - 1);
  ChangeActionRankingType(_selectActionRankingType);
}

void HomeWithSNS::ChangeNewCategory(NewCategory category) {
  Search({.SearchType = category == NewCategory::Follower ? SearchType::Follower : SearchType::None});
}

void HomeWithSNS::ChangeActionRankingType(ActionRankingType type) {
  // Kept so that a return to this tab opens with the same period.
  _selectActionRankingType = type;
  Search({.SearchType = SearchType::ActionRanking, .ActionRankingType = type});
}

void HomeWithSNS::UpdateToggle2GroupButton(const std::vector<const char*>& labels) {
  for (size_t i = 0; i < _toggle2s.size(); ++i) {
    // With two labels and five toggles, toggles 2 to 4 are hidden. Labels beyond the number of
    // toggles are dropped.
    _toggle2s[i]->Owner().SetActive(i < labels.size());
    if (i < labels.size()) GetTextData(labels[i])->Apply_ToUI(_toggle2s[i]->GetText());
  }
}

void HomeWithSNS::SetKeyword(bool is_on, const std::string& keyword) {
  _searchButton->Owner().SetActive(!is_on);
  _pickupKeywordObject->SetActive(is_on && !keyword.empty());
  _pickupKeywordText->SetText(keyword);
}

// The tabs work again when the list has its posts.
void HomeWithSNS::Search(const AppSNS::SearchInfo& query) {
  SetEnableToggle(false);
  // A new search fetches the posts anyway, so a pending ReSearch is dropped.
  _isNeedUpdateData = false;
  _appSNSView->Search(query);
}

void HomeWithSNS::ReSearch() {
  // The flag is cleared as it is read, so one mark leads to one new search; without it this does
  // nothing.
  if (std::exchange(_isNeedUpdateData, false)) _appSNSView->ReSearch();
}

// ---- Users and searches -----------------------------------------------------------------------

void HomeWithSNS::ShowHomeSNSView(const AppSNS::SearchInfo& query) {
  _isHomeSNSView = true;
  _homeSNSView->Show(query, _wayBack);
}

void HomeWithSNS::ShowUserPage(int user_id, const std::string& user_name) {
  ShowHomeSNSView({.SearchType = SearchType::UserId, .SearchUserId = user_id, .SearchUserName = user_name});
}

void HomeWithSNS::ShowOwnPage() {
  const IUser& user = UserData::Instance().IDataMgr().IUser();
  ShowUserPage(user.user_id, user.name);
}

void HomeWithSNS::OpenSearchDialog() {
  // The dialog calls back later, so the lambda holds a Ref and tests it in case the page has gone
  // by then.
  auto& search = AppSNS::SearchConditionView::Create([page = Ref(*this)](const std::string& keyword) {
    if (page) page->ShowHomeSNSView({.SearchType = SearchType::Keyword, .Keyword = keyword});
  });
  search.SetTrendDataList(AppSNS::TrendDataUtil::GetTrendDataList());
  search.Show();
}

// What lies below may have changed meanwhile.
void HomeWithSNS::OnCloseHomeSNSView() {
  _isHomeSNSView = false;
  if (_mode == Mode::Top) return ShowTopPage();
  // ReSearch checks its own flag, while the contest's flag is taken and cleared here, so neither
  // reloads unless something was marked.
  if (IsListMode())
    ReSearch();
  else if (std::exchange(_isContestResearch, false))
    _homeContestView->ReSearch();
  UpdateTab();  // while the panel lay over it, pictures were for that
}

}  // namespace tovrik
