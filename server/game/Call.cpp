/*
 * Reads a call's JSON into plain C++ values and does the arithmetic of the game's calendar. Body
 * members are looked up by Member and then converted, and a wrong type throws Refusal, while
 * header readers fall back to a default. Day and week starts rest on GameDay, so they share one
 * boundary.
 */
#include "server/game/Call.h"

#include <ctime>
#include <utility>

namespace server {

std::string Call::HeaderText(const char* name) const {
  const json::value* value = header.if_contains(name);
  return value && value->is_string() ? std::string(value->get_string()) : std::string();
}

int64_t Call::HeaderInt(const char* name) const {
  const json::value* value = header.if_contains(name);
  return value && value->is_int64() ? value->get_int64() : -1;
}

int64_t Call::Int(const json::value& value) {
  // A 1.0 is held as a double, so it is refused like null.
  if (const int64_t* number = value.if_int64()) return *number;
  throw Refusal{BAD_REQUEST, "expected a whole number"};
}

std::string Call::Text(const json::value& value) {
  if (const json::string* text = value.if_string()) return std::string(*text);
  if (value.is_null()) return "";
  throw Refusal{BAD_REQUEST, "expected a text"};
}

bool Call::Flag(const char* name) const {
  const json::value& member = Member(name);
  return member.is_bool() ? member.get_bool() : Int(member) != 0;
}

json::array Call::List(const json::value& value) {
  if (const json::array* list = value.if_array()) return *list;
  if (value.is_null()) return {};
  throw Refusal{BAD_REQUEST, "expected a list"};
}

const json::object& Call::Record(const json::value& value) {
  if (const json::object* record = value.if_object()) return *record;
  throw Refusal{BAD_REQUEST, "expected a record"};
}

json::object& Call::Record(json::value& value) {
  // as_const picks the overload above; without it this one would call itself endlessly.
  return const_cast<json::object&>(Record(std::as_const(value)));
}

const json::value& Call::Member(const json::value& record, const char* name) {
  if (const json::value* member = Record(record).if_contains(name)) return *member;
  throw Refusal{BAD_REQUEST, std::string("missing: ") + name};
}

json::object Join(json::object first, const json::object& second) {
  // insert skips names that are already there, so the first record wins.
  first.insert(second.begin(), second.end());
  return first;
}

json::object WithFlags(json::object record, std::initializer_list<const char*> names) {
  for (const char* name : names) record.at(name) = Call::Int(record.at(name)) != 0;
  return record;
}

std::string DateText(int64_t time) {
  // Shifting first makes gmtime_r yield Japanese time, whatever zone the machine is set to.
  const time_t japanese = time + 9 * 3600;
  tm parts = {};
  gmtime_r(&japanese, &parts);
  char text[32];
  std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &parts);
  return text;
}

int64_t TimeOf(const std::string& date) {
  tm parts = {};
  strptime(date.c_str(), "%Y/%m/%d %H:%M:%S", &parts);
  return timegm(&parts) - 9 * 3600;
}

constexpr int64_t DAY_START = (9 - 4) * 3600;  // how long it is before the day of Greenwich

int64_t GameDay(int64_t time) {
  // Day 1 begins at 68400, which is 04:00 in Japan: 68400 + 18000 = 86400.
  return (time + DAY_START) / 86400;
}

int64_t GameDayStart(int64_t time) {
  return GameDay(time) * 86400 - DAY_START;
}

// The first day of all was a Thursday.
int64_t GameWeek(int64_t game_day) {
  return (game_day + 3) / 7;
}

int64_t GameWeekStart(int64_t time) {
  // The remainder is the days since Monday: day 6, a Wednesday, gives 9 % 7 = 2.
  return GameDayStart(time) - (GameDay(time) + 3) % 7 * 86400;
}

std::string DayEndText(int64_t time, int64_t days) {
  // With 0 days this is 03:59:59 at the end of the current game day.
  return DateText(GameDayStart(time) + (days + 1) * 86400 - 1);
}

}  // namespace server
