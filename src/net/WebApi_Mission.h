// Missions: their state, counters and rewards.
#pragma once

#include "src/net/MissionRecords.h"
#include "src/net/WebApiMessage.h"

#include <map>
#include <memory>
#include <vector>

namespace tovrik {

// What was claimed. A reward text is a list of items for RewardItemData::CreateRewardItemDataList. A reply
// that can't be read counts as an empty one: the server has given the reward.
struct WebApi_MissionRewardResponse {
  // Each entry is a whole list of items as JSON text, so two entries take two calls of
  // CreateRewardItemDataList.
  std::vector<std::string> reward_json_str_ary;
  std::vector<IMissionModel> i_mission_model_ary;
  std::vector<std::string> lv_up_reward_json_str_ary;
  // In the empty reply that stands for an unreadable one, both levels are 0. They are equal, so a
  // comparison of the two finds no level-up, though the server may have given one.
  int before_lv = 0;
  int after_lv = 0;
  int before_exp = 0;
  int after_exp = 0;
  int is_send_present_box = 0;
  int is_expired_mission = 0;

  // This struct has no WebApiResponse base, so it brings its own reader. A JsonError doesn't leave
  // it: the caller gets a default-constructed reply.
  static WebApi_MissionRewardResponse Create_fromJson(std::string_view text);
  BOOST_DESCRIBE_CLASS(WebApi_MissionRewardResponse, (),
                       (reward_json_str_ary, i_mission_model_ary, lv_up_reward_json_str_ary, before_lv,
                        after_lv, before_exp, after_exp, is_send_present_box, is_expired_mission),
                       (), ())
};

// One call brings the missions, their counters and the point rewards together;
// WebApi_MissionCntList brings the counters alone.
struct WebApi_MissionList {
  static constexpr const char* END_POINT = "mission/get_list";

  using Request = WebApiNoBody;
  struct Response : WebApiResponse<Response> {
    std::vector<IMissionModel> i_mission_model_list;
    std::vector<IMissionCntModel> i_mission_cnt_model_list;
    std::vector<IMissionPointRewardModel> i_mission_point_reward_model_list;
    BOOST_DESCRIBE_CLASS(Response, (),
                         (i_mission_model_list, i_mission_cnt_model_list, i_mission_point_reward_model_list),
                         (), ())
  };
};

struct WebApi_MissionCntList {
  static constexpr const char* END_POINT = "mission/get_cnt_list";

  using Request = WebApiNoBody;
  struct Response : WebApiResponse<Response> {
    std::vector<IMissionCntModel> i_mission_cnt_model_list;
    BOOST_DESCRIBE_CLASS(Response, (), (i_mission_cnt_model_list), (), ())
  };
};

struct WebApi_MissionAddCnt {
  static constexpr const char* END_POINT = "mission/add_cnt";

  // The body is the dictionary itself.
  struct Request {
    // A key occurs once, so counts for the same key have to be added up before sending: storing 2
    // and then 3 under one key sends 3, not 5.
    std::map<std::string, int> mission_cnt_dic;
    // It writes the map and not the struct, so the body is {"a":2,"b":1} with no `mission_cnt_dic`
    // around it. The struct has no description for the same reason, and a second field added to it
    // wouldn't be sent.
    std::string CreateJson() const { return engine::ToJson(mission_cnt_dic, engine::JsonStyle::Compact); }
  };
  struct Response : WebApiResponse<Response> {
    // Here the dictionary is a named member of the reply, unlike in the request, so the two can't
    // share one type.
    std::map<std::string, int> mission_cnt_dic;
    BOOST_DESCRIBE_CLASS(Response, (), (mission_cnt_dic), (), ())
  };
};

struct WebApi_MissionAcquiredReward {
  static constexpr const char* END_POINT = "mission/acquired_reward";

  struct Request : WebApiRequest<Request> {
    // The missions to claim, by id. Nothing here removes duplicates or refuses an empty list.
    std::vector<int> mission_id_ary;
    BOOST_DESCRIBE_CLASS(Request, (), (mission_id_ary), (), ())
  };
  using Response = WebApi_MissionRewardResponse;
};

// Takes no ids, but answers with the same type as WebApi_MissionAcquiredReward, so one piece of
// code can show the result of both.
struct WebApi_MissionAcquiredRewardAll {
  static constexpr const char* END_POINT = "mission/acquired_reward_all";

  using Request = WebApiEmptyRequest;
  using Response = WebApi_MissionRewardResponse;
};

struct WebApi_MissionAcquiredPointReward {
  static constexpr const char* END_POINT = "mission/acquired_point_reward";

  struct Request : WebApiRequest<Request> {
    int point_id = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (point_id), (), ())
  };
  struct Response : WebApiResponse<Response> {
    // Null in the empty reply that stands for an unreadable one, so test it before use even after
    // a claim that went through.
    std::shared_ptr<IMissionPointRewardModel> i_mission_point_reward;
    std::vector<std::string> reward_json_str_ary;
    int is_send_present_box = 0;

    // Declared in the struct itself, it hides a function of this name in the base, so a call
    // through Response gets the version that doesn't throw on bad JSON.
    static Response Create_fromJson(std::string_view text);
    BOOST_DESCRIBE_CLASS(Response, (), (i_mission_point_reward, reward_json_str_ary, is_send_present_box), (),
                         ())
  };
};

}  // namespace tovrik
