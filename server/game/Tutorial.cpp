// How far users are in the tutorials, and what they get at the end.
#include <algorithm>
#include <map>

#include "server/game/Game.h"
#include "server/game/LoginBonus.h"
#include "server/game/Tutorial.h"

namespace server {

namespace {

constexpr const char* MAIN = "m_tutorial";
constexpr const char* PARTIAL = "m_tutorial_partial";

// Gives null for an id that the table lacks, so callers must check before they read the row. The
// pointer leads to the row in the table itself, not to a copy.
const json::value* FindStep(const Call& call, const char* table, int64_t tutorial_id) {
  const json::array& steps = call.game.Table(table);
  const auto found = std::ranges::find_if(
      steps, [&](const json::value& step) { return Call::Int(step.at("tutorial_id")) == tutorial_id; });
  return found != steps.end() ? &*found : nullptr;
}

// What led to a step may have to be done again: a page that was left begins anew.
int64_t RestartPoint(const Call& call, const char* table, int64_t tutorial_id) {
  const json::value* const step = FindStep(call, table, tutorial_id);
  // A restart point of 0 means that the step begins anew at itself. Step 12 with restart point 10
  // gives 10, with 0 it gives 12, and an id without a row comes back unchanged.
  const int64_t point = step != nullptr ? Call::Int(step->at("tutorial_restart_point")) : 0;
  return point != 0 ? point : tutorial_id;
}

bool IsEnd(const json::value& step) {
  // The end is known by the row's script number, not by its place in the table.
  constexpr int64_t END_SCRIPT = 999;
  return Call::Int(step.at("tutorial_script_no")) == END_SCRIPT;
}

// Once: whoever ends it again gets nothing more.
void EndTutorial(Call& call) {
  const json::object user =
      call.database.Find("SELECT is_tutorial_end FROM users WHERE user_id = ?", {call.user_id});
  // The flag is read before any gift is handed out and set after the last one, so saving the end
  // step a second time stops here.
  if (Call::Int(user.at("is_tutorial_end")) != 0) return;
  for (const json::value& item : call.game.world.at("tutorial_reward").as_array())
    call.AddItem(item.as_object(), Call::Int(item.at("num")));
  call.database.Run("UPDATE users SET is_tutorial_end = 1 WHERE user_id = ?", {call.user_id});
  // Opens all of the user's locked features at once, whichever they are.
  call.database.Run("UPDATE feature_locks SET is_unlock = 1 WHERE user_id = ?", {call.user_id});
}

json::object SaveTutorial(Call& call) {
  const json::value& data = call.Member("tutorial_data");
  const int64_t tutorial_id = Call::Int(Call::Member(data, "tutorial_id"));
  // An id without a row is neither stored nor refused: the rest of the call goes on as usual.
  if (const json::value* const step = FindStep(call, MAIN, tutorial_id)) {
    // The step is stored as sent. RestartPoint is applied only when TutorialState reads it.
    call.database.Run("UPDATE users SET tutorial_id = ? WHERE user_id = ?", {tutorial_id, call.user_id});
    if (IsEnd(*step)) EndTutorial(call);
  }
  call.Push({"tutorial"});
  // Runs on each save, whether or not the step was known, and after a reached end has been
  // recorded.
  return {{"login_bonus_data", GiveLoginBonus(call)}};
}

json::object SavePartialTutorial(Call& call) {
  const json::value& data = call.Member("tutorial_partial_data");
  const int64_t tutorial_id = Call::Int(Call::Member(data, "tutorial_partial_id"));
  const int64_t category = Call::Int(Call::Member(data, "partial_category"));
  if (FindStep(call, PARTIAL, tutorial_id) != nullptr) {
    // Deleting first leaves one row per user and category: going from step 301 to 304 in category
    // 3 keeps 304 alone. OpenPartialTutorials relies on this, as its map holds a single step for
    // each category.
    call.database.Run("DELETE FROM partial_tutorials WHERE user_id = ? AND partial_category = ?",
                      {call.user_id, category});
    call.database.Run(
        "INSERT INTO partial_tutorials (user_id, tutorial_partial_id, partial_category) VALUES (?, ?, ?)",
        {call.user_id, tutorial_id, category});
  }
  call.Push({"tutorial"});
  return {{"lock_target_param_list", call.StatePart("tutorial").at("lock_target_param_list")}};
}

// All that aren't over; those that the user hasn't begun, from their first step on.
json::array OpenPartialTutorials(const Call& call) {
  json::array open;
  if (call.game.settings.tutorial == 0) return open;
  std::map<int64_t, int64_t> reached;  // by category
  for (const json::value& partial : call.database.Run(
           "SELECT tutorial_partial_id, partial_category FROM partial_tutorials WHERE user_id = ?",
           {call.user_id}))
    reached[Call::Int(partial.at("partial_category"))] = Call::Int(partial.at("tutorial_partial_id"));
  int64_t last_category = 0;
  for (const json::value& first : call.game.Table(PARTIAL)) {
    const int64_t category = Call::Int(first.at("tutorial_partial_category"));
    // std::exchange stores the new category and returns the one before, so only the first row of a
    // run passes: of categories 1, 1, 2 the first and third rows do. Rows of a category must
    // therefore stand together, or it would be listed twice.
    if (std::exchange(last_category, category) == category) continue;
    const auto found = reached.find(category);
    const int64_t step = found != reached.end() ? found->second : Call::Int(first.at("tutorial_id"));
    const json::value* const row = FindStep(call, PARTIAL, step);
    // Tests the step that was reached, not its restart point, which may be an earlier row and
    // would make a finished tutorial look open. A stored step that has left the table drops its
    // category too.
    if (row == nullptr || IsEnd(*row)) continue;
    open.push_back(json::object{{"tutorial_partial_id", RestartPoint(call, PARTIAL, step)},
                                {"partial_category", category}});
  }
  return open;
}

}  // namespace

json::object TutorialState(const Call& call) {
  const json::object user =
      call.database.Find("SELECT is_tutorial_end, tutorial_id FROM users WHERE user_id = ?", {call.user_id});
  // The main step may be lower here than the one stored, since it goes through RestartPoint.
  return {{"is_tutorial_end", Call::Int(user.at("is_tutorial_end")) != 0},
          {"tutorial_id", RestartPoint(call, MAIN, Call::Int(user.at("tutorial_id")))},
          {"tutorial_partial_list", OpenPartialTutorials(call)}};
}

Endpoints TutorialEndpoints() {
  return {
      {"tutorial/save", {SaveTutorial}},
      {"tutorial_partial/save", {SavePartialTutorial}},
  };
}

}  // namespace server
