/*
 * Sets up a content folder and a world, runs the server in a process of its own, and lets users
 * spend against it while replies are spoilt, apps are killed and the server is restarted. Each
 * user keeps his own tally of what he asked for and what was confirmed. Once all have finished,
 * these tallies are held against the server's database, and the store's records against what was
 * delivered. The constructor must have started the server before anybody lives, because users and
 * disturbances alike find it through the shared address. Faults travel as plain text, and an empty
 * text means that all adds up.
 */
#include "tests/app/EconomyStorm.h"

#include "server/Clock.h"
#include "server/Database.h"
#include "server/Server.h"
#include "tests/Client.h"
#include "tests/Noon.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/Process.h"
#include "tests/app/Spender.h"
#include "tests/server/BooksBalance.h"

#include <sstream>

namespace tovrik {

namespace fs = std::filesystem;
namespace json = boost::json;

namespace {

constexpr const char* AT_HOME = "\n@user ";
constexpr const char* TABLES = "content/world/tables/";

std::string Read(const fs::path& file) {
  return platform::Storage::ReadFile(file).value();
}

std::string EndOf(const std::string& output) {
  // The minimum keeps the subtraction from wrapping below zero when the output is shorter than
  // 4000 characters.
  return output.substr(output.size() - std::min<size_t>(output.size(), 4000));
}

// As ever, but who comes can spend a lot.
void WriteWorld(const fs::path& file) {
  json::object world = json::parse(Read("server/World.json")).as_object();
  json::array& items = world.at("new_user").at("items").as_array();
  // These come on top of what the world already gives new users, so accounts start with 5000 of
  // each pair.
  for (const auto& [type, id] :
       {std::pair(900, 1), {901, 1}, {901, 2}, {50, 1}, {50, 2}, {400, 101}, {400, 102}})
    items.push_back(json::object{{"item_type", type}, {"item_id", id}, {"num", 5000}});
  platform::Storage::WriteFile(file, json::serialize(world));
}

}  // namespace

EconomyStorm::EconomyStorm(fs::path folder, unsigned seed) : _folder(std::move(folder)), _random(seed) {
  fs::remove_all(_folder);
  ContentFolder content(_folder / "content");
  EmptyWorld::Publish(content);
  // This is static state, so it is set just for the files put below and cleared again before the
  // server starts.
  Util::Md5AddKeyword = server::Settings().content_key;
  content.Put("mdata/m_login_bonus.json", R"({"record_data":[]})");  // nothing lies over home
  for (const std::string table : {"m_shop", "m_text"})               // purchases are told of by name
    content.Put("mdata/" + table + ".json", Read(TABLES + table + ".json"));
  content.Publish("1");
  Util::Md5AddKeyword.clear();
  WriteWorld(_folder / "world.json");
  StartServer();
}

EconomyStorm::~EconomyStorm() {
  // The server works inside the folder, so it has to go first. The overload with an error code
  // keeps the removal from throwing out of the destructor.
  _server.reset();
  std::error_code ignored;
  fs::remove_all(_folder, ignored);
}

// Serves for the first start and for restarts. Port 0 lets the system choose at first; the port
// found is kept for later starts, because users already living hold on to the address they began
// with.
void EconomyStorm::StartServer() {
  _server.reset();
  for (int tries = 0; tries < 100; ++tries) {  // for a moment the port may be another's
    _server = std::make_unique<Process>([&] {
      // The clock is set only here, so a change of _day takes effect with the next start. A _day
      // of 2 adds 172800 seconds.
      server::Clock::SetAhead(UntilNoon().count() + _day * 86400);
      const server::Server server({.port = _port,
                                   .data = _folder / "server",
                                   .content = _folder / "content",
                                   .world = _folder / "world.json",
                                   .tutorial = 0,
                                   .debug = 1});
      std::cout << "\n@" << server.Address() << std::endl;
      for (;;) ::pause();
    });
    std::string output = _server->Read(0.1);
    // Waits for either the address or a verdict; a verdict without an address means this attempt
    // failed, and the next one follows.
    while (output.find("\n@") == output.npos && output.find(Process::VERDICT) == output.npos)
      output += _server->Read(0.1);
    const size_t start = output.find("\n@");
    if (start == output.npos) continue;
    // From "\n@host:8080\n" this takes "host:8080", and the port is what follows the last colon,
    // 8080.
    _address = output.substr(start + 2, output.find('\n', start + 2) - start - 2);
    _port = std::stoi(_address.substr(_address.rfind(':') + 1));
    return;
  }
  throw std::runtime_error("the server doesn't start again");
}

// ---- The users --------------------------------------------------------------------------------

EconomyStorm::Account EconomyStorm::Live(const fs::path& device, unsigned seed, int actions) const {
  std::mt19937 random(seed);
  Account account;
  int done = 0, starts = 0;
  do {
    // Bounds the loop for a user who keeps coming home but never gets far enough.
    if (++starts > 100) {
      account.fault = "buys nothing for money, or gets no answers";
      return account;
    }
    Process app([&] {
      // The folders outlast the kill, so the next start finds what this one had stored.
      platform::Storage::SetFolders(device / "data", device / "cache");
      EmptyWorld::UseServer(_address);
      Spender(random()).Run(actions > 0);
      ::_exit(0);  // as the system ends apps
    });
    std::string output = app.Read(Process::LONG, AT_HOME);
    if (output.find(AT_HOME) == output.npos) {
      account.fault = "no way home:\n" + EndOf(output);
      return account;
    }
    // Lets 0 to 99 more marked lines pass before the kill, so that apps die at different points.
    // An app that falls silent before that is a fault.
    for (int left = actions > 0 ? random() % 100 : 0; left > 0 && account.fault.empty(); --left) {
      const std::string told = app.Read(Process::LONG, "\n@");
      output += told;
      if (told.find("\n@") == told.npos) account.fault = "does nothing any more:\n" + EndOf(output);
    }
    output += app.Read(std::uniform_real_distribution<>(0, 0.1)(random));  // a request may be anywhere
    app.Kill();
    // Collects what was written before the kill but not read yet; otherwise confirmed actions
    // would be missing from the tally.
    output += app.Read(5);
    if (output.find(Process::VERDICT) != output.npos || output.find("errors in the log") != output.npos)
      account.fault = EndOf(output);
    std::istringstream lines(output);
    for (std::string line; std::getline(lines, line);) {
      std::istringstream words(line);
      std::string what, about;
      words >> what >> about;
      if (what == "@user") account.user_id = about;
      // Asked is the most that may have happened and done the least. A refusal takes its request
      // back, since nothing may have come of it: two asked, one refused and one done leave exactly
      // one.
      if (what == "@asked") ++account.asked[about];
      if (what == "@refused") --account.asked[about];
      if (what == "@done") ++account.done[about], ++done;
      if (what == "@wrong") account.fault = "shown otherwise than the server has it: " + line;
    }
  } while (account.fault.empty() &&
           (done < actions || (actions > 0 && !account.done.contains(Spender::PURCHASE))));
  return account;
}

// Each in a process of his own, which tells his account at its end.
std::vector<EconomyStorm::Account> EconomyStorm::LetLive(int users, int actions) {
  constexpr const char* END = "\n@end\n";
  std::vector<std::unique_ptr<Process>> processes;
  std::vector<std::string> outputs(users);
  for (int i = 0; i < users; ++i) {
    // Drawn in the parent, because a draw inside the child wouldn't move this generator on and
    // users would get equal seeds.
    const unsigned seed = _random();
    processes.push_back(std::make_unique<Process>([&] {
      const Account account = Live(_folder / std::to_string(i), seed, actions);
      // JSON escapes line breaks, so a fault of many lines can't contain the end mark. The parent
      // parses everything before that mark, so nothing else may be printed here.
      json::object told = {{"user_id", account.user_id}, {"fault", account.fault}};
      told["asked"] = json::value_from(account.asked);
      told["done"] = json::value_from(account.done);
      std::cout << json::serialize(told) << END << std::flush;
    }));
  }
  const auto is_over = [&](const std::string& output) { return output.ends_with(END); };
  // The short reads take turns among the users, so none holds up the others or the disturbances.
  // Without actions the server is left in peace.
  while (!std::ranges::all_of(outputs, is_over)) {
    if (actions > 0) Disturb();
    for (int i = 0; i < users; ++i)
      if (!is_over(outputs[i])) outputs[i] += processes[i]->Read(0.01, END);
  }
  std::vector<Account> accounts;
  for (const std::string& output : outputs) {
    const json::value told = json::parse(output.substr(0, output.size() - std::strlen(END)));
    accounts.push_back({.user_id = told.at("user_id").as_string().c_str(),
                        .asked = json::value_to<std::map<std::string, int>>(told.at("asked")),
                        .done = json::value_to<std::map<std::string, int>>(told.at("done")),
                        .fault = told.at("fault").as_string().c_str()});
  }
  return accounts;
}

// ---- The storm --------------------------------------------------------------------------------

void EconomyStorm::Disturb() {
  Client server(_address);
  const json::value counts = json::parse(server.Get("/control/requests")->body);
  int64_t requests = 0;
  for (const auto& path : counts.as_object()) requests += path.value().as_int64();
  if (requests < _next) return;
  // A death takes two calls: an earlier one had replies cut and set the flag, this one replaces
  // the server. One death in four also moves the day on.
  if (std::exchange(_is_dying, false)) {
    _day += _random() % 4 == 0;
    StartServer();
    _next = _random() % 200;  // all come home again first
    return;
  }
  // With 340 requests so far and a draw of 27, the next disturbance is due at 347.
  _next = requests + _random() % 20;
  // Logins have their own storm (`Storm.h`): here they only meet the deaths of the server.
  constexpr const char* PATHS[] = {"/api/lotra/",   "/api/shop/",     "/api/exchange/", "/api/present/",
                                   "/api/mission/", "/api/user/item", "/store/"};
  json::object fault = {{"path", PATHS[_random() % std::size(PATHS)]}, {"times", 1 + _random() % 6}};
  // One draw in ten leads to a death, one to status 500, one to a broken reply. The other seven
  // have the request carried out but its reply cut, so the app can't know whether it counted.
  switch (_random() % 10) {
    case 0:  // what was carried out last isn't known to anybody when the server is there again
      fault = {{"path", "/"}, {"handled", true}, {"cut", -1}, {"times", 0}};
      _is_dying = true;
      break;
    case 1:
      fault["status"] = 500;
      break;
    case 2:
      fault["broken"] = "res";
      break;
    default:
      fault["cut"] = -1;
      fault["handled"] = true;
  }
  server.Post("/control/faults", json::serialize(fault), "application/json");
}

// Users live three times: undisturbed to get accounts, then through the storm, then undisturbed
// again before the books are read. Only the tallies of the storm are compared.
std::string EconomyStorm::Run(int users, int actions) {
  std::string faults;
  for (const Account& account : LetLive(users, 0)) faults += account.fault;  // they have accounts then
  const std::vector<Account> accounts = LetLive(users, actions);
  _day += 2;  // what was to be paid later is paid by then
  StartServer();
  for (const Account& account : LetLive(users, 0)) faults += account.fault;

  server::Database game(_folder / "server/game.sqlite");
  for (const Account& account : accounts) faults += CheckAccount(account, game);
  faults += CheckPurchases(game);
  if (const auto balance = server::BooksBalance(_folder / "server"); !balance) faults += balance.message();
  return faults;
}

// What wasn't answered may have been done or not; all else was done once.
std::string EconomyStorm::CheckAccount(const Account& account, server::Database& game) const {
  if (!account.fault.empty()) return "user " + account.user_id + ": " + account.fault + "\n";
  // The names in the first column must match those the app prints after its marks, since they are
  // the keys of both tallies.
  const json::array counts = game.Run(R"(
    SELECT 'lotra/result' AS what, coalesce(sum(count), 0) AS num FROM lotra_purchases WHERE user_id = ?1
    UNION ALL SELECT 'shop/buy', count(*) FROM purchases WHERE user_id = ?1
    UNION ALL SELECT 'exchange/purchases', count(*) FROM trades WHERE user_id = ?1
    UNION ALL SELECT 'mission/add_cnt', coalesce(sum(cnt), 0) FROM mission_counts
      WHERE user_id = ?1 AND mission_cnt_id = 'SAVE_PHOTO'
    UNION ALL SELECT 'user/item_sale', count(*) FROM bookings
      WHERE user_id = ?1 AND cause = 'user/item_sale' AND item_type = 901)",
                                      {json::string(account.user_id)});
  std::string faults;
  for (const json::value& row : counts) {
    const std::string what = row.at("what").as_string().c_str();
    const auto of = [&](const std::map<std::string, int>& numbers) {
      const auto found = numbers.find(what);
      return found != numbers.end() ? found->second : 0;
    };
    const int64_t num = row.at("num").as_int64();
    if (num < of(account.done) || num > of(account.asked))
      faults += "user " + account.user_id + ": " + what + " was done " + std::to_string(num) +
                " times; asked " + std::to_string(of(account.asked)) + ", answered " +
                std::to_string(of(account.done)) + "\n";
  }
  return faults;
}

// Whatever the store took money for has come, once.
std::string EconomyStorm::CheckPurchases(server::Database& game) const {
  game.Run("ATTACH ? AS store", {json::string((_folder / "server/store.sqlite").string())});
  game.Run("CREATE TEMP TABLE offers (shop_item_id, item_type, num)");
  const json::value shop = json::parse(Read(std::string(TABLES) + "m_shop.json"));
  for (const json::value& row : shop.at("record_data").as_array()) {
    // The items are JSON inside a JSON string, hence the second parse. An offer of two items
    // becomes two rows, so the join below expects both.
    const json::value set = json::parse(row.at("item_json").as_string());
    for (const json::value& item : set.at("record_data").as_array())
      game.Run("INSERT INTO offers VALUES (?, ?, ?)",
               {row.at("shop_item_id"), item.at("item_type"), item.at("num")});
  }
  std::string faults;
  const auto expect_none = [&](const std::string& what, const char* sql) {
    if (const json::array rows = game.Run(sql); !rows.empty()) faults += what + json::serialize(rows) + "\n";
  };
  expect_none("paid and never arrived: ", R"(
    SELECT * FROM store.purchases WHERE order_id NOT IN (SELECT order_id FROM payments WHERE is_paid))");
  // Payments add and bookings subtract. An offer of 100 that arrived gives 0, one that never came
  // 100, one that came twice -100. UNION ALL matters, as a plain UNION would merge equal purchases
  // into one.
  expect_none("not what was paid for: ", R"(
    SELECT user_id, item_type, sum(num) AS missing FROM (
      SELECT user_id, item_type, num FROM payments JOIN offers USING (shop_item_id) WHERE is_paid
      UNION ALL SELECT user_id, item_type, -change FROM bookings
        WHERE cause = 'shop/in_app_purchase' AND item_type IN (900, 902))
    GROUP BY 1, 2 HAVING sum(num) <> 0)");
  // Without any payment the comparison of offers and bookings would have nothing to prove.
  if (game.Run("SELECT 1 FROM payments").empty()) faults += "nobody bought anything\n";
  return faults;
}

}  // namespace tovrik
