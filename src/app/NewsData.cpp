/*
 * Fetches the news list and the pages of single notices, sorts notices into tabs and works out
 * what is unread or new. Pages are kept by notice ID: LoadDetailHtml requests one and waits until
 * it is stored, and GetDetailHtml then reads it without any request. What has been read is not
 * kept here but in the app's NewsReadData, which the unread checks consult and MakeReadAll
 * updates.
 */
#include "src/app/NewsData.h"

#include "src/app/NewsReadData.h"
#include "src/app/VekApp.h"
#include "src/core/VekDbg.h"
#include "src/core/util/TimeUtil.h"
#include "src/net/apimgr/ApiManager.h"

namespace tovrik {

// ---- Requests ---------------------------------------------------------------------------------

void NewsDataLoadingMgr::RequestNewsList(std::function<void(const List& notices)> callback) {
  ApiManager& api = ApiManager::Instance();
  // Region and language are fixed, so the language chosen in the app has no influence on which
  // news is requested.
  api.CreateRequest<ApiNewsListMgr>(NewsListDataModel{.region = "JPN", .language = "ja", .timezone = "JST"});
  api.SendApi<ApiNewsListMgr>([callback = std::move(callback)] {
    callback(ApiManager::Instance().GetTypeApiMgr<ApiNewsListMgr>().Response()->notice_list);
  });
}

bool NewsDataLoadingMgr::HasCmpNewsListRequest() {
  return ApiManager::Instance().GetTypeApiMgr<ApiNewsListMgr>().IsLoadEnd();
}

void NewsDataLoadingMgr::RequestNewsDetail(int id, std::function<void(const std::string& html)> callback) {
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiNewsContentMgr>(
      NewsContentDataModel{.id = id, .region = "JPN", .language = "ja", .timezone = "JST"});
  api.SendApi<ApiNewsContentMgr>([callback = std::move(callback)] {
    callback(ApiManager::Instance().GetTypeApiMgr<ApiNewsContentMgr>().Response()->notice_content);
  });
}

bool NewsDataLoadingMgr::HasCmpNewsContentRequest() {
  return ApiManager::Instance().GetTypeApiMgr<ApiNewsContentMgr>().IsLoadEnd();
}

// ---- Tabs and pages ---------------------------------------------------------------------------

static bool IsIn(NewsData::NewsTabType tab, int type) {
  using Tab = NewsData::NewsTabType;
  using Type = NewsData::TypeList;
  // The type arrives as a plain number and is compared with two types. A tab that has just one
  // type passes it twice.
  const auto is = [type](Type one, Type other) {
    return type == static_cast<int>(one) || type == static_cast<int>(other);
  };
  switch (tab) {
    case Tab::TAB_TYPE_ALL:
      return true;
    case Tab::TAB_TYPE_IMPORTANT:
      return is(Type::TYPE_IMPORTANT, Type::TYPE_BUG);
    case Tab::TAB_TYPE_EVENT:
      return is(Type::TYPE_EVENT, Type::TYPE_EVENT);
    case Tab::TAB_TYPE_UPDATE:
      return is(Type::TYPE_LOTRA, Type::TYPE_SHOP);
  }
  return false;
}

// The limit counts matches, not notices looked at: with types event, shop, event, event and a
// limit of 2, the event tab gets the first and the third. The order of the list is kept, and a
// limit of 0 gives an empty result.
NewsData::List NewsData::GetNewsDataModelList_byType(NewsTabType tab, int max) const {
  List found;
  for (const NewsDataModel& notice : _news_data_model_list)
    if (std::ssize(found) < max && IsIn(tab, notice.type)) found.push_back(notice);
  return found;
}

std::string NewsData::GetDetailHtml(int id) const {
  // Looked up with find, so that asking for an unknown ID logs an error and returns an empty text
  // without adding an entry.
  const auto page = _detail_html_dic.find(id);
  if (page != _detail_html_dic.end()) return page->second;
  VekDbg::LogErrorFormat("NewsData : GetDetailHtml : 指定されたIDの詳細情報が存在しません [ {0} ]",
                         {std::to_string(id)});
  return "";
}

// Requests the page even if one is stored already, and the new text then replaces the old. It
// finishes only once the request has ended and the page is there, so GetDetailHtml can be called
// right after it.
Task NewsData::LoadDetailHtml(int id) {
  // The reply may come after this object is gone; the weak pointer then finds nothing and the text
  // is dropped.
  NewsDataLoadingMgr::RequestNewsDetail(id, [data = weak_from_this(), id](const std::string& html) {
    if (const auto news = data.lock()) news->_detail_html_dic[id] = html;
  });
  // After a damaged reply, or one for another notice, it isn't there yet.
  co_await Until{
      [this, &id] { return NewsDataLoadingMgr::HasCmpNewsContentRequest() && ExistDetailHtml(id); }};
}

// ---- Reading ----------------------------------------------------------------------------------

static bool IsUnread(const NewsDataModel& notice) {
  return !VekApp::Instance().GetNewsReadData().IsRead(notice.id);
}

bool NewsData::UnreadNewsExists() const {
  return std::ranges::any_of(_news_data_model_list, &IsUnread);
}

bool NewsData::UnreadNewsExists_byType(NewsTabType tab, int max) const {
  // The limit is applied before the check, so only notices the tab would show count: with a limit
  // of 10, an unread eleventh one doesn't.
  return std::ranges::any_of(GetNewsDataModelList_byType(tab, max), &IsUnread);
}

bool NewsData::ExistsNewlyNews() const {
  // Has to come before the look at the saved time, or a first start without any news would report
  // some.
  if (_news_data_model_list.empty()) return false;
  const std::string& last = VekApp::Instance().GetNewsReadData().last_news_acquisition_time_str;
  const auto last_time = last.empty() ? std::nullopt : TimeUtil::TryParseDateString(last);
  // With no saved time, or one that can't be parsed, everything in the list counts as new.
  if (!last_time) return true;
  return std::ranges::any_of(_news_data_model_list, [&](const NewsDataModel& notice) {
    const auto release = TimeUtil::TryParseDateString(notice.release_at);
    // A notice released exactly at the saved time is not new, and one whose date can't be parsed
    // is passed over.
    return release && *release > *last_time;
  });
}

void NewsData::MakeReadAll() const {
  NewsReadData& read = VekApp::Instance().GetNewsReadData();
  for (const NewsDataModel& notice : _news_data_model_list) read.AddReadId(notice.id);
  // The flag is stored apart from the read IDs, so it has to be cleared along with them, before
  // the one save that covers both.
  read.unread_news_exists = false;
  read.Save(false);
}

}  // namespace tovrik
