// What the files of the social network share: works, which are posts and the entries of contests.
#pragma once

#include "server/game/Call.h"

namespace server {

constexpr int64_t NO_CONTEST = -1;  // of a post

// Which works, and in which order.
struct WorkSearch {
  std::string condition = "TRUE";  // of a row `w` of "works"
  json::array values;              // for its question marks
  std::string rank_column;         // what has more comes first, then what is newer; "": only the age counts
};

// A part of a list. The next one begins where this one ended, whatever came or went since.
struct WorkPage {
  json::array works;
  std::string next;
  bool is_end = false;
};
constexpr int64_t PAGE_SIZE = 30;
WorkPage FindWorks(const Call& call, int64_t contest_id, const WorkSearch& search,
                   const std::string& cursor = "", int64_t count = PAGE_SIZE);

// How many entries are before that of a row `w` of "works". Those with as many votes share their rank.
inline const std::string BETTER_ENTRIES =
    "(SELECT count(*) FROM shown_entries o WHERE o.contest_id = w.contest_id AND o.vote_num > w.vote_num)";

struct NewWork {
  int64_t contest_id = NO_CONTEST;
  std::string meta_json, original_file_name, comment;
  std::string picture, thumbnail, movie;  // bytes; "": none
  std::string album_name;                 // instead of them: a post of the people whom the server plays
  bool is_movie = false;
};
// What is told of a picture that nobody could open.
constexpr char BROKEN_PICTURE[] = "この画像は使えません。\n壊れているか、大きすぎます。";
// Puts the bytes of a request's picture or movie in place of their Base64.
void UnpackMedium(json::value& body, const char* name);
// The caller's new work; returns its "man_id".
int64_t AddWork(Call& call, const NewWork& work);
void DeleteWork(Call& call, int64_t man_id);
// The row of a work that the caller can see; empty when there is none.
json::object FindWork(const Call& call, int64_t man_id);

enum class Phase { HIDDEN, ANNOUNCED, ENTRY, BEFORE_VOTE, VOTE, COUNTING, RESULTS, OVER };
Phase PhaseOf(const Call& call, const json::value& contest);
// None for a contest that the world doesn't know.
const json::object* FindContest(Call& call, int64_t contest_id);
// Takes the entry that the caller has, and puts a new one in its place.
json::object EnterContest(Call& call, const NewWork& entry);
bool CanLeaveContest(Call& call, int64_t contest_id);

// Lets the people whom the server plays do what they would have done by now.
void PlayPeople(Call& call);
// After the clock was set back: what they had planned for later comes as soon as ever.
void BringPlansNearer(Call& call);
// Has them answer to the caller's new post.
void PlanAnswers(Call& call, int64_t man_id);

// Whether the user is there, and neither of the two has blocked the other.
bool CanMeet(const Call& call, int64_t user_id);

// The home page's lists of the social network.
json::object SocialHome(Call& call);
// How much the user has posted, and what others think of him, as parts of the pushed state.
json::object PostCounts(const Call& call);
json::object Popularity(const Call& call);
json::array FollowedUsers(const Call& call);
json::array BlockedUsers(const Call& call);
// Tickets for the votes of a contest, and what the user has won when its results are out; each once.
void GiveContestPresents(Call& call);

inline json::object Done() {
  return {{"is_success", true}, {"error_msg", ""}};
}
// `message` is a key of the app's texts.
inline json::object Refused(const std::string& message = "現在利用できません") {
  return {{"is_success", false}, {"error_msg", message}};
}

}  // namespace server
