// What the app's debug pages ask for.
#include "server/game/Game.h"

namespace server {

namespace {

json::object AddItems(Call& call) {
  for (const json::value& entry : call.List("add_item_data")) {
    const json::object& item = entry.as_object();
    const int64_t count = Call::Int(item.at("num"));
    if (!call.AddItem(item, count)) throw Refusal{BAD_REQUEST, "a count below 0"};
  }
  return {{"add_item_data", call.List("add_item_data")}};
}

json::object SetLevel(Call& call) {
  const json::value& level = call.Member("set_level");
  int64_t exp = 0;
  for (const json::value& row : call.game.Table("m_user_lv_exp"))
    if (row.at("lv") == level) exp = Call::Int(row.at("exp"));
  call.database.Run("UPDATE users SET lv = ?, exp = ? WHERE user_id = ?",
                    {Call::Int(level), exp, call.user_id});
  call.Push({"user"});
  return {};
}

// Moves the user's clock; the app follows with its next reply.
json::object SetTime(Call& call) {
  enum { HOURS = 2, DAYS = 3, RESET = 99 };
  const int64_t type = call.Int("param_type");
  int64_t seconds = 0;
  if (type == HOURS || type == DAYS) {
    const std::string number = call.Text("param");
    if (number.empty() || number.size() > 5 || number.find_first_not_of("0123456789-") != std::string::npos)
      return {{"is_success", false}, {"error_msg", "入力内容が正しくありません"}};
    seconds = std::atoll(number.c_str()) * (type == HOURS ? 3600 : 86400);
  } else if (type != RESET) {
    return {{"is_success", false}, {"error_msg", "現在利用できません"}};
  }
  call.database.Run(
      "UPDATE users SET time_offset = CASE ? WHEN 99 THEN 0 ELSE time_offset + ? END WHERE user_id = ?",
      {type, seconds, call.user_id});
  return {{"is_success", true}, {"error_msg", ""}};
}

json::object GetUser(Call& call) {
  const json::object user = call.database.Find(
      "SELECT user_id, '' AS unique_str, name AS user_name, birthday, lv, exp FROM users WHERE user_id = ?",
      {call.user_id});
  return {{"i_user", user}};
}

template <const char* DONE, const char* REMOVED>
json::object NobodyThere(Call&) {
  return {{"is_success", false}, {DONE, 0}, {REMOVED, 0}};
}

constexpr char BLOCKED[] = "blocked_num", UNBLOCKED[] = "removed_block_num";
constexpr char FOLLOWED[] = "followed_num", UNFOLLOWED[] = "removed_follow_num";
constexpr char LIKED[] = "liked_num", UNLIKED[] = "removed_like_num";

}  // namespace

Endpoints DebugEndpoints() {
  return {
      {"debug/add_item", {AddItems}},
      {"debug/set_level", {SetLevel}},
      {"debug/time_ctrl", {SetTime}},
      {"debug/get_user_data", {GetUser}},
      {"debug/app_sns_block", {NobodyThere<BLOCKED, UNBLOCKED>}},
      {"debug/app_sns_follow", {NobodyThere<FOLLOWED, UNFOLLOWED>}},
      {"debug/app_sns_like", {NobodyThere<LIKED, UNLIKED>}},
  };
}

}  // namespace server
