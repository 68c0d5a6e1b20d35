// The feed of the social network: its lists, the numbers of a user's profile, and what many posts show.
#include <unicode/normalizer2.h>

#include <algorithm>
#include <charconv>
#include <limits>

#include "server/Codec.h"
#include "server/game/Game.h"
#include "server/game/Social.h"
#include "shared/SearchType.h"

namespace server {

namespace {

using tovrik::AppSNS::SearchType;
using RankingType = tovrik::AppSNS::ActionRankingType;

constexpr char WORK_COLUMNS[] =
    "SELECT w.man_id, w.unique_id, w.user_id, m.name AS user_name, m.lv AS user_lv, "
    "EXISTS (SELECT 1 FROM work_reports r WHERE r.man_id = w.man_id AND r.user_id = ?1) AS is_report, "
    "w.is_mute, m.icon_set_date, "
    "w.created_at, w.file_path_prefix, ";
constexpr char POST_COLUMNS[] =
    "w.is_movie, w.action_num, "
    "EXISTS (SELECT 1 FROM work_actions a WHERE a.man_id = w.man_id AND a.user_id = ?1) AS action, "
    "w.reaction_num, ifnull(r.text_id, -1) AS reaction_text_id, ifnull(r.icon_id, -1) AS reaction_icon_id ";
constexpr char POST_TABLES[] =
    "FROM works w JOIN members m ON m.user_id = w.user_id "
    "LEFT JOIN work_reactions r ON r.man_id = w.man_id AND r.user_id = ?1 ";
const std::string ENTRY_COLUMNS =
    "1 + " + BETTER_ENTRIES +
    " AS rank, w.vote_num AS ranking_point, "
    "(SELECT ifnull(sum(v.vote_num), 0) FROM contest_votes v WHERE v.man_id = w.man_id AND v.user_id = ?1) "
    "AS vote ";
constexpr char ENTRY_TABLES[] = "FROM works w JOIN members m ON m.user_id = w.user_id ";

int64_t Number(std::string_view text) {
  int64_t number = 0;
  const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (fault != std::errc() || end != text.data() + text.size())
    throw Refusal{BAD_REQUEST, "no place in a list"};
  return number;
}

// A cursor names the last work of a page, behind what it has of the rank column: "12:5000".
std::string AddCursor(const WorkSearch& search, const std::string& cursor, json::array& values) {
  if (cursor.empty()) return "";
  const size_t colon = cursor.find(':');
  if (search.rank_column.empty()) {
    values.push_back(Number(cursor));
    return " AND w.man_id < ?";
  }
  values.push_back(Number(cursor.substr(0, colon)));
  values.push_back(Number(colon == cursor.npos ? "" : cursor.substr(colon + 1)));
  return " AND (w." + search.rank_column + ", w.man_id) < (?, ?)";
}

// ---- What posts show --------------------------------------------------------------------------

// Names that are looked for, by what the app calls them.
struct Subject {
  int64_t text_id = 0;
  int64_t category = 0;
  int64_t count = 0;
};

// Those of the newest posts until that time, the most frequent first. The people whom the server plays take
// back what they post again, so theirs count at any time. The plus keeps the date's index out: by it all
// posts that there ever were would have to be sorted.
std::vector<Subject> Trends(const Call& call, int64_t time) {
  std::vector<Subject> subjects;
  for (const json::value& row : call.database.Run(
           "SELECT text_id, category, count(*) AS count FROM work_subjects WHERE man_id IN "
           "(SELECT man_id FROM works WHERE contest_id = -1 AND is_mute = 0 AND (+created_at <= ? OR "
           "user_id IN (SELECT user_id FROM users WHERE is_played = 1)) "
           "ORDER BY man_id DESC LIMIT 300) "
           "GROUP BY text_id, category ORDER BY count DESC, text_id LIMIT 60",
           {DateText(time)}))
    subjects.push_back(
        {Call::Int(row.at("text_id")), Call::Int(row.at("category")), Call::Int(row.at("count"))});
  return subjects;
}

json::array TrendList(const Call& call) {
  json::array trends;
  for (const Subject& subject : Trends(call, call.time))
    trends.push_back(
        json::object{{"text_id", subject.text_id}, {"category", subject.category}, {"count", subject.count}});
  return trends;
}

// Each day another one that several posts show; 0 while there are too few posts. Those of the day itself
// don't count: the subject would change from one page of its list to the next.
int64_t PickedUpSubject(const Call& call) {
  std::vector<Subject> subjects = Trends(call, GameDayStart(call.time));
  std::erase_if(subjects, [](const Subject& subject) { return subject.count < 3; });
  if (subjects.empty()) return 0;
  std::ranges::sort(subjects, {}, &Subject::text_id);
  return subjects[GameDay(call.time) % subjects.size()].text_id;
}

// As it is looked for: keyboards write letters in several widths, and leave blanks behind a word.
std::string Folded(const std::string& text) {
  UErrorCode fault = U_ZERO_ERROR;
  const icu::Normalizer2& form = *icu::Normalizer2::getNFKCCasefoldInstance(fault);
  std::string folded;
  form.normalize(icu::UnicodeString::fromUTF8(text), fault).trim().toUTF8String(folded);
  return folded;
}

// Works that show what has the word in its name, in any language; and those of a user or a work so called.
WorkSearch SearchKeyword(Call& call, const std::string& keyword) {
  const std::string word = Folded(keyword);
  if (word.empty()) return {};
  json::array text_ids;
  for (const json::value& row : call.game.Table("m_text"))
    for (const auto& [column, text] : row.as_object())
      if (column.ends_with("_text") && Folded(Call::Text(text)).find(word) != std::string::npos) {
        text_ids.push_back(row.at("text_id"));
        break;
      }
  return {
      "w.man_id IN (SELECT man_id FROM work_subjects WHERE text_id IN (SELECT value FROM json_each(?)) "
      "UNION ALL SELECT man_id FROM works WHERE unique_id = ? "
      "UNION ALL SELECT man_id FROM works WHERE user_id IN (SELECT user_id FROM users WHERE name = ? COLLATE "
      "NOCASE))",
      {text_ids, json::string(word), json::string(Trimmed(keyword))}};
}

// ---- The lists --------------------------------------------------------------------------------

WorkSearch SearchRanking(const Call& call, RankingType type) {
  WorkSearch search = {"w.action_num > 0", {}, "action_num"};
  using enum RankingType;
  static const std::map<RankingType, int64_t> HOURS = {
      {Recent, 6}, {OneDay, 24}, {OneWeek, 7 * 24}, {OneMonth, 30 * 24}};
  if (const auto hours = HOURS.find(type); hours != HOURS.end()) {
    search.condition +=
        " AND w.man_id >= (SELECT man_id FROM works WHERE contest_id = -1 AND created_at >= ? "
        "ORDER BY created_at, man_id LIMIT 1)";
    search.values.push_back(json::string(DateText(call.time - hours->second * 3600)));
  }
  return search;
}

// Of the works that count for a list, those behind its cursor that a page has room for: the others would be
// gathered in vain.
WorkSearch Next(const std::string& works, json::array values, const std::string& cursor, int64_t count) {
  values.push_back(cursor.empty() ? std::numeric_limits<int64_t>::max() : Number(cursor));
  values.push_back(count + 1);
  return {"w.man_id IN (" + works + ")", std::move(values)};
}

// A row `o` of "works" that the caller gets to see.
const std::string IS_SEEN =
    "o.contest_id = ?2 AND (o.is_mute = 0 OR o.user_id = ?1) AND "
    "EXISTS (SELECT 1 FROM members m WHERE m.user_id = o.user_id) AND "
    "o.user_id NOT IN (SELECT other_id FROM strangers WHERE user_id = ?1)";

WorkSearch SearchFollowed(const std::string& cursor, int64_t count = PAGE_SIZE) {
  return Next(
      "SELECT value FROM follows f, json_each((SELECT json_group_array(man_id) FROM ("
      "SELECT man_id FROM works o WHERE o.user_id = f.followed_id AND o.man_id < ? AND " +
          IS_SEEN + " ORDER BY o.man_id DESC LIMIT ?))) WHERE f.user_id = ?1",
      {}, cursor, count);
}

WorkSearch SearchPickedUp(const Call& call, const std::string& cursor, int64_t count = PAGE_SIZE) {
  return Next(
      "SELECT DISTINCT s.man_id FROM work_subjects s CROSS JOIN works o ON o.man_id = s.man_id "
      "WHERE s.text_id = ? AND s.man_id < ? AND " +
          IS_SEEN + " ORDER BY s.man_id DESC LIMIT ?",
      {PickedUpSubject(call)}, cursor, count);
}

SearchType SearchTypeOf(const Call& call) {
  return static_cast<SearchType>(call.Int("search_type"));
}

constexpr char WINNERS[] = "10";  // whose results have a list of their own

WorkSearch ReadSearch(Call& call) {
  const std::string cursor = call.Flag("is_up_scroll") ? "" : call.Text("search_param");
  using enum SearchType;
  switch (SearchTypeOf(call)) {
    case None:
    case ContestALL:
      return {};
    case Keyword:
      return SearchKeyword(call, call.Text("keyword"));
    case UserId:
      return {"w.user_id = ?", {call.Int("search_user_id")}};
    case Follower:
    case ContestFollwer:
      return SearchFollowed(cursor);
    case Action:
      return {"w.man_id IN (SELECT man_id FROM work_actions WHERE user_id = ?1)"};
    case ActionRanking:
      return SearchRanking(call, static_cast<RankingType>(call.Int("action_ranking_type")));
    case Pickup:
      return SearchPickedUp(call, cursor);
    case ContestVote:
      return {"w.man_id IN (SELECT man_id FROM contest_votes WHERE user_id = ?1)"};
    case ContestRanking:
      return {"TRUE", {}, "vote_num"};
    case ContestResultRanking1:
      return {BETTER_ENTRIES + " < " + WINNERS, {}, "vote_num"};
    case ContestResultRanking2:
      return {BETTER_ENTRIES + " >= " + WINNERS, {}, "vote_num"};
    default:
      throw Refusal{BAD_REQUEST, "no such search"};
  }
}

// What came since the app's newest one. Where that is too much, or the order may have changed, the list
// begins anew; so do all entries of a contest, which the app shows in the order in which they came to it.
WorkPage FindNewer(const Call& call, int64_t contest_id, const WorkSearch& search, bool& is_reset) {
  const int64_t head = call.Int("head_man_id");
  is_reset = head <= 0 || !search.rank_column.empty() || SearchTypeOf(call) == SearchType::ContestALL;
  if (!is_reset) {
    WorkSearch newer = search;
    newer.condition += " AND w.man_id > ?";
    newer.values.push_back(head);
    WorkPage page = FindWorks(call, contest_id, newer);
    page.next = std::to_string(call.Int("last_man_id"));  // the rest goes on where it was
    if (page.is_end) return page;
  }
  is_reset = true;
  return FindWorks(call, contest_id, search);
}

// The numbers of a user's profile; of nobody for other lists.
json::object Profile(const Call& call, int64_t user_id) {
  const json::object user = call.database.Find(
      "SELECT m.name AS search_user_name, "
      "(SELECT count(*) FROM follows f JOIN members o ON o.user_id = f.followed_id WHERE f.user_id = ?2) "
      "AS follow_num, "
      "(SELECT count(*) FROM follows JOIN members USING (user_id) WHERE followed_id = ?2) AS followed_num, "
      "(SELECT ifnull(sum(action_num), 0) FROM works WHERE user_id = ?2 AND contest_id = -1) "
      "AS total_action_num, "
      "EXISTS (SELECT 1 FROM user_reports WHERE reported_id = ?2 AND user_id = ?1) AS is_user_report, "
      "?2 NOT IN (SELECT other_id FROM strangers WHERE user_id = ?1) AND "
      "EXISTS (SELECT 1 FROM documents WHERE user_id = ?2 AND kind = 'gallery' AND is_public <> 0) "
      "AS is_open_gallery, m.lv AS user_lv, m.honor_id AS user_honor_id, "
      "m.icon_set_date AS user_set_icon_date "
      "FROM members m WHERE m.user_id = ?2",
      {call.user_id, user_id});
  if (user.empty())
    return {
        {"search_user_name", ""}, {"follow_num", 0},         {"followed_num", 0},
        {"total_action_num", 0},  {"is_user_report", false}, {"is_open_gallery", false},
        {"user_lv", 1},           {"user_honor_id", 0},      {"user_set_icon_date", "2000/01/01 00:00:00"}};
  return WithFlags(user, {"is_user_report", "is_open_gallery"});
}

json::object Feed(Call& call) {
  PlayPeople(call);
  const SearchType type = SearchTypeOf(call);
  const bool is_contest = type >= SearchType::ContestALL;
  const int64_t contest_id = is_contest ? call.Int("contest_id") : NO_CONTEST;
  const WorkSearch search = ReadSearch(call);
  bool is_reset = false;
  const WorkPage page = call.Flag("is_up_scroll")
                            ? FindNewer(call, contest_id, search, is_reset)
                            : FindWorks(call, contest_id, search, call.Text("search_param"));
  json::object reply = {{"img_url_prefix", call.address + "/media/sns/"},
                        {"sns_data_list", is_contest ? json::array() : page.works},
                        {"contest_data_list", is_contest ? page.works : json::array()},
                        {"trend_limit_date", DateText(call.time + 3600)},
                        {"trend_data_list", call.Flag("is_request_trend") ? TrendList(call) : json::array()},
                        {"search_param", page.next},
                        {"is_list_end", page.is_end},
                        {"is_list_reset", is_reset},
                        {"pickup_keyword", ""}};
  if (type == SearchType::Pickup)
    reply["pickup_keyword"] =
        call.game.Text(call.game.TextKey(PickedUpSubject(call)), call.HeaderText("language_code"));
  return Join(std::move(reply), Profile(call, type == SearchType::UserId ? call.Int("search_user_id") : 0));
}

}  // namespace

WorkPage FindWorks(const Call& call, int64_t contest_id, const WorkSearch& search, const std::string& cursor,
                   int64_t count) {
  const bool is_contest = contest_id != NO_CONTEST;
  json::array values = {call.user_id, contest_id};
  values.insert(values.end(), search.values.begin(), search.values.end());
  std::string query = std::string(WORK_COLUMNS) + (is_contest ? ENTRY_COLUMNS : POST_COLUMNS) +
                      (is_contest ? ENTRY_TABLES : POST_TABLES) + "WHERE w.contest_id = ?2 AND " +
                      search.condition + AddCursor(search, cursor, values) +
                      " AND m.user_id NOT IN (SELECT other_id FROM strangers WHERE user_id = ?1) AND "
                      "(w.is_mute = 0 OR w.user_id = ?1) ORDER BY ";
  if (!search.rank_column.empty()) query += "w." + search.rank_column + " DESC, ";
  values.push_back(count + 1);

  WorkPage page;
  page.works = call.database.Run((query + "w.man_id DESC LIMIT ?").c_str(), values);
  page.is_end = std::ssize(page.works) <= count;
  if (!page.is_end) page.works.pop_back();
  page.next = cursor;
  for (json::value& work : page.works) {
    json::object& record = work.as_object();
    record = WithFlags(std::move(record), {"is_report", "is_mute"});
    if (!is_contest) record = WithFlags(std::move(record), {"is_movie"});
  }
  if (!page.works.empty()) {
    const json::value& last = page.works.back();
    page.next = std::to_string(Call::Int(last.at("man_id")));
    if (!search.rank_column.empty())
      page.next = std::to_string(Call::Int(last.at(is_contest ? "ranking_point" : search.rank_column))) +
                  ":" + page.next;
  }
  return page;
}

json::object SocialHome(Call& call) {
  PlayPeople(call);
  constexpr int64_t COUNT = 10;
  const auto posts = [&](const WorkSearch& search) {
    return FindWorks(call, NO_CONTEST, search, "", COUNT).works;
  };
  // The tile names no time: the shortest one that fills it.
  json::array most_liked;
  for (const RankingType type : {RankingType::Recent, RankingType::OneDay, RankingType::OneWeek,
                                 RankingType::OneMonth, RankingType::ALL})
    if (std::ssize(most_liked) < COUNT) most_liked = posts(SearchRanking(call, type));
  json::array results;
  for (const json::value& contest : call.game.Table("m_contest")) {
    if (PhaseOf(call, contest) != Phase::RESULTS) continue;
    const json::value& contest_id = contest.at("contest_id");
    json::array entries = FindWorks(call, Call::Int(contest_id), {"TRUE", {}, "vote_num"}, "", COUNT).works;
    if (!entries.empty())
      results.push_back(json::object{{"contest_id", contest_id}, {"contest_data_list", std::move(entries)}});
  }
  const json::object* options = call.body.if_object();
  const bool wants_trends = options && options->contains("is_request_trend") && call.Flag("is_request_trend");
  return {{"sns_data_list_new", posts({})},
          {"sns_follow_data_list", posts(SearchFollowed("", COUNT))},
          {"sns_action_ranking_type1_data_list", std::move(most_liked)},
          {"sns_pickup_data_list", posts(SearchPickedUp(call, "", COUNT))},
          {"contest_result_data_list", results},
          {"trend_limit_date", DateText(call.time + 3600)},
          {"trend_data_list", wants_trends ? TrendList(call) : json::array()}};
}

Endpoints FeedEndpoints() {
  return {{"app_sns/get_data", {Feed}}};
}

}  // namespace server
