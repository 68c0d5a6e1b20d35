#include "server/game/Call.h"

#include <algorithm>
#include <ctime>

namespace server {

std::string Call::HeaderText(const char* name) const {
  const json::value* value = header.if_contains(name);
  return value && value->is_string() ? std::string(value->get_string()) : std::string();
}

int64_t Call::HeaderInt(const char* name) const {
  const json::value* value = header.if_contains(name);
  return value && value->is_int64() ? value->get_int64() : -1;
}

const json::value& Call::Member(const char* name) const {
  const json::object* members = body.if_object();
  const json::value* member = members ? members->if_contains(name) : nullptr;
  if (!member) throw Refusal{BAD_REQUEST, std::string("missing: ") + name};
  return *member;
}

int64_t Call::Int(const json::value& value) {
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

json::array Call::List(const char* name) const {
  const json::value& member = Member(name);
  if (member.is_null()) return {};
  if (!member.is_array()) throw Refusal{BAD_REQUEST, std::string("expected a list: ") + name};
  return member.get_array();
}

bool Call::AddItem(const json::object& item, int64_t count) {
  constexpr int STONE = 900;
  if (Int(item.at("item_type")) == STONE) {
    const json::object user = database.Find("SELECT free_currency FROM users WHERE user_id = ?", {user_id});
    const int64_t sum = std::min(Int(user.at("free_currency")) + std::min(count, MAX_COUNT), MAX_COUNT);
    if (sum < 0) return false;
    database.Run("UPDATE users SET free_currency = ? WHERE user_id = ?", {sum, user_id});
    Push({"user_currency"});
    return true;
  }
  const auto part = [&](const char* name) {
    const json::value* value = item.if_contains(name);
    return value ? Int(*value) : 0;
  };
  const json::array key = {user_id, part("item_type"), part("item_id"), part("item_id_param1"),
                           part("item_id_param2")};
  json::array row_to_add = key;
  row_to_add.push_back(json::string(DateText(time)));
  database.Run(
      "INSERT OR IGNORE INTO items (user_id, item_type, item_id, item_id_param1, item_id_param2, get_time) "
      "VALUES (?, ?, ?, ?, ?, ?)",
      row_to_add);
  const json::object row = database.Find(
      "SELECT id, num FROM items WHERE user_id = ? AND item_type = ? AND item_id = ? AND item_id_param1 = ? "
      "AND item_id_param2 = ?",
      key);
  const int64_t num = std::min(Int(row.at("num")) + std::min(count, MAX_COUNT), MAX_COUNT);
  if (num < 0) return false;
  database.Run("UPDATE items SET num = ? WHERE id = ?", {num, row.at("id")});
  _changed_items.insert(Int(row.at("id")));
  return true;
}

json::object Join(json::object first, const json::object& second) {
  first.insert(second.begin(), second.end());
  return first;
}

std::string DateText(int64_t time) {
  const time_t japanese = time + 9 * 3600;
  tm parts = {};
  gmtime_r(&japanese, &parts);
  char text[32];
  std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &parts);
  return text;
}

constexpr int64_t DAY_START = (9 - 4) * 3600;  // how long it is before the day of Greenwich

int64_t GameDay(int64_t time) {
  return (time + DAY_START) / 86400;
}

int64_t GameDayStart(int64_t time) {
  return GameDay(time) * 86400 - DAY_START;
}

}  // namespace server
