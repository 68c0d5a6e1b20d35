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

// ---- Activity in the social network, at random ------------------------------------------------

// Who acts: the caller, or as many of the other users as the request names.
json::array Actors(Call& call) {
  if (!call.Flag("use_existing_user_data")) return {json::object{{"user_id", call.user_id}}};
  return call.database.Run("SELECT user_id FROM users WHERE user_id <> ? ORDER BY random() LIMIT ?",
                           {call.user_id, call.Int("use_existing_user_num")});
}

int64_t Count(const json::array& rows) {
  return std::ssize(rows);
}

json::object FollowAtRandom(Call& call) {
  const bool is_follower = call.Flag("is_add_follower");
  call.Push({"app_sns_follow", "user_info"});
  if (call.Flag("is_all_remove"))
    return {{"is_success", true},
            {"followed_num", 0},
            {"removed_follow_num",
             Count(call.database.Run("DELETE FROM follows WHERE iif(?, followed_id, user_id) = ? RETURNING 1",
                                     {is_follower, call.user_id}))}};
  int64_t count = 0;
  for (const json::value& actor : Actors(call))
    count += Count(call.database.Run(
        "INSERT OR IGNORE INTO follows (user_id, followed_id, follow_date) "
        "SELECT iif(?1, user_id, ?2), iif(?1, ?2, user_id), ?3 FROM users WHERE user_id <> ?2 "
        "ORDER BY random() LIMIT ?4 RETURNING 1",
        {is_follower, actor.at("user_id"), DateText(call.time), call.Int("follow_num")}));
  return {{"is_success", true}, {"followed_num", count}, {"removed_follow_num", 0}};
}

json::object LikeAtRandom(Call& call) {
  if (call.Flag("is_all_remove"))
    return {
        {"is_success", true},
        {"liked_num", 0},
        {"removed_like_num",
         Count(call.database.Run("DELETE FROM work_actions WHERE user_id = ? RETURNING 1", {call.user_id}))}};
  int64_t count = 0;
  for (const json::value& actor : Actors(call))
    count += Count(call.database.Run(
        "INSERT OR IGNORE INTO work_actions (user_id, man_id, created_at) SELECT ?1, man_id, ?2 FROM works "
        "WHERE contest_id = -1 AND user_id <> ?1 ORDER BY random() LIMIT ?3 RETURNING 1",
        {actor.at("user_id"), DateText(call.time), call.Int("like_num")}));
  return {{"is_success", true}, {"liked_num", count}, {"removed_like_num", 0}};
}

json::object BlockAtRandom(Call& call) {
  call.Push({"app_sns_block"});
  if (call.Flag("is_all_remove"))
    return {{"is_success", true},
            {"blocked_num", 0},
            {"removed_block_num",
             Count(call.database.Run("DELETE FROM blocks WHERE user_id = ? RETURNING 1", {call.user_id}))}};
  int64_t count = 0;
  for (const json::value& actor : Actors(call))
    count += Count(call.database.Run(
        "INSERT OR IGNORE INTO blocks (user_id, blocked_id, block_date) SELECT ?1, user_id, ?2 FROM users "
        "WHERE user_id <> ?1 ORDER BY random() LIMIT ?3 RETURNING 1",
        {actor.at("user_id"), DateText(call.time), call.Int("block_num")}));
  return {{"is_success", true}, {"blocked_num", count}, {"removed_block_num", 0}};
}

}  // namespace

Endpoints DebugEndpoints() {
  return {
      {"debug/add_item", {AddItems}},           {"debug/set_level", {SetLevel}},
      {"debug/time_ctrl", {SetTime}},           {"debug/get_user_data", {GetUser}},
      {"debug/app_sns_block", {BlockAtRandom}}, {"debug/app_sns_follow", {FollowAtRandom}},
      {"debug/app_sns_like", {LikeAtRandom}},
  };
}

}  // namespace server
