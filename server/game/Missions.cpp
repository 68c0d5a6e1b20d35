// Missions: what users have done for them, and what they get for it.
#include <algorithm>
#include <map>
#include <set>

#include "server/game/Game.h"
#include "server/game/Missions.h"

namespace server {

namespace {

// Counts what users do, finds out which missions that completes, and gives the rewards, mission
// points and experience. Counts come from the app's reports through AddCounts or from the server
// itself through CountForMissions; both end in AddCount. Progress reads the counts and the rewards
// taken as they are at that moment, and the endpoints decide by it, so it has to be built again to
// see a change. BeginMissionDay clears what belongs to a past day, week or event, and only then
// counts the login, which the clearing would otherwise delete.
enum Category { GLOBAL, DAILY, WEEKLY, EVENT };
enum ResetType { NEVER, EACH_DAY, EACH_WEEK };

constexpr const char* LOGIN_COUNTERS[] = {"LOGIN", "LOGIN_DAILY", "LOGIN_WEEKLY"};

json::object PointItem(int64_t point_id) {
  return {{"item_type", ItemType::Point}, {"item_id", point_id}};
}

// ---- Mission points ---------------------------------------------------------------------------

int64_t PointCount(const Call& call, int64_t point_id) {
  return call.Count(PointItem(point_id));
}

// The pointers lead into the world's tables and hold only as long as those do. The steps are
// sorted by progress, but LadderTop and DueSteps go by mission_point, so the two must rise
// together.
std::vector<const json::object*> Ladder(const Call& call, int64_t point_id) {
  std::vector<const json::object*> steps;
  for (const json::value& row : call.game.Table("m_mission_point_reward"))
    if (row.at("point_id") == point_id) steps.push_back(&row.get_object());
  std::ranges::sort(steps, {}, [](const json::object* step) { return Call::Int(step->at("progress")); });
  return steps;
}

// Nobody can have more.
int64_t LadderTop(const Call& call, int64_t point_id) {
  const auto steps = Ladder(call, point_id);
  return steps.empty() ? MAX_COUNT : Call::Int(steps.back()->at("mission_point"));
}

int64_t StepsTaken(const Call& call, int64_t point_id) {
  const json::object row = call.database.Find(
      "SELECT reward_progress FROM mission_point_rewards WHERE user_id = ? AND point_id = ?",
      {call.user_id, point_id});
  return row.empty() ? 0 : Call::Int(row.at("reward_progress"));
}

// The steps that are reached and not taken, the first first.
std::vector<const json::object*> DueSteps(const Call& call, int64_t point_id) {
  // With steps at 20, 40, 60 and 80 points, one of them taken and 65 points, 20 is dropped as
  // taken and 80 as ahead, which leaves 40 and 60.
  std::vector<const json::object*> steps = Ladder(call, point_id);
  // The smaller number keeps this within the list when the ladder has fewer steps than the user
  // has taken.
  steps.erase(steps.begin(), steps.begin() + std::min<int64_t>(steps.size(), StepsTaken(call, point_id)));
  const int64_t points = PointCount(call, point_id);
  const auto is_ahead = [&](const json::object* step) {
    return Call::Int(step->at("mission_point")) > points;
  };
  steps.erase(std::ranges::find_if(steps, is_ahead), steps.end());
  return steps;
}

// What rewards have brought, as the app is told.
struct Rewards {
  // One for each call of Give, even when nothing is left in it: AcquirePointReward counts the
  // steps by them.
  json::array texts;
  bool is_sent = false;  // whether something of them waits in the present box

  // Gives what a reward's text lists. More points than the ladder has are lost.
  void Give(Call& call, const json::value& reward) {
    json::array items;
    const json::value listed = json::parse(Call::Text(reward));
    for (const json::value& entry : listed.as_array()) {
      json::object item = entry.as_object();
      const int64_t point_id = Call::Int(item.at("item_id"));
      const bool is_mission_point = Call::Int(item.at("item_type")) == ItemType::Point &&
                                    (point_id == DAILY_MISSION_POINT || point_id == WEEKLY_MISSION_POINT);
      // Cuts the number to what fits under the top: with a top of 100 and 90 points, a reward of
      // 20 becomes 10. At the top it becomes 0, and the item is left out below. The item is a
      // copy, so the world's table keeps its number.
      if (is_mission_point)
        item["num"] = std::clamp<int64_t>(LadderTop(call, point_id) - PointCount(call, point_id), 0,
                                          Call::Int(item.at("num")));
      if (Call::Int(item.at("num")) > 0) items.push_back(std::move(item));
    }
    is_sent |= call.Give(items, "present_mission");
    texts.push_back(json::string(json::serialize(items)));
  }
};

// ---- How far the user is ----------------------------------------------------------------------

class Progress {
 public:
  // Reads everything once, so that a whole table of missions can be judged without a query for
  // each. What is counted or given later doesn't show here.
  explicit Progress(const Call& call) : _now(DateText(call.time)) {
    for (const json::value& row : call.database.Run(
             "SELECT mission_cnt_id, cnt FROM mission_counts WHERE user_id = ?", {call.user_id}))
      _counts[Call::Text(row.at("mission_cnt_id"))] = Call::Int(row.at("cnt"));
    for (const json::value& row :
         call.database.Run("SELECT mission_id FROM mission_rewards WHERE user_id = ?", {call.user_id}))
      _taken.insert(Call::Int(row.at("mission_id")));
    // Only these two categories have points. The others stay false, so IsDue doesn't hold their
    // missions back.
    _has_all_points[DAILY] = HasAllMissionPoints(call, DAILY_MISSION_POINT);
    _has_all_points[WEEKLY] = HasAllMissionPoints(call, WEEKLY_MISSION_POINT);
  }

  int64_t Count(const json::value& counter) const {
    const auto found = _counts.find(Call::Text(counter));
    return found != _counts.end() ? found->second : 0;
  }
  bool IsTaken(const json::object& mission) const {
    return _taken.contains(Call::Int(mission.at("mission_id")));
  }
  // A reward that was taken keeps its mission complete, even when its counter has been reset or
  // the world now asks for more.
  bool IsComplete(const json::object& mission) const {
    return IsTaken(mission) || Count(mission.at("mission_cnt_id")) >= Call::Int(mission.at("cmp_cnt"));
  }
  // Dates are compared as the texts that they are.
  bool IsOn(const json::object& mission) const {
    const std::string start = Call::Text(mission.at("start_time")), end = Call::Text(mission.at("end_time"));
    // Without a start the mission is on, whatever its end says. With one, an empty end means that
    // there is none.
    return start.empty() || (start <= _now && (end.empty() || _now <= end));
  }
  // The missions of a day or week rest once the user has all its points.
  bool IsDue(const json::object& mission) const {
    return IsOn(mission) && IsComplete(mission) && !IsTaken(mission) &&
           !_has_all_points[Call::Int(mission.at("mission_category"))];
  }
  json::object State(const json::object& mission) const {
    return {{"mission_id", mission.at("mission_id")},
            {"is_acquired", int{IsTaken(mission)}},
            {"is_cmp", int{IsComplete(mission)}}};
  }

 private:
  std::string _now;
  std::map<std::string, int64_t> _counts;
  std::set<int64_t> _taken;
  // Found by mission_category, so it needs a place for each value of Category: a new category
  // needs a larger array.
  bool _has_all_points[4] = {};
};

constexpr char NO_END[] = "2099/01/01 00:00:00";

// Events change on the last morning of the contest that takes entries. The next one begins at midnight,
// within a game's day, and what users do for it from then on has to count for the event that stays.
std::string EventEnd(const Call& call, int64_t time) {
  // The first contest in the table whose end hasn't passed decides, so the table has to stand in
  // order of time. BeginMissionDay also tells one event from the next by this text: moving the
  // date of the current contest would start a new event for users on their next day.
  const std::string now = DateText(time);
  for (const json::value& contest : call.game.Table("m_contest"))
    if (const std::string end = DayEndText(TimeOf(Call::Text(contest.at("join_end_time"))), -1); now <= end)
      return end;
  return NO_END;
}

// When a counter starts anew; those of an event end with it.
std::string ResetTime(const Call& call, const json::object& counter) {
  std::string time = NO_END;
  switch (Call::Int(counter.at("reset_type"))) {
    case EACH_DAY:
      time = DateText(GameDayStart(call.time) + 86400);
      break;
    case EACH_WEEK:
      time = DateText(GameWeekStart(call.time) + 7 * 86400);
      break;
    default:
      // An event's counter ends with its mission or with the event, whichever is earlier. If
      // several missions share the counter, the last row decides.
      for (const json::value& mission : call.game.Table("m_mission"))
        if (mission.at("mission_cnt_id") == counter.at("mission_cnt_id") &&
            Call::Int(mission.at("mission_category")) == EVENT && mission.at("end_time") != "")
          time = std::min(Call::Text(mission.at("end_time")), EventEnd(call, call.time));
  }
  // Done only after the dates are compared: a dash sorts before a slash, so a mix of both forms
  // would compare wrongly.
  std::ranges::replace(time, '/', '-');
  return time;
}

// ---- Endpoints --------------------------------------------------------------------------------

// Gives the new count.
int64_t AddCount(Call& call, const std::string& counter, int64_t count) {
  // The count is cut before it is added and the sum again after, so what is stored doesn't pass
  // MAX_COUNT. A count of 0 still makes a row where there was none, and the query below relies on
  // that.
  call.database.Run(
      "INSERT INTO mission_counts (user_id, mission_cnt_id, cnt) VALUES (?, ?, ?) "
      "ON CONFLICT DO UPDATE SET cnt = min(cnt + excluded.cnt, ?)",
      {call.user_id, counter, std::min(count, MAX_COUNT), MAX_COUNT});
  return Call::Int(call.database
                       .Find("SELECT cnt FROM mission_counts WHERE user_id = ? AND mission_cnt_id = ?",
                             {call.user_id, counter})
                       .at("cnt"));
}

// What the report of this number has brought so far. An app that was killed before the reply sends it again,
// with what has come since.
json::object CountedBefore(const Call& call, int64_t number) {
  const json::object report = call.database.Find(
      "SELECT counts FROM mission_reports WHERE user_id = ? AND number = ?", {call.user_id, number});
  if (report.empty()) return {};
  const json::value counts = ParseSent(Call::Text(report.at("counts"))).value_or(nullptr);
  return counts.is_object() ? counts.get_object() : json::object();  // what is damaged counts as none
}

bool IsCounter(const Call& call, const std::string& name) {
  return std::ranges::any_of(call.game.Table("m_mission_cnt"), [&](const json::value& counter) {
    return counter.at("mission_cnt_id") == json::string_view(name);
  });
}

// What the server sees by itself, and the app can tell nothing about. Of posts it sees only those to its own
// network.
bool IsCountedHere(const Call& call, const std::string& counter) {
  // BeginMissionDay raises the login counters, and a draw raises LOTRA_WEEKLY. With the app's
  // counts on top they would count twice.
  if (std::ranges::count(LOGIN_COUNTERS, counter) > 0 || counter == "LOTRA_WEEKLY") return true;
  return std::ranges::any_of(call.game.Table("m_contest"), [&](const json::value& contest) {
    return contest.at("join_mission_cnt_id") == json::string_view(counter) ||
           contest.at("vote_mission_cnt_id") == json::string_view(counter);
  });
}

// The body is a dictionary as the app writes it: a list of keys with their values. The report's number stands
// among the counts. Names that the world doesn't know count for nothing. Developers may count anything.
json::object AddCounts(Call& call) {
  const bool has_tools = call.game.settings.debug != 0;
  std::map<std::string, int64_t> sent;
  for (const json::value& pair : Call::List(call.body)) {
    const int64_t count = Call::Int(Call::Member(pair, "Value"));
    if (count < 0) throw Refusal{BAD_REQUEST, "a count below 0"};
    sent[Call::Text(Call::Member(pair, "Key"))] = count;
  }
  int64_t number = 0;
  // Taken out of the map, so that the loop below doesn't meet it as a counter. Without a number,
  // or with 0, nothing is remembered, and what is sent counts in full each time.
  if (const auto entry = sent.extract("REPORT_NUMBER")) number = entry.mapped();
  json::object known = number > 0 ? CountedBefore(call, number) : json::object();
  json::array counts;
  for (const auto& [key, count] : sent) {
    if (!IsCounter(call, key)) continue;
    // Only what has come since the last sending counts. If a report brought 3 and comes again with
    // 5, the gain is 2 and 5 is remembered. If it comes again with 2, the gain is 0 and 3 stays.
    const int64_t before = known.contains(key) ? Call::Int(known.at(key)) : 0;
    const int64_t gain = IsCountedHere(call, key) && !has_tools ? 0 : std::max<int64_t>(count - before, 0);
    // Called even for a gain of 0, because the reply tells the server's count of each counter that
    // was sent.
    counts.push_back(json::object{{"Key", key}, {"Value", AddCount(call, key, gain)}});
    known[key] = std::max(count, before);
  }
  if (number > 0)
    call.database.Run("INSERT OR REPLACE INTO mission_reports (user_id, number, counts) VALUES (?, ?, ?)",
                      {call.user_id, number, json::serialize(known)});
  // No counts are pushed: the app has counted them already, and would tell once more of the missions that a
  // pushed count completes.
  call.Push({"user_info"});
  return {{"mission_cnt_dic", counts}};
}

json::object CountList(Call& call) {
  return {{"i_mission_cnt_model_list", call.StatePart("mission_cnt")}};
}

json::object MissionList(Call& call) {
  const Progress progress(call);
  json::array missions, points;
  for (const json::value& mission : call.game.Table("m_mission"))
    missions.push_back(progress.State(mission.as_object()));
  for (const int64_t point_id : {DAILY_MISSION_POINT, WEEKLY_MISSION_POINT})
    points.push_back(json::object{{"point_id", point_id}, {"reward_progress", StepsTaken(call, point_id)}});
  return {{"i_mission_model_list", missions},
          {"i_mission_cnt_model_list", call.StatePart("mission_cnt")},
          {"i_mission_point_reward_model_list", points}};
}

int64_t LevelOf(const Call& call, int64_t exp) {
  // Looks at every row and keeps the highest level reached, so the order of the table doesn't
  // matter. Who has reached none of them is at level 1.
  int64_t level = 1;
  for (const json::value& row : call.game.Table("m_user_lv_exp"))
    if (Call::Int(row.at("exp")) <= exp) level = std::max(level, Call::Int(row.at("lv")));
  return level;
}

// Gives the experience, and what each new level brings. The reply's part of it.
json::object AddExperience(Call& call, int64_t gain) {
  const json::object user = call.database.Find("SELECT lv, exp FROM users WHERE user_id = ?", {call.user_id});
  const int64_t exp = std::min(Call::Int(user.at("exp")) + gain, MAX_COUNT);
  // The level doesn't fall, even if the table now asks for more experience than when the user
  // reached it.
  const int64_t level = std::max(Call::Int(user.at("lv")), LevelOf(call, exp));
  call.database.Run("UPDATE users SET lv = ?, exp = ? WHERE user_id = ?", {level, exp, call.user_id});
  Rewards rewards;
  // Here user still holds the level from before the update. Going from 3 to 5 brings the rewards
  // of 4 and of 5.
  for (const json::value& row : call.game.Table("m_user_lv_reward"))
    if (Call::Int(row.at("lv")) > Call::Int(user.at("lv")) && Call::Int(row.at("lv")) <= level)
      rewards.Give(call, row.at("reward_str"));
  return {{"is_send_present_box", rewards.is_sent},
          {"lv_up_reward_json_str_ary", rewards.texts},
          {"before_lv", user.at("lv")},
          {"after_lv", level},
          {"before_exp", user.at("exp")},
          {"after_exp", exp}};
}

json::object TakeRewards(Call& call, const std::vector<const json::object*>& missions, bool is_expired) {
  Rewards rewards;
  int64_t exp = 0;
  for (const json::object* mission : missions) {
    // The callers have to pass only missions whose reward isn't taken, and each of them once:
    // nothing here looks for duplicates.
    call.database.Run("INSERT INTO mission_rewards (user_id, mission_id) VALUES (?, ?)",
                      {call.user_id, mission->at("mission_id")});
    rewards.Give(call, mission->at("reward_str"));
    exp += Call::Int(mission->at("reward_exp"));
  }
  // The experience of all the missions is given in one sum, so the reply shows a single step from
  // the old level to the new.
  json::object reply = AddExperience(call, exp);
  // Built after the rewards are saved, so that the states show them as taken; the callers' own
  // Progress is from before.
  const Progress progress(call);
  json::array states;
  for (const json::object* mission : missions) states.push_back(progress.State(*mission));
  reply["reward_json_str_ary"] = rewards.texts;
  reply["i_mission_model_ary"] = states;
  reply["is_send_present_box"] = int{rewards.is_sent || reply.at("is_send_present_box").as_bool()};
  reply["is_expired_mission"] = int{is_expired};
  call.Push({"user", "user_info"});
  return reply;
}

// A reward that the user has got before is passed over: the app may ask twice.
json::object AcquireReward(Call& call) {
  // Collects first and gives afterwards, so an unknown or incomplete mission refuses the call
  // before any reward is given. A mission of the day or week can be taken here even when the user
  // has all its points: Rewards::Give then leaves the points out, and the experience still counts.
  const json::array& table = call.game.Table("m_mission");
  const Progress progress(call);
  std::vector<const json::object*> missions;
  bool is_expired = false;
  for (const json::value& id : call.List("mission_id_ary")) {
    const auto row =
        std::ranges::find_if(table, [&](const json::value& m) { return m.at("mission_id") == id; });
    if (row == table.end()) throw Refusal{ERROR_NOT_EXIST_DATA, "no such mission"};
    const json::object& mission = row->as_object();
    // IsTaken knows only earlier calls, so an id that stands twice in this one has to be looked
    // for in the list too.
    if (progress.IsTaken(mission) || std::ranges::find(missions, &mission) != missions.end()) continue;
    if (!progress.IsComplete(mission)) throw Refusal{BAD_REQUEST, "the mission isn't completed"};
    if (progress.IsOn(mission))
      missions.push_back(&mission);
    else
      is_expired = true;
  }
  return TakeRewards(call, missions, is_expired);
}

json::object AcquireAllRewards(Call& call) {
  // This stays as it was at the start, so the missions of a day are all taken together, even if
  // the first of them fills the ladder. The points above its top are lost.
  const Progress progress(call);
  std::vector<const json::object*> missions;
  for (const json::value& mission : call.game.Table("m_mission"))
    if (progress.IsDue(mission.as_object())) missions.push_back(&mission.get_object());
  return TakeRewards(call, missions, false);
}

json::object AcquirePointReward(Call& call) {
  const int64_t point_id = call.Int("point_id");
  if (point_id != DAILY_MISSION_POINT && point_id != WEEKLY_MISSION_POINT)
    throw Refusal{BAD_REQUEST, "no mission point"};
  Rewards rewards;
  for (const json::object* step : DueSteps(call, point_id)) rewards.Give(call, step->at("reward_str"));
  // Each due step has added one text: with 1 step taken before and 2 due, 3 is saved. When none is
  // due, the old number is written again.
  const int64_t taken = StepsTaken(call, point_id) + std::ssize(rewards.texts);
  call.database.Run(
      "INSERT OR REPLACE INTO mission_point_rewards (user_id, point_id, reward_progress) VALUES (?, ?, ?)",
      {call.user_id, point_id, taken});
  call.Push({"user_info"});
  return {{"i_mission_point_reward", {{"point_id", point_id}, {"reward_progress", taken}}},
          {"reward_json_str_ary", rewards.texts},
          {"is_send_present_box", int{rewards.is_sent}}};
}

// The row may be a counter or a mission, as both tables have mission_cnt_id.
void ForgetCount(Call& call, const json::value& row) {
  call.database.Run("DELETE FROM mission_counts WHERE user_id = ? AND mission_cnt_id = ?",
                    {call.user_id, row.at("mission_cnt_id")});
}

void ForgetReward(Call& call, const json::value& mission) {
  call.database.Run("DELETE FROM mission_rewards WHERE user_id = ? AND mission_id = ?",
                    {call.user_id, mission.at("mission_id")});
}

// What was achieved in the last one and not taken comes into the present box; its experience counts at once.
void StartNextEvent(Call& call) {
  // Has to be read before the loop, which deletes as it goes: missions may share a counter, and
  // the later ones must still be judged by its old count.
  const Progress progress(call);
  int64_t exp = 0;
  for (const json::value& mission : call.game.Table("m_mission")) {
    if (Call::Int(mission.at("mission_category")) != EVENT) continue;
    if (progress.IsDue(mission.as_object())) {
      exp += Call::Int(mission.at("reward_exp"));
      const json::value rewards = json::parse(Call::Text(mission.at("reward_str")));
      for (const json::value& item : rewards.as_array())
        call.SendPresent(item.as_object(), Call::Int(item.at("num")), "present_mission");
    }
    // Done also for missions that weren't due, so that the next event begins without old counts or
    // rewards.
    ForgetCount(call, mission);
    ForgetReward(call, mission);
  }
  if (exp > 0) AddExperience(call, exp);
}

// The counts, rewards and points of a day or week.
void StartAnew(Call& call, ResetType reset_type, Category category, int64_t point_id) {
  for (const json::value& counter : call.game.Table("m_mission_cnt"))
    if (Call::Int(counter.at("reset_type")) == reset_type) ForgetCount(call, counter);
  for (const json::value& mission : call.game.Table("m_mission"))
    if (Call::Int(mission.at("mission_category")) == category) ForgetReward(call, mission);
  // The steps have to go with the points. If they stayed, DueSteps would pass over the first steps
  // of the new day or week as taken.
  call.database.Run("DELETE FROM mission_point_rewards WHERE user_id = ? AND point_id = ?",
                    {call.user_id, point_id});
  call.AddItem(PointItem(point_id), -PointCount(call, point_id));
}

}  // namespace

void BeginMissionDay(Call& call) {
  const int64_t today = GameDay(call.time);
  const json::object last =
      call.database.Find("SELECT game_day, event_end FROM mission_days WHERE user_id = ?", {call.user_id});
  const int64_t last_day = last.empty() ? 0 : Call::Int(last.at("game_day"));
  // Later calls on the same day end here, so the login counts once a day and the resets don't
  // delete what the day has brought.
  if (last_day == today) return;
  StartAnew(call, EACH_DAY, DAILY, DAILY_MISSION_POINT);
  if (GameWeek(last_day) != GameWeek(today)) StartAnew(call, EACH_WEEK, WEEKLY, WEEKLY_MISSION_POINT);
  const std::string event_end = EventEnd(call, call.time);
  // For a user without a row the present event counts as his last, so there is none to close.
  std::string last_end = last.empty() ? event_end : Call::Text(last.at("event_end"));
  // Earlier versions didn't keep it, and changed events a day later.
  if (last_end.empty()) last_end = EventEnd(call, call.time - (today - last_day + 1) * 86400);
  // However many events have passed since the last visit, the change is made once.
  if (last_end != event_end) StartNextEvent(call);
  call.database.Run("INSERT OR REPLACE INTO mission_days (user_id, game_day, event_end) VALUES (?, ?, ?)",
                    {call.user_id, today, event_end});
  for (const char* counter : LOGIN_COUNTERS) CountForMissions(call, counter);
}

// For what the server counts by itself. The app doesn't know of it, so the new count is pushed,
// which AddCounts leaves out.
void CountForMissions(Call& call, const std::string& counter, int64_t count) {
  AddCount(call, counter, count);
  call.PushMissionCount(counter);
  call.Push({"user_info"});
}

json::array MissionCounts(const Call& call) {
  const Progress progress(call);
  json::array counts;
  for (const json::value& counter : call.game.Table("m_mission_cnt"))
    counts.push_back(json::object{{"mission_cnt_id", counter.at("mission_cnt_id")},
                                  {"reset_time", ResetTime(call, counter.as_object())},
                                  {"cnt", progress.Count(counter.at("mission_cnt_id"))}});
  return counts;
}

bool HasAllMissionPoints(const Call& call, int64_t point_id) {
  return PointCount(call, point_id) >= LadderTop(call, point_id);
}

// Uses the tests by which AcquirePointReward and AcquireAllRewards choose, but gives nothing. A
// change to DueSteps or IsDue therefore reaches both what is announced and what can be taken.
bool HasMissionReward(const Call& call) {
  const Progress progress(call);
  return !DueSteps(call, DAILY_MISSION_POINT).empty() || !DueSteps(call, WEEKLY_MISSION_POINT).empty() ||
         std::ranges::any_of(call.game.Table("m_mission"),
                             [&](const json::value& mission) { return progress.IsDue(mission.as_object()); });
}

Endpoints MissionEndpoints() {
  return {
      {"mission/add_cnt", {AddCounts}},
      {"mission/get_cnt_list", {CountList}},
      {"mission/get_list", {MissionList}},
      {"mission/acquired_reward", {AcquireReward}},
      {"mission/acquired_reward_all", {AcquireAllRewards}},
      {"mission/acquired_point_reward", {AcquirePointReward}},
  };
}

}  // namespace server
