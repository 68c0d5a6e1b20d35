// What the app's debug pages ask for; only on a server that was started for them.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <optional>

#include "server/game/Game.h"
#include "server/game/Social.h"

namespace server {

namespace {

// Changes a user's state as a request says, for trying things out: items, level, clock, posts and
// contest entries, and relations picked at random. SetTime doesn't touch the server's clock but a
// time_offset in the user's row. The three handlers for follows, likes and blocks work alike: they
// either remove the caller's rows, or let the users from Actors insert random ones, and Count
// tells how many rows really changed. Dates from the request are in the device's time zone and
// pass through AheadOfJapan before they are compared or stored.
json::object AddItems(Call& call) {
  for (const json::value& entry : call.List("add_item_data")) {
    for (const char* name : {"item_type", "item_id"}) Call::Member(entry, name);  // refuses one without
    // A negative number takes items away, and AddItem returns false where it can't be done.
    const int64_t count = Call::Int(Call::Member(entry, "num"));
    if (!call.AddItem(Call::Record(entry), count)) throw Refusal{BAD_REQUEST, "a count below 0"};
  }
  return {{"add_item_data", call.List("add_item_data")}};
}

// The nearest that there is.
json::object SetLevel(Call& call) {
  const int64_t level = call.Int("set_level");
  const auto distance = [level](const json::value& row) { return std::abs(Call::Int(row.at("lv")) - level); };
  // With levels up to 300 in the table, a request for 500 sets 300. Of two rows equally near, the
  // earlier one wins. The table must have at least one row, since the result is dereferenced.
  const json::value& row = *std::ranges::min_element(call.game.Table("m_user_lv_exp"), {}, distance);
  // Both columns come from the same row, so that the experience fits the level.
  call.database.Run("UPDATE users SET lv = ?, exp = ? WHERE user_id = ?",
                    {row.at("lv"), row.at("exp"), call.user_id});
  call.Push({"user"});
  return {};
}

// How far the device's clock is ahead of Japan's, by the header's "-03:30:00".
int64_t AheadOfJapan(const Call& call) {
  const std::string zone = call.HeaderText("timezone");
  // These stand when the header is missing or unreadable, and make the device's clock the same as
  // Japan's, a difference of 0.
  int hours = 9, minutes = 0;
  // The minus is skipped and applied to the sum afterwards. Read along with the hours it would
  // miss the minutes: "-03:30" would become -3 hours plus 30 minutes.
  std::sscanf(zone.c_str() + zone.starts_with('-'), "%d:%d", &hours, &minutes);
  const int64_t ahead = hours * 3600 + minutes * 60;
  // For "-03:30:00", `ahead` is 12600, so the result is -12600 - 32400 = -45000 seconds, or 12.5
  // hours behind Japan.
  return (zone.starts_with('-') ? -ahead : ahead) - 9 * 3600;
}

// How far the user's clock goes on; none for what can't be read.
std::optional<int64_t> SecondsOn(const Call& call, int64_t type, const std::string& param) {
  // The kinds of param_type that carry a value; SetTime handles its reset before it comes here.
  enum { DATE = 1, HOURS = 2, DAYS = 3 };
  const bool is_number = !param.empty() && param.find_first_not_of("0123456789-") == std::string::npos;
  if (!is_number) return std::nullopt;
  if (type == DATE && param.size() == 14) {  // yyyyMMddHHmmss
    std::string date = param;
    // Goes from right to left, so that an insertion doesn't shift the places still to come:
    // "20240501123000" becomes "2024/05/01 12:30:00".
    for (const auto& [place, sign] : {std::pair(12, ":"), {10, ":"}, {8, " "}, {6, "/"}, {4, "/"}})
      date.insert(place, sign);
    const int64_t time = TimeOf(date);
    // Writing the time out again and comparing catches dates that don't exist, such as 30
    // February; they end as nullopt. The result is the distance from call.time, not a moment,
    // because SetTime adds it. For a device at "+00:00:00", AheadOfJapan is -32400, so its noon
    // becomes 21:00 in Japan.
    if (DateText(time) == date) return time - AheadOfJapan(call) - call.time;  // as his clock shows it
  }
  // Five characters keep the number between -9999 and 99999. "-3" hours gives -10800 and turns the
  // clock back.
  if ((type == HOURS || type == DAYS) && param.size() <= 5)
    return std::atoll(param.c_str()) * (type == HOURS ? 3600 : 86400);
  return std::nullopt;
}

// Moves the user's clock; the app follows with this reply.
json::object SetTime(Call& call) {
  constexpr int64_t RESET = 99;
  if (call.Int("param_type") == RESET) {
    call.database.Run("UPDATE users SET time_offset = 0 WHERE user_id = ?", {call.user_id});
  } else {
    const std::optional<int64_t> seconds = SecondsOn(call, call.Int("param_type"), call.Text("param"));
    // Bad input is answered with a message for the page rather than a throw, and the offset stays
    // as it was.
    if (!seconds) return {{"is_success", false}, {"error_msg", "入力内容が正しくありません"}};
    // Added to what is there, so moving on by one day twice makes two days.
    call.database.Run("UPDATE users SET time_offset = time_offset + ? WHERE user_id = ?",
                      {*seconds, call.user_id});
  }
  return {{"is_success", true}, {"error_msg", ""}};
}

// Any user who has a device, with what another one needs to become his; without an id the caller, if he is
// known.
json::object GetUser(Call& call) {
  const std::string type = call.Text("id_type_str"), id = call.Text("id_val");
  // Both kinds mean the same number, as the reply shows by sending user_id for user_visible_id
  // too. An empty type looks the user up by the calling device, since this endpoint asks for no
  // login.
  if (type != "" && type != "user_id" && type != "user_visible_id")
    throw Refusal{BAD_REQUEST, "no such kind of id"};
  const json::object user =
      type.empty()
          ? call.game.FindDevice(call)
          : call.database.Find("SELECT * FROM users WHERE user_id = ? AND is_played = 0", {json::string(id)});
  // Nobody found is an ordinary answer with a null user, not an error.
  if (user.empty()) return {{"i_user", nullptr}};
  return {{"i_user",
           {{"user_id", user.at("user_id")},
            {"unique_str", user.at("unique_str")},
            {"user_name", user.at("name")},
            {"birthday", user.at("birthday")},
            {"lv", user.at("lv")},
            {"exp", user.at("exp")},
            {"user_visible_id", user.at("user_id")}}}};
}

// ---- Activity in the social network, at random ------------------------------------------------

// Who acts: the caller, or as many of the other users as the request names.
json::array Actors(Call& call) {
  // The caller comes in the same form as the rows of the query, so the handlers loop over either
  // one alike. With fewer other users than asked for, all of them act.
  if (!call.Flag("use_existing_user_data")) return {json::object{{"user_id", call.user_id}}};
  return call.database.Run("SELECT user_id FROM users WHERE user_id <> ? ORDER BY random() LIMIT ?",
                           {call.user_id, call.Int("use_existing_user_num")});
}

// Used on statements with RETURNING, where a row that OR IGNORE left out isn't returned. The
// number is what really changed, not what was asked for.
int64_t Count(const json::array& rows) {
  return std::ssize(rows);
}

// Searches, trends, rankings and results follow what users do by themselves: nothing of them is left for
// later. The other jobs change the caller's posts, from before a date or to it, and take all entries back.
json::object RunSocialJobs(Call& call) {
  const std::string job = call.Text("job");
  json::array works;
  if (job == "DeleteData" || job == "PostDate") {
    // The page sends the date as the device shows it, while created_at is kept in Japan's time as
    // text. On a device 9 hours behind, 12:00 becomes 21:00.
    const std::string date = DateText(TimeOf(call.Text("date")) - AheadOfJapan(call));
    works = job == "PostDate" ? call.database.Run(
                                    "UPDATE works SET created_at = ? WHERE user_id = ? AND contest_id = ? "
                                    "RETURNING man_id",
                                    {date, call.user_id, NO_CONTEST})
                              : call.database.Run(
                                    "SELECT man_id FROM works WHERE created_at < ? AND user_id = ? AND "
                                    "contest_id = ?",
                                    {date, call.user_id, NO_CONTEST});
  } else if (job == "ContestReset") {
    // Takes the entries of all users, unlike the other two jobs. Forgetting the reward and ticket
    // rows lets GiveContestPresents send those presents again.
    works = call.database.Run("SELECT man_id FROM works WHERE contest_id <> ?", {NO_CONTEST});
    for (const char* const forget : {"DELETE FROM contest_rewards", "DELETE FROM contest_tickets"})
      call.database.Run(forget);
  } else {
    // Any other job changes nothing, and -1 tells that apart from a job that found no works, which
    // gives 0.
    return {{"changed_num", -1}};
  }
  // The works of PostDate only got a new date and are listed for the count; without this test they
  // would be deleted.
  if (job != "PostDate")
    for (const json::value& work : works) DeleteWork(call, Call::Int(work.at("man_id")));
  call.Push({"app_sns_info"});
  return {{"changed_num", Count(works)}};
}

json::object FollowAtRandom(Call& call) {
  const bool is_follower = call.Flag("is_add_follower");
  call.Push({"app_sns_follow", "user_info"});
  // Removal concerns the caller alone, whatever the request says about other users. The flag picks
  // the column to match: followed_id drops his followers, user_id those he follows.
  if (call.Flag("is_all_remove"))
    return {{"is_success", true},
            {"followed_num", 0},
            {"removed_follow_num",
             Count(call.database.Run("DELETE FROM follows WHERE iif(?, followed_id, user_id) = ? RETURNING 1",
                                     {is_follower, call.user_id}))}};
  int64_t count = 0;
  // ?1 is the direction and ?2 the actor. For actor 7 and a random user 3, the row is (3, 7) when
  // followers are added and (7, 3) otherwise. The random pick comes before OR IGNORE drops pairs
  // that exist, so fewer than follow_num may be added.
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
  // Each actor likes up to like_num ordinary posts of others; contest entries are left out. A post
  // he had already liked can be drawn and then adds nothing.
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
  // Each actor blocks up to block_num users other than himself; those he has blocked already use
  // up part of that number.
  for (const json::value& actor : Actors(call))
    count += Count(call.database.Run(
        "INSERT OR IGNORE INTO blocks (user_id, blocked_id, block_date) SELECT ?1, user_id, ?2 FROM users "
        "WHERE user_id <> ?1 ORDER BY random() LIMIT ?3 RETURNING 1",
        {actor.at("user_id"), DateText(call.time), call.Int("block_num")}));
  return {{"is_success", true}, {"blocked_num", count}, {"removed_block_num", 0}};
}

}  // namespace

// SetTime needs a user but no login, and GetUser not even a user, so that it can be asked before
// there is one on the device.
Endpoints DebugEndpoints() {
  return {
      {"debug/add_item", {AddItems}},
      {"debug/set_level", {SetLevel}},
      {"debug/time_ctrl", {SetTime, Access::DEVICE}},
      {"debug/get_user_data", {GetUser, Access::ANYONE}},
      {"debug/app_sns_block", {BlockAtRandom}},
      {"debug/app_sns_follow", {FollowAtRandom}},
      {"debug/app_sns_like", {LikeAtRandom}},
      {"debug/app_sns_cron", {RunSocialJobs}},
  };
}

}  // namespace server
