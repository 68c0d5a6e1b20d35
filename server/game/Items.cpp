// What the user owns.
#include <algorithm>
#include <set>

#include "server/game/Game.h"

namespace server {

namespace {

json::object ListItems(Call& call) {
  std::set<int64_t> types;  // 0: all
  for (const json::value& type : Call::List(Call::Member(call.Member("item_data"), "item_type")))
    types.insert(Call::Int(type));
  json::array items;
  for (json::value& item : call.Items("TRUE"))
    if (types.contains(0) || types.contains(Call::Int(item.at("item_type"))))
      items.push_back(std::move(item));
  return {{"item_data", items}};
}

// As the user has it; empty when he never had it.
json::array FindItem(const Call& call, const json::value& item) {
  return call.Items("item_type = ? AND item_id = ? AND item_id_param1 = ? AND item_id_param2 = ?",
                    {Call::Member(item, "item_type"), Call::Member(item, "item_id"),
                     Call::Member(item, "item_id_param1"), Call::Member(item, "item_id_param2")});
}

// Runs `change` for each item that the app names; items that the user doesn't have refuse the call.
template <class Change>
json::object ChangeItems(Call& call, const Change& change) {
  json::array changed;
  for (const json::value& wanted : call.List("item_data")) {
    const json::array owned = FindItem(call, wanted);
    if (owned.empty()) throw Refusal{ERROR_NOT_EXIST_DATA, "not owned"};
    change(wanted, owned[0].as_object());
    const json::array now = FindItem(call, wanted);
    changed.insert(changed.end(), now.begin(), now.end());
  }
  return {{"item_data", changed}};
}

// Of each item one stays.
bool CanBeSold(const json::object& owned, int64_t count) {
  return Call::Int(owned.at("item_lock")) == 0 && Call::Int(owned.at("is_limit_time_over")) == 0 &&
         count < Call::Int(owned.at("num"));
}

// The user may have locked or sold an item on another device, and the app doesn't know: then it gets the item
// as it is now.
bool TellWhatIsNoLongerForSale(Call& call) {
  bool is_told = false;
  for (const json::value& wanted : call.List("item_data")) {
    const json::array owned = FindItem(call, wanted);
    if (owned.empty() || CanBeSold(owned[0].as_object(), Call::Int(Call::Member(wanted, "item_num"))))
      continue;
    call.AddItem(owned[0].as_object(), 0);
    is_told = true;
  }
  return is_told;
}

// The reply tells what they have brought together: nothing when one of them is no longer for sale.
json::object SellItems(Call& call) {
  if (TellWhatIsNoLongerForSale(call)) return {{"item_data", json::array()}};
  int64_t room = call.game.RowNumber(GOLD, "max_num") - call.Count(GOLD);
  int64_t gold = 0;
  ChangeItems(call, [&](const json::value& wanted, const json::object& owned) {
    const int64_t count = Call::Int(Call::Member(wanted, "item_num"));
    const int64_t price = call.game.RowNumber(owned, "change_gold");
    const auto refuse = [](const char* reason) { throw Refusal{ERROR_NOT_EXIST_DATA, reason}; };
    if (price <= 0) refuse("the item has no price");
    if (count <= 0 || !CanBeSold(owned, count)) refuse("the user hasn't so many to sell");
    if (count * price > room) refuse("the user can't hold so many points");
    call.AddItem(owned, -count);
    gold += count * price;
    room -= count * price;
  });
  call.AddItem(GOLD, gold);
  return {{"item_data", {Join({{"num", gold}}, GOLD)}}};
}

json::object LockItems(Call& call) {
  return ChangeItems(call, [&](const json::value& wanted, const json::object& owned) {
    call.database.Run(
        "UPDATE items SET item_lock = ? WHERE user_id = ? AND item_type = ? AND item_id = ? "
        "AND item_id_param1 = ? AND item_id_param2 = ?",
        {Call::Int(Call::Member(wanted, "item_lock")) != 0, call.user_id, owned.at("item_type"),
         owned.at("item_id"), owned.at("item_id_param1"), owned.at("item_id_param2")});
    call.AddItem(owned, 0);
  });
}

// Each is paid with its own kind of key. What the user has already costs nothing.
json::object ReleaseItems(Call& call) {
  const json::array& rows = call.game.Table("m_release_item_data");
  json::array released;
  for (const json::value& wanted : call.List("release_item_data")) {
    const json::value& id = Call::Member(wanted, "release_item_data_id");
    const auto row = std::ranges::find_if(
        rows, [&id](const json::value& item) { return item.at("release_item_data_id") == id; });
    if (row == rows.end()) throw Refusal{ERROR_NOT_EXIST_DATA, "can't be released"};
    const json::object& item = row->as_object();
    const json::array owned = FindItem(call, item);
    if (!owned.empty() && Call::Int(owned[0].at("num")) > 0) continue;
    const json::object key = {{"item_type", ItemType::ReleaseKey},
                              {"item_id", item.at("release_key_item_id")}};
    const int64_t price = Call::Int(item.at("needs_release_key_num"));
    if (price > 0 && !call.AddItem(key, -price)) throw Refusal{ERROR_NOT_EXIST_DATA, "too few keys"};
    call.AddItem(item, 1);
    released.push_back(FindItem(call, item)[0]);
  }
  return {{"release_item_data", released}, {"unlock_item_data", released}, {"is_send_present_box", 0}};
}

// What the user will lose, the next first.
json::object ExpiringItems(Call& call) {
  std::map<std::string, json::array> items_by_limit;
  for (const json::value& item : call.Items("limit_time >= ? AND num > 0", {DateText(call.time)}))
    items_by_limit[Call::Text(item.at("limit_time"))].push_back(item);
  json::array groups;
  for (const auto& [limit, items] : items_by_limit)
    groups.push_back(json::object{{"limit_at", limit.substr(0, 16)}, {"data_list", items}});
  return {{"item_limit_data", groups}};
}

// For an app that never got the answer, or never showed it. Its payment is the first one from `since` on:
// later ones have got an answer, or a question of their own.
json::object LastPayment(Call& call) {
  const json::array changes = call.database.Run(
      "SELECT item_type, item_id, item_id_param1, item_id_param2, sum(change) AS num FROM bookings "
      "WHERE user_id = ?1 AND cause = ?2 "
      "AND time = (SELECT min(time) FROM bookings WHERE user_id = ?1 AND cause = ?2 AND time >= ?3 "
      "AND time < ?4) "
      "GROUP BY item_type, item_id, item_id_param1, item_id_param2 ORDER BY min(id)",
      {call.user_id, call.Text("end_point"), TimeOf(call.Text("since")), TimeOf(call.Text("until"))});
  const json::array& parts = call.game.Table("m_release_item_data");
  const auto comes_along = [&parts](const json::value& item) {
    return std::ranges::any_of(parts, [&item](const json::value& part) {
      return part.at("item_type") == item.at("item_type") && part.at("item_id") == item.at("item_id") &&
             part.at("item_id_param1") == item.at("item_id_param1") &&
             Call::Int(part.at("needs_release_key_num")) == 0;
    });
  };
  json::array gains;
  std::ranges::copy_if(changes, std::back_inserter(gains), [&comes_along](const json::value& change) {
    return Call::Int(change.at("num")) > 0 && !comes_along(change);
  });
  return {{"is_paid", !changes.empty()}, {"item_data", gains}};
}

}  // namespace

Endpoints ItemEndpoints() {
  return {
      {"user/item", {ListItems}},
      {"user/item_sale", {SellItems}},
      {"user/item_lock", {LockItems}},
      {"user/item_release", {ReleaseItems}},
      {"user/limit_item_list", {ExpiringItems}},
      {"user/last_payment", {LastPayment}},
  };
}

}  // namespace server
