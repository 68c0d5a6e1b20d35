// The people whom the server plays, so that the social network is alive: they post what stands in
// "People.json", answer to posts, follow others and take part in contests. All is planned ahead, and done
// once somebody looks and its time has come.
#include <algorithm>
#include <random>

#include "server/Codec.h"
#include "server/game/Content.h"
#include "server/game/Game.h"
#include "server/game/Social.h"
#include "shared/ContestRounds.h"

namespace server {

namespace {

// Runs a queue of deeds, kept in the plans table, for users that are marked as played. PlayPeople
// creates these users if there are none, plans the contests, and then takes out whatever is due
// and lets Do carry it out as that user and at the planned time. PlanNextPost keeps one post ahead
// in the queue, PlanAnswers adds what follows a work, and BringPlansNearer pulls in plans that lie
// too far off. Dice are seeded with ids, indexes or times, so the same seed brings the same
// choices.
constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
// Five hours and 50 minutes, a little less than the six hours within which a new post has to come.
constexpr int64_t LONGEST_SILENCE = 6 * HOUR - 10 * MINUTE;
// Post 12 in contest 34 becomes 12034, and division and remainder take it apart again. Contest ids
// therefore have to stay below 1000.
constexpr int64_t CONTESTS = 1000;  // an entry is planned as its post, times this, and its contest
constexpr char POST[] = "post", LIKE[] = "like", REACT[] = "react", FOLLOW[] = "follow", ENTER[] = "enter",
               VOTE[] = "vote";

// Chance that comes out the same each time.
class Dice {
 public:
  // The factor spreads neighbouring seeds, such as ids in a row, and the first three draws are
  // dropped because this simple generator starts out close to its seed. Seeds up to about 3.4
  // billion keep the product within 64 bits, which leaves room for times in seconds.
  explicit Dice(int64_t seed) : _random(static_cast<uint32_t>(seed * 2654435761 + 97)) { _random.discard(3); }
  // The count must be above zero, as it divides.
  int64_t Below(int64_t count) { return static_cast<int64_t>(_random()) % count; }
  // The end is left out, and an empty or reversed range gives its start.
  int64_t Between(int64_t from, int64_t to) { return from + Below(std::max<int64_t>(to - from, 1)); }

 private:
  std::minstd_rand _random;
};

// The fixed order matters, since dice pick people by their place in this list.
std::vector<int64_t> People(const Call& call) {
  std::vector<int64_t> people;
  for (const json::value& row :
       call.database.Run("SELECT user_id FROM users WHERE is_played = 1 ORDER BY user_id"))
    people.push_back(Call::Int(row.at("user_id")));
  return people;
}

void Plan(const Call& call, int64_t time, int64_t user_id, const char* deed, int64_t target) {
  call.database.Run("INSERT INTO plans (time, user_id, deed, target) VALUES (?, ?, ?, ?)",
                    {time, user_id, deed, target});
}

std::string NameOf(const json::object& post) {
  return Call::Text(post.at("name"));
}

// ---- Moving in --------------------------------------------------------------------------------

// The exhibition room that he has furnished, with his photos, if he has one; it is open to visitors.
void OpenRoom(Call& actor, const json::value& name) {
  const json::array& rooms = actor.game.people.at("rooms").as_array();
  // The place of the room in the list, counted from 1, names its file: the second one is read from
  // room_2.json.
  const auto room = std::ranges::find_if(rooms, [&](const json::value& one) { return one.at("by") == name; });
  if (room == rooms.end()) return;
  const std::string text =
      actor.game.ReadFile("album/room_" + std::to_string(room - rooms.begin() + 1) + ".json");
  const json::value document = json::parse(text);
  json::array photos;
  for (const json::value& thing : document.at("gallery_item_list").as_array())
    if (const std::string photo = Call::Text(thing.at("picture_local_path")); !photo.empty())
      photos.push_back({{"type", 1},
                        {"img_base64", actor.game.ReadFile("album/" + photo)},
                        {"original_file_name", photo}});
  PublishRoom(actor, text, photos);
}

// Numbers start at 1 and choose the icon file as well as the age of the account: the first person
// joined 67 days ago, the second 74. Without an icon file the text is empty, and so is the date of
// the icon.
int64_t MoveIn(Call& call, const json::object& person, int64_t number) {
  const std::string icon = call.game.ReadFile("album/icon_" + std::to_string(number) + ".jpg");
  const std::string since = DateText(call.time - (60 + 7 * number) * DAY);
  call.database.Run(
      "INSERT INTO users (unique_str, name, lv, honor_id, create_date, icon_set_date, is_tutorial_end, "
      "is_played) VALUES (?, ?, ?, ?, ?, ?, 1, 1)",
      {"people/" + std::to_string(number) + "/" + ToHex(RandomBytes(16)), person.at("name"), person.at("lv"),
       person.at("honor_id"), since, icon.empty() ? "" : since});
  // Has to be read before anything else is inserted, as OpenRoom may do.
  const int64_t user_id = call.database.LastId();
  if (!icon.empty()) call.game.SaveMedia("icon/" + std::to_string(user_id), icon);
  // A call of its own, so that the room belongs to the new person and not to the user who is
  // looking.
  Call actor(call.game, call.database);
  actor.user_id = user_id;
  OpenRoom(actor, person.at("name"));
  return user_id;
}

// They have posted for some weeks, ever more often, and know each other.
void MakePlans(Call& call, const std::map<std::string, int64_t>& ids) {
  const json::array& posts = call.game.people.at("posts").as_array();
  // The last sixth is held back for PlanNextPost, which goes on from there: of 60 posts 50 are
  // planned here.
  const int64_t count = std::ssize(posts) - std::ssize(posts) / 6;
  for (int64_t i = 0; i < count; ++i) {
    const int64_t ago = count - i;
    // The square makes the gaps shrink towards now. With 50 posts the first lies 750 hours back
    // and the last 5 hours 12 minutes, each moved later by less than an hour, so all are past and
    // stay in order.
    const int64_t time = call.time - ago * 5 * HOUR - ago * ago * 12 * MINUTE + Dice(i).Below(HOUR);
    Plan(call, time, ids.at(Call::Text(posts[i].at("by"))), POST, i);
  }
  for (const auto& [name, user_id] : ids) {
    Dice dice(user_id);
    // Each direction is drawn for itself, with a chance of one in five, so following needn't be
    // mutual.
    for (const auto& [other_name, other] : ids)
      if (other != user_id && dice.Below(5) == 0)
        Plan(call, call.time - dice.Below(50 * DAY), user_id, FOLLOW, other);
  }
}

// ---- What they do -----------------------------------------------------------------------------

void AddTheirWork(Call& call, int64_t index, int64_t contest_id) {
  const json::object& post = call.game.people.at("posts").at(index).as_object();
  json::array objects;
  // A name that the table doesn't have adds nothing, and the work is still made.
  const auto add = [&](const json::value& name) {
    for (const json::value& package : call.game.Table("m_zr_package"))
      if (package.at("name") == name) objects.push_back(json::object{{"zr_package_id", package.at("id")}});
  };
  add(post.at("place"));
  for (const json::value& figure : post.at("figures").as_array()) add(figure.at(0));
  const json::object meta = {
      {"photographing_filter_data_list", {{{"zr_type", 0}, {"zr_data_list", std::move(objects)}}}}};
  // The name of the post goes in as the file name because TakeBack and PlanNextPost recognise the
  // post by it later. Names of posts must therefore differ.
  AddWork(call, {.contest_id = contest_id,
                 .meta_json = json::serialize(meta),
                 .original_file_name = NameOf(post),
                 .album_name = NameOf(post),
                 .is_movie = post.contains("film")});
}

// Whoever posts a picture again takes back the earlier copies.
void TakeBack(Call& call, int64_t index) {
  // Only copies outside contests are looked for, so entries with the same picture stay.
  for (const json::value& copy : call.database.Run(
           "SELECT man_id FROM works WHERE user_id = ? AND contest_id = ? AND original_file_name = ?",
           {call.user_id, NO_CONTEST, call.game.people.at("posts").at(index).at("name")}))
    DeleteWork(call, Call::Int(copy.at("man_id")));
}

// Asking for played users keeps a real user of the same name from being taken. The person must
// have moved in already, or the lookup throws.
int64_t Author(const Call& call, const json::value& post) {
  return Call::Int(
      call.database.Find("SELECT user_id FROM users WHERE is_played = 1 AND name = ?", {post.at("by")})
          .at("user_id"));
}

// Each six hours bring one, as the shortest ranking shows what came in that time. They take turns, so that
// none is seen twice within two weeks. Of the time in which nobody looked, the last weeks are enough.
void PlanNextPost(Call& call) {
  // Any user's work counts here, so a post by a real user puts off the next one too.
  const json::object newest = call.database.Find(
      "SELECT created_at FROM works WHERE contest_id = ? ORDER BY man_id DESC LIMIT 1", {NO_CONTEST});
  const json::object theirs = call.database.Find(
      "SELECT original_file_name AS name FROM works JOIN users USING (user_id) WHERE contest_id = ? AND "
      "is_played = 1 ORDER BY man_id DESC LIMIT 1",
      {NO_CONTEST});
  const json::array& posts = call.game.people.at("posts").as_array();
  const auto latest = std::ranges::find_if(posts, [&](const json::value& post) {
    return !theirs.empty() && post.at("name") == theirs.at("name");
  });
  // After the last post the first comes again: with 60 posts, index 59 leads to 60 % 60 = 0.
  const int64_t next = (latest - posts.begin() + 1) % std::ssize(posts);
  const int64_t last = newest.empty() ? 0 : TimeOf(Call::Text(newest.at("created_at")));
  // Without any work the count starts 30 days ago. The result may still be past: PlayPeople then
  // does it at once and plans another, until one lies ahead.
  Plan(call,
       std::clamp(last, call.time - 30 * DAY, call.time) + Dice(last).Between(4 * HOUR, LONGEST_SILENCE),
       Author(call, posts[next]), POST, next);
}

// Each theme has a contest in turn. Who has a post on it enters it, and most people vote.
void PlanContest(Call& call, const json::value& contest) {
  const int64_t contest_id = Call::Int(contest.at("contest_id"));
  const auto time = [&](const char* name) { return TimeOf(Call::Text(contest.at(name))); };
  const json::array& posts = call.game.people.at("posts").as_array();
  const std::vector<int64_t> people = People(call);
  Dice dice(contest_id);
  // Themes count from 1, so contest 1 has theme 1, and so has the first contest of the next round.
  // Films don't enter.
  for (int64_t i = 0; i < std::ssize(posts); ++i)
    if (Call::Int(posts[i].at("theme")) == (contest_id - 1) % tovrik::CONTESTS_OF_A_ROUND + 1 &&
        !posts[i].as_object().contains("film"))
      Plan(call, dice.Between(time("join_start_time"), time("join_end_time")), Author(call, posts[i]), ENTER,
           i * CONTESTS + contest_id);
  // Each person gets none to four votes, so about one in five doesn't vote.
  for (const int64_t user_id : people)
    for (int64_t votes = dice.Below(5); votes > 0; --votes)
      Plan(call, dice.Between(time("second_period_start_time"), time("second_period_end_time")), user_id,
           VOTE, contest_id);
}

// Those that have opened since somebody looked.
void PlanContests(Call& call) {
  for (const json::value& contest : call.game.Table("m_contest")) {
    const Phase phase = PhaseOf(call, contest);
    // Relies on the order of the phases: whatever comes before ENTRY hasn't opened yet.
    if (phase < Phase::ENTRY || phase == Phase::OVER) continue;
    // Looks at works and at plans, because an entry leaves the plans when it is done and is then
    // found only as a work. Either one shows that the contest was planned before.
    const json::object known = call.database.Find(
        "SELECT 1 FROM works JOIN users USING (user_id) WHERE contest_id = ?1 AND is_played = 1 "
        "UNION ALL SELECT 1 FROM plans WHERE deed = ?2 AND target % ?3 = ?1",
        {contest.at("contest_id"), ENTER, CONTESTS});
    if (known.empty()) PlanContest(call, contest);
  }
}

// The better one of two that he comes across.
void VoteForSomebody(Call& call, int64_t contest_id, int64_t seed) {
  const json::array entries =
      call.database.Run("SELECT man_id FROM works WHERE contest_id = ? AND user_id <> ? AND is_mute = 0",
                        {contest_id, call.user_id});
  if (entries.empty()) return;
  Dice dice(seed);
  // Depends on the entry alone, so all voters agree on which of two is better and some entries do
  // gather more votes.
  const auto quality = [](int64_t man_id) { return Dice(man_id).Below(1000); };
  int64_t best = 0;
  // Both draws may hit the same entry, which then simply gets the vote.
  for (int i = 0; i < 2; ++i) {
    const int64_t man_id = Call::Int(entries[dice.Below(std::ssize(entries))].at("man_id"));
    if (best == 0 || quality(man_id) > quality(best)) best = man_id;
  }
  call.database.Run(
      "INSERT INTO contest_votes (man_id, user_id, contest_id, vote_num, game_day) VALUES (?, ?, ?, 1, ?)",
      {best, call.user_id, contest_id, GameDay(call.time)});
}

void React(Call& call, int64_t man_id, int64_t seed) {
  Dice dice(seed);
  const auto pick = [&](const char* table, const char* key) {
    const json::array& rows = call.game.Table(table);
    return rows[dice.Below(std::ssize(rows))].at(key);
  };
  const json::value text_id = pick("m_app_sns_reaction_text", "reaction_text_id");
  call.database.Run(
      "INSERT OR IGNORE INTO work_reactions (man_id, user_id, text_id, icon_id, reaction_date) "
      "VALUES (?, ?, ?, ?, ?)",
      {man_id, call.user_id, text_id, pick("m_app_sns_reaction_icon", "reaction_icon_id"),
       DateText(call.time)});
}

void Do(Call& actor, const std::string& deed, int64_t target, int64_t seed) {
  // Fits follows as well as work_actions, since both inserts name the target first, then the user,
  // then the date.
  const json::array key = {target, actor.user_id, DateText(actor.time)};
  if (deed == POST) {
    // Must come before the new work is added, which bears the same name and would be deleted with
    // the old ones.
    TakeBack(actor, target);
    AddTheirWork(actor, target, NO_CONTEST);
  } else if (deed == ENTER) {
    AddTheirWork(actor, target / CONTESTS, target % CONTESTS);
  } else if (deed == VOTE) {
    VoteForSomebody(actor, target, seed);
  } else if (deed == FOLLOW) {
    if (CanMeet(actor, target))  // who was planned to be followed may have left for good
      actor.database.Run("INSERT OR IGNORE INTO follows (followed_id, user_id, follow_date) VALUES (?, ?, ?)",
                         key);
  } else if (!FindWork(actor, target).empty()) {  // not withdrawn, and its user hasn't blocked them
    if (deed == LIKE)
      actor.database.Run("INSERT OR IGNORE INTO work_actions (man_id, user_id, created_at) VALUES (?, ?, ?)",
                         key);
    else
      React(actor, target, seed);
  }
}

}  // namespace

void PlayPeople(Call& call) {
  if (call.database.Find("SELECT 1 FROM users WHERE is_played = 1").empty()) {
    std::map<std::string, int64_t> ids;
    int64_t number = 0;
    for (const json::value& person : call.game.people.at("people").as_array())
      ids[Call::Text(person.at("name"))] = MoveIn(call, person.as_object(), ++number);
    MakePlans(call, ids);
  }
  // Comes before the loop, so that entries and votes whose time has already passed are done in
  // this same run.
  PlanContests(call);
  // What is done now may be answered before now.
  while (true) {
    // Taking the rows out while reading them means that no plan is read twice, and plans added by
    // the deeds are left for the next round.
    const json::array due = call.database.Run("DELETE FROM plans WHERE time <= ? RETURNING *", {call.time});
    if (due.empty()) {
      // Nothing is due: with a post still ahead the work is finished, otherwise one is planned and
      // the loop looks again, as it may be due already.
      if (!call.database.Find("SELECT 1 FROM plans WHERE deed = ?", {POST}).empty()) return;
      PlanNextPost(call);
    }
    // These point into the rows of this round, which must outlive them.
    std::vector<const json::object*> plans;
    for (const json::value& plan : due) plans.push_back(&plan.get_object());
    // Deleted rows come back in no promised order, yet a later deed may build on an earlier one.
    std::ranges::stable_sort(plans, {}, [](const json::object* plan) { return Call::Int(plan->at("time")); });
    for (const json::object* plan : plans) {
      // The planned time replaces the present one, so that works, votes and reactions bear the
      // date on which they were meant to happen. The id of the plan seeds the choices.
      Call actor(call.game, call.database);
      actor.time = Call::Int(plan->at("time"));
      actor.user_id = Call::Int(plan->at("user_id"));
      Do(actor, Call::Text(plan->at("deed")), Call::Int(plan->at("target")), Call::Int(plan->at("id")));
    }
  }
}

// Contests keep their dates.
void BringPlansNearer(Call& call) {
  // PlayPeople then finds no post ahead and plans one anew, counted from the newest work.
  call.database.Run("DELETE FROM plans WHERE deed = ? AND time > ?", {POST, call.time + LONGEST_SILENCE});
  // PlanAnswers reaches less than 17 hours ahead, so two days spare its ordinary plans, and
  // whatever lies beyond becomes due now.
  call.database.Run("UPDATE plans SET time = ?1 WHERE deed IN (?2, ?3, ?4) AND time > ?1 + ?5",
                    {call.time, LIKE, REACT, FOLLOW, 2 * DAY});
}

// The first answers come within minutes, later ones ever more slowly.
void PlanAnswers(Call& call, int64_t man_id) {
  const std::vector<int64_t> people = People(call);
  if (people.empty()) return;
  Dice dice(man_id);
  // Four to 15 rounds, each with one person drawn, who may come up again.
  const int64_t count = dice.Between(4, 16);
  int64_t time = call.time + dice.Between(15, 50);
  for (int64_t i = 0; i < count; ++i) {
    const int64_t user_id = people[dice.Below(std::ssize(people))];
    // The author may be a played person too; that round passes without an answer, though its time
    // still counts.
    if (user_id != call.user_id) {
      Plan(call, time, user_id, LIKE, man_id);
      // The second round brings a reaction for certain unless it drew the author, the others with
      // a chance of one in three, and it comes after the same person's like.
      if (i == 1 || dice.Below(3) == 0) Plan(call, time + dice.Between(10, 90), user_id, REACT, man_id);
      if (dice.Below(8) == 0) Plan(call, time + dice.Between(5, 40), user_id, FOLLOW, call.user_id);
    }
    // The wait grows with the square of the round: 20 to 59 seconds after the first, 25 times as
    // much after the fifth, which is 500 to 1475 seconds.
    time += dice.Between(20, 60) * (i + 1) * (i + 1);
  }
}

}  // namespace server
