// The in-app social network and its contests.
#pragma once

#include "src/net/AppSNS.h"
#include "src/net/WebApiMessage.h"

namespace tovrik {

struct WebApi_AppSNSGetData {
  static constexpr const char* END_POINT = "app_sns/get_data";

  struct Request : WebApiRequest<Request> {
    bool is_request_trend = false;
    bool is_up_scroll = false;
    int64_t head_man_id = 0;
    int64_t last_man_id = 0;
    int search_type = 0;
    int64_t search_user_id = 0;
    std::string keyword;
    int action_ranking_type = 0;
    int contest_id = 0;
    std::string search_param;
    BOOST_DESCRIBE_CLASS(Request, (),
                         (is_request_trend, is_up_scroll, head_man_id, last_man_id, search_type,
                          search_user_id, keyword, action_ranking_type, contest_id, search_param),
                         (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::string img_url_prefix;
    std::vector<std::shared_ptr<AppSNS::AppSNSData>> sns_data_list;
    std::vector<std::shared_ptr<AppSNS::ContestData>> contest_data_list;
    JapanTime trend_limit_date;
    std::vector<AppSNS::TrendData> trend_data_list;
    std::string search_param;
    bool is_list_end = false;
    bool is_list_reset = false;
    std::string search_user_name;
    int follow_num = 0;
    int followed_num = 0;
    int total_action_num = 0;
    bool is_user_report = false;
    bool is_open_gallery = false;
    int user_lv = 0;
    int user_honor_id = 0;
    JapanTime user_set_icon_date;
    std::string pickup_keyword;
    BOOST_DESCRIBE_CLASS(Response, (),
                         (img_url_prefix, sns_data_list, contest_data_list, trend_limit_date, trend_data_list,
                          search_param, is_list_end, is_list_reset, search_user_name, follow_num,
                          followed_num, total_action_num, is_user_report, is_open_gallery, user_lv,
                          user_honor_id, user_set_icon_date, pickup_keyword),
                         (), ())
  };
};

struct WebApi_AppSNSPost {
  static constexpr const char* END_POINT = "app_sns/post";

  struct Request : WebApiRequest<Request> {
    std::string meta_json;  // the side record of the photo
    std::string original_file_name;
    std::string thumnail_img_base64;
    std::string img_base64;
    bool is_movie = false;
    std::string movie_base64;
    int contest_id = -1;  // -1: no entry of a contest
    BOOST_DESCRIBE_CLASS(Request, (),
                         (meta_json, original_file_name, thumnail_img_base64, img_base64, is_movie,
                          movie_base64, contest_id),
                         (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_AppSNSAction {
  static constexpr const char* END_POINT = "app_sns/action";

  struct Request : WebApiRequest<Request> {
    int64_t data_man_id = 0;
    int action = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (data_man_id, action), (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_success = false;
    bool is_delete = false;
    std::string error_msg;
    BOOST_DESCRIBE_CLASS(Response, (), (is_success, is_delete, error_msg), (), ())
  };
};

struct WebApi_AppSNSActionList {
  static constexpr const char* END_POINT = "app_sns/action_list";

  struct Request : WebApiRequest<Request> {
    int64_t data_man_id = 0;
    std::string last_data_create_at;
    BOOST_DESCRIBE_CLASS(Request, (), (data_man_id, last_data_create_at), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::vector<AppSNS::AppSNSUser> user_list;
    bool is_list_end = false;
    BOOST_DESCRIBE_CLASS(Response, (), (user_list, is_list_end), (), ())
  };
};

struct WebApi_AppSNSReaction {
  static constexpr const char* END_POINT = "app_sns/reaction";

  struct Request : WebApiRequest<Request> {
    int64_t data_man_id = 0;
    bool is_delete = false;
    int reaction_text_id = 0;
    int reaction_icon_id = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (data_man_id, is_delete, reaction_text_id, reaction_icon_id), (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_success = false;
    std::string error_msg;
    bool is_delete = false;
    std::vector<AppSNS::AppSNSReactionUser> user_list;
    std::shared_ptr<AppSNS::AppSNSReactionUser> own_data;
    bool is_list_end = false;
    std::string last_data_create_at;
    BOOST_DESCRIBE_CLASS(Response, (),
                         (is_success, error_msg, is_delete, user_list, own_data, is_list_end,
                          last_data_create_at),
                         (), ())
  };
};

struct WebApi_AppSNSReactionList {
  static constexpr const char* END_POINT = "app_sns/reaction_list";

  struct Request : WebApiRequest<Request> {
    int64_t data_man_id = 0;
    int offset = 0;
    std::string last_data_create_at;
    BOOST_DESCRIBE_CLASS(Request, (), (data_man_id, offset, last_data_create_at), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::vector<AppSNS::AppSNSReactionUser> user_list;
    std::shared_ptr<AppSNS::AppSNSReactionUser> own_data;
    bool is_list_end = false;
    bool is_delete = false;
    BOOST_DESCRIBE_CLASS(Response, (), (user_list, own_data, is_list_end, is_delete), (), ())
  };
};

struct WebApi_AppSNSFollow {
  static constexpr const char* END_POINT = "app_sns/follow";

  struct Request : WebApiRequest<Request> {
    int64_t follow_user_id = 0;
    bool is_start_follow = false;
    BOOST_DESCRIBE_CLASS(Request, (), (follow_user_id, is_start_follow), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_AppSNSFollowList {
  static constexpr const char* END_POINT = "app_sns/follow_list";

  struct Request : WebApiRequest<Request> {
    int64_t target_user_id = 0;
    bool is_follow = false;
    std::string last_data_create_at;
    BOOST_DESCRIBE_CLASS(Request, (), (target_user_id, is_follow, last_data_create_at), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::vector<AppSNS::AppSNSFollowUser> user_list;
    bool is_list_end = false;
    BOOST_DESCRIBE_CLASS(Response, (), (user_list, is_list_end), (), ())
  };
};

struct WebApi_AppSNSBlock {
  static constexpr const char* END_POINT = "app_sns/block";

  struct Request : WebApiRequest<Request> {
    int64_t block_user_id = 0;
    bool is_block = false;
    BOOST_DESCRIBE_CLASS(Request, (), (block_user_id, is_block), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_AppSNSReport {
  static constexpr const char* END_POINT = "app_sns/report";

  enum ReportType { User = 1, Art = 2, ContestArt = 3 };
  struct Request : WebApiRequest<Request> {
    int report_type = 0;
    int64_t man_id = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (report_type, man_id), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_AppSNSRevoke {
  static constexpr const char* END_POINT = "app_sns/revoke";

  struct Request : WebApiRequest<Request> {
    std::vector<int64_t> data_man_id_list;
    BOOST_DESCRIBE_CLASS(Request, (), (data_man_id_list), (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_success = false;
    std::string error_msg;
    std::vector<std::string> revoke_list;
    BOOST_DESCRIBE_CLASS(Response, (), (is_success, error_msg, revoke_list), (), ())
  };
};

struct WebApi_ReportSNSData {
  static constexpr const char* END_POINT = "sns/report";

  struct Request : WebApiRequest<Request> {
    int64_t man_id = 0;
    int reason = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (man_id, reason), (), ())
  };
  struct Response : WebApiResponse<Response> {
    int is_report = 0;
    BOOST_DESCRIBE_CLASS(Response, (), (is_report), (), ())
  };
};

struct WebApi_GetContestList {
  static constexpr const char* END_POINT = "app_sns/get_contest_list";

  struct ContestStatus {
    int contest_id = 0;
    int status = 0;
    bool is_join = false;
    int rank = 0;
    BOOST_DESCRIBE_CLASS(ContestStatus, (), (contest_id, status, is_join, rank), (), ())
  };
  struct Request : WebApiRequest<Request> {
    int offset = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (offset), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::vector<ContestStatus> contest_status_list;
    BOOST_DESCRIBE_CLASS(Response, (), (contest_status_list), (), ())
  };
};

struct WebApi_GetContestJoinInfo {
  static constexpr const char* END_POINT = "app_sns/get_contest_join_info";

  // An entry among the best, and how often the user has voted for one on a day. No reply has them.
  struct ExcellentImage {
    int image_no = 0;
    std::string img_url;
    std::string user_name;
    int rank = 0;  // below 0: none
    std::string comment;
    BOOST_DESCRIBE_CLASS(ExcellentImage, (), (image_no, img_url, user_name, rank, comment), (), ())
  };
  struct VoteData {
    int image_no = 0;
    int vote_num = 0;
    int date = 0;
    BOOST_DESCRIBE_CLASS(VoteData, (), (image_no, vote_num, date), (), ())
  };

  struct Request : WebApiRequest<Request> {
    int contest_id = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (contest_id), (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_join = false;
    int64_t man_id = 0;
    std::string img_url;
    std::string comment;
    std::string meta_json;
    std::string original_file_name;
    int ranking = 0;
    int ranking_point = 0;
    AppSNS::Contest::ContestStatus contest_status = AppSNS::Contest::ContestStatus::NotStart;

    std::string ImageURL() const { return img_url + "1"; }
    BOOST_DESCRIBE_CLASS(Response, (),
                         (is_join, man_id, img_url, comment, meta_json, original_file_name, ranking,
                          ranking_point, contest_status),
                         (), ())
  };
};

struct WebApi_PostContestJoinInfo {
  static constexpr const char* END_POINT = "contest/join";

  struct Request : WebApiRequest<Request> {
    int contest_id = 0;
    std::string comment;
    std::string meta_json;
    std::string original_file_name;
    std::string img_base64;
    bool is_change_img = false;
    BOOST_DESCRIBE_CLASS(Request, (),
                         (contest_id, comment, meta_json, original_file_name, img_base64, is_change_img), (),
                         ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_success = false;
    bool is_change_img = false;
    std::string error_msg;
    std::string img_url;
    BOOST_DESCRIBE_CLASS(Response, (), (is_success, is_change_img, error_msg, img_url), (), ())
  };
};

struct WebApi_RevokeContestJoinInfo {
  static constexpr const char* END_POINT = "contest/revoke_join_info";

  struct Request : WebApiRequest<Request> {
    int contest_id = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (contest_id), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_VoteContest {
  static constexpr const char* END_POINT = "app_sns/contest_vote";

  struct Request : WebApiRequest<Request> {
    int contest_id = 0;
    int64_t man_id = 0;
    int vote_num = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (contest_id, man_id, vote_num), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_GetContestImage {
  static constexpr const char* END_POINT = "contest/get_image";

  struct Request : WebApiRequest<Request> {
    int img_type = 0;
    int contest_id = 0;
    std::string param;
    BOOST_DESCRIBE_CLASS(Request, (), (img_type, contest_id, param), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::string img_base64;
    BOOST_DESCRIBE_CLASS(Response, (), (img_base64), (), ())
  };
};

}  // namespace tovrik
