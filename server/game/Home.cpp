// The home page and its news, and what the app reports about its use.
#include "server/Pages.h"
#include "server/game/Game.h"

namespace server {

namespace {

json::object Top(Call& call) {
  return {{"home_banner_data", call.game.world.at("home_banner_data")}, {"is_exit_present_data", 0}};
}

json::object Top2(Call& call) {
  GiveContestRewards(call);
  return Join(Join(Top(call), SocialHome(call)), {{"notice_list", call.game.world.at("individual_notices")}});
}

bool IsOut(const Call& call, const json::value& notice) {
  return Call::Text(notice.at("release_at")) <= DateText(call.time);
}

// Whatever language the app names in the body: it shows all else in the one that its header says.
NewsPage PageOf(const Call& call, const json::value& notice) {
  return ReadNewsPage(Call::Text(notice.at("page")), LanguageOf(call.HeaderText("language_code")),
                      call.address);
}

// Notices that are out, without their pages.
json::object NoticeList(Call& call) {
  const json::value& wanted = call.Member("notice_list_data");
  const json::object* options = wanted.if_object();
  const json::value* region = options ? options->if_contains("region") : nullptr;
  json::array notices;
  for (const json::value& notice : call.game.world.at("notices").as_array()) {
    if (!IsOut(call, notice) || (region && *region != notice.at("region"))) continue;
    json::object entry = notice.as_object();
    entry.erase("page");
    entry["title_text"] = PageOf(call, notice).title;
    entry["title_banner"] = NewsPictureUrl(Call::Text(notice.at("page")), call.address);
    for (const char* unused : {"important_at", "content_url", "content_text"}) entry[unused] = "";
    notices.push_back(std::move(entry));
  }
  return {{"notice_list", notices}};
}

json::object NoticeContent(Call& call) {
  const json::value& wanted = call.Member("notice_content_data");
  const json::object* options = wanted.if_object();
  const json::value* id = options ? options->if_contains("id") : nullptr;
  for (const json::value& notice : call.game.world.at("notices").as_array())
    if (id && *id == notice.at("id") && IsOut(call, notice))
      return {{"notice_content", PageOf(call, notice).html}};
  throw Refusal{ERROR_NOT_EXIST_DATA, "no such notice"};
}

json::object KeepUsageLog(Call& call) {
  for (const json::value& entry : call.List("analysis_log_list")) {
    json::array row = {call.user_id};
    for (const char* column : {"log_name", "log_time", "scene_name", "other_data"}) {
      const json::value* value = entry.is_object() ? entry.get_object().if_contains(column) : nullptr;
      row.push_back(value ? *value : json::value());
    }
    call.database.Run(
        "INSERT INTO usage_log (user_id, log_name, log_time, scene_name, other_data) VALUES (?, ?, ?, ?, ?)",
        row);
  }
  return {};
}

json::object KeepErrorReport(Call& call) {
  call.database.Run(
      "INSERT INTO error_reports (user_id, report_time, vek_error_code, error_msg) VALUES (?, ?, ?, ?)",
      {call.user_id, DateText(call.time), call.Text("vek_error_code"), call.Text("error_msg")});
  return {};
}

}  // namespace

Endpoints HomeEndpoints() {
  return {
      {"home/top", {Top}},
      {"home/top2", {Top2}},
      {"notice/list", {NoticeList, Access::ANYONE}},
      {"notice/content", {NoticeContent, Access::ANYONE}},
      {"analysis_log/set", {KeepUsageLog}},
      {"App/ErrorReport", {KeepErrorReport}},
  };
}

}  // namespace server
