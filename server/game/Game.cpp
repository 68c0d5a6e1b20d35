/*
 * Runs a request from its envelope to its reply. Parsing and hashing happen before the mutex is
 * taken; from then on a call has the database and the cached tables to itself, and its checks,
 * handler and stored answer share one transaction. A Refusal leaves that transaction without a
 * commit and becomes a reply. Functions that serve handlers, such as Table, Setting or SaveMedia,
 * take no lock, while KeepEnquiry, SetSetting and LoadMedia do, so these three must not be called
 * from a handler: the mutex isn't recursive.
 */
#include "server/game/Game.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "server/Clock.h"
#include "server/Codec.h"
#include "server/Room.h"
#include "server/game/FormerDevices.h"
#include "server/game/Home.h"
#include "server/game/Schema.h"
#include "server/game/Transfer.h"
#include "shared/ContestRounds.h"
#include "shared/Languages.h"

namespace server {

namespace {

// How many answers a user has at most. KeepAnswer prunes to this number and CheckCounter takes it
// as the sign that older ones are gone, so both must use the same one.
constexpr int64_t REMEMBERED_REPLIES = 32;
// In bytes, 65536. KeepAnswer drops the text of a longer reply when the call changed nothing.
constexpr size_t LONG_REPLY = 64 << 10;
constexpr int64_t MAX_JSON_VALUES = 1 << 16;   // documents and pictures are texts: one value each
constexpr size_t MAX_PLAIN_REQUEST = 2 << 20;  // of an endpoint that unpacks none

json::object ReadDocument(const std::string& path) {
  std::ifstream file(path);
  std::stringstream text;
  text << file.rdbuf();
  boost::system::error_code fault;
  const json::value document = json::parse(text.str(), fault);
  // A file that can't be opened, is no JSON or holds something other than an object ends here, so
  // a server with a damaged world doesn't start.
  if (!file || fault || !document.is_object()) throw std::runtime_error("can't read " + path);
  return document.get_object();
}

// Runs while the constructor initialises _database, so the folder exists and is closed to others
// before SQLite creates its file there. Without a folder all data lives in memory and ends with
// the process.
std::string DatabasePath(const Settings& settings) {
  if (settings.data.empty()) return ":memory:";
  namespace fs = std::filesystem;
  constexpr fs::perms OTHERS = fs::perms::group_all | fs::perms::others_all;
  fs::create_directories(settings.data);
  // Whoever can read the files there can be any user.
  std::error_code fault;
  // Takes away the bits of group and others only: 0755 becomes 0700. When that fails, it is
  // reported and the server starts all the same.
  if ((fs::status(settings.data).permissions() & OTHERS) != fs::perms::none)
    fs::permissions(settings.data, OTHERS, fs::perm_options::remove, fault);
  if (fault) std::fprintf(stderr, "others may read %s: %s\n", settings.data.c_str(), fault.message().c_str());
  KeepSpareRoom(settings.data);
  return settings.data + "/game.sqlite";
}

// Readies the file of an earlier version for SCHEMA: its tables get the columns that have come since, its
// views and triggers are made anew.
void Update(Database& database) {
  constexpr const char* DEFINITIONS =
      "SELECT type, name FROM sqlite_master WHERE type IN ('view', 'trigger')";
  // The list is fetched as a whole before the first DROP changes the table it was read from. The
  // constructor runs SCHEMA right after Update, which brings the views and triggers back.
  for (const json::value& old : database.Run(DEFINITIONS))
    database.RunScript("DROP " + Call::Text(old.at("type")) + " " + Call::Text(old.at("name")));
  // Puts a column's definition together again from its parts: type INTEGER, notnull 1 and default
  // 0 give "INTEGER NOT NULL DEFAULT 0". SQLite adds a NOT NULL column only with a default that
  // isn't null, so each such column that SCHEMA gains needs one. Keys and other constraints aren't
  // carried over.
  constexpr const char* COLUMNS = R"(
      SELECT name, type || iif("notnull", ' NOT NULL', '') || ifnull(' DEFAULT ' || dflt_value, '') AS form
      FROM pragma_table_info(?))";
  // An empty database made from SCHEMA shows which columns there should be, without reading the
  // SQL text. Columns are only added: one that SCHEMA has dropped or declares differently stays as
  // it is in the old file.
  Database model(":memory:");
  model.RunScript(SCHEMA);
  for (const json::value& table : model.Run("SELECT name FROM sqlite_master WHERE type = 'table'")) {
    const std::string name = Call::Text(table.at("name"));
    const json::array old = database.Run(COLUMNS, {name});
    if (old.empty()) continue;  // the whole table is new
    for (const json::value& column : model.Run(COLUMNS, {name}))
      if (std::ranges::none_of(old, [&](const auto& known) { return known.at("name") == column.at("name"); }))
        database.RunScript("ALTER TABLE " + name + " ADD COLUMN " + Call::Text(column.at("name")) + " " +
                           Call::Text(column.at("form")));
  }
}

// What the database holds as JSON; null when it's damaged.
json::value ReadKept(const std::string& text) {
  boost::system::error_code fault;
  json::value kept = json::parse(text, fault);
  return fault ? json::value() : kept;
}

// Whether version `a` is before `b`, number by number: 1.9 comes before 1.10. Anybody may send an `a` of any
// length.
bool IsOlder(const std::string& a, const std::string& b) {
  // Compares as many numbers as `b` has. 1.9 against 1.10: 1 equals 1, the dots are skipped, 9 <
  // 10 gives true. Parts that `a` lacks count as 0, so 1.2 is before 1.2.1, while what `a` has
  // beyond `b` is ignored. Reading from a stream doesn't throw: a part that is no number, or too
  // large for an int, counts as 0 too, and so do all after it.
  std::istringstream left(a), right(b);
  int number = 0, other = 0;
  while (right >> other) {
    if (!(left >> number)) number = 0;
    if (number != other) return number < other;
    left.ignore(1);
    right.ignore(1);
  }
  return false;
}

// The request is a list of the header and the endpoint's own body, which is a text.
void ReadEnvelope(const std::string& request, Call& call, std::string& body) {
  // An envelope of the wrong shape throws BadEnvelope, which Answer lets through to its caller. A
  // broken body inside a good envelope is a Refusal, so the app gets a regular reply.
  std::optional<json::value> parsed = ParseSent(request);
  json::array* parts = parsed ? parsed->if_array() : nullptr;
  if (!parts || parts->size() != 2 || !(*parts)[0].is_object() || !(*parts)[1].is_string())
    throw BadEnvelope("expected a list of a header and a text");
  call.header = std::move((*parts)[0].get_object());
  body = std::string((*parts)[1].get_string());
  // `parts` points into `parsed`, so header and body have to be taken out before this.
  parsed.reset();  // what it holds may be large, and comes again now
  if (body.empty()) return;
  std::optional<json::value> value = ParseSent(body);
  if (!value) throw Refusal{BAD_REQUEST, "the body is no JSON"};
  call.body = std::move(*value);
}

// The app expects all members; an empty one changes nothing there.
std::string ValueText(const json::object& known) {
  json::object value = {{"token", ""}, {"ver", ""},         {"data_ver", ""}, {"res", ""},
                        {"ut", ""},    {"time_offset", ""}, {"ccv", ""}};
  for (const auto& [name, text] : known) value[name] = text;
  // Set after the known members, so it is the server's clock in each reply, without the user's
  // time_offset.
  value["ut"] = std::to_string(Clock::Now());
  return json::serialize(value);
}

}  // namespace

std::optional<json::value> ParseSent(const std::string& text) {
  // A cheap bound before memory is spent on parsing: a flat list of n values has n - 1 commas.
  // Those inside texts count as well, so the check of an envelope covers its body's commas too.
  if (std::count(text.begin(), text.end(), ',') > MAX_JSON_VALUES) return std::nullopt;
  boost::system::error_code fault;
  json::value parsed = json::parse(text, fault);
  if (fault) return std::nullopt;
  return parsed;
}

Endpoints AllEndpoints() {
  Endpoints all;
  // Inserting leaves an existing path alone: if two groups name the same one, the earlier group in
  // this list keeps it.
  for (const Endpoints& endpoints :
       {AccountEndpoints(), ContentEndpoints(), ContestEndpoints(), ExchangeEndpoints(), FeedEndpoints(),
        HomeEndpoints(), ItemEndpoints(), LoginBonusEndpoints(), LotraEndpoints(), MissionEndpoints(),
        PostEndpoints(), PresentEndpoints(), PurchaseEndpoints(), RelationEndpoints(), ShopEndpoints(),
        SocialEndpoints(), TransferEndpoints(), TutorialEndpoints()})
    all.insert(endpoints.begin(), endpoints.end());
  return all;
}

std::string Reply::Pack() const {
  // `value` is JSON as a text already, and its "res" is JSON as a text again, so the app has to
  // parse three times.
  return ToBase64(Gzip(json::serialize(json::object{{"code", code},
                                                    {"sys_info_json_str", sys_info_json_str},
                                                    {"message", message},
                                                    {"value", value},
                                                    {"i_data_str", i_data_str},
                                                    {"vek_error_code", vek_error_code}})));
}

// Game keeps a reference to the settings, so they must outlive it. Update has to come before
// SCHEMA: it drops the old views and triggers, and gives the old tables the columns that the new
// ones may name.
Game::Game(const Settings& settings_) : settings(settings_), _database(DatabasePath(settings)) {
  world = ReadDocument(settings.world.empty() ? SERVER_FOLDER "/World.json" : settings.world);
  people = ReadDocument(SERVER_FOLDER "/People.json");
  Update(_database);
  _database.RunScript(SCHEMA);
  SlowDownHashes(_database);
  _endpoints = AllEndpoints();
  // Merging leaves paths that exist already as they are, so a debug endpoint can't replace a
  // regular one.
  if (settings.debug != 0) _endpoints.merge(DebugEndpoints());
}

const json::array& Game::Table(const std::string& name) {
  // Reads a table's file at its first use and keeps it. A std::map doesn't move its entries, so
  // references to one table stay valid while others are loaded.
  const auto [table, is_new] = _tables.try_emplace(name);
  if (is_new) {
    const std::string folder =
        settings.tables.empty() ? SERVER_FOLDER "/../content/world/tables" : settings.tables;
    table->second = ReadDocument(folder + "/" + name + ".json").at("record_data").as_array();
    if (name == "m_contest") tovrik::ContinueContests(table->second, Clock::Now());
  }
  return table->second;
}

std::string Game::ReadFile(const std::string& path) const {
  std::stringstream bytes;
  bytes << std::ifstream(std::string(SERVER_FOLDER "/") + path, std::ios::binary).rdbuf();
  return bytes.str();
}

std::string Game::Text(const std::string& key, const std::string& language) {
  const auto* spoken = std::ranges::find(tovrik::LANGUAGES, language, &tovrik::SpokenLanguage::code);
  // An unknown language gets the English column, and so does a row that lacks the column of a
  // known one.
  const char* column = spoken == std::end(tovrik::LANGUAGES) ? "en_text" : spoken->text_column;
  for (const json::value& row : Table("m_text")) {
    if (row.at("key") != json::string_view(key)) continue;
    const json::value* text = row.as_object().if_contains(column);
    return Call::Text(text ? *text : row.at("en_text"));
  }
  return key;
}

std::string Game::TextKey(int64_t text_id) {
  for (const json::value& row : Table("m_text"))
    if (Call::Int(row.at("text_id")) == text_id) return Call::Text(row.at("key"));
  return "";
}

// NoSuchEndpoint and BadEnvelope leave this function as exceptions; a Refusal comes back as a
// reply. StorageFull leads to another try or goes on to the caller.
Reply Game::Answer(const std::string& endpoint, const std::string& request, const std::string& address,
                   const std::function<std::string()>& visitor) {
  const auto found = _endpoints.find(endpoint);
  if (found == _endpoints.end()) throw NoSuchEndpoint("no endpoint " + endpoint);
  const auto& [handler, access, unpack] = found->second;
  if (!unpack && request.size() > MAX_PLAIN_REQUEST) throw BadEnvelope("too large for " + endpoint);

  Call call(*this, _database);
  call.endpoint = endpoint;
  call.address = address;
  call.visitor = visitor;
  call.time = Clock::Now();
  try {
    std::string body;
    ReadEnvelope(request, call, body);
    if (unpack) unpack(call.body);
    // Made from the body as it was sent, so what `unpack` does to call.body has no effect on it.
    // The header stays out; FindAnswered compares the user and the counter besides.
    const std::string request_hash = ToHex(Sha256(endpoint + "\n" + body));

    // Declared before the transaction and so destroyed after it: no other call gets in before the
    // transaction has ended.
    const std::lock_guard lock(_mutex);
    if (const auto contests = _tables.find("m_contest"); contests != _tables.end())
      tovrik::ContinueContests(contests->second, Clock::Now());  // years may have passed since it was read
    Transaction transaction(_database);
    CheckVersions(call, access);
    CheckUser(call, access);
    if (access == Access::SESSION) {
      // Has to come before the handler, or a repeated request would make its change a second time.
      if (const auto reply = FindAnswered(call, request_hash)) return *reply;
      CheckCounter(call);
    }

    DismissNotices(call);
    // Counted after DismissNotices, so dismissed notices alone don't make the call one that has
    // changed something. The second count is taken before KeepAnswer, which always writes.
    const int64_t changes = _database.ChangeCount();
    const json::object res = handler(call);
    const Reply reply = Succeed(call, res);
    const bool has_changed = _database.ChangeCount() != changes;
    try {
      if (access == Access::SESSION) KeepAnswer(call, request_hash, reply, has_changed);
      transaction.Commit();
    } catch (const StorageFull&) {
      // With no change, a repeat may simply run again, so the reply goes out although it couldn't
      // be remembered. With one, a reply must not claim what was never committed.
      if (has_changed) throw;  // else it can be answered again
    }
    return reply;
  } catch (const Refusal& refusal) {
    std::fprintf(stderr, "%s refused with %d: %s\n", endpoint.c_str(), refusal.code, refusal.message.c_str());
    return Refuse(refusal);
  } catch (const StorageFull&) {
    // Leaving the try block has ended the transaction and released the mutex, so the whole call
    // can start over from its text, and the lock below can be taken. The repeating ends as soon as
    // TakeSpareRoom gives false.
    if (TakeSpareRoom(settings.data)) return Answer(endpoint, request, address, visitor);
    // What is in the log may have its place in the file already: then there is room for the next call, and
    // the app asks again by itself.
    const std::lock_guard lock(_mutex);
    _database.Run("PRAGMA wal_checkpoint(RESTART)");
    throw;
  }
}

// Without a user, the app keeps the versions and the clock that its login gave it.
Reply Game::Succeed(Call& call, const json::object& res) {
  json::object value = {{"token", call.token}, {"res", json::serialize(res)}, {"ccv", Setting("ccv")}};
  if (call.user_id > 0) {
    // Read after the handler has run, so an offset that it changed is in this reply already.
    const json::object user =
        _database.Find("SELECT time_offset FROM users WHERE user_id = ?", {call.user_id});
    value["ver"] = Setting("ver");
    value["data_ver"] = Setting("data_ver");
    value["time_offset"] = std::to_string(Call::Int(user.at("time_offset")));
  }
  Reply reply;
  reply.value = ValueText(value);
  reply.i_data_str = call.PushedState();
  return reply;
}

Reply Game::Refuse(const Refusal& refusal) {
  Reply reply;
  reply.code = refusal.code;
  reply.message = refusal.message;
  reply.vek_error_code = refusal.error_code;
  if (!refusal.info.empty()) reply.sys_info_json_str = json::serialize(refusal.info);
  // Without known members, token and versions go out empty, which changes nothing in the app. Only
  // the clock is filled in.
  reply.value = ValueText({});
  return reply;
}

std::string Game::Setting(const std::string& name) {
  // Rows of the settings table count only in debug mode; otherwise they are ignored, even if an
  // earlier run left some. The database is asked each time, so a change holds from the next call
  // on.
  if (settings.debug != 0) {
    const json::object changed = _database.Find("SELECT value FROM settings WHERE name = ?", {name});
    if (!changed.empty()) return Call::Text(changed.at("value"));
  }
  return GetSetting(settings, name).value();
}

void Game::SetSetting(const std::string& name, const std::string& value) {
  static const std::set<std::string> CHANGEABLE = {"ver",         "data_ver",  "ccv",        "terms_ver",
                                                   "min_rom_ver", "store_url", "maintenance"};
  if (!CHANGEABLE.contains(name)) throw BadEnvelope("a running server can't change the setting " + name);
  // Checked before it is stored, because CheckVersions takes a record that it can't read for no
  // maintenance at all. at() throws when mainte_type is missing, as_int64() when it is no integer.
  if (name == "maintenance" && !value.empty()) {
    const json::value info = json::parse(value);  // throws when it's no such record
    info.at("mainte_type").as_int64();
  }
  const std::lock_guard lock(_mutex);
  _database.Run("INSERT OR REPLACE INTO settings (name, value) VALUES (?, ?)", {name, value});
}

void Game::CheckVersions(const Call& call, Access access) {
  if (const std::string text = Setting("maintenance"); !text.empty()) {
    const json::value kept = ReadKept(text);  // a damaged one must keep nobody out
    const json::object info = kept.is_object() ? kept.get_object() : json::object();
    // 1: all of it; 2 to 4: these parts of the shop
    const int64_t type = info.contains("mainte_type") ? Call::Int(info.at("mainte_type")) : 0;
    const char* const PARTS[] = {"", "shop/", "lotra/", "exchange/"};
    // The range is tested before the index is used. Type 3 picks PARTS[2], so calls below "lotra/"
    // are refused and the others go on. The whole record goes along in the refusal, for the
    // reply's sys_info_json_str.
    if (type >= 1 && type <= 4 && call.endpoint.starts_with(PARTS[type - 1]))
      throw Refusal{ERROR_MAINTE, "maintenance", "", info};
  }
  if (IsOlder(call.HeaderText("rom_ver"), Setting("min_rom_ver")))
    throw Refusal{ERROR_ROM_VER, "the app is too old", "", {{"url", Setting("store_url")}}};
  // Only calls within a session must have the current versions; a login gets them with its reply.
  if (access != Access::SESSION) return;
  const auto is_old = [&](const char* name) {
    const std::string version = call.HeaderText(name);
    // Any difference counts, so a version newer than the server's is refused too, unlike rom_ver,
    // which is compared by order. A call that names none passes.
    return !version.empty() && version != Setting(name);
  };
  if (is_old("ver")) throw Refusal{ERROR_VER, "there is a new version"};
  if (is_old("data_ver")) throw Refusal{ERROR_DATA_VER, "there is new data"};
}

json::object Game::FindDevice(const Call& call) {
  const int64_t user_id = call.HeaderInt("user_id");
  const std::string unique_str = call.HeaderText("unique_str");
  // Before it has an account, the app sends its identity as it is, and the row can be looked up by
  // it. Later it sends a hash that depends on the user_id, so the row is found by that number and
  // IsDevice hashes its identity for the comparison.
  if (user_id <= 0)
    return unique_str.empty() ? json::object()
                              : _database.Find("SELECT * FROM users WHERE unique_str = ?", {unique_str});
  const auto fits = [&](const json::object& row) {
    return !row.empty() && IsDevice(call, Call::Text(row.at("unique_str")));
  };
  json::object user = _database.Find("SELECT * FROM users WHERE user_id = ?", {user_id});
  if (fits(user)) return user;
  const bool is_next = fits(_database.Find("SELECT * FROM handovers WHERE user_id = ?", {user_id}));
  if (!is_next) return {};
  // No column of users: it marks a device that is still taking the account over.
  user["is_handover"] = 1;
  return user;
}

void Game::CheckUser(Call& call, Access access) {
  if (access == Access::ANYONE) return;
  const json::object user = FindDevice(call);
  if (user.empty()) throw UnknownDevice(call);
  call.user_id = Call::Int(user.at("user_id"));
  // From here on call.time is the user's own clock. StartSession stores login_time by it, so the
  // comparison of days below uses one clock for both.
  call.time += Call::Int(user.at("time_offset"));
  // Stands before the return for DEVICE, so a banned user can't log in either. An account that is
  // to be deleted is refused only after it, and can still reach those endpoints.
  if (Call::Int(user.at("is_banned"))) throw Refusal{ERROR_BAN_USER, "banned"};
  if (access == Access::DEVICE) return;
  if (Call::Int(user.at("is_deleted"))) throw Refusal{ERROR_DELETE_USER, "to be deleted"};
  const std::string token = Call::Text(user.at("token"));
  if (token.empty() || call.HeaderText("token") != token)
    throw Refusal{ERROR_USER, "logged in elsewhere, or not at all"};
  // A call with the session's token shows that the login's reply arrived. Once this is committed,
  // StartSession refuses a repeat of that login.
  _database.Run("DELETE FROM logins WHERE user_id = ? AND session = ?", {call.user_id, token});
  if (GameDay(Call::Int(user.at("login_time"))) != GameDay(call.time))
    throw Refusal{ERROR_DATE, "a new day has begun"};
}

// The user's state is as it is now: other calls may have changed it since.
std::optional<Reply> Game::FindAnswered(Call& call, const std::string& request) {
  // All three have to match: the same counter with another body is a new request. A row without a
  // value stands for a long reply that wasn't kept; the handler then runs again, which is harmless
  // since it changed nothing the first time.
  const json::object row = _database.Find(
      "SELECT value, state FROM answers WHERE user_id = ? AND counter = ? AND request = ? AND value NOTNULL",
      {call.user_id, call.HeaderInt("counter"), request});
  if (row.empty()) return std::nullopt;
  Reply reply;
  reply.value = Call::Text(row.at("value"));
  const json::value state = ReadKept(Call::Text(row.at("state")));
  if (!state.is_object()) return reply;  // none, or it's damaged
  // Only the names of the parts are taken from what was kept, and Push is asked for each again.
  // Mission counts are the exception: their ids are read from the kept list, so that just these
  // counters are pushed.
  for (const auto& [name, part] : state.get_object()) {
    if (name != "mission_cnt") {
      call.Push({name});
      continue;
    }
    for (const json::value& counter : Call::List(ReadKept(Call::Text(part))))
      call.PushMissionCount(Call::Text(counter.at("mission_cnt_id")));
  }
  reply.i_data_str = call.PushedState();
  return reply;
}

void Game::KeepAnswer(const Call& call, const std::string& request, const Reply& reply, bool has_changed) {
  // A reply of 100000 bytes that changed nothing is stored with null for value and state. Its row
  // is still needed, because CheckCounter goes by the counters.
  const bool is_kept = has_changed || reply.value.size() <= LONG_REPLY;
  const auto text = [&](const std::string& part) { return is_kept ? json::value(part) : json::value(); };
  _database.Run(
      "INSERT OR REPLACE INTO answers (user_id, counter, request, value, state) VALUES (?, ?, ?, ?, ?)",
      {call.user_id, call.HeaderInt("counter"), request, text(reply.value), text(reply.i_data_str)});
  // Skips the 31 newest and deletes what is below the 32nd: of counters 1 to 40, 9 is the 32nd
  // newest, so 1 to 8 go. With fewer than 32 rows the inner SELECT gives null, and nothing is
  // deleted.
  _database.Run(
      "DELETE FROM answers WHERE user_id = ?1 AND counter < (SELECT counter FROM answers WHERE user_id = ?1 "
      "ORDER BY counter DESC LIMIT 1 OFFSET ?2)",
      {call.user_id, REMEMBERED_REPLIES - 1});
}

// Calls may overtake each other a little; one that is older than all that is remembered was recorded and sent
// again by somebody.
void Game::CheckCounter(const Call& call) {
  const int64_t counter = call.HeaderInt("counter");
  const json::object oldest = _database.Find(
      "SELECT min(counter) AS counter, count(*) AS num FROM answers WHERE user_id = ?", {call.user_id});
  // Until the list is full nothing has been pruned, so a low counter may just be late. With 9 to
  // 40 remembered, 12 still passes and 8 is refused.
  const bool is_full = Call::Int(oldest.at("num")) >= REMEMBERED_REPLIES;
  if (counter < 0 || (is_full && counter < Call::Int(oldest.at("counter"))))
    throw Refusal{ERROR_USER, "an old request"};
}

std::string Game::LoginToken(const json::object& user) {
  const json::value& user_id = user.at("user_id");
  // A row without a session is a token that was handed out and not used yet. It is given again, so
  // asking twice doesn't spoil the first answer.
  const json::object next =
      _database.Find("SELECT token FROM logins WHERE user_id = ? AND session = ''", {user_id});
  if (!next.empty()) return Call::Text(next.at("token"));
  const std::string token = ToHex(RandomBytes(16));
  _database.Run("INSERT OR REPLACE INTO logins (user_id, token) VALUES (?, ?)", {user_id, token});
  return token;
}

// The app repeats a login whose reply it didn't get: until the session is used, the same one opens it again.
// Within a session, its token serves for the next login too. Refused, the app goes back to its title and gets
// a new token.
void Game::StartSession(Call& call) {
  const std::string brought = call.HeaderText("token");
  // Say the app logs in with A and gets session S1. A again finds its row and gives S1 once more,
  // until a call with S1 removes that row; then A is refused. S1 itself matches the second SELECT,
  // which has no session to offer, so a new one is made.
  const json::object login = _database.Find(
      "SELECT session FROM logins WHERE user_id = ?1 AND token = ?2 "
      "UNION ALL SELECT '' FROM users WHERE user_id = ?1 AND token = ?2 AND token <> ''",
      {call.user_id, brought});
  if (login.empty()) throw Refusal{BAD_REQUEST, "a login that was sent before"};
  call.token = Call::Text(login.at("session"));
  if (call.token.empty()) call.token = ToHex(RandomBytes(16));
  _database.Run("INSERT OR REPLACE INTO logins (user_id, token, session) VALUES (?, ?, ?)",
                {call.user_id, brought, call.token});
  _database.Run("UPDATE users SET token = ?, login_time = ? WHERE user_id = ?",
                {call.token, call.time, call.user_id});
  // The next counters are checked against an empty list, so the app may start counting anew in
  // each session.
  _database.Run("DELETE FROM answers WHERE user_id = ?", {call.user_id});
}

// Runs outside of a call, so it takes the lock itself.
void Game::KeepEnquiry(const std::string& user_id, const std::string& mail, const std::string& text) {
  const std::lock_guard lock(_mutex);
  _database.Run("INSERT INTO enquiries (enquiry_time, user_id, mail, text) VALUES (?, ?, ?, ?)",
                {DateText(Clock::Now()), user_id, mail, text});
}

void Game::SaveMedia(const std::string& name, const std::string& bytes) {
  // Part of the transaction of the call that is being answered: if that is refused, the file isn't
  // kept either.
  _database.Run("INSERT OR REPLACE INTO media (name, bytes) VALUES (?, ?)", {name, bytes});
}

void Game::DeleteMedia(const std::string& name) {
  _database.Run("DELETE FROM media WHERE name = ?", {name});
}

std::optional<std::string> Game::LoadMedia(const std::string& name) {
  // Files are fetched apart from calls, possibly while one is being answered on the same database.
  const std::lock_guard lock(_mutex);
  const json::object row = _database.Find("SELECT bytes FROM media WHERE name = ?", {name});
  if (row.empty()) return std::nullopt;
  return Call::Text(row.at("bytes"));
}

}  // namespace server
