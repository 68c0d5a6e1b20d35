// One call of an endpoint: what the app sent, and what the endpoint may use to answer it.
#pragma once

#include <functional>
#include <set>
#include <string>

#include "server/Database.h"
#include "shared/ItemType.h"
#include "shared/ResponseCode.h"

namespace server {

class Game;

namespace ItemType = tovrik::ItemType;
using enum tovrik::ResponseCode::Code;
constexpr int BAD_REQUEST = 1;  // for what no app of ours asks

// The most that the app can count to.
constexpr int64_t MAX_COUNT = 0x7fffffff;

// What the shop is paid with, and the point that things are sold for.
inline const json::object STONES = {
    {"item_type", ItemType::Stone}, {"item_id", 1}, {"item_id_param1", 0}, {"item_id_param2", 0}};
inline const json::object GOLD = {
    {"item_type", ItemType::Point}, {"item_id", 1}, {"item_id_param1", 0}, {"item_id_param2", 0}};

// Thrown to end a call with a result code; nothing that the call changed is kept.
struct Refusal {
  int code = BAD_REQUEST;
  std::string message;     // for the app's log
  std::string error_code;  // shown to the user
  json::object info;       // what the app needs for maintenance and new versions
};

class Call {
 public:
  Call(Game& game_, Database& database_) : game(game_), database(database_) {}

  Game& game;
  Database& database;
  std::string endpoint;
  std::string address;  // of this server, as the app reaches it
  std::function<std::string()> visitor;  // who asks, for those who try passwords
  json::object header;
  json::value body;     // null when the app sent an empty text
  int64_t user_id = 0;  // 0: not known
  int64_t time = 0;     // Unix seconds on the game's clock
  std::string token;    // for the app's next calls; empty: it keeps the one that it has

  // "" and -1 when the header has no such member.
  std::string HeaderText(const char* name) const;
  int64_t HeaderInt(const char* name) const;

  // Members of the body; one that is missing or of another type refuses the call. The app writes texts and
  // lists that it didn't set as null: they read as empty.
  int64_t Int(const char* name) const { return Int(Member(name)); }
  bool Flag(const char* name) const;  // true, false or a number
  std::string Text(const char* name) const { return Text(Member(name)); }
  json::array List(const char* name) const { return List(Member(name)); }
  const json::value& Member(const char* name) const { return Member(body, name); }
  // The same for what stands deeper in it. Whatever else fails is the server's own fault.
  static int64_t Int(const json::value& value);
  static std::string Text(const json::value& value);
  static json::array List(const json::value& value);
  static const json::object& Record(const json::value& value);
  static json::object& Record(json::value& value);
  static const json::value& Member(const json::value& record, const char* name);

  // Sends these parts of the user's state along, as they are after the call.
  void Push(const std::set<std::string>& parts) { _pushed.insert(parts.begin(), parts.end()); }
  // The same for one of the missions' counters: the app tells of the goals that it reaches.
  void PushMissionCount(const std::string& counter) { _changed_counters.insert(counter); }
  // What users own changes through these three (`Books.cpp`), which book each change with the call that made
  // it, and push it. An item is known by its type, its id and two parameters; parameters may be missing.
  //
  // Adds to what the user has of an item, or takes from it: false when there isn't enough. Stones come free,
  // and the free ones are spent first.
  bool AddItem(const json::object& item, int64_t count);
  // The same with stones that were bought. For what has to be paid with them, and for purchases.
  bool AddPaidStones(int64_t count);
  // How many more of an item the user may have.
  int64_t Room(const json::object& item) const;
  // What an offer of the shop or an exchange brings to who takes it so many times. Nothing when he can hold
  // none of it: nobody pays for that.
  json::array Contents(const json::object& offer, int64_t count) const;
  // Gives items, each as often as its "num" says. What the user can't hold waits in his present box under
  // this title; true when something does. Titles are keys of the world's texts ("present_shop"), so that each
  // user reads them in his language.
  bool Give(const json::array& items, const std::string& title);
  // Puts an item into the user's present box; with a limit, as a date's text, it is gone after it.
  void SendPresent(const json::object& item, int64_t count, const std::string& title,
                   const std::string& limit_time = "");
  // Takes what the user could keep only until now. Limits are ends of days, and each day begins with a login.
  void DropExpiredItems();
  // How many the user has.
  int64_t Count(const json::object& item) const;
  // The user's items for which an SQL condition holds, as records of the app.
  json::array Items(const std::string& condition, const json::array& values = {}) const;
  // A part of the pushed state by its name.
  json::value StatePart(const std::string& name) const;
  // The pushed state as the reply carries it; "" when there is none.
  std::string PushedState();

 private:
  void Book(const json::array& key, int64_t change);

  std::set<std::string> _pushed;
  std::set<int64_t> _changed_items;
  std::set<std::string> _changed_counters;
};

// The members of both records, in this order.
json::object Join(json::object first, const json::object& second);
// Numbers that the app reads as true or false.
json::object WithFlags(json::object record, std::initializer_list<const char*> names);

// "yyyy/MM/dd HH:mm:ss", Japanese time, as all dates of the game are written.
std::string DateText(int64_t time);
int64_t TimeOf(const std::string& date);  // the other way round
// The number of the game's day, which begins at four in the morning.
int64_t GameDay(int64_t time);
int64_t GameDayStart(int64_t time);  // of the day that it belongs to
// The same for weeks, which begin with the game's Monday.
int64_t GameWeek(int64_t game_day);
int64_t GameWeekStart(int64_t time);
// The last second of the game's day that comes so many days later.
std::string DayEndText(int64_t time, int64_t days);

}  // namespace server
