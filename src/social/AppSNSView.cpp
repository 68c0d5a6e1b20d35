/*
 * Runs the feed from search to list: Search, ReSearch and the scroll events OnContentsHead and
 * OnContentsEnd go through StartGetSNSData, whose task sends the request and hands the reply to
 * OnReply. That stores new rows with AddWork, and SetScrollList sorts them and gives them to the
 * scroll. _searchNumber ties a reply to its search, and _openRequestNum keeps the scroll events
 * from asking while a request is open. _allDataDict and _dataKeyListForNoSort must hold the same
 * ids, as the list is rebuilt from both. Init has to come first, since taps and new rows need the
 * host and the picture manager.
 */
#include "src/social/AppSNSView.h"

#include "engine/core/ComponentType.h"
#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/net/IDataMgr.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/social/AppSNSViewElements.h"
#include "src/social/PostRecords.h"
#include "src/social/TrendDataUtil.h"
#include "src/ui/SimpleDialogWithCanvas.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(AppSNSView)

namespace {

using platform::DeviceClock;
using namespace std::chrono_literals;

constexpr auto REFRESH_PAUSE = 5s;
constexpr int GRID_ELEMENTS = 48;
constexpr int LIST_ELEMENTS = 6;
constexpr int64_t NO_ID = -1;

// Compares just the field that the type searches by: Keyword "cat" and Keyword "dog" differ,
// whatever their SearchUserId. Invalid is not even the same as itself, so a request with it starts
// a new list.
bool IsSame(const SearchInfo& a, const SearchInfo& b) {
  if (a.SearchType != b.SearchType) return false;
  switch (a.SearchType) {
    case SearchType::Invalid:
      return false;
    case SearchType::Keyword:
      return a.Keyword == b.Keyword;
    case SearchType::UserId:
      return a.SearchUserId == b.SearchUserId;
    case SearchType::ActionRanking:
      return a.ActionRankingType == b.ActionRankingType;
    default:
      return true;
  }
}

// Decides both the template and the element class, which have to match: ContestResultListElement
// looks for children by their paths.
bool HasResultRows(SearchType type) {
  return type == SearchType::ContestResultRanking1 || type == SearchType::ContestResultRanking2;
}

// Rows stand by it, the smallest first; those with the same one by their arrival.
std::pair<int64_t, int64_t> PlaceOf(const AppSNSDataSuperClass& work, SearchType type) {
  // Counts are negated so that the highest comes first: with 7 actions, man_id 30 gives {-7, -30}
  // and stands before man_id 12 with {-7, -12}. ContestALL gives equal places, which leaves the
  // order of arrival to the stable sort. The casts are unchecked, so rows of a contest ranking
  // must be ContestData and those of ActionRanking AppSNSData.
  switch (type) {
    case SearchType::ActionRanking:
      return {-static_cast<const AppSNSData&>(work).action_num, -work.man_id};
    case SearchType::ContestALL:
      return {};
    case SearchType::ContestRanking:
    case SearchType::ContestResultRanking1:
    case SearchType::ContestResultRanking2:
      return {static_cast<const ContestData&>(work).rank, 0};
    default:
      return {work.is_mute ? 0 : 1, -work.man_id};
  }
}

IAppSNSBlockMgr& Blocked() {
  return UserData::Instance().IDataMgr().IAppSNSBlockMgr();
}

}  // namespace

void AppSNSView::Init(Host<IAppSNSView> host, AppSNSResourceManager& media) {
  _interfaceObject = host;
  _appSNSResourceManager = &media;
  _customScroll->Init(*this);
  for (const Ref<SceneObject>& object :
       {_appSNSListObject, _contestResultListObject, _loadingObject, _noneObject})
    if (object) object->SetActive(false);
}

// ---- Searching --------------------------------------------------------------------------------

void AppSNSView::Search(SearchInfo query) {
  // The query is a copy, so a caller may pass _nowSearchInfo itself, as RevokeSelectedData does,
  // and not lose it here.
  _nowSearchInfo = {};
  StartGetSNSData(query, false, false);
}

void AppSNSView::ReSearch() {
  // The scroll is not reset for the same search, nor does the search number change; the rows are
  // replaced when the first page arrives.
  ForgetRows();
  StartGetSNSData(_nowSearchInfo, false, false);
}

void AppSNSView::ForgetRows() {
  _sortedDataList->clear();
  _allDataDict.clear();
  _dataKeyListForNoSort.clear();
  // Else a pull at the head would have the list go on behind what it no longer shows.
  _maxDataManId = std::numeric_limits<int64_t>::min();
  // Starting from the opposite extremes lets the first row set both bounds: after man_id 40 and
  // then 25 they are 40 and 25.
  _minDataManId = std::numeric_limits<int64_t>::max();
}

void AppSNSView::StartGetSNSData(const SearchInfo& query, bool is_next, bool is_up_scroll) {
  const bool is_same = IsSame(query, _nowSearchInfo);
  if (is_same && is_next && _isListEnd) return;
  // Replies to the old search are dropped before OnReply and never count down, so the open
  // requests start again from 0 along with the new number.
  if (!is_same) {
    ++_searchNumber;
    _openRequestNum = 0;
    StartList();
    _nowSearchInfo = query;
    if (_noneObject) _noneObject->SetActive(false);
  }
  // The cursor goes along only for the next page of the same search; an empty one asks for the
  // first page or for what is new at the head.
  VekApp::Instance().GetVekSystemBehaviour().StartTask(
      WebAPIGetData(Ref(*this), _searchNumber, is_same && is_next ? _searchParam : "", is_up_scroll));
}

void AppSNSView::StartList() {
  _isListEnd = false;
  _customScroll->Reset();
  _elementKind.clear();
  ForgetRows();
}

Task AppSNSView::WebAPIGetData(Ref<AppSNSView> view, int search_number, std::string cursor,
                               bool is_up_scroll) {
  // This refers into the view, which may be gone after the wait, so it is read only while the
  // request is filled.
  const SearchInfo& query = view->_nowSearchInfo;
  WebApi_AppSNSGetData::Request body;
  body.is_request_trend = TrendDataUtil::IsRequestTrendData();
  body.is_up_scroll = is_up_scroll;
  body.head_man_id = view->_sortedDataList->empty() ? NO_ID : view->_maxDataManId;
  body.last_man_id = view->_sortedDataList->empty() ? NO_ID : view->_minDataManId;
  body.search_type = static_cast<int>(query.SearchType);
  body.search_user_id = query.SearchUserId;
  body.keyword = query.Keyword;
  body.action_ranking_type = static_cast<int>(query.ActionRankingType);
  body.contest_id = query.ContestId;
  body.search_param = cursor;
  ++view->_openRequestNum;
  view->_loadingObject->SetActive(true);

  auto reply = co_await SendMessage<WebApi_AppSNSGetData>(body, VekHttp::LoadingPanelMode::MODE_NONE);
  // Trends and records are taken over even if the view has gone or searches for something else by
  // now; only the list depends on that.
  if (!reply.trend_data_list.empty())
    TrendDataUtil::SetTrendData(reply.trend_data_list, reply.trend_limit_date);
  ShareRecords(reply.sns_data_list);
  // Another search may be under way by now, whose list has no place for these posts.
  if (view && view->_interfaceObject && view->_searchNumber == search_number)
    view->OnReply(is_up_scroll, reply);
}

void AppSNSView::OnReply(bool is_up_scroll, const Reply& reply) {
  _searchParam = reply.search_param;
  // The server may answer a pull at the head with a whole new list. The old rows must go before
  // the new ones are added, or AddWork would skip those it already knows.
  if (is_up_scroll && reply.is_list_reset) StartList();
  // A refresh of the head without a reset says nothing about the tail, so the known end stays as
  // it is.
  if (!is_up_scroll || reply.is_list_reset) _isListEnd = reply.is_list_end;
  _nowSearchInfo.SearchUserName = reply.search_user_name;
  if (_nowSearchInfo.IsContest())
    std::ranges::for_each(reply.contest_data_list, [this](const Work& entry) { AddWork(entry); });
  else
    std::ranges::for_each(reply.sns_data_list, [this](const Work& post) { AddWork(post); });
  _interfaceObject->OnCallbackGetData(_nowSearchInfo.SearchType, reply);
  // Comes after the rows, because AddWork has only queued their thumbnails.
  _appSNSResourceManager->StartLoadResource();
  SetScrollList();
  // Counted down after the list is filled, so that a scroll event raised by the filling finds a
  // request open and does not start another.
  --_openRequestNum;
  _loadingObject->SetActive(_openRequestNum > 0);
  _interfaceObject->OnCallbackEndGetSNSData();
}

void AppSNSView::AddWork(const Work& work) {
  // Pages can overlap; the row that came first stays, with its mark for withdrawal.
  if (!work || _allDataDict.contains(work->man_id)) return;
  // The bounds move before the block test. Otherwise a page with nothing but blocked users would
  // leave them where they were, and the next request would name the same ids.
  _maxDataManId = std::max(_maxDataManId, work->man_id);
  _minDataManId = std::min(_minDataManId, work->man_id);
  if (Blocked().IsBlock(work->user_id)) return;
  _appSNSResourceManager->DeleteUserIconCache(work->user_id, work->icon_set_date);
  _appSNSResourceManager->AddAppSNSThumbnailSpriteRequest(*work);

  const auto row = std::make_shared<SNSScrollData>();
  row->_appSNSDataBaseClass = work;
  // Must precede the first layout of the row; posts keep 100 by 100, which gives a height of 1 for
  // a width of 1.
  if (_nowSearchInfo.IsContest()) row->SetSizeOf(*ElementTemplate());
  _allDataDict[work->man_id] = row;
  _dataKeyListForNoSort.push_back(work->man_id);
}

void AppSNSView::OnContentsEnd() {
  // The next page waits until the pictures of this one are loaded; the scroll has to report its
  // end again after that.
  if (!_appSNSResourceManager->IsEndLoadResource()) return VekDbg::Log("OnContentsEnd  画像ロード中");
  if (_openRequestNum == 0) StartGetSNSData(_nowSearchInfo, true, false);
}

void AppSNSView::OnContentsHead() {
  const SearchType type = _nowSearchInfo.SearchType;
  // The lists by Action and ActionRanking are not refreshed from the head, and other lists only
  // when no request is open.
  if (type == SearchType::Action || type == SearchType::ActionRanking || _openRequestNum > 0) return;
  const auto now = DeviceClock::Now();
  // A time that lies ahead is one of before the clock was set back.
  if (_dataRequestTime && *_dataRequestTime <= now && now - *_dataRequestTime <= REFRESH_PAUSE) return;
  // Set only when a request really starts, so ignored pulls do not prolong the pause: after one at
  // 10:00:00, a pull at 10:00:05 is still ignored and one at 10:00:06 goes out. A new search does
  // not clear it.
  _dataRequestTime = now;
  StartGetSNSData(_nowSearchInfo, false, true);
}

// ---- The list ---------------------------------------------------------------------------------

void AppSNSView::SetScrollList() {
  // Built anew from the order of arrival each time, so that equal places do not depend on an
  // earlier sort.
  _sortedDataList->clear();
  for (const int64_t man_id : _dataKeyListForNoSort) _sortedDataList->push_back(_allDataDict.at(man_id));
  std::ranges::stable_sort(*_sortedDataList, {}, [type = _nowSearchInfo.SearchType](const auto& row) {
    return PlaceOf(*static_cast<const SNSScrollData&>(*row)._appSNSDataBaseClass, type);
  });
  // May reset the scroll, so it has to run before the rows are handed over.
  CreateElements();
  _customScroll->EnableNoneObject(!_noneObject);
  if (_noneObject) _noneObject->SetActive(_sortedDataList->empty());
  _customScroll->SetData(_sortedDataList);
  _customScroll->SetupEnd();
}

Ref<SceneObject> AppSNSView::ElementTemplate() const {
  return HasResultRows(_nowSearchInfo.SearchType) ? _contestResultListObject : _appSNSListObject;
}

// Anew only when the list is to consist of others: they are many.
void AppSNSView::CreateElements() {
  const int columns = _isListMultiColumn ? MultiModeListColumnNum : 1;
  const std::string kind = ElementTemplate()->Name() + std::to_string(columns);
  // Stores the new kind and compares the old one: a template "Cell" going from one column to two
  // changes "Cell1" to "Cell2" and rebuilds. StartList empties the kind, which forces a rebuild
  // for a new search.
  if (std::exchange(_elementKind, kind) == kind) return;
  // Read before the reset and put back at the end, so that changing the columns keeps the user's
  // place.
  const CustomScroll::ScrollPosInfo place = _customScroll->GetScrollPos();
  _customScroll->Reset();
  _customScroll->SetColNum(columns);
  _customScroll->EnableMoreCols(_isListMultiColumn);
  _customScroll->AddElemObject(*ElementTemplate(), _isListMultiColumn ? GRID_ELEMENTS : LIST_ELEMENTS);
  _customScroll->SetScrollPos(place);
}

std::unique_ptr<CustomScroll::ListElementObject> AppSNSView::CreateListElementClass() {
  if (HasResultRows(_nowSearchInfo.SearchType)) return std::make_unique<ContestResultListElement>(*this);
  return std::make_unique<AppSNSListElement>(*this);
}

void AppSNSView::EnableMultiColnumMode(bool is_on) {
  _isListMultiColumn = is_on;
  if (!_elementKind.empty()) SetScrollList();  // else no page has come yet
}

void AppSNSView::BlockRefresh() {
  // The predicate runs once for each id, so it can drop the row from the map as well; an id left
  // without its row would make the at() in SetScrollList throw. The bounds stay, and unblocking
  // somebody does not bring rows back through here.
  std::erase_if(_dataKeyListForNoSort, [this](int64_t man_id) {
    if (!Blocked().IsBlock(_allDataDict.at(man_id)->_appSNSDataBaseClass->user_id)) return false;
    _allDataDict.erase(man_id);
    return true;
  });
  SetScrollList();
}

// ---- Taps -------------------------------------------------------------------------------------

void AppSNSView::OnClick(SNSScrollData& row) {
  // The mark is toggled before the host hears of the tap, so IsExistRevokeSelect already counts it
  // in the callback.
  if (_isRemoveMode) {
    row._isWillRevoke = !row._isWillRevoke;
    UpdateList();
  }
  _interfaceObject->OnCallbackSelectAppSNSData(_isRemoveMode, row._appSNSDataBaseClass);
}

void AppSNSView::OnAction(const SNSScrollData& row) {
  // Null for a work that is no AppSNSData; such a tap does nothing.
  const auto post = std::dynamic_pointer_cast<AppSNSData>(row._appSNSDataBaseClass);
  if (!post) return;
  // The answer can come after the view has closed. The post is held by the closure, the view only
  // by a Ref that is tested.
  AppSNSActionApiHandler::StartAction(post, [view = Ref(*this), post] {
    if (!view || !view->_interfaceObject) return;
    view->UpdateList();
    view->_interfaceObject->OnCallbackAction(post);
  });
}

void AppSNSView::OnSelectUserIcon(const AppSNSDataSuperClass& work) {
  _interfaceObject->OnCallbackSelectUser(work.user_id, work.user_name);
}

// ---- Withdrawing ------------------------------------------------------------------------------

void AppSNSView::EnableRevokeMode(bool is_on) {
  _isRemoveMode = is_on;
  // Leaving the mode drops all marks, so the next time starts with none. Nothing is redrawn here;
  // that is left to UpdateList.
  if (is_on) return;
  for (const auto& [man_id, row] : _allDataDict) row->_isWillRevoke = false;
}

std::vector<int64_t> AppSNSView::SelectedIds() const {
  std::vector<int64_t> ids;
  for (const auto& [man_id, row] : _allDataDict)
    if (row->_isWillRevoke) ids.push_back(man_id);
  return ids;
}

void AppSNSView::RevokeSelectedData() {
  if (!_isRemoveMode) return;
  // The mode ends before the host is told, and the search comes last, fetching the list without
  // the withdrawn posts from its first page.
  const auto on_revoked = [view = Ref(*this)] {
    if (!view || !view->_interfaceObject) return;
    view->EnableRevokeMode(false);
    view->_interfaceObject->OnCallbackRevoke();
    view->Search(view->_nowSearchInfo);
  };
  // The ids are collected when the dialog opens, not when the user confirms, so what is deleted is
  // what was marked at the question.
  SimpleDialogWithCanvas::CreateDeleteDialogWithCanvas().Show(
      GetTextData("AppSNS_取り下げ_title"), GetTextData("AppSNS_取り下げ_text"),
      [ids = SelectedIds(), on_revoked] { AppSNSRevokeApiHandler::StartRevoke(ids, on_revoked); });
}

}  // namespace tovrik::AppSNS
