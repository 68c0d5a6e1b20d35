// The present box: what waits for a user until he takes it.
#include <algorithm>

#include "server/game/Game.h"
#include "server/game/Presents.h"

namespace server {

namespace {

constexpr const char* COLUMNS =
    "id, item_type, item_id, item_id_param1, item_id_param2, num, title, limit_time, taken_time";

json::array Find(const Call& call, const std::string& condition, json::array values = {}) {
  values.insert(values.begin(), call.user_id);
  return call.database.Run(
      (std::string("SELECT ") + COLUMNS + " FROM presents WHERE user_id = ? AND " + condition).c_str(),
      values);
}

// What has no price but can be had only once sells for one when the user has it already: else it could never
// leave the box.
int64_t SparePrice(const Call& call, const json::object& present) {
  for (const json::value& spare : call.game.world.at("spares").as_array())
    if (spare.at("item_type") == present.at("item_type") && call.Room(present) == 0)
      return Call::Int(spare.at("price"));
  return 0;
}

// What all of it would sell for; 0 when nobody buys it.
int64_t Price(const Call& call, const json::object& present) {
  int64_t price = call.game.RowNumber(present, "change_gold");
  if (price <= 0) price = SparePrice(call, present);
  return std::min(price * Call::Int(present.at("num")), MAX_COUNT);
}

// What was taken has no limit and no price any more.
json::object Record(Call& call, const json::object& present) {
  const bool is_taken = !Call::Text(present.at("taken_time")).empty();
  return {{"index", present.at("id")},
          {"item_type", present.at("item_type")},
          {"item_id", present.at("item_id")},
          {"item_id_param1", present.at("item_id_param1")},
          {"item_id_param2", present.at("item_id_param2")},
          {"item_num", present.at("num")},
          {"title_text", call.game.Text(Call::Text(present.at("title")), call.HeaderText("language_code"))},
          {"expiration_at",
           is_taken ? "" : Call::Text(present.at("limit_time")).substr(0, 16)},  // without the seconds
          {"received_at", present.at("taken_time")},
          {"change_gold", is_taken ? 0 : Price(call, present)}};
}

json::array Records(Call& call, const json::array& presents) {
  json::array records;
  for (const json::value& present : presents) records.push_back(Record(call, present.as_object()));
  return records;
}

// What nobody took in time is gone, whatever the clock says later.
void DropExpired(Call& call) {
  call.database.Run(
      "DELETE FROM presents WHERE user_id = ? AND taken_time = '' AND limit_time <> '' AND limit_time < ?",
      {call.user_id, DateText(call.time)});
  call.Push({"user_info"});
}

// The newest first, and of those with a limit the next to go. What finds no room comes last: the app lists so
// many and no more.
json::object Box(Call& call) {
  json::array presents = Find(call, "taken_time = '' AND limit_time = '' ORDER BY id DESC");
  std::ranges::stable_partition(
      presents, [&call](const json::value& present) { return call.Room(present.as_object()) > 0; });
  return {{"present_list", Records(call, presents)},
          {"present_limit_list",
           Records(call, Find(call, "taken_time = '' AND limit_time <> '' ORDER BY limit_time, id"))}};
}

json::object ListPresents(Call& call) {
  DropExpired(call);
  return Box(call);
}

json::object ListHistory(Call& call) {
  return {{"present_history_list",
           Records(call, Find(call,
                              "taken_time <> '' AND is_sold = 0 ORDER BY taken_time DESC, id DESC "
                              "LIMIT 200"))}};
}

// A present that the app names; none when it doesn't wait any more, also when it was named twice.
json::object FindWaiting(const Call& call, const json::value& index) {
  const json::array found = Find(call, "id = ? AND taken_time = ''", {Call::Int(index)});
  return found.empty() ? json::object() : found[0].as_object();
}

// Of a present that the user can't hold as a whole, the rest goes on waiting.
void Take(Call& call, const json::object& present, int64_t count) {
  call.AddItem(present, count);
  const json::string now(DateText(call.time));
  const json::value& id = present.at("id");
  if (count == Call::Int(present.at("num"))) {
    call.database.Run("UPDATE presents SET taken_time = ? WHERE id = ?", {now, id});
    return;
  }
  call.database.Run(
      "INSERT INTO presents (user_id, item_type, item_id, item_id_param1, item_id_param2, num, title, "
      "limit_time, taken_time) SELECT user_id, item_type, item_id, item_id_param1, item_id_param2, ?, title, "
      "limit_time, ? FROM presents WHERE id = ?",
      {count, now, id});
  call.database.Run("UPDATE presents SET num = num - ? WHERE id = ?", {count, id});
}

// What finds no room stays, and is offered for sale if somebody buys it.
json::object GetPresents(Call& call) {
  DropExpired(call);
  json::array taken, offered;
  bool is_late = false, is_full = false;
  int64_t price = 0;
  for (const json::value& index : call.List("present_get_data")) {
    json::object present = FindWaiting(call, index);
    if (present.empty()) {
      is_late = is_late || Find(call, "id = ?", {index}).empty();
      continue;
    }
    const int64_t num = Call::Int(present.at("num"));
    const int64_t count = std::min(num, call.Room(present));
    if (count > 0) {
      Take(call, present, count);
      taken.push_back(
          Record(call, Join({{"num", count}, {"taken_time", json::string(DateText(call.time))}}, present)));
    }
    if (count == num) continue;
    is_full = true;
    present["num"] = num - count;
    if (const int64_t offer = Price(call, present); offer > 0) {
      offered.push_back(Record(call, present));
      price += offer;
    }
  }
  json::object reply = Join({{"is_time_limit_over", is_late ? 1 : 0},
                             {"is_have_limit_over", is_full ? 1 : 0},
                             {"present_get_list", taken}},
                            Box(call));
  if (!offered.empty()) {
    const int64_t gold = call.Count(GOLD);
    reply["present_sale_info"] = {{"gold_before", gold},
                                  {"gold_after", std::min(gold + price, MAX_COUNT)},
                                  {"present_sale_list", offered}};
  }
  return reply;
}

// What nobody buys stays, and so does what would bring more than the user can hold.
json::object SellPresents(Call& call) {
  DropExpired(call);
  json::array sold;
  bool is_refused = false;
  int64_t gold = 0;
  for (const json::value& index : call.List("present_sale_data")) {
    const json::object present = FindWaiting(call, index);
    const int64_t price = present.empty() ? 0 : Price(call, present);
    if (price == 0 || price > call.Room(GOLD)) {
      is_refused = true;
      continue;
    }
    call.AddItem(GOLD, price);
    call.database.Run("UPDATE presents SET taken_time = ?, is_sold = 1 WHERE id = ?",
                      {json::string(DateText(call.time)), present.at("id")});
    sold.push_back(Record(call, present));
    gold += price;
  }
  return Join({{"present_sale_list", sold}, {"is_not_sale_item", is_refused ? 1 : 0}, {"sale_gold", gold}},
              Box(call));
}

}  // namespace

int64_t CountPresents(const Call& call) {
  int64_t count = 0;
  for (const json::value& present : call.database.Run(
           "SELECT item_type, item_id, item_id_param1, item_id_param2, count(*) AS count FROM presents "
           "WHERE user_id = ? AND taken_time = '' AND (limit_time = '' OR limit_time >= ?) "
           "GROUP BY 1, 2, 3, 4",
           {call.user_id, DateText(call.time)}))
    if (call.Room(present.as_object()) > 0) count += Call::Int(present.at("count"));
  return count;
}

Endpoints PresentEndpoints() {
  return {
      {"present/list", {ListPresents}},
      {"present/get", {GetPresents}},
      {"present/history", {ListHistory}},
      {"present/sale", {SellPresents}},
  };
}

}  // namespace server
