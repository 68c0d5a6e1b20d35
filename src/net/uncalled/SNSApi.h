// The feed of photos that other social networks show under a hash tag. No screen calls this.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"

namespace tovrik {

// The numbers start at 0, so an entry without a size can be told from one that has been filled.
struct MediaInfo {
  std::string url;
  int w = 0;
  int h = 0;
  // Boost.Describe knows just the members listed here: a new field must be added to the list too.
  BOOST_DESCRIBE_CLASS(MediaInfo, (), (url, w, h), (), ())
};

struct SNSData {
  int64_t man_id = 0;
  int sns_type = 0;
  std::string id;
  std::string text;
  std::string url;
  std::vector<MediaInfo> media_info_list;
  int64_t created_at = 0;
  int reported = 0;

  // sns_type is a plain int, so a number without a name here still fits into it.
  enum SNSType { Twitter = 1, Instagram = 2 };
  // The entry is told apart by man_id, not by the text in id.
  int64_t GetUniqueId() const { return man_id; }
  BOOST_DESCRIBE_CLASS(SNSData, (), (man_id, sns_type, id, text, url, media_info_list, created_at, reported),
                       (), ())
};

struct RequestSNSGetDataModel : RequestModelBase {
  std::string hash_tag;
  std::string start_offset_info;
  int offset = 0;
  std::vector<int64_t> error_man_id_list;
  std::string search_start_date;
  int64_t head_data_man_id = 0;
  // The base stands in its own list, so that its described members can be reached through this
  // type as well.
  BOOST_DESCRIBE_CLASS(RequestSNSGetDataModel, (RequestModelBase),
                       (hash_tag, start_offset_info, offset, error_man_id_list, search_start_date,
                        head_data_man_id),
                       (), ())
};

struct ResponseSNSGetDataModel : ResponseModelBase {
  std::vector<SNSData> sns_data_list;
  std::string search_start_date;
  int next_offset = 0;
  BOOST_DESCRIBE_CLASS(ResponseSNSGetDataModel, (ResponseModelBase),
                       (sns_data_list, search_start_date, next_offset), (), ())
};

// The base is given the answer's type, the constructor the end point.
class ApiSNSGetDataMgr : public ApiMgrOf<ResponseSNSGetDataModel> {
 public:
  ApiSNSGetDataMgr() : ApiMgrOf("sns/get_data") {}
  void CreateRequest(const RequestSNSGetDataModel& request) { SetRequest(request); }
};

}  // namespace tovrik
