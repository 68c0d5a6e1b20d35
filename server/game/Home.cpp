// The home page and its news, and what the app reports about its use.
#include <algorithm>

#include "server/Pages.h"
#include "server/game/Game.h"
#include "server/game/Home.h"
#include "server/game/Shop.h"
#include "server/game/Social.h"

namespace server {

namespace {

constexpr int64_t DAY = 86400;
constexpr int SHOP_ITEM = 10;  // what a banner leads to

// Whether it leads to what the user has bought already, or nobody can buy now.
bool IsInVain(const Call& call, const json::value& banner) {
  // A banner that has no row in the table, or leads to something other than a shop item, is kept.
  const json::object* row =
      call.game.FindRow("m_home_banner", "home_banner_id", Call::Int(banner.at("home_banner_id")));
  return row && Call::Int(row->at("banner_type")) == SHOP_ITEM &&
         !IsForSale(call, std::atoll(Call::Text(row->at("banner_type_param")).c_str()));
}

json::object Top(Call& call) {
  json::array banners;
  for (const json::value& banner : call.game.world.at("home_banner_data").as_array())
    if (!IsInVain(call, banner)) banners.push_back(banner);
  return {{"home_banner_data", banners}, {"is_exit_present_data", 0}};
}

json::object Top2(Call& call) {
  // Comes before the notices are read, so that one it may add is in this reply. Those the app has
  // dismissed are gone by now: Answer runs DismissNotices before the handler.
  GiveContestPresents(call);
  const json::array notices = call.database.Run(
      "SELECT notice_id, notice_type_id, '{}' AS param FROM individual_notices WHERE user_id = ? "
      "ORDER BY notice_id",
      {call.user_id});
  return Join(Join(Top(call), SocialHome(call)), {{"notice_list", notices}});
}

// ---- News -------------------------------------------------------------------------------------

// What there was to tell when the first user came.
void AddFirstNotices(const Call& call, json::array& notices) {
  // Without such a user the call's own time stands in, since min() of no rows is null.
  const json::object first = call.database.Find(
      "SELECT ifnull(min(create_date), ?) AS date FROM users WHERE is_played = 0", {DateText(call.time)});
  // Only the day counts: if the first user came at 09:30, a notice with days_before 2 bears 12:00
  // of the day two days earlier.
  const int64_t noon = TimeOf(Call::Text(first.at("date")).substr(0, 10) + " 12:00:00");
  for (const json::value& notice : call.game.world.at("notices").as_array())
    notices.push_back(
        Join(notice.as_object(),
             {{"release_at", DateText(noon - Call::Int(notice.at("days_before")) * DAY)}, {"subject", ""}}));
}

// `number` tells it from all others of its page, in all years: the app remembers which ones were read.
json::object Notice(Call& call, const json::object& page, int64_t number, const std::string& date,
                    int64_t subject_id) {
  // With a first_id of 5000, contest 12 gets the id 5012. The first_ids of the pages must lie far
  // enough apart for their numbers never to meet.
  return Join(page, {{"id", Call::Int(page.at("first_id")) + number},
                     {"release_at", date},
                     {"subject", call.game.TextKey(subject_id)}});
}

// What goes on now.
void AddRunningNotices(Call& call, json::array& notices) {
  const json::object& pages = call.game.world.at("running_notices").as_object();
  for (const json::value& contest : call.game.Table("m_contest")) {
    const Phase phase = PhaseOf(call, contest);
    // A contest can be in the news twice, first to join it and later for its results. Each time it
    // uses another page, and the start of that phase as its date.
    if (phase != Phase::ENTRY && phase != Phase::RESULTS) continue;
    const bool is_new = phase == Phase::ENTRY;
    notices.push_back(Notice(call, pages.at(is_new ? "contest" : "results").as_object(),
                             Call::Int(contest.at("contest_id")),
                             Call::Text(contest.at(is_new ? "join_start_time" : "result_start_time")),
                             Call::Int(contest.at("thema_id"))));
  }
  // Each weekly exchange is told of from the start of the week for its number of days: with 3,
  // until 259200 seconds after it. The number of the week goes into the id, so the app takes next
  // week's notice for a new one.
  const int64_t monday = GameWeekStart(call.time);
  for (const json::value& weekly : call.game.world.at("weekly_exchanges").as_array())
    if (const json::object* exchange =
            call.game.FindRow("m_exchange", "exchange_id", Call::Int(weekly.at("exchange_id")));
        exchange && call.time < monday + Call::Int(weekly.at("days")) * DAY)
      notices.push_back(Notice(call, pages.at("exchange").as_object(), GameWeek(GameDay(call.time)),
                               DateText(monday), Call::Int(exchange->at("name_id"))));
}

// The newest first.
json::array Notices(Call& call) {
  json::array notices;
  AddFirstNotices(call, notices);
  AddRunningNotices(call, notices);
  // The dates are compared as texts, which works only while all have the same form with the year
  // first. Notices of the same date stay in the order in which they were added.
  std::ranges::stable_sort(notices, std::greater(),
                           [](const json::value& notice) { return Call::Text(notice.at("release_at")); });
  return notices;
}

// Whatever language the app names in the body: it shows all else in the one that its header says.
NewsPage PageOf(const Call& call, const json::value& notice) {
  const std::string language = LanguageOf(call.HeaderText("language_code"));
  return ReadNewsPage(Call::Text(notice.at("page")), language, call.address,
                      call.game.Text(Call::Text(notice.at("subject")), language));
}

// Notices without their pages.
json::object NoticeList(Call& call) {
  const json::value& wanted = call.Member("notice_list_data");
  const json::object* options = wanted.if_object();
  // Without a region the app gets the notices of all. The comparison is one of JSON values, so a
  // number doesn't match the same digits as a text.
  const json::value* region = options ? options->if_contains("region") : nullptr;
  json::array notices;
  for (const json::value& notice : Notices(call)) {
    if (region && *region != notice.at("region")) continue;
    json::object entry = notice.as_object();
    // What only the server needs. The calls below read `notice`, which still has these members,
    // not the stripped copy.
    for (const char* own : {"page", "subject", "days_before", "first_id"}) entry.erase(own);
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
  // One that has ended since the app got its list can still be read.
  for (const int64_t time : {call.time, call.time - DAY}) {
    // Notices goes by call.time, so that is set back for the second pass and restored right after.
    // A contest whose results ended an hour ago is missing in the first pass and found in the one
    // a day earlier.
    const int64_t now = std::exchange(call.time, time);
    const json::array notices = Notices(call);
    call.time = now;
    for (const json::value& notice : notices)
      if (id && *id == notice.at("id")) return {{"notice_content", PageOf(call, notice).html}};
  }
  throw Refusal{ERROR_NOT_EXIST_DATA, "no such notice"};
}

// What the app tells of itself is kept as far as somebody would read it.
json::object KeepUsageLog(Call& call) {
  for (const json::value& entry : call.List("analysis_log_list")) {
    // The order of the columns is that of the placeholders below. A missing member becomes null,
    // and substr leaves null as it is; longer texts are cut to 100 or 4000 characters rather than
    // refused.
    json::array row = {call.user_id};
    for (const char* column : {"log_name", "log_time", "scene_name", "other_data"}) {
      const json::value* value = entry.is_object() ? entry.get_object().if_contains(column) : nullptr;
      row.push_back(value ? *value : json::value());
    }
    call.database.Run(
        "INSERT INTO usage_log (user_id, log_name, log_time, scene_name, other_data) "
        "VALUES (?, substr(?, 1, 100), substr(?, 1, 100), substr(?, 1, 100), substr(?, 1, 4000))",
        row);
  }
  return {};
}

json::object KeepErrorReport(Call& call) {
  // Cut like the usage log, so that one report can't fill the database.
  call.database.Run(
      "INSERT INTO error_reports (user_id, report_time, vek_error_code, error_msg) "
      "VALUES (?, ?, substr(?, 1, 100), substr(?, 1, 4000))",
      {call.user_id, DateText(call.time), call.Text("vek_error_code"), call.Text("error_msg")});
  return {};
}

}  // namespace

void SendNotice(Call& call, int64_t user_id, int64_t notice_type_id) {
  // A row that a constraint of the table rejects is skipped silently, so sending the same notice
  // again is no error.
  call.database.Run("INSERT OR IGNORE INTO individual_notices (user_id, notice_type_id) VALUES (?, ?)",
                    {user_id, notice_type_id});
}

void DismissNotices(Call& call) {
  const std::string dismissed = call.HeaderText("backsize_data_json");
  if (dismissed.empty()) return;
  const json::object user = call.game.FindDevice(call);  // calls that need no user bring it too
  if (user.empty()) return;
  // The header is whatever the app sent. Text that is no JSON is replaced by an empty object,
  // which has no such list, so nothing is deleted and the call goes on. A list of [3, 5] removes
  // the user's notices of types 3 and 5.
  call.database.Run(
      "DELETE FROM individual_notices WHERE user_id = ?1 AND notice_type_id IN (SELECT value FROM "
      "json_each(iif(json_valid(?2), ?2, '{}'), '$.individual_notice_type_id_list'))",
      {user.at("user_id"), dismissed});
}

// The news is open to anyone: CheckUser returns at once for it, so call.time there is the server's
// clock without a user's offset.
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
