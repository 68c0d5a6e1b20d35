// Calls for the news.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"

#include <optional>

namespace tovrik {

struct NewsListDataModel {
  std::string region;
  std::string language;
  std::string timezone;
  BOOST_DESCRIBE_CLASS(NewsListDataModel, (), (region, language, timezone), (), ())
};

struct RequestNewsListModel : RequestModelBase {
  std::optional<NewsListDataModel> notice_list_data;
  BOOST_DESCRIBE_CLASS(RequestNewsListModel, (RequestModelBase), (notice_list_data), (), ())
};

struct NewsContentDataModel {
  int id = 0;
  std::string region;
  std::string language;
  std::string timezone;
  BOOST_DESCRIBE_CLASS(NewsContentDataModel, (), (id, region, language, timezone), (), ())
};

struct RequestNewsContentModel : RequestModelBase {
  std::optional<NewsContentDataModel> notice_content_data;
  BOOST_DESCRIBE_CLASS(RequestNewsContentModel, (RequestModelBase), (notice_content_data), (), ())
};

struct NewsDataModel {
  int id = 0;
  std::string region;
  int type = 0;
  int priority = 0;
  std::string release_at;
  std::string important_at;
  std::string title_banner;
  std::string title_text;
  std::string content_url;
  std::string content_text;
  BOOST_DESCRIBE_CLASS(NewsDataModel, (),
                       (id, region, type, priority, release_at, important_at, title_banner, title_text,
                        content_url, content_text),
                       (), ())
};

struct ResponseNewsListModel : ResponseModelBase {
  std::vector<NewsDataModel> notice_list;
  BOOST_DESCRIBE_CLASS(ResponseNewsListModel, (ResponseModelBase), (notice_list), (), ())
};

struct ResponseNewsContentModel : ResponseModelBase {
  std::string notice_content;
  BOOST_DESCRIBE_CLASS(ResponseNewsContentModel, (ResponseModelBase), (notice_content), (), ())
};

class ApiNewsListMgr : public ApiMgrOf<ResponseNewsListModel> {
 public:
  ApiNewsListMgr() : ApiMgrOf("notice/list") {}
  void CreateRequest(const std::optional<NewsListDataModel>& notice_list_data) {
    SetRequest(RequestNewsListModel{.notice_list_data = notice_list_data});
  }

 protected:
  // Home waits for it. An empty reply is no news, and keeps nobody from there.
  void Load() override {
    ApiMgrOf::Load();
    if (!_response) _response = std::make_shared<ResponseNewsListModel>();
  }
};

class ApiNewsContentMgr : public ApiMgrOf<ResponseNewsContentModel> {
 public:
  ApiNewsContentMgr() : ApiMgrOf("notice/content") {}
  void CreateRequest(const std::optional<NewsContentDataModel>& notice_content_data) {
    SetRequest(RequestNewsContentModel{.notice_content_data = notice_content_data});
  }
};

}  // namespace tovrik
