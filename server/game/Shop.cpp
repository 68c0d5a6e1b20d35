// The shop: what it sells when, and what is bought there with stones. Money goes through the device's store.
#include <algorithm>
#include <array>
#include <cstdio>
#include <optional>

#include "server/game/Game.h"
#include "server/game/Shop.h"

namespace server {

namespace {

// Decides which articles of "m_shop" are on sale at the time of a call, lists them, sells them for
// stones and tells when new ones came. FindTurns works out the current week and month, and
// FindSale holds a row against them; the list, the purchase, the news and IsForSale rest on that
// answer. A purchase runs from BuyForStones through FindOffer to Buy, which writes the row in
// "purchases" that CountBought reads for later limits. Paid rows of "payments" are only read here,
// for the limits and the history.
constexpr int PAID_WITH_STONES = 2;
constexpr int64_t DAY = 86400;

// From when to when something is sold; 0: always.
struct Sale {
  int64_t start = 0;
  int64_t end = 0;
};

// The game's month, from the first on.
Sale MonthOf(const Call& call, size_t& month) {
  // Taken from the start of the game's day, so the hours before the day changes on the 1st still
  // belong to the old month.
  const std::string today = DateText(GameDayStart(call.time));
  const auto start = [](int year, size_t number) {
    char date[32];
    // `number` counts from 0, hence the + 1. Noon lies within the game's day of that date, and
    // GameDayStart goes back from there to where it begins.
    std::snprintf(date, sizeof date, "%04d/%02zu/01 12:00:00", year, number + 1);
    return GameDayStart(TimeOf(date));
  };
  const int year = std::stoi(today);
  month = std::stoul(today.substr(5, 2)) - 1;
  // December, month 11, ends where January of the next year starts; month 12 would give a date
  // "13/01".
  return {start(year, month), month == 11 ? start(year + 1, 0) : start(year, month + 1)};
}

// Some things take turns, a week from Monday on each, or a month of the year.
struct Turns {
  // Refers to the lists in the game's world without copying them, so a Turns must not outlive that
  // world.
  const json::array& offers;  // a list for each turn
  size_t now;
  Sale sale;
};

std::array<Turns, 2> FindTurns(const Call& call) {
  const json::object& world = call.game.world;
  const int64_t monday = GameWeekStart(call.time);
  const auto week = static_cast<size_t>(GameWeek(GameDay(call.time)));
  size_t month = 0;
  const Sale whole_month = MonthOf(call, month);
  // The week keeps counting up while the month stays within 0 to 11; FindSale brings both into the
  // range of their lists.
  return {{{world.at("weekly_offers").as_array(), week, {monday, monday + 7 * DAY}},
           {world.at("monthly_offers").as_array(), month, whole_month}}};
}

// The others are always there.
std::optional<Sale> FindSale(const std::array<Turns, 2>& all_turns, const json::object& row) {
  for (const auto& [offers, now, sale] : all_turns)
    for (size_t i = 0; i < offers.size(); ++i)
      if (std::ranges::count(offers[i].as_array(), row.at("shop_item_id")) > 0)
        return now % offers.size() == i ? std::optional(sale) : std::nullopt;
  return Sale{};
}

int64_t CountBought(const Call& call, const json::value& shop_item_id) {
  // A row of purchases can stand for several pieces, so `num` is summed; a paid payment counts as
  // one. Without purchases the sum would be NULL, hence the coalesce.
  const json::object bought = call.database.Find(
      "SELECT (SELECT coalesce(sum(num), 0) FROM purchases WHERE user_id = ? AND shop_item_id = ?) + "
      "(SELECT count(*) FROM payments WHERE user_id = ? AND shop_item_id = ? AND is_paid) AS num",
      {call.user_id, shop_item_id, call.user_id, shop_item_id});
  return Call::Int(bought.at("num"));
}

json::object ShopList(Call& call) {
  const auto turns = FindTurns(call);
  json::array items;
  for (const json::value& entry : call.game.Table("m_shop")) {
    const json::object& row = entry.as_object();
    const std::optional<Sale> sale = FindSale(turns, row);
    if (!sale) continue;
    json::object item = {{"shop_item_id", row.at("shop_item_id")},
                         {"end_time", sale->end ? DateText(sale->end) : ""},
                         {"purchases_count", CountBought(call, row.at("shop_item_id"))}};
    if (sale->start) item["start_time"] = DateText(sale->start);
    items.push_back(item);
  }
  return {{"shop_item_data", items}};
}

// Checks only that the article exists and has its turn; the limit per user is left to Buy. The
// reference points into the game's table.
const json::object& FindOffer(const Call& call, int64_t shop_item_id) {
  const json::object* row = call.game.FindRow("m_shop", "shop_item_id", shop_item_id);
  if (row && FindSale(FindTurns(call), *row)) return *row;
  throw Refusal{ERROR_NOT_EXIST_DATA, "there is no such article"};
}

// Gives what one purchase consists of, that many times.
json::array Buy(Call& call, const json::object& row, int64_t count, bool& is_sent) {
  const int64_t price = Call::Int(row.at("price"));
  const int64_t most = Call::Int(row.at("purchases_count"));
  // Only a price above 0 is held against the way of paying, so what is free passes with any
  // `pay_type`.
  if (price > 0 && Call::Int(row.at("pay_type")) != PAID_WITH_STONES)
    throw Refusal{BAD_REQUEST, "this is paid with money"};
  // The lower bound matters for the stones too: a negative count would turn the price into a gain.
  if (count < 1 || count > 99) throw Refusal{BAD_REQUEST, "nobody buys that many"};
  // Below 0 means no limit. With a limit of 5 and 3 bought, 2 more pass, but 3 more make 6 and are
  // refused.
  if (most >= 0 && CountBought(call, row.at("shop_item_id")) + count > most)
    throw Refusal{BAD_REQUEST, "it is sold out"};
  // Worked out before the stones are taken, so a purchase that yields nothing is refused without a
  // charge.
  json::array goods = call.Contents(row, count);
  if (goods.empty()) throw Refusal{BAD_REQUEST, "the user can't hold it"};
  if (price > 0 && !call.AddItem(STONES, -price * count)) throw Refusal{BAD_REQUEST, "too few stones"};
  // A later entry of the same request for this article already counts this row against its limit.
  call.database.Run(
      "INSERT INTO purchases (user_id, shop_item_id, num, pay_type, time) VALUES (?, ?, ?, ?, ?)",
      {call.user_id, row.at("shop_item_id"), count, row.at("pay_type"), json::string(DateText(call.time))});
  // Give stands on the left so that it runs even when `is_sent` is already true; the other way
  // round, || would skip it.
  is_sent = call.Give(goods, "present_shop") || is_sent;
  return goods;
}

json::object BuyForStones(Call& call) {
  const json::array wanted = call.List("purchases_data");
  if (wanted.empty()) throw Refusal{BAD_REQUEST, "nothing was chosen"};
  json::array items;
  bool is_sent = false;
  for (const json::value& entry : wanted) {
    if (!entry.is_object()) throw Refusal{BAD_REQUEST, "expected a record"};
    const json::object& purchase = entry.get_object();
    const auto number = [&](const char* name) {
      const json::value* value = purchase.if_contains(name);
      // A missing number becomes 0, which as a count is refused by Buy.
      return value ? Call::Int(*value) : 0;
    };
    const json::array bought =
        Buy(call, FindOffer(call, number("shop_item_id")), number("purchases_num"), is_sent);
    items.insert(items.end(), bought.begin(), bought.end());
  }
  json::object reply = {
      {"is_send_present_box", is_sent ? 1 : 0}, {"purchases_data", wanted}, {"add_item_data", items}};
  // Listed after the purchases, so that the counts in the reply include them.
  return Join(reply, ShopList(call));
}

json::object ShopHistory(Call& call) {
  // Both tables share the column names of the first SELECT. A payment has no count of its own and
  // is shown as one piece with `pay_type` 1.
  return {{"purchases_history",
           call.database.Run("SELECT shop_item_id, num AS purchases_num, pay_type, time AS purchases_date "
                             "FROM purchases WHERE user_id = ? UNION ALL "
                             "SELECT shop_item_id, 1, 1, time FROM payments WHERE user_id = ? AND is_paid "
                             "ORDER BY purchases_date DESC LIMIT 500",
                             {call.user_id, call.user_id})}};
}

}  // namespace

json::object ShopNews(const Call& call) {
  constexpr int DIGITAL_ITEM = 3, PICKUP = 1;
  const auto turns = FindTurns(call);
  json::object news;
  for (const json::value& entry : call.game.Table("m_shop")) {
    const json::object& row = entry.as_object();
    const std::optional<Sale> sale = FindSale(turns, row);
    // What is there at any time has no start and so is never news.
    if (!sale || !sale->start) continue;
    const int64_t type = Call::Int(row.at("shop_type"));
    const int64_t kind = type == DIGITAL_ITEM ? Call::Int(row.at("shop_kind")) : 0;
    const auto tell = [&](int64_t key) {
      json::value& latest = news[std::to_string(key)];
      const std::string start = DateText(sale->start);
      // The dates have a fixed width from the year down to the second, so comparing them as texts
      // finds the later one. A new key holds null at first and takes any date.
      if (!latest.is_string() || latest.as_string() < json::string_view(start)) latest = start;
    };
    // Type 3 with kind 2 gives the key 30002, another type such as 2 gives 20000. A picked-up
    // article of type 3 counts for 30001 as well.
    tell(type * 10000 + kind);
    if (type == DIGITAL_ITEM && Call::Int(row.at("pickup")) != 0) tell(type * 10000 + PICKUP);
  }
  return news;
}

bool IsForSale(const Call& call, int64_t shop_item_id) {
  const json::object* row = call.game.FindRow("m_shop", "shop_item_id", shop_item_id);
  if (!row || !FindSale(FindTurns(call), *row)) return false;
  const int64_t most = Call::Int(row->at("purchases_count"));
  // The same limit as in Buy for a single piece: with 5 allowed, 4 bought still leaves one.
  return most < 0 || CountBought(call, row->at("shop_item_id")) < most;
}

Endpoints ShopEndpoints() {
  return {
      {"shop/list", {ShopList}},
      {"shop/buy", {BuyForStones}},
      {"shop/history", {ShopHistory}},
  };
}

}  // namespace server
