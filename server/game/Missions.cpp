// Mission counters.
#include <algorithm>

#include "server/game/Game.h"

namespace server {

namespace {

// The body is a dictionary as the app writes it: a list of keys with their values.
json::object AddCounts(Call& call) {
  if (!call.body.is_array()) throw Refusal{BAD_REQUEST, "expected a list of counts"};
  json::array counts;
  for (const json::value& entry : call.body.get_array()) {
    const json::object& pair = entry.as_object();
    const std::string key = Call::Text(pair.at("Key"));
    const int64_t count = Call::Int(pair.at("Value"));
    if (count < 0) throw Refusal{BAD_REQUEST, "a count below 0"};
    call.database.Run(
        "INSERT INTO mission_counts (user_id, mission_cnt_id, cnt) VALUES (?, ?, ?) "
        "ON CONFLICT DO UPDATE SET cnt = min(cnt + excluded.cnt, ?)",
        {call.user_id, key, std::min(count, MAX_COUNT), MAX_COUNT});
    const json::object row = call.database.Find(
        "SELECT cnt FROM mission_counts WHERE user_id = ? AND mission_cnt_id = ?", {call.user_id, key});
    counts.push_back(json::object{{"Key", key}, {"Value", row.at("cnt")}});
  }
  // Nothing is pushed: the app has counted them already, and would tell once more of the missions that a
  // pushed count completes.
  return {{"mission_cnt_dic", counts}};
}

json::object CountList(Call& call) {
  return {{"i_mission_cnt_model_list", call.StatePart("mission_cnt")}};
}

json::object MissionList(Call& call) {
  return {{"i_mission_model_list", json::array()},
          {"i_mission_cnt_model_list", call.StatePart("mission_cnt")},
          {"i_mission_point_reward_model_list", json::array()}};
}

// There are no missions yet, so nothing is due.
json::object AcquireReward(Call& call) {
  const json::object user = call.database.Find("SELECT lv, exp FROM users WHERE user_id = ?", {call.user_id});
  return {{"reward_json_str_ary", json::array()},
          {"i_mission_model_ary", json::array()},
          {"lv_up_reward_json_str_ary", json::array()},
          {"before_lv", user.at("lv")},
          {"after_lv", user.at("lv")},
          {"before_exp", user.at("exp")},
          {"after_exp", user.at("exp")},
          {"is_send_present_box", 0},
          {"is_expired_mission", 0}};
}

json::object AcquirePointReward(Call& call) {
  return {{"i_mission_point_reward", {{"point_id", call.Int("point_id")}, {"reward_progress", 0}}},
          {"reward_json_str_ary", json::array()},
          {"is_send_present_box", 0}};
}

}  // namespace

Endpoints MissionEndpoints() {
  return {
      {"mission/add_cnt", {AddCounts}},
      {"mission/get_cnt_list", {CountList}},
      {"mission/get_list", {MissionList}},
      {"mission/acquired_reward", {AcquireReward}},
      {"mission/acquired_reward_all", {AcquireReward}},
      {"mission/acquired_point_reward", {AcquirePointReward}},
  };
}

}  // namespace server
