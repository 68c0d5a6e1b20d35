// Posts of the social network, and what users say to them.
#include <set>

#include "server/Codec.h"
#include "server/Picture.h"
#include "server/game/Game.h"
#include "server/game/Missions.h"
#include "server/game/Social.h"

namespace server {

namespace {

// ---- Media ------------------------------------------------------------------------------------

const std::string ALBUM = "album/";  // where the media of the people are whom the server plays

// The value is the character that ends a medium's name in storage, so changing one would leave
// saved media under names that nothing asks for any more. A new medium has to join the list in
// DeleteWork as well.
enum Medium : char { PICTURE = '1', META = '2', MOVIE = '3', THUMBNAIL = '9' };

// The prefix brings its own slash at the end, as AddWork builds it: "ab/" with PICTURE gives
// "sns/ab/1".
std::string MediumName(const std::string& prefix, char medium) {
  return "sns/" + prefix + medium;
}

// ---- What a work shows ------------------------------------------------------------------------

enum Category { SERIES = 1, TITLE, PACKAGE };

// An id without a row gives 0, which AddSubjects takes as "no name" and doesn't store.
int64_t NameOf(Call& call, const char* table, const char* key, const json::value& id) {
  const json::object* row = call.game.FindRow(table, key, Call::Int(id));
  return row ? Call::Int(row->at("disp_name_id")) : 0;
}

// The packages in the photo's side record, with their series and titles, by the ids of their names.
void AddSubjects(Call& call, int64_t man_id, const std::string& meta_json) {
  const std::optional<json::value> meta = ParseSent(meta_json);
  if (!meta) throw Refusal{BAD_REQUEST, "the photo's record is no JSON"};
  // A set, since one photo may show a package twice, or two packages of the same series: each pair
  // of category and name is then stored once.
  std::set<std::pair<int64_t, int64_t>> subjects;
  const json::value* groups = Call::Record(*meta).if_contains("photographing_filter_data_list");
  if (!groups) return;
  for (const json::value& group : Call::List(*groups))
    for (const json::value& object : Call::List(Call::Member(group, "zr_data_list")))
      for (const json::value& package : call.game.Table("m_zr_package")) {
        if (package.at("id") != Call::Member(object, "zr_package_id")) continue;
        subjects.emplace(PACKAGE, Call::Int(package.at("disp_name_id")));
        subjects.emplace(SERIES, NameOf(call, "m_series", "series_id", package.at("series_id")));
        subjects.emplace(TITLE, NameOf(call, "m_title", "title_id", package.at("title_id")));
      }
  for (const auto& [category, text_id] : subjects)
    if (text_id > 0)
      call.database.Run("INSERT INTO work_subjects (text_id, man_id, category) VALUES (?, ?, ?)",
                        {text_id, man_id, category});
}

// ---- Posting ----------------------------------------------------------------------------------

// The key of what to tell a user who has posted enough; "" while he may go on.
std::string FullMessage(const Call& call, bool is_movie) {
  // A limit is reached when the count equals it: with a limit of 10, the tenth post still passes
  // at a count of 9, and the next is refused. The total and the day's count are tested apart, and
  // either is enough. Both come from the works that still exist, so withdrawing one makes room.
  const json::object counts = PostCounts(call);
  const json::object& limits = call.game.world.at("app_sns_limit").as_object();
  const auto is_full = [&](const char* count, const char* limit) {
    return Call::Int(counts.at(count)) >= Call::Int(limits.at(limit));
  };
  if (is_movie)
    return is_full("post_movie_num", "limit_movie") || is_full("daily_post_movie_num", "daliy_limit_movie")
               ? "<color=\"red\">動画は投稿の上限</color>に達しています。\n投稿一覧から削除してください。"
               : "";
  return is_full("post_photo_num", "limit_photo") || is_full("daily_post_photo_num", "daliy_limit_photo")
             ? "<color=\"red\">画像は投稿の上限</color>に達しています。\n投稿一覧から削除してください。"
             : "";
}

// The bytes replace the Base64 under the same names, so what Post reads from "img_base64" is
// already the raw picture.
void UnpackPost(json::value& body) {
  for (const char* medium : {"thumnail_img_base64", "img_base64", "movie_base64"}) UnpackMedium(body, medium);
}

json::object Post(Call& call) {
  PlayPeople(call);  // what they posted before comes before
  // Any negative id becomes NO_CONTEST, so that the comparisons further on have a single value to
  // test.
  NewWork work = {.contest_id = call.Int("contest_id") < 0 ? NO_CONTEST : call.Int("contest_id"),
                  .meta_json = call.Text("meta_json"),
                  .original_file_name = call.Text("original_file_name"),
                  .picture = call.Text("img_base64"),
                  .thumbnail = call.Text("thumnail_img_base64"),
                  .movie = call.Text("movie_base64"),
                  .is_movie = call.Flag("is_movie")};
  // A movie needs a valid thumbnail too. Its picture goes unchecked here because it is emptied
  // below, before anything is saved.
  if (!IsPicture(work.thumbnail, MAX_THUMBNAIL_PIXELS) ||
      (!work.is_movie && !IsPicture(work.picture, MAX_PHOTO_PIXELS)))
    return Refused(BROKEN_PICTURE);
  // After this check only the medium that fits the kind of post is kept. The other is emptied, and
  // AddWork saves no file for empty bytes.
  if (work.is_movie && work.movie.empty()) throw Refusal{BAD_REQUEST, "a post without its movie"};
  (work.is_movie ? work.picture : work.movie).clear();
  // Entries to a contest leave here, before the limits and the upload counters below. PostCounts
  // leaves them out as well, so they use up none of the room for ordinary posts.
  if (work.contest_id != NO_CONTEST) return EnterContest(call, work);
  // Has to come before AddWork: the new work would otherwise be in the counts, and the last
  // permitted post would be refused.
  if (const std::string message = FullMessage(call, work.is_movie); !message.empty()) return Refused(message);
  AddWork(call, work);
  for (const char* counter : {"SNS_UPLOAD", "SNS_UPLOAD_WEEKLY"}) CountForMissions(call, counter);
  return Done();
}

// Takes back several works in one call. The reply names the files of the ordinary posts that went;
// contest entries are deleted too, but not named.
json::object Withdraw(Call& call) {
  json::array names;
  for (const json::value& id : call.List("data_man_id_list")) {
    const int64_t man_id = Call::Int(id);
    // DeleteWork goes by the id alone, so it is the user_id in this query that keeps one user from
    // deleting the works of another.
    const json::object work =
        call.database.Find("SELECT * FROM works WHERE man_id = ? AND user_id = ?", {man_id, call.user_id});
    if (work.empty()) continue;  // withdrawn before, or never his
    const int64_t contest_id = Call::Int(work.at("contest_id"));
    if (contest_id != NO_CONTEST && !CanLeaveContest(call, contest_id))
      return Join(Refused(), {{"revoke_list", json::array()}});
    DeleteWork(call, man_id);
    if (contest_id == NO_CONTEST) names.push_back(work.at("original_file_name"));
  }
  // The number of posts and their file names have changed, and so may the sum of likes that
  // Popularity puts into "user_info".
  call.Push({"app_sns_info", "user_info"});
  return Join(Done(), {{"revoke_list", names}});
}

// ---- Answers to posts -------------------------------------------------------------------------

// The app doesn't say which way: a second "nice" takes the first one back.
json::object Like(Call& call) {
  const int64_t man_id = call.Int("data_man_id");
  const json::object work = FindWork(call, man_id);
  // FindWork also finds nothing when the post is muted or its author is among the user's
  // strangers; the app is told the same as for a deleted one.
  if (work.empty()) return Join(Done(), {{"is_delete", true}});
  if (Call::Int(work.at("user_id")) == call.user_id) return Join(Refused(), {{"is_delete", false}});
  const json::array key = {man_id, call.user_id};
  // RETURNING makes the deletion tell whether there was a like. If no row comes back there was
  // none, and one is inserted.
  if (call.database.Run("DELETE FROM work_actions WHERE man_id = ? AND user_id = ? RETURNING 1", key).empty())
    call.database.Run("INSERT INTO work_actions (man_id, user_id, created_at) VALUES (?, ?, ?)",
                      {man_id, call.user_id, DateText(call.time)});
  return Join(Done(), {{"is_delete", false}});
}

// The list comes whole, hence the constant end. Stored dates have slashes while the app sends
// dashes; they are compared as text, so both need the same separator.
json::object Likes(Call& call) {
  return {{"user_list",
           call.database.Run(
               "SELECT m.user_id, m.name, m.icon_set_date FROM work_actions a JOIN members m ON m.user_id = "
               "a.user_id "
               "WHERE a.man_id = ?2 AND replace(a.created_at, '/', '-') <= ?3 AND m.user_id NOT IN (SELECT "
               "other_id FROM strangers WHERE user_id = ?1) ORDER BY a.created_at DESC, m.user_id",
               {call.user_id, call.Int("data_man_id"), call.Text("last_data_create_at")})},
          {"is_list_end", true}};
}

// Ends in AND: whoever uses it must append a condition. The parameters have fixed places, ?1 for
// the user who asks and ?2 for the post.
constexpr char REACTIONS[] =
    "SELECT m.user_id, m.name, m.icon_set_date, r.text_id, r.icon_id, r.reaction_date "
    "FROM work_reactions r JOIN members m ON m.user_id = r.user_id WHERE r.man_id = ?2 AND ";

// A page of what others said until then, with the user's own apart: the app counts it by itself. The page
// before comes along, and the app knows whom it has: a reaction that is taken back lets the next move up.
json::object Reactions(const Call& call, int64_t man_id, const std::string& until, int64_t offset) {
  // If PAGE_SIZE were 20, an offset of 40 would give again = 20 and count = 40, so the query skips
  // 20 rows and returns the page before with the new one. An offset of 10 reaches back only 10, to
  // the start. A negative one counts as 0.
  const int64_t again = std::clamp<int64_t>(offset, 0, PAGE_SIZE), count = again + PAGE_SIZE;
  // Reactions later than "until" are left out, so new ones don't shift the offsets while the user
  // turns pages. One row more than needed is asked for, to learn whether anything follows.
  json::array users = call.database.Run(
      (std::string(REACTIONS) +
       "r.user_id <> ?1 AND replace(r.reaction_date, '/', '-') <= ?3 AND m.user_id NOT IN (SELECT other_id "
       "FROM strangers WHERE user_id = ?1) ORDER BY r.reaction_date DESC, m.user_id LIMIT ?4 OFFSET ?5")
          .c_str(),
      {call.user_id, man_id, until, count + 1, std::max<int64_t>(offset, 0) - again});
  // The extra row only proves that there is more. It must not go out, as the app would count it
  // into its next offset.
  const bool is_end = std::ssize(users) <= count;
  if (!is_end) users.pop_back();
  // Not bound to "until" or the page, so the user's own reaction comes with each reply, or null
  // when there is none.
  const json::object own =
      call.database.Find((std::string(REACTIONS) + "r.user_id = ?1").c_str(), {call.user_id, man_id});
  return {{"user_list", users},
          {"own_data", own.empty() ? json::value() : json::value(own)},
          {"is_list_end", is_end}};
}

json::object ListReactions(Call& call) {
  const int64_t man_id = call.Int("data_man_id");
  return Join(Reactions(call, man_id, call.Text("last_data_create_at"), call.Int("offset")),
              {{"is_delete", FindWork(call, man_id).empty()}});
}

// -1 stands for "none chosen" and passes: a reaction may have a text, an icon or both. React
// itself refuses the case where both are -1.
bool IsKnown(Call& call, const char* table, const char* key, int64_t id) {
  return id == -1 || call.game.FindRow(table, key, id);
}

json::object React(Call& call) {
  const int64_t man_id = call.Int("data_man_id");
  const int64_t text_id = call.Int("reaction_text_id"), icon_id = call.Int("reaction_icon_id");
  // One time serves both as the date of the reaction and as the end of the list in the reply, so
  // the two can't differ.
  std::string now = DateText(call.time);
  const json::object work = FindWork(call, man_id);
  json::object result = Done();
  if (work.empty()) {
    // tells of it below
  } else if (call.Flag("is_delete")) {
    // Comes before the checks of text and icon, so taking a reaction back works whatever ids are
    // sent along.
    call.database.Run("DELETE FROM work_reactions WHERE man_id = ? AND user_id = ?", {man_id, call.user_id});
  } else if (Call::Int(work.at("user_id")) == call.user_id || (text_id == -1 && icon_id == -1) ||
             !IsKnown(call, "m_app_sns_reaction_text", "reaction_text_id", text_id) ||
             !IsKnown(call, "m_app_sns_reaction_icon", "reaction_icon_id", icon_id)) {
    result = Refused();
  } else {
    // A user has one reaction to a post. Another one replaces its text and icon and takes the new
    // date, which moves it to the front of what others see.
    call.database.Run(
        "INSERT INTO work_reactions (man_id, user_id, text_id, icon_id, reaction_date) VALUES (?, ?, ?, ?, "
        "?) "
        "ON CONFLICT DO UPDATE SET text_id = excluded.text_id, icon_id = excluded.icon_id, "
        "reaction_date = excluded.reaction_date",
        {man_id, call.user_id, text_id, icon_id, now});
  }
  // Only now, after the date was stored with slashes: Reactions compares with dashes, and the app
  // gets this form too.
  std::ranges::replace(now, '/', '-');
  // The current first page goes out in every case, also after a refusal or when the post is gone.
  return Join(Join(std::move(result), {{"is_delete", work.empty()}, {"last_data_create_at", now}}),
              Reactions(call, man_id, now, 0));
}

}  // namespace

// A field that is absent or null stays as it is; whether the medium was needed is for the handler
// to decide. Anything else must be Base64, or the whole request is refused.
void UnpackMedium(json::value& body, const char* name) {
  json::value* packed = Call::Record(body).if_contains(name);
  if (!packed || packed->is_null()) return;
  std::optional<std::string> bytes = FromBase64(Call::Text(*packed));
  if (!bytes) throw Refusal{BAD_REQUEST, std::string("no Base64: ") + name};
  *packed = json::string(*bytes);
}

int64_t AddWork(Call& call, const NewWork& work) {
  constexpr size_t MAX_META = 1 << 20;
  // Both limits are in bytes, not letters; MAX_META is 1,048,576.
  if (work.original_file_name.size() > MAX_PICTURE_NAME || work.meta_json.size() > MAX_META)
    throw Refusal{BAD_REQUEST, "the photo's record is too long"};
  // An album name marks a work of the people whom the server plays. Its media lie under a fixed
  // path, while a user's post gets a random directory of 32 hex digits, so that two posts don't
  // share names.
  const bool is_theirs = !work.album_name.empty();
  const std::string prefix = is_theirs ? ALBUM + work.album_name + "/" : ToHex(RandomBytes(16)) + "/";
  call.database.Run(
      "INSERT INTO works (unique_id, user_id, contest_id, created_at, file_path_prefix, is_movie, "
      "original_file_name, comment) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
      {ToHex(RandomBytes(6)), call.user_id, work.contest_id, DateText(call.time), prefix, work.is_movie,
       work.original_file_name, work.comment});
  // Must be read before AddSubjects inserts rows of its own, since the id of the last insertion
  // would then be another.
  const int64_t man_id = call.database.LastId();
  const auto save = [&](char medium, const std::string& bytes) {
    if (!bytes.empty()) call.game.SaveMedia(MediumName(prefix, medium), bytes);
  };
  save(PICTURE, work.picture);
  if (!is_theirs) save(META, work.meta_json);
  save(MOVIE, work.movie);
  save(THUMBNAIL, work.thumbnail);
  // Needed for album works too: their record isn't saved as a medium, but its subjects are still
  // entered.
  AddSubjects(call, man_id, work.meta_json);
  if (work.contest_id == NO_CONTEST) PlanAnswers(call, man_id);
  call.Push({"app_sns_info"});
  return man_id;
}

// The work must exist: without a row there is no prefix to read, and at() throws. The row goes
// first and hands over the prefix that leads to the media.
void DeleteWork(Call& call, int64_t man_id) {
  const json::object work =
      call.database.Find("DELETE FROM works WHERE man_id = ? RETURNING file_path_prefix", {man_id});
  // The row doesn't tell which media were saved, so all four names are tried. For a photo that
  // includes a movie that was never there.
  for (const char medium : {PICTURE, META, MOVIE, THUMBNAIL})
    call.game.DeleteMedia(MediumName(Call::Text(work.at("file_path_prefix")), medium));
}

// The work as this user may see it, or an empty object. A muted one is still found by its author,
// so he can go on seeing it while others can't.
json::object FindWork(const Call& call, int64_t man_id) {
  return call.database.Find(
      "SELECT w.* FROM works w JOIN members m ON m.user_id = w.user_id "
      "WHERE w.man_id = ?2 AND (w.is_mute = 0 OR w.user_id = ?1) AND m.user_id NOT IN (SELECT other_id FROM "
      "strangers WHERE user_id = ?1)",
      {call.user_id, man_id});
}

// Without GROUP BY there is one row even for a user without posts, with zeros, so callers can read
// the counts unchecked. "Daily" begins at GameDayStart, and the dates are compared as text.
json::object PostCounts(const Call& call) {
  return call.database.Find(
      "SELECT count(*) FILTER (WHERE is_movie = 0) AS post_photo_num, "
      "count(*) FILTER (WHERE is_movie = 0 AND created_at >= ?2) AS daily_post_photo_num, "
      "count(*) FILTER (WHERE is_movie = 1) AS post_movie_num, "
      "count(*) FILTER (WHERE is_movie = 1 AND created_at >= ?2) AS daily_post_movie_num "
      "FROM works WHERE user_id = ?1 AND contest_id = -1",
      {call.user_id, DateText(GameDayStart(call.time))});
}

Endpoints PostEndpoints() {
  return {
      {"app_sns/post", {Post, Access::SESSION, UnpackPost}},
      {"app_sns/revoke", {Withdraw}},
      {"app_sns/action", {Like}},
      {"app_sns/action_list", {Likes}},
      {"app_sns/reaction", {React}},
      {"app_sns/reaction_list", {ListReactions}},
  };
}

}  // namespace server
