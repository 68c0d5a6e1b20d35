// What users get for each of the game's days on which they log in.
#include "server/game/LoginBonus.h"

#include "server/game/Game.h"

namespace server {

namespace {

struct Campaign {
  int64_t id;
  json::string end_date;
  json::array steps;  // one a day
  bool is_repeated;
};

// Those that are on. Dates are compared as the texts that they are.
std::vector<Campaign> Campaigns(const Call& call) {
  const std::string now = DateText(call.time);
  std::vector<Campaign> campaigns;
  for (const json::value& row : call.game.Table("m_login_bonus")) {
    const std::string end = Call::Text(row.at("end_date"));
    if (now < Call::Text(row.at("start_date")) || (!end.empty() && end < now)) continue;
    json::array steps = json::parse(Call::Text(row.at("reward_param"))).as_array();
    if (!steps.empty())
      campaigns.push_back({Call::Int(row.at("login_bonus_id")), json::string(end), std::move(steps),
                           Call::Int(row.at("loop")) != 0});
  }
  return campaigns;
}

json::object FindProgress(const Call& call, const Campaign& campaign) {
  return call.database.Find(
      "SELECT next_step, game_day, session FROM login_bonuses WHERE user_id = ? AND login_bonus_id = ?",
      {call.user_id, campaign.id});
}

// Past the last one when the user has them all.
size_t NextStep(const json::object& progress, const Campaign& campaign) {
  if (progress.empty()) return 0;
  const size_t next = Call::Int(progress.at("next_step"));
  return campaign.is_repeated ? next % campaign.steps.size() : next;
}

json::object Record(const Campaign& campaign, size_t step) {
  return {{"login_bonus_id", campaign.id}, {"end_date", campaign.end_date}, {"reward_index", step}};
}

json::object TomorrowBonus(Call& call) {
  json::array records;
  for (const Campaign& campaign : Campaigns(call)) {
    const size_t next = NextStep(FindProgress(call, campaign), campaign);
    if (next < campaign.steps.size()) records.push_back(Record(campaign, next));
  }
  return {{"login_bonus_data", records}};
}

}  // namespace

json::array GiveLoginBonus(Call& call) {
  const json::object user =
      call.database.Find("SELECT is_tutorial_end FROM users WHERE user_id = ?", {call.user_id});
  if (Call::Int(user.at("is_tutorial_end")) == 0) return {};
  const int64_t today = GameDay(call.time);
  json::array records;
  for (const Campaign& campaign : Campaigns(call)) {
    const json::object progress = FindProgress(call, campaign);
    if (!progress.empty() && Call::Int(progress.at("game_day")) >= today) {
      // The reply to this login may have been lost: it is the same again, and nothing more is given.
      if (Call::Text(progress.at("session")) == call.token)
        records.push_back(
            Record(campaign, (Call::Int(progress.at("next_step")) - 1) % campaign.steps.size()));
      continue;
    }
    const size_t step = NextStep(progress, campaign);
    if (step >= campaign.steps.size()) continue;
    call.Give(campaign.steps[step].at("reward_data").at("reward_items").as_array(), "present_login_bonus");
    call.database.Run(
        "INSERT OR REPLACE INTO login_bonuses (user_id, login_bonus_id, next_step, game_day, session) "
        "VALUES (?, ?, ?, ?, ?)",
        {call.user_id, campaign.id, step + 1, today, call.token});
    records.push_back(Record(campaign, step));
  }
  return records;
}

Endpoints LoginBonusEndpoints() {
  return {{"user/tomorrow_bonus", {TomorrowBonus}}};
}

}  // namespace server
