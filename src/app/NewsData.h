// The news that the server has told.
#pragma once

#include "src/core/Common.h"
#include "src/net/apimgr/NewsApi.h"

#include <map>
#include <memory>

namespace tovrik {

// Asks the server for news, in any language and without a login.
class NewsDataLoadingMgr {
 public:
  using List = std::vector<NewsDataModel>;
  static void RequestNewsList(std::function<void(const List& notices)> callback);
  static bool HasCmpNewsListRequest();
  static void RequestNewsDetail(int id, std::function<void(const std::string& html)> callback);
  static bool HasCmpNewsContentRequest();
};

// What one request has brought, the pages that were opened since, and how it stands with the user's reading.
class NewsData : public std::enable_shared_from_this<NewsData> {
 public:
  enum class NewsTabType { TAB_TYPE_ALL, TAB_TYPE_IMPORTANT, TAB_TYPE_EVENT, TAB_TYPE_UPDATE };
  enum class TypeList { TYPE_ALL, TYPE_IMPORTANT, TYPE_EVENT, TYPE_LOTRA, TYPE_SHOP, TYPE_BUG, TYPE_OTHER };
  using List = NewsDataLoadingMgr::List;

  void SetNewsDataModelList(List notices) { _news_data_model_list = std::move(notices); }
  // At most so many of a tab, in the server's order.
  List GetNewsDataModelList_byType(NewsTabType tab, int max) const;

  bool ExistDetailHtml(int id) const { return _detail_html_dic.contains(id); }
  std::string GetDetailHtml(int id) const;  // empty, with a line in the log, unless it was loaded
  // Until the page is there. After a failure the user decides; then it may never go on.
  Task LoadDetailHtml(int id);

  bool UnreadNewsExists() const;
  bool UnreadNewsExists_byType(NewsTabType tab, int max) const;
  // Whether any came out since news was last fetched.
  bool ExistsNewlyNews() const;
  void MakeReadAll() const;

 private:
  List _news_data_model_list;
  std::map<int, std::string> _detail_html_dic;  // by the notice's id
};

}  // namespace tovrik
