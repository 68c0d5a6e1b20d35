// The home screen.
#pragma once

#include "src/net/AppSNS.h"
#include "src/net/WebApiMessage.h"
#include "src/net/apimgr/HomeApi.h"

namespace tovrik {

namespace IndividualNotice {

// `param` is JSON inside a string, so reading a notice takes a second parse after that of the
// reply. With {"ITEM":"Gem"}, the text "You got #ITEM#" becomes "You got Gem".
struct IndividualNoticeData {
  int notice_id = 0;
  int notice_type_id = 0;
  std::string param;  // a JSON object: "#KEY#" in the texts stands for its value
  BOOST_DESCRIBE_CLASS(IndividualNoticeData, (), (notice_id, notice_type_id, param), (), ())
};

}  // namespace IndividualNotice

struct WebApi_HomeTop2 {
  static constexpr const char* END_POINT = "home/top2";

  struct ContestResultData {
    int contest_id = 0;
    // The entries are shared pointers: copying a result copies the pointers, so both copies show a
    // change made to a contest entry through either.
    std::vector<std::shared_ptr<AppSNS::ContestData>> contest_data_list;
    BOOST_DESCRIBE_CLASS(ContestResultData, (), (contest_id, contest_data_list), (), ())
  };
  struct Request : WebApiRequest<Request> {
    // Off by default: a caller that wants the trends has to ask for them.
    bool is_request_trend = false;
    BOOST_DESCRIBE_CLASS(Request, (), (is_request_trend), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::vector<ResponseHomeBannerData> home_banner_data;
    // An int, unlike the bool flag in the request. Compare it with 0 and not with true, since a
    // value of 2 isn't equal to true.
    int is_exit_present_data = 0;
    std::vector<std::shared_ptr<AppSNS::AppSNSData>> sns_data_list_new;
    std::vector<std::shared_ptr<AppSNS::AppSNSData>> sns_follow_data_list;
    std::vector<std::shared_ptr<AppSNS::AppSNSData>> sns_action_ranking_type1_data_list;
    std::vector<std::shared_ptr<AppSNS::AppSNSData>> sns_pickup_data_list;
    std::vector<ContestResultData> contest_result_data_list;
    JapanTime trend_limit_date;
    std::vector<AppSNS::TrendData> trend_data_list;
    std::vector<IndividualNotice::IndividualNoticeData> notice_list;
    // All ten members are named here; a new list has to be added both above and in this
    // description.
    BOOST_DESCRIBE_CLASS(Response, (),
                         (home_banner_data, is_exit_present_data, sns_data_list_new, sns_follow_data_list,
                          sns_action_ranking_type1_data_list, sns_pickup_data_list, contest_result_data_list,
                          trend_limit_date, trend_data_list, notice_list),
                         (), ())
  };
};

}  // namespace tovrik
