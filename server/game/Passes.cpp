// Passes: for as long as one lasts, each of the game's days brings something ("passes" in the world).
#include <algorithm>

#include "server/game/Game.h"
#include "server/game/Passes.h"

namespace server {

// Keeps an end time and a last use for a user's passes in one table and hands out what they bring.
// Getting a pass moves its end and then runs the daily hand-out at once, so that what is due today
// comes with it. Passes turns the same rows into records with their dates as text.
void ProlongPass(Call& call, int64_t pass_id, int64_t count) {
  for (const json::value& pass : call.game.world.at("passes").as_array()) {
    if (Call::Int(pass.at("pass_id")) != pass_id) continue;
    const json::object old = call.database.Find(
        "SELECT end_time FROM passes WHERE user_id = ? AND pass_id = ?", {call.user_id, pass_id});
    // A running pass grows from its end, a lapsed or new one from now: 30 days bought with 10 left
    // end in 40.
    const int64_t start = old.empty() ? call.time : std::max(call.time, Call::Int(old.at("end_time")));
    call.database.Run(
        "INSERT INTO passes (user_id, pass_id, end_time) VALUES (?, ?, ?) "
        "ON CONFLICT DO UPDATE SET end_time = excluded.end_time",
        {call.user_id, pass_id, start + count * Call::Int(pass.at("days")) * 86400});
  }
  call.Push({"pass"});
  UsePasses(call);
}

void UsePasses(Call& call) {
  for (const json::value& pass : call.game.world.at("passes").as_array()) {
    const json::value& pass_id = pass.at("pass_id");
    // Test and mark are one statement: a row comes back only if its last use was before this game
    // day began, so a second call that day gives nothing.
    const json::array due = call.database.Run(
        "UPDATE passes SET use_time = ? WHERE user_id = ? AND pass_id = ? AND end_time >= ? AND use_time < ? "
        "RETURNING pass_id",
        {call.time, call.user_id, pass_id, call.time, GameDayStart(call.time)});
    if (!due.empty()) call.Give(pass.at("daily").as_array(), Call::Text(pass.at("title")));
  }
}

json::array Passes(const Call& call) {
  json::array passes;
  for (const json::value& row :
       call.database.Run("SELECT pass_id, use_time, end_time FROM passes WHERE user_id = ?", {call.user_id}))
    passes.push_back({{"pass_id", row.at("pass_id")},
                      {"last_use_date", DateText(Call::Int(row.at("use_time")))},
                      {"limit_date", DateText(Call::Int(row.at("end_time")))}});
  return passes;
}

}  // namespace server
