// The social network and its contests: open, but nobody has posted anything. Lists are empty, and what needs
// a post, a contest or another user is refused with a text for the user.
#include "server/game/Game.h"

namespace server {

namespace {

json::object Refused(Call&) {
  return {{"is_success", false}, {"error_msg", "現在利用できません"}};
}

json::object Feed(Call& call) {
  return {{"img_url_prefix", call.address + "/media/sns/"},
          {"sns_data_list", json::array()},
          {"contest_data_list", json::array()},
          {"trend_limit_date", DateText(call.time + 3600)},
          {"trend_data_list", json::array()},
          {"search_param", ""},
          {"is_list_end", true},
          {"is_list_reset", false},
          {"search_user_name", ""},
          {"follow_num", 0},
          {"followed_num", 0},
          {"total_action_num", 0},
          {"is_user_report", false},
          {"is_open_gallery", false},
          {"user_lv", 1},
          {"user_honor_id", 0},
          {"user_set_icon_date", "2000/01/01 00:00:00"},
          {"pickup_keyword", ""}};
}

json::object NoUsers(Call&) {
  return {{"user_list", json::array()}, {"is_list_end", true}};
}

// Reactions belong to a post, and that post doesn't exist.
json::object NoReactions(Call&) {
  return {{"user_list", json::array()}, {"own_data", nullptr}, {"is_list_end", true}, {"is_delete", true}};
}

json::object RefuseReaction(Call& call) {
  json::object reply = Join(Refused(call), NoReactions(call));
  reply["last_data_create_at"] = "";
  return reply;
}

json::object RefuseAction(Call&) {
  return {{"is_success", false}, {"is_delete", true}, {"error_msg", "現在利用できません"}};
}

json::object Revoke(Call& call) {
  json::object reply = Refused(call);
  reply["revoke_list"] = json::array();
  return reply;
}

json::object TaggedPosts(Call& call) {
  return {{"sns_data_list", json::array()}, {"search_start_date", DateText(call.time)}, {"next_offset", -1}};
}

json::object ReportTaggedPost(Call&) {
  return {{"is_report", 0}};
}

json::object ContestList(Call&) {
  return {{"contest_status_list", json::array()}};
}

json::object ContestEntry(Call&) {
  return {{"is_join", false}, {"man_id", 0},        {"img_url", ""},
          {"comment", ""},    {"meta_json", ""},    {"original_file_name", ""},
          {"ranking", 0},     {"ranking_point", 0}, {"contest_status", "0"}};
}

json::object JoinContest(Call&) {
  return {
      {"is_success", false}, {"is_change_img", false}, {"error_msg", "現在利用できません"}, {"img_url", ""}};
}

json::object ContestImage(Call&) {
  return {{"img_base64", ""}};
}

}  // namespace

Endpoints SocialEndpoints() {
  return {
      {"app_sns/get_data", {Feed}},
      {"app_sns/post", {Refused}},
      {"app_sns/action", {RefuseAction}},
      {"app_sns/action_list", {NoUsers}},
      {"app_sns/reaction", {RefuseReaction}},
      {"app_sns/reaction_list", {NoReactions}},
      {"app_sns/follow", {Refused}},
      {"app_sns/follow_list", {NoUsers}},
      {"app_sns/block", {Refused}},
      {"app_sns/report", {Refused}},
      {"app_sns/revoke", {Revoke}},
      {"app_sns/get_contest_list", {ContestList}},
      {"app_sns/get_contest_join_info", {ContestEntry}},
      {"app_sns/contest_vote", {Refused}},
      {"contest/join", {JoinContest}},
      {"contest/revoke_join_info", {Refused}},
      {"contest/get_image", {ContestImage}},
      {"sns/get_data", {TaggedPosts}},
      {"sns/report", {ReportTaggedPost}},
  };
}

}  // namespace server
