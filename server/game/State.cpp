// The parts of a user's state that are pushed to the app. Each travels as a text of its own.
#include "server/game/Call.h"
#include "server/game/Game.h"
#include "server/game/Missions.h"
#include "server/game/Passes.h"
#include "server/game/Presents.h"
#include "server/game/Purchases.h"
#include "server/game/Shop.h"
#include "server/game/Social.h"
#include "server/game/Tutorial.h"

namespace server {

namespace {

json::value UserPart(const Call& call) {
  json::object user = call.database.Find(
      "SELECT user_id, lv, exp, name, birthday, honor_id, login_time AS login_date, create_date FROM users "
      "WHERE user_id = ?",
      {call.user_id});
  // The query gives login_time, a number, under the name that the app expects; here it becomes a
  // date text in the same field.
  user["login_date"] = DateText(Call::Int(user["login_date"]));
  return user;
}

json::value CurrencyPart(const Call& call) {
  return call.database.Find("SELECT free_currency, paid_currency FROM users WHERE user_id = ?",
                            {call.user_id});
}

json::value TutorialPart(const Call& call) {
  json::object tutorial = TutorialState(call);
  json::array locks;
  for (const json::value& lock : call.database.Run(
           "SELECT lock_target, is_unlock FROM feature_locks WHERE user_id = ?", {call.user_id}))
    locks.push_back(WithFlags(lock.as_object(), {"is_unlock"}));
  tutorial["lock_target_param_list"] = std::move(locks);
  return tutorial;
}

json::value MissionCountsPart(const Call& call) {
  return MissionCounts(call);
}

// The two point flags are turned into int so that they go out as 0 or 1 and not as false or true.
json::value UserInfoPart(const Call& call) {
  return Join({{"present_num", CountPresents(call)},
               {"is_exist_mission_reward", HasMissionReward(call)},
               {"is_daily_mission_point_max", int{HasAllMissionPoints(call, DAILY_MISSION_POINT)}},
               {"is_weekly_mission_point_max", int{HasAllMissionPoints(call, WEEKLY_MISSION_POINT)}}},
              Popularity(call));
}

// Uses the same condition as PostCounts, without contest entries, so the list has as many names as
// there are photos and movies in the counts. Equal names stay in it.
json::value SocialInfoPart(const Call& call) {
  json::array names;
  for (const json::value& post : call.database.Run(
           "SELECT original_file_name FROM works WHERE user_id = ? AND contest_id = -1", {call.user_id}))
    names.push_back(post.at("original_file_name"));
  return Join(PostCounts(call), {{"posted_name_list", std::move(names)}});
}

json::value FollowsPart(const Call& call) {
  return FollowedUsers(call);
}

json::value BlocksPart(const Call& call) {
  return BlockedUsers(call);
}

json::value SocialLimitPart(const Call& call) {
  return call.game.world.at("app_sns_limit");
}

json::value PassPart(const Call& call) {
  return Passes(call);
}

json::value PaymentPart(const Call& call) {
  return PaymentState(call);
}

json::value ItemsPart(const Call& call) {
  // The condition is appended after an AND, so "TRUE" selects all items of the user.
  return call.Items("TRUE");
}

json::value ShopPart(const Call& call) {
  return ShopNews(call);
}

// The names here are both what Call::Push is given and the keys that the app receives. A name that
// is missing here makes at() throw in StatePart, when the state is put together.
const std::map<std::string, json::value (*)(const Call&)> PARTS = {
    {"user", UserPart},
    {"user_info", UserInfoPart},
    {"user_currency", CurrencyPart},
    {"item", ItemsPart},
    {"tutorial", TutorialPart},
    {"pass", PassPart},
    {"app_sns_info", SocialInfoPart},
    {"app_sns_limit", SocialLimitPart},
    {"app_sns_follow", FollowsPart},
    {"app_sns_block", BlocksPart},
    {"mission_cnt", MissionCountsPart},
    {"payment", PaymentPart},
    {"shop", ShopPart},
};

}  // namespace

// The condition becomes part of the SQL, so it must be text from the code, with anything variable
// passed in values. The user's id is bound first because its question mark stands first: Items("id
// = ?", {7}) binds the user's id, then 7.
json::array Call::Items(const std::string& condition, const json::array& values) const {
  json::array all_values = {user_id};
  all_values.insert(all_values.end(), values.begin(), values.end());
  json::array items =
      database.Run(("SELECT item_type, item_id, item_id_param1, item_id_param2, num, item_lock, "
                    "get_time, limit_time FROM items WHERE user_id = ? AND " +
                    condition + " ORDER BY id")
                       .c_str(),
                   all_values);
  const std::string now = DateText(time);
  for (json::value& item : items) {
    const std::string limit = Text(item.at("limit_time"));
    // Dates are compared as text. An empty limit means that the item doesn't expire, and at the
    // very moment of the limit it isn't over yet.
    item.as_object()["is_limit_time_over"] = !limit.empty() && limit < now ? 1 : 0;
  }
  return items;
}

json::value Call::StatePart(const std::string& name) const {
  return PARTS.at(name)(*this);
}

std::string Call::PushedState() {
  json::object state;
  // The parts are read from the database here and not when they are pushed. That is why a handler
  // such as Follow can push first and change its rows afterwards.
  for (const std::string& part : _pushed) state[part] = json::serialize(StatePart(part));
  // With the whole list pushed, the changed items are in it already. Otherwise only they go out,
  // under the same key.
  if (!_changed_items.empty() && !_pushed.contains("item")) {
    json::array changed;
    for (const int64_t id : _changed_items) {
      // An item that no longer exists gives no rows and so is simply absent from the list.
      const json::array rows = Items("id = ?", {id});
      changed.insert(changed.end(), rows.begin(), rows.end());
    }
    state["item"] = json::serialize(changed);
  }
  if (!_changed_counters.empty()) {
    json::array changed;
    // MissionCounts gives the full list, so the changed counters are picked out of it by their
    // ids, compared as text.
    for (const json::value& counter : MissionCounts(*this))
      if (_changed_counters.contains(Text(counter.at("mission_cnt_id")))) changed.push_back(counter);
    state["mission_cnt"] = json::serialize(changed);
  }
  // Nothing to tell gives an empty text, not "{}".
  return state.empty() ? "" : json::serialize(state);
}

}  // namespace server
