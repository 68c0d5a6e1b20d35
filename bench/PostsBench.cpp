// Pages of a feed over 100,000 posts as the game server answers them, against the bare query of their rows.
#include "server/Clock.h"
#include "server/Codec.h"
#include "server/game/Game.h"

#include <benchmark/benchmark.h>

#include <unistd.h>

#include <filesystem>

namespace server {
namespace {

// Times 33 feed pages asked through the game's own Answer call, and as many pages of 30 rows read
// by plain SQL from the same database file. One Reader, made on first use, fills a world in a
// temporary folder and serves both benchmarks. Replies pages by sending the search_param of each
// reply back with the next request, while BareQuery goes on below the last man_id it read.
constexpr int PAGES = 33;  // scrolling through 1,000 posts

// A user who is logged in.
class Reader {
 public:
  // Registration must come first: its reply holds the token that _header needs before NextPage can
  // ask as a logged-in user.
  Reader() {
    json::object header = {{"user_id", -1}, {"unique_str", DEVICE}, {"token", ""}};
    const json::object reply = Ask("user/register", "{}", header);
    _header["token"] = reply.at("token");
    NextPage();  // the people of the world move in
    // The authors' ids run from 50 to 1039 and then start over: work 989 gets 1039, work 990 gets
    // 50. ANALYZE comes last, so that SQLite's planner knows the sizes of the filled tables.
    Database(_settings.data + "/game.sqlite").RunScript(R"(
      WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1000)
        INSERT INTO users (unique_str, name, create_date) SELECT 'reader' || i, 'User ' || i, '' FROM n;
      WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100000)
        INSERT INTO works (unique_id, user_id, contest_id, created_at, file_path_prefix, is_movie,
          original_file_name) SELECT 'work' || i, 50 + i % 990, -1, '2025/06/18 12:00:00',
          '0123456789abcdef0123456789abcdef/', 0, 'photo' FROM n;
      INSERT OR IGNORE INTO work_actions (man_id, user_id, created_at) SELECT man_id, man_id % 40 + 1, '' FROM works;
      INSERT OR IGNORE INTO work_actions (man_id, user_id, created_at) SELECT man_id, 1000, '' FROM works;
      INSERT INTO work_subjects (text_id, man_id, category)
        SELECT 3001, man_id, 3 FROM works WHERE unique_id LIKE 'work%' AND man_id % 3 = 0;
      INSERT OR IGNORE INTO follows (user_id, followed_id, follow_date)
        SELECT 1, user_id, '2025/06/18 12:00:00' FROM users WHERE user_id % 20 = 0;
      ANALYZE)");
  }
  ~Reader() { std::filesystem::remove_all(_settings.data); }

  // The place in the feed travels only in search_param, as last_man_id stays -1. The page is JSON
  // in a string within the reply's JSON, so it's parsed a second time.
  void NextPage(int64_t search_type = 0) {
    const json::object query = {
        {"is_request_trend", false},  {"is_up_scroll", false}, {"head_man_id", -1},     {"last_man_id", -1},
        {"search_type", search_type}, {"search_user_id", 0},   {"keyword", "Mano-tan"}, {"contest_id", 0},
        {"action_ranking_type", 5},   {"search_param", _next}};
    const json::object reply = Ask("app_sns/get_data", json::serialize(query), _header);
    const json::value page = json::parse(reply.at("res").as_string());
    _next = page.at("search_param").as_string();
  }
  void StartAnew() { _next = ""; }
  const std::string& Folder() const { return _settings.data; }

 private:
  static constexpr char DEVICE[] = "0a1b2c3d-1111-4222-8333-0123456789ab";

  // The header is taken by value: the counter and versions go into a copy, and _header stays as it
  // was. The counter rises with each request, registration included.
  json::object Ask(const char* endpoint, const std::string& body, json::object header) {
    header["counter"] = ++_counter;
    header["rom_ver"] = "1.2.0";
    header["language_code"] = "ja";
    const Reply reply = _game.Answer(endpoint, json::serialize(json::array{header, body}), "http://here",
                                     [] { return "bench"; });
    return json::parse(reply.value).as_object();
  }

  // Must stand before _game and _header, which are initialised from it in the order of
  // declaration. The process id keeps the folders of two simultaneous runs apart.
  Settings _settings = {.data = std::filesystem::temp_directory_path() /
                                ("posts_bench_" + std::to_string(getpid()))};
  Game _game{_settings};
  json::object _header = {{"user_id", 1},
                          {"unique_str", ToBase64(Sha256(DEVICE + _settings.token_salt + "1"))}};
  std::string _next;
  int64_t _counter = 0;
};

// Both benchmarks call this before their loop, so filling the world isn't timed.
Reader& TheReader() {
  static Reader reader;
  return reader;
}

void BareQuery(benchmark::State& state) {
  Database database(TheReader().Folder() + "/game.sqlite");
  for (auto _ : state) {
    json::value last = 1'000'000;
    for (int i = 0; i < PAGES; ++i) {
      const json::array rows = database.Run(
          "SELECT * FROM works JOIN users USING (user_id) WHERE contest_id = -1 AND man_id < ? "
          "ORDER BY man_id DESC LIMIT 30",
          {last});
      last = rows.back().at("man_id");
    }
  }
}
BENCHMARK(BareQuery)->Unit(benchmark::kMillisecond);

void Replies(benchmark::State& state) {
  Reader& reader = TheReader();
  for (auto _ : state) {
    // Without this an iteration would go on where the last one stopped.
    reader.StartAnew();
    for (int i = 0; i < PAGES; ++i) reader.NextPage(state.range(0));
  }
}
// All posts; by a word, by those who are followed, those that are liked, the ranking, the subject of the day.
BENCHMARK(Replies)->Arg(0)->Arg(1)->Arg(3)->Arg(4)->Arg(5)->Arg(6)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace server
