// Users of the social network among themselves: follows, blocks and reports.
#include "server/game/Game.h"
#include "server/game/Home.h"
#include "server/game/Social.h"

namespace server {

namespace {

// Counted per post, and only over reporters whose accounts are at least REPORTER_AGE seconds old.
constexpr int64_t REPORTS_TO_MUTE = 3;
constexpr int64_t REPORTER_AGE = 3 * 86400;  // else anybody could hide a post by registering often enough

// False for the user himself and for accounts that are missing or deleted. Unlike CanMeet it
// doesn't look at strangers, so Block and Report also take somebody whom the user can't meet.
bool IsOther(const Call& call, int64_t user_id) {
  return user_id != call.user_id &&
         !call.database.Find("SELECT 1 FROM users WHERE user_id = ? AND is_deleted = 0", {user_id}).empty();
}

json::object Follow(Call& call) {
  const int64_t other = call.Int("follow_user_id");
  call.Push({"app_sns_follow"});  // also when it's refused: the app has changed its own list
  if (!call.Flag("is_start_follow")) {
    // Needs no check of the other user: a follow can be ended even when the two can't meet any
    // more.
    call.database.Run("DELETE FROM follows WHERE user_id = ? AND followed_id = ?", {call.user_id, other});
    return Done();
  }
  if (other == call.user_id || !CanMeet(call, other)) return Refused();
  // A repeated request keeps the first date, so nobody moves up in the list by being followed
  // again.
  call.database.Run("INSERT OR IGNORE INTO follows (user_id, followed_id, follow_date) VALUES (?, ?, ?)",
                    {call.user_id, other, DateText(call.time)});
  return Done();
}

// The next page begins with the date of the last user: who has the same one comes along with him.
json::object ListFollows(Call& call) {
  const bool is_following = call.Flag("is_follow");
  const int64_t target = call.Int("target_user_id");
  const std::string cursor = call.Text("last_data_create_at");
  // Looking at one's own followers counts as having seen them. Popularity compares this date with
  // the latest follow, so "user_info" goes out again to clear the mark for new ones.
  if (!is_following && target == call.user_id) {
    call.database.Run("INSERT OR REPLACE INTO follower_views (user_id, view_date) VALUES (?, ?)",
                      {call.user_id, DateText(call.time)});
    call.Push({"user_info"});
  }
  if (!CanMeet(call, target)) return {{"user_list", json::array()}, {"is_list_end", true}};
  // Both directions share one query with the two columns swapped. Only these fixed names are
  // joined into the SQL as text; what the app sent is bound as values.
  const std::string own = is_following ? "user_id" : "followed_id";
  const std::string others = is_following ? "followed_id" : "user_id";
  // Used three times, for the page, its last date and the count, so that all three speak of the
  // same rows. An empty cursor means the first page. The comparison is strict because everybody
  // with the cursor's date came with the page before.
  const std::string rest = "FROM follows f JOIN members m ON m.user_id = f." + others + " WHERE f." + own +
                           " = ?2 AND (?3 = '' OR f.follow_date < replace(?3, '-', '/')) AND m.user_id NOT "
                           "IN (SELECT other_id FROM strangers WHERE user_id = ?1)";
  const json::array values = {call.user_id, target, cursor};
  // The inner query finds the date of the row after PAGE_SIZE others, and all rows from that date
  // on are taken. If PAGE_SIZE were 2, the dates 9, 8, 8, 8, 5 would give 8 as the third row's
  // date, a page of 9, 8, 8, 8, and 5 for the next. With too few rows the date is '' and
  // everything comes.
  json::array users =
      call.database.Run(("SELECT m.user_id, m.name, m.icon_set_date, f.follow_date " + rest +
                         " AND f.follow_date >= ifnull((SELECT f.follow_date " + rest +
                         " ORDER BY f.follow_date DESC LIMIT 1 OFFSET " + std::to_string(PAGE_SIZE) +
                         "), '') ORDER BY f.follow_date DESC, m.user_id")
                            .c_str(),
                        values);
  // Counts what is left from the cursor on, not all follows. If the page holds as many, nothing
  // comes after it.
  const json::object all = call.database.Find(("SELECT count(*) AS count " + rest).c_str(), values);
  const bool is_end = Call::Int(all.at("count")) == std::ssize(users);
  return {{"user_list", std::move(users)}, {"is_list_end", is_end}};
}

// Ends what was between the two: from now on neither meets the other.
json::object Block(Call& call) {
  const int64_t other = call.Int("block_user_id");
  call.Push({"app_sns_block", "app_sns_follow", "user_info"});
  if (!call.Flag("is_block")) {
    // Brings back no follows: blocking deleted them, and the users have to follow each other anew.
    call.database.Run("DELETE FROM blocks WHERE user_id = ? AND blocked_id = ?", {call.user_id, other});
    return Done();
  }
  if (!IsOther(call, other)) return Refused();
  call.database.Run("INSERT OR IGNORE INTO blocks (user_id, blocked_id, block_date) VALUES (?, ?, ?)",
                    {call.user_id, other, DateText(call.time)});
  // Both directions go, whoever followed whom.
  call.database.Run(
      "DELETE FROM follows WHERE (user_id = ?1 AND followed_id = ?2) OR (user_id = ?2 AND followed_id = ?1)",
      {call.user_id, other});
  return Done();
}

// Reports of users are only stored here. Reports of posts and contest entries are treated alike
// and can mute the work.
json::object Report(Call& call) {
  enum { USER = 1, POST, ENTRY };
  const int64_t type = call.Int("report_type"), id = call.Int("man_id");
  if (type == USER) {
    if (!IsOther(call, id)) return Refused();
    call.database.Run("INSERT OR IGNORE INTO user_reports (reported_id, user_id) VALUES (?, ?)",
                      {id, call.user_id});
    return Done();
  }
  if (type != POST && type != ENTRY) throw Refusal{BAD_REQUEST, "no such report"};
  const json::object work = FindWork(call, id);
  if (work.empty()) return Refused("この作品は取り下げられました");
  if (Call::Int(work.at("user_id")) == call.user_id) return Refused();
  call.database.Run("INSERT OR IGNORE INTO work_reports (man_id, user_id) VALUES (?, ?)", {id, call.user_id});
  // Testing and muting are one statement, and is_mute = 0 lets it return a row only to the call
  // that mutes. The author thus gets one notice, not another with each later report. Reports from
  // accounts that are too young stay stored, and count if a later report comes when they are old
  // enough.
  const json::object muted = call.database.Find(
      "UPDATE works SET is_mute = 1 WHERE man_id = ?1 AND is_mute = 0 AND "
      "(SELECT count(*) FROM work_reports JOIN users USING (user_id) "
      "WHERE man_id = ?1 AND create_date <= ?3) >= ?2 RETURNING user_id",
      {id, REPORTS_TO_MUTE, DateText(call.time - REPORTER_AGE)});
  if (!muted.empty()) SendNotice(call, Call::Int(muted.at("user_id")), NOTICE_OF_MUTED_POST);
  return Done();
}

}  // namespace

// Also false for an id that has no row in members.
bool CanMeet(const Call& call, int64_t user_id) {
  return !call.database
              .Find(
                  "SELECT 1 FROM members WHERE user_id = ?2 AND user_id NOT IN (SELECT other_id FROM "
                  "strangers WHERE user_id = ?1)",
                  {call.user_id, user_id})
              .empty();
}

json::array FollowedUsers(const Call& call) {
  return call.database.Run(
      "SELECT m.user_id, m.name, m.icon_set_date, f.follow_date FROM follows f JOIN members m ON m.user_id = "
      "f.followed_id "
      "WHERE f.user_id = ?1 AND m.user_id NOT IN (SELECT other_id FROM strangers WHERE user_id = ?1) ORDER "
      "BY f.follow_date DESC, m.user_id",
      {call.user_id});
}

// Doesn't leave out strangers as FollowedUsers does, since the app needs the blocked ones here to
// let the user unblock them.
json::array BlockedUsers(const Call& call) {
  return call.database.Run(
      "SELECT m.user_id, m.name, m.icon_set_date, b.block_date FROM blocks b JOIN members m ON m.user_id = "
      "b.blocked_id "
      "WHERE b.user_id = ? ORDER BY b.block_date DESC, m.user_id",
      {call.user_id});
}

// A user who never looked has '' as his view date, so any follower is new to him. Without
// followers both sides are '' and nothing is new. Likes on contest entries aren't in the sum.
json::object Popularity(const Call& call) {
  return WithFlags(
      call.database.Find("SELECT (SELECT ifnull(sum(action_num), 0) FROM works WHERE user_id = ?1 AND "
                         "contest_id = -1) AS action_num, count(*) AS followed_num, "
                         "ifnull(max(follow_date), '') > ifnull((SELECT view_date FROM follower_views WHERE "
                         "user_id = ?1), '') AS is_new_followed FROM follows JOIN members USING (user_id) "
                         "WHERE followed_id = ?1",
                         {call.user_id}),
      {"is_new_followed"});
}

Endpoints RelationEndpoints() {
  return {
      {"app_sns/follow", {Follow}},
      {"app_sns/follow_list", {ListFollows}},
      {"app_sns/block", {Block}},
      {"app_sns/report", {Report}},
  };
}

}  // namespace server
