// Exchanges: places where points and other items are traded for goods.
#include <algorithm>

#include "server/game/Game.h"

namespace server {

namespace {

// A call that can't be had any more, or not by this user: the app tells him so and looks what there is.
const json::object REFUSED = {{"error_code", 1}};

// Each Monday everything is in stock again. Some exchanges are open for some days from then on, the others
// always.
struct Opening {
  // Also the moment from which CountTraded counts, so a new Monday brings every limit back to full
  // without any row being deleted.
  int64_t start = 0;
  int64_t end = 0;  // 0: none

  bool IsOver(const Call& call) const { return end != 0 && call.time >= end; }
  // The end itself is already closed, so the last open second is shown: an end at 12:00:00 reads
  // 11:59:59. Without an end the text is empty.
  std::string EndText() const { return end != 0 ? DateText(end - 1) : ""; }
};

Opening FindOpening(const Call& call, int64_t exchange_id) {
  constexpr int64_t DAY = 86400;
  const int64_t monday = GameWeekStart(call.time);
  // Exchanges in this list close a number of days after Monday. For one that isn't listed, an
  // unknown id included, `end` keeps its 0 and the opening is never over.
  for (const json::value& weekly : call.game.world.at("weekly_exchanges").as_array())
    if (Call::Int(weekly.at("exchange_id")) == exchange_id)
      return {monday, monday + Call::Int(weekly.at("days")) * DAY};
  return {monday};
}

// What is paid with, and how many the user has of it.
json::object Money(const Call& call, const json::object& exchange) {
  // The record serves twice: as the balance shown in replies and, in Trade, as the item that
  // AddItem takes the price from.
  json::object money;
  for (const auto& [part, column] : {std::pair("item_type", "pay_item_type"),
                                     {"item_id", "pay_item_id"},
                                     {"item_id_param1", "pay_item_id_param1"},
                                     {"item_id_param2", "pay_item_id_param2"}})
    money[part] = exchange.at(column);
  // Has to come after the loop, since the count is looked up by the parts filled in there.
  money["num"] = call.Count(money);
  return money;
}

// Counts pieces, not purchases: trades of 2 and 3 since the opening make 5. Older rows stay in the
// table but no longer count, and no rows at all give 0 through coalesce.
int64_t CountTraded(const Call& call, const json::value& exchange_item_id, const Opening& opening) {
  const json::object traded = call.database.Find(
      "SELECT coalesce(sum(num), 0) AS num FROM trades WHERE user_id = ? AND exchange_item_id = ? AND "
      "time >= ?",
      {call.user_id, exchange_item_id, opening.start});
  return Call::Int(traded.at("num"));
}

// Closed exchanges stay in the list with end_flg 1; ExchangeList and Trade refuse them.
json::object ExchangeTop(Call& call) {
  json::array exchanges;
  for (const json::value& row : call.game.Table("m_exchange")) {
    const Opening opening = FindOpening(call, Call::Int(row.at("exchange_id")));
    exchanges.push_back(json::object{{"exchange_id", row.at("exchange_id")},
                                     {"end_flg", int{opening.IsOver(call)}},
                                     {"end_time", opening.EndText()},
                                     {"use_item_data", Money(call, row.as_object())}});
  }
  return {{"exchange_data", exchanges}};
}

// The goods of an exchange, as they stand for the user.
json::object Goods(const Call& call, const json::object& exchange, const Opening& opening) {
  json::array goods;
  for (const json::value& row : call.game.Table("m_exchange_shop"))
    if (row.at("exchange_id") == exchange.at("exchange_id"))
      goods.push_back(
          json::object{{"shop_item_id", row.at("exchange_item_id")},
                       {"end_time", opening.EndText()},
                       {"purchases_count", CountTraded(call, row.at("exchange_item_id"), opening)}});
  return {{"error_code", 0},
          {"exchange_id", exchange.at("exchange_id")},
          {"use_item_data", Money(call, exchange)},
          {"shop_item_data", goods}};
}

json::object ExchangeList(Call& call) {
  const int64_t exchange_id = call.Int("exchange_id");
  const json::object* const exchange = call.game.FindRow("m_exchange", "exchange_id", exchange_id);
  const Opening opening = FindOpening(call, exchange_id);
  // FindOpening copes with any id, so the missing row needs a check only here, before it is
  // dereferenced.
  return exchange && !opening.IsOver(call) ? Goods(call, *exchange, opening) : REFUSED;
}

json::object Trade(Call& call) {
  const json::array wanted = call.List("purchases_data");
  if (wanted.size() != 1) throw Refusal{BAD_REQUEST, "one thing is traded at a time"};
  const int64_t count = Call::Int(Call::Member(wanted[0], "purchases_num"));
  // The lower bound keeps the price from turning negative, the upper one keeps the product of
  // price and count small.
  if (count < 1 || count > 99) throw Refusal{BAD_REQUEST, "nobody trades that many"};
  const json::object* const row = call.game.FindRow("m_exchange_shop", "exchange_item_id",
                                                    Call::Int(Call::Member(wanted[0], "shop_item_id")));
  if (!row) return REFUSED;

  // Dereferenced unchecked: each row of m_exchange_shop has to name an exchange that is in
  // m_exchange.
  const json::object& exchange =
      *call.game.FindRow("m_exchange", "exchange_id", Call::Int(row->at("exchange_id")));
  const Opening opening = FindOpening(call, Call::Int(row->at("exchange_id")));
  const int64_t most = Call::Int(row->at("purchases_count"));
  // A negative purchases_count means no limit. With a limit of 5 and 4 already traded, 1 more
  // passes, but 2 would make 6 and are refused as a whole.
  const bool is_sold_out =
      most >= 0 && CountTraded(call, row->at("exchange_item_id"), opening) + count > most;
  const json::object money = Money(call, exchange);
  const int64_t price = Call::Int(row->at("price")) * count;
  const json::array goods = call.Contents(*row, count);
  // All refusals are decided here, before anything is written, so a refused trade costs nothing.
  // Goods that come out empty are refused too, or the user would pay for nothing.
  if (opening.IsOver(call) || is_sold_out || Call::Int(money.at("num")) < price || goods.empty())
    return REFUSED;

  if (price > 0) call.AddItem(money, -price);
  // Has to be written before Goods is called below, which reads the counts and the balance afresh;
  // the reply then shows both as they are after the trade.
  call.database.Run("INSERT INTO trades (user_id, exchange_item_id, num, time) VALUES (?, ?, ?, ?)",
                    {call.user_id, row->at("exchange_item_id"), count, call.time});
  const bool is_sent = call.Give(goods, "present_exchange");
  return Join({{"is_send_present_box", int{is_sent}}, {"purchases_data", wanted}, {"add_item_data", goods}},
              Goods(call, exchange, opening));
}

}  // namespace

Endpoints ExchangeEndpoints() {
  return {
      {"exchange/top", {ExchangeTop}},
      {"exchange/list", {ExchangeList}},
      {"exchange/purchases", {Trade}},
  };
}

}  // namespace server
