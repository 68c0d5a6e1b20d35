// Contests: their phases follow the clock, from the announcement over entries and votes to the rewards.
#include "server/Codec.h"
#include "server/Picture.h"
#include "server/game/Game.h"
#include "server/game/Missions.h"
#include "server/game/Social.h"

namespace server {

namespace {

// Runs contests by the clock: PhaseOf turns the current time and a contest's seven dates into a
// phase, and entering, leaving, voting and rewards are allowed or refused by it. Entries are rows
// in works, votes rows in contest_votes, and an entry's rank is worked out whenever OwnEntry reads
// it. The list and the entry page first run PlayPeople and GiveContestPresents, then read. Tickets
// and rewards go out once a contest and user, because contest_tickets and contest_rewards keep a
// row for what was given. The functions outside the anonymous namespace let other files enter,
// leave and reward by the same rules.
constexpr int NEW_TICKETS = 3;  // as many as new users bring along
// Values of the contest's limit_type. For the first two, limit_count caps the votes given on one
// game day or in the whole contest; for TICKETS that column isn't read, and the user's stock of
// tickets is the cap.
enum LimitType { DAILY = 1, WHOLE_CONTEST, TICKETS };
constexpr char CLOSED[] = "コンテストの受付期間ではありません。";
constexpr char NO_TICKETS[] = "投票チケットが足りません。";
constexpr char NO_VOTES[] = "投票できる回数の上限に達しています。";
constexpr char NEWCOMER[] =
    "投票が始まったあとに登録されたため、\nこのコンテストには投票できません。\n"
    "次のコンテストから投票できます。";

// The rank isn't stored: it is 1 plus whatever the spliced SQL in BETTER_ENTRIES yields, so 0 from
// there means first place. It can change with each read. Without an entry the result is an empty
// object, so test for that before reading columns.
json::object OwnEntry(const Call& call, int64_t contest_id) {
  return call.database.Find(
      ("SELECT w.*, 1 + " + BETTER_ENTRIES + " AS rank FROM works w WHERE user_id = ? AND contest_id = ?")
          .c_str(),
      {call.user_id, contest_id});
}

// Anybody's entry counts, muted ones too; LIMIT 1 lets the search end at the first.
bool HasEntries(const Call& call, const json::value& contest) {
  return !call.database.Find("SELECT 1 FROM works WHERE contest_id = ? LIMIT 1", {contest.at("contest_id")})
              .empty();
}

// 0 until there are votes, and again until the results are out; always for an entry that nobody else sees.
int64_t ShownRank(const json::object& entry, Phase phase) {
  // The test for an empty entry has to come first, as at() throws on a missing key. The comparison
  // relies on the order of the phases, and COUNTING needs its own test because it comes after
  // VOTE.
  if (entry.empty() || Call::Int(entry.at("is_mute")) || phase < Phase::VOTE || phase == Phase::COUNTING)
    return 0;
  return Call::Int(entry.at("rank"));
}

// For handlers that can't go on without the contest: an unknown id in the request ends the call by
// a throw, so the reference needs no check. FindContest is the one to use where a missing contest
// is an ordinary case.
const json::object& KnownContest(Call& call) {
  const json::object* contest = FindContest(call, call.Int("contest_id"));
  if (!contest) throw Refusal{ERROR_NOT_EXIST_DATA, "no such contest"};
  return *contest;
}

// `counter` is a column of the contest, and the text in that column names the mission counter to
// raise. An empty text means that the contest counts for no mission.
void CountMission(Call& call, const json::object& contest, const char* counter, int64_t count = 1) {
  const std::string name = Call::Text(contest.at(counter));
  if (!name.empty()) CountForMissions(call, name, count);
}

// Whoever was there before the votes began. Else anybody could decide a contest by registering often enough.
bool HasVote(const Call& call, const json::value& contest) {
  const json::object user =
      call.database.Find("SELECT create_date FROM users WHERE user_id = ?", {call.user_id});
  // Dates compare as text, which works since they are written from year to second with fixed
  // widths. Someone who registered in the very second the votes began may still vote.
  return Call::Text(user.at("create_date")) <= Call::Text(contest.at("second_period_start_time"));
}

// What isn't taken until the end of the votes is gone.
void GiveTickets(Call& call) {
  for (const json::value& contest : call.game.Table("m_contest")) {
    if (Call::Int(contest.at("limit_type")) != TICKETS || PhaseOf(call, contest) != Phase::VOTE ||
        !HasVote(call, contest))
      continue;
    // The inserted row is the receipt. OR IGNORE with RETURNING gives a row back only when it was
    // new, so a second call during the same votes finds `sent` empty and sends nothing. This
    // relies on user and contest being unique together in the table.
    const json::array sent = call.database.Run(
        "INSERT OR IGNORE INTO contest_tickets (user_id, contest_id) VALUES (?, ?) RETURNING 1",
        {call.user_id, contest.at("contest_id")});
    if (!sent.empty())
      call.SendPresent({{"item_type", ItemType::Ticket}, {"item_id", contest.at("ticket_id")}}, NEW_TICKETS,
                       call.game.TextKey(Call::Int(contest.at("title_id"))),
                       Call::Text(contest.at("second_period_end_time")));
  }
}

// ---- Endpoints --------------------------------------------------------------------------------

// Results stay for three months after their time.
json::object ListContests(Call& call) {
  // Both calls come before any entry is read, so the ranks in the reply already rest on the votes
  // that exist after them.
  PlayPeople(call);
  GiveContestPresents(call);
  const std::string oldest = DateText(call.time - 90 * 86400);
  json::array contests;
  for (const json::value& contest : call.game.Table("m_contest")) {
    const Phase phase = PhaseOf(call, contest);
    const bool is_gone = Call::Text(contest.at("result_end_time")) < oldest;
    // The order saves queries: HasEntries is asked only for a contest that is over but not yet too
    // old. Before that a contest is listed even without entries; once over, an empty one is
    // dropped at once.
    if (phase == Phase::HIDDEN || (phase == Phase::OVER && (is_gone || !HasEntries(call, contest)))) continue;
    const json::object entry = OwnEntry(call, Call::Int(contest.at("contest_id")));
    contests.push_back(json::object{{"contest_id", contest.at("contest_id")},
                                    {"status", static_cast<int>(phase)},
                                    {"is_join", !entry.empty()},
                                    {"rank", ShownRank(entry, phase)}});
  }
  return {{"contest_status_list", contests}};
}

json::object ShowEntry(Call& call) {
  PlayPeople(call);
  GiveContestPresents(call);
  const json::object& contest = KnownContest(call);
  const Phase phase = PhaseOf(call, contest);
  // This reply carries the phase as text, while ListContests sends it as a number.
  const std::string status = std::to_string(static_cast<int>(phase));
  const json::object entry = OwnEntry(call, Call::Int(contest.at("contest_id")));
  // Has the same keys as the full reply below, with neutral values, so the app can read either one
  // the same way. A key added to one belongs in the other.
  if (entry.empty())
    return {{"is_join", false}, {"man_id", 0},        {"img_url", ""},
            {"comment", ""},    {"meta_json", ""},    {"original_file_name", ""},
            {"ranking", 0},     {"ranking_point", 0}, {"contest_status", status}};
  const std::string prefix = Call::Text(entry.at("file_path_prefix"));
  // An entry's media share the name "sns/" plus its prefix, and a last digit tells them apart: 2
  // is the metadata, 1 and 9 are the pictures that Picture serves. The cast makes text of the
  // stored bytes.
  const json::object meta = call.database.Find("SELECT CAST(bytes AS TEXT) AS text FROM media WHERE name = ?",
                                               {"sns/" + prefix + "2"});
  return {{"is_join", true},
          {"man_id", entry.at("man_id")},
          {"img_url", prefix},
          {"comment", entry.at("comment")},
          {"meta_json", meta.empty() ? json::value("") : meta.at("text")},
          {"original_file_name", entry.at("original_file_name")},
          {"ranking", ShownRank(entry, phase)},
          {"ranking_point", entry.at("vote_num")},
          {"contest_status", status}};
}

// How many votes the user has given since then.
int64_t VotesGiven(const Call& call, int64_t contest_id, int64_t since_day) {
  // A sum over no rows is NULL in SQL, hence ifnull. The votes are added up rather than the rows
  // counted, since one row can hold several votes.
  const json::object votes = call.database.Find(
      "SELECT ifnull(sum(vote_num), 0) AS num FROM contest_votes WHERE user_id = ? AND contest_id = ? AND "
      "game_day >= ?",
      {call.user_id, contest_id, since_day});
  return Call::Int(votes.at("num"));
}

// Each ticket is a vote. Where a contest limits them instead, one call gives one vote, and costs none.
json::object Vote(Call& call) {
  // Every refusal comes before the vote is recorded. Taking the tickets is both the last check and
  // the payment, so a new check belongs above it, or a refused user would have paid.
  const json::object& contest = KnownContest(call);
  const int64_t contest_id = Call::Int(contest.at("contest_id")), man_id = call.Int("man_id");
  const int64_t limit_type = Call::Int(contest.at("limit_type"));
  if (PhaseOf(call, contest) != Phase::VOTE) return Refused(CLOSED);
  if (!HasVote(call, contest)) return Refused(NEWCOMER);
  const json::object entry = FindWork(call, man_id);
  if (entry.empty()) return Refused("この作品は取り下げられました");
  // The work is looked up by its own number, so it could belong to another contest or be an
  // ordinary post; its contest must match the one whose phase and limits were checked. Nobody
  // votes for his own work.
  if (entry.at("contest_id") != contest_id || entry.at("user_id") == call.user_id) return Refused();

  // vote_num is read only for ticket contests. The lower bound matters: a negative count would
  // turn the payment below into a gift of tickets.
  const int64_t count = limit_type == TICKETS ? call.Int("vote_num") : 1;
  if (count < 1 || count > MAX_COUNT) throw Refusal{BAD_REQUEST, "no votes"};
  if (limit_type == TICKETS) {
    if (!call.AddItem({{"item_type", ItemType::Ticket}, {"item_id", contest.at("ticket_id")}}, -count))
      return Refused(NO_TICKETS);
  } else {
    // Game day 0 as the start takes in the whole contest. With a limit_count of 3, a user with 2
    // votes since then may give a third, and with 3 he is refused.
    const int64_t since = limit_type == DAILY ? GameDay(call.time) : 0;
    if (VotesGiven(call, contest_id, since) >= Call::Int(contest.at("limit_count"))) return Refused(NO_VOTES);
  }
  // Missions ask for works, however many votes one gets.
  const bool is_first = call.database
                            .Find("SELECT 1 FROM contest_votes WHERE man_id = ? AND user_id = ? LIMIT 1",
                                  {man_id, call.user_id})
                            .empty();
  // is_first has to be looked up before the insert below, which would otherwise be found as an
  // earlier vote. Three calls for the same work raise the counter once.
  if (is_first) CountMission(call, contest, "vote_mission_cnt_id");
  call.database.Run(
      "INSERT INTO contest_votes (man_id, user_id, contest_id, vote_num, game_day) VALUES (?, ?, ?, ?, ?)",
      {man_id, call.user_id, contest_id, count, GameDay(call.time)});
  return Done();
}

// ---- The older way to enter, with a comment ---------------------------------------------------

void UnpackEntry(json::value& body) {
  // Named in the endpoint table to run on the body before Join, which then reads the picture
  // itself under the same key.
  UnpackMedium(body, "img_base64");
}

// Covers three cases: a broken picture is refused, a new picture replaces the whole entry through
// EnterContest, and without a new picture only the comment of an existing entry changes.
json::object Join(Call& call) {
  constexpr size_t MAX_COMMENT = 120;  // characters
  PlayPeople(call);
  const int64_t contest_id = call.Int("contest_id");
  const bool is_new_picture = call.Flag("is_change_img");
  const std::string comment = call.Text("comment"), picture = call.Text("img_base64");
  if (LetterCount(comment) > MAX_COMMENT) throw Refusal{BAD_REQUEST, "the comment is too long"};

  json::object result;
  if (is_new_picture && !IsPicture(picture, MAX_ICON_PIXELS)) {  // it's its own thumbnail
    result = Refused(BROKEN_PICTURE);
  } else if (is_new_picture) {
    // EnterContest checks the phase itself and answers an unknown contest with a refusal; the
    // branch below has to check on its own, and there KnownContest throws instead.
    result = EnterContest(call, {.contest_id = contest_id,
                                 .meta_json = call.Text("meta_json"),
                                 .original_file_name = call.Text("original_file_name"),
                                 .comment = comment,
                                 .picture = picture,
                                 .thumbnail = picture});
  } else if (PhaseOf(call, KnownContest(call)) != Phase::ENTRY || OwnEntry(call, contest_id).empty()) {
    result = Refused(CLOSED);
  } else {
    call.database.Run("UPDATE works SET comment = ? WHERE user_id = ? AND contest_id = ?",
                      {comment, call.user_id, contest_id});
    result = Done();
  }
  // Read again because EnterContest may have deleted the old row and added another with its own
  // prefix. After a refusal this is still the old entry, or none.
  const json::object entry = OwnEntry(call, contest_id);
  // The qualifier is needed: the handler of the same name in this namespace would hide the
  // function that merges two objects.
  return server::Join(std::move(result),
                      {{"is_change_img", is_new_picture},
                       {"img_url", entry.empty() ? json::value("") : entry.at("file_path_prefix")}});
}

json::object Leave(Call& call) {
  const int64_t contest_id = call.Int("contest_id");
  const json::object entry = OwnEntry(call, contest_id);
  // Having no entry is already what the caller wants, so a repeated call succeeds in any phase.
  if (entry.empty()) return Done();
  if (!CanLeaveContest(call, contest_id)) return Refused(CLOSED);
  DeleteWork(call, Call::Int(entry.at("man_id")));
  return Done();
}

// An entry's picture, 1, or its thumbnail, 9; `param` is the entry's number, or empty for the user's own.
json::object Picture(Call& call) {
  const std::string param = call.Text("param");
  const json::object entry =
      param.empty() ? OwnEntry(call, call.Int("contest_id")) : FindWork(call, std::atoll(param.c_str()));
  const int64_t type = call.Int("img_type");
  // The type becomes the last part of the media name, so just the two picture digits pass; 2 would
  // read the metadata. An entry found by number must also belong to the contest in the request.
  if (entry.empty() || entry.at("contest_id") != call.Int("contest_id") || (type != 1 && type != 9))
    return {{"img_base64", ""}};
  const json::object picture =
      call.database.Find("SELECT bytes FROM media WHERE name = ?",
                         {"sns/" + Call::Text(entry.at("file_path_prefix")) + std::to_string(type)});
  return {{"img_base64", picture.empty() ? "" : ToBase64(Call::Text(picture.at("bytes")))}};
}

}  // namespace

Phase PhaseOf(const Call& call, const json::value& contest) {
  constexpr const char* STARTS[] = {"yokoku_start_time",        "join_start_time",        "join_end_time",
                                    "second_period_start_time", "second_period_end_time", "result_start_time",
                                    "result_end_time"};
  const std::string now = DateText(call.time);
  int phase = 0;
  // Each start that has been reached adds 1, the exact second included. When the first four have
  // passed, up to second_period_start_time, the sum is 4. The names in STARTS must therefore stay
  // in the order of Phase's values, and a contest's dates must ascend.
  for (const char* start : STARTS) phase += Call::Text(contest.at(start)) <= now;
  return static_cast<Phase>(phase);
}

const json::object* FindContest(Call& call, int64_t contest_id) {
  return call.game.FindRow("m_contest", "contest_id", contest_id);
}

json::object EnterContest(Call& call, const NewWork& entry) {
  const json::object* contest = FindContest(call, entry.contest_id);
  if (!contest || PhaseOf(call, *contest) != Phase::ENTRY) return Refused(CLOSED);
  // A user has one entry a contest, so a new one takes the place of the old, and only a first
  // entry counts for the mission. The look-up has to come before AddWork, or it could find the new
  // entry and delete it.
  const json::object old = OwnEntry(call, entry.contest_id);
  if (old.empty())
    CountMission(call, *contest, "join_mission_cnt_id");
  else
    DeleteWork(call, Call::Int(old.at("man_id")));
  AddWork(call, entry);
  return Done();
}

// Later, others have given their votes for it.
bool CanLeaveContest(Call& call, int64_t contest_id) {
  const json::object* contest = FindContest(call, contest_id);
  // An entry whose contest is no longer in the table can still be taken back. The comparison
  // relies on the order of the phases.
  return !contest || PhaseOf(call, *contest) <= Phase::BEFORE_VOTE;
}

void GiveContestPresents(Call& call) {
  GiveTickets(call);
  // What others don't see has won nothing.
  const json::array entries = call.database.Run(
      "SELECT contest_id FROM works w WHERE user_id = ?1 AND contest_id <> -1 AND is_mute = 0 AND NOT EXISTS "
      "(SELECT 1 FROM contest_rewards r WHERE r.user_id = ?1 AND r.contest_id = w.contest_id)",
      {call.user_id});
  for (const json::value& row : entries) {
    const int64_t contest_id = Call::Int(row.at("contest_id"));
    const json::object* contest = FindContest(call, contest_id);
    if (!contest || PhaseOf(call, *contest) < Phase::RESULTS) continue;
    PlayPeople(call);  // all votes must have been given
    // Written whatever the rank, so an entry that wins nothing isn't looked at again either.
    call.database.Run("INSERT INTO contest_rewards (user_id, contest_id) VALUES (?, ?)",
                      {call.user_id, contest_id});
    // Has to be read after PlayPeople, as the votes given there can still move the rank.
    const int64_t rank = Call::Int(OwnEntry(call, contest_id).at("rank"));
    const std::string text = Call::Text(contest->at("last_reward_json"));
    const json::value rewards = json::parse(text.empty() ? "[]" : text);
    for (const json::value& reward : rewards.as_array()) {
      const std::string range = Call::Text(reward.at("rank"));  // "2-10"
      // atoll stops at the dash, so "2-10" gives 2 and 10: rank 10 wins, 11 doesn't. For a plain
      // "1", find returns npos, adding 1 wraps to 0, and the whole text is read again, so both
      // bounds are 1. The loop goes on after a match, so overlapping ranges add up.
      if (rank < std::atoll(range.c_str()) || rank > std::atoll(range.substr(range.find('-') + 1).c_str()))
        continue;
      for (const json::value& item : reward.at("reward_list").as_array())
        call.SendPresent(item.as_object(), Call::Int(item.at("num")), "present_contest");
    }
  }
}

// Where no access is given, the endpoint needs a logged-in user.
Endpoints ContestEndpoints() {
  return {
      {"app_sns/get_contest_list", {ListContests}},
      {"app_sns/get_contest_join_info", {ShowEntry}},
      {"app_sns/contest_vote", {Vote}},
      {"contest/join", {Join, Access::SESSION, UnpackEntry}},
      {"contest/revoke_join_info", {Leave}},
      {"contest/get_image", {Picture}},
  };
}

}  // namespace server
