// The lotras. What a draw costs stands in the world's tables; what each of them holds, and how much of it, in
// World.json, which the app never sees.
#include <algorithm>
#include <cstring>
#include <numeric>
#include <random>

#include "server/Codec.h"
#include "server/game/Game.h"
#include "server/game/Missions.h"

namespace server {

namespace {

// Lets a user draw prizes for stones or tickets, and shows what can be drawn. Each request builds
// its Lotra objects anew from a row of the world's tables, the stock and the user's rows in the
// database, so a Lotra is a picture of that moment. Draw checks the count, takes the payment and
// only then picks prizes. A box keeps its draws in lotra_boxes and runs empty; the others keep
// their chances. What changes a lotra lists them all again afterwards, from objects built after
// the change.
constexpr int64_t MANY = 10;  // draws of the larger button

enum Type { BOX = 2 };  // it empties; all others give a prize as likely each time
enum Mode { ALL, MANY_ONLY, ONE_ONLY, TICKETS_ONLY };
enum DiscountType { DAILY = 2 };  // the others are there once

// Nobody can foresee it.
struct SafeRandom {
  using result_type = uint64_t;
  static constexpr uint64_t min() { return 0; }
  static constexpr uint64_t max() { return ~uint64_t{0}; }
  uint64_t operator()() const {
    uint64_t number = 0;
    // The bytes are a temporary that lives until the end of this statement, so they have to be
    // copied within it.
    std::memcpy(&number, RandomBytes(sizeof number).data(), sizeof number);
    return number;
  }
};

json::object Item(int64_t type, int64_t id, int64_t num) {
  return {{"item_type", type}, {"item_id", id}, {"item_id_param1", 0}, {"item_id_param2", 0}, {"num", num}};
}

// One of them, as it is for the user who calls.
class Lotra {
 public:
  // Starts with the full counts and takes off what the user has drawn from a box. The saved rows
  // know a prize by its place in the stock's list, so a new prize belongs at the end: put in
  // front, it would shift the draws to other prizes.
  Lotra(Call& call, const json::object& row, const json::object& stock)
      : _call(call), _row(row), _stock(stock) {
    for (const json::value& prize : Prizes()) _left.push_back(Call::Int(prize.at("count")));
    if (!IsBox()) return;
    // With 5 in stock and 2 drawn, 3 are left. A place that the stock no longer has is passed
    // over, and a count lowered below the draws gives 0.
    for (const json::value& drawn :
         _call.database.Run("SELECT prize, count FROM lotra_boxes WHERE user_id = ? AND lotra_id = ?",
                            {_call.user_id, Id()}))
      if (const auto prize = static_cast<size_t>(Call::Int(drawn.at("prize"))); prize < _left.size())
        _left[prize] = std::max<int64_t>(0, _left[prize] - Call::Int(drawn.at("count")));
  }

  int64_t Id() const { return Field("lotra_id"); }

  // Dates are compared as the texts that they are.
  bool IsOpen() const {
    const std::string now = DateText(_call.time), end = Call::Text(_row.at("end_date"));
    return Call::Text(_row.at("start_date")) <= now && (end.empty() || now <= end);
  }

  json::object Record() const {
    json::array discounts;
    for (const int64_t id : OpenDiscounts())
      discounts.push_back(
          json::object{{"lotra_discount_id", id}, {"discount_purchases_count", DiscountUses(Discount(id))}});
    return {{"lotra_id", Id()},
            {"end_time", _row.at("end_date")},
            {"purchases_count", Purchases()},
            {"box_max_num", IsBox() ? FullCount() : 0},
            {"box_num", IsBox() ? LeftCount() : 0},
            {"lotra_discount_list", discounts}};
  }

  // How likely each prize is: in thousandths of a percent, or how many are left in the box.
  json::array Chances() const {
    json::array chances;
    for (size_t i = 0; i < _left.size(); ++i) {
      const int64_t full = Call::Int(Prizes()[i].at("count"));
      // Adding half the divisor rounds to the nearest. With counts of 1 and 2 the prizes get
      // 100,001 / 3 = 33,333 and 200,001 / 3 = 66,667. Each is rounded by itself, so they needn't
      // add up to 100,000.
      const int64_t percent = (full * 100'000 + FullCount() / 2) / FullCount();
      chances.push_back(json::object{{"item", Items(i)},
                                     {"percent", IsBox() ? -1 : percent},
                                     {"item_num", IsBox() ? _left[i] : 0},
                                     {"item_max_num", IsBox() ? full : 0}});
    }
    return chances;
  }

  struct Wish {
    int64_t count;
    bool is_all;
    bool uses_ticket;
    int64_t discount_id;  // below 1: none
  };
  json::object Draw(const Wish& wish) {
    CheckCount(wish);
    // Below 0 there is no limit. Ten draws at once are one purchase here, while the missions count
    // each draw.
    const int64_t limit = Field("purchases_count");
    if (limit >= 0 && Purchases() >= limit) throw Refusal{ERROR_NOT_EXIST_DATA, "sold out"};
    const json::object paid = Pay(wish);
    _call.database.Run(
        "INSERT INTO lotra_purchases (user_id, lotra_id, count) VALUES (?, ?, 1) "
        "ON CONFLICT DO UPDATE SET count = count + 1",
        {_call.user_id, Id()});
    CountForMissions(_call, "LOTRA_WEEKLY", wish.count);

    const std::string title = _call.game.TextKey(Field("name_id"));
    bool is_in_present_box = false;
    int64_t best = 0;
    json::array results, points;
    for (int64_t i = 0; i < wish.count; ++i) {
      json::array items = Items(TakePrize());
      // Has to be asked before Give, or an item that is new to the user could look as if he had
      // had it before.
      for (json::value& item : items)
        item.as_object()["new_flg"] = _call.Count(item.as_object()) == 0 ? 1 : 0;
      is_in_present_box |= _call.Give(items, title);
      // The first item of a prize decides its rarity, so a prize needs at least one. It is read
      // before the items are moved into the results.
      const int64_t rarity = _call.game.RowNumber(items[0].as_object(), "rank");
      best = std::max(best, rarity);
      results.push_back(json::object{{"item", std::move(items)}, {"rarity", rarity}});
    }
    if (Field("point_id") > 0)
      points = {Item(ItemType::Point, Field("point_id"), Call::Int(_stock.at("points")) * wish.count)};
    is_in_present_box |= _call.Give(points, title);
    return {{"hope_rarity", best},
            {"is_send_present_box", is_in_present_box ? 1 : 0},
            {"result_data", std::move(results)},
            {"use_item_data",
             {Item(Call::Int(paid.at("item_type")), Call::Int(paid.at("item_id")),
                   _call.Count(paid))}},  // what is left of it
            {"add_item_data", std::move(points)}};
  }

  // Deletes only the saved draws. _left still shows the empty box; the full one appears in objects
  // built later. The purchases stay, so a refill doesn't lift their limit.
  void Refill() {
    if (!IsBox() || LeftCount() > 0) throw Refusal{ERROR_NOT_EXIST_DATA, "the box isn't empty"};
    _call.database.Run("DELETE FROM lotra_boxes WHERE user_id = ? AND lotra_id = ?", {_call.user_id, Id()});
  }

 private:
  int64_t Field(const char* name) const { return Call::Int(_row.at(name)); }
  bool IsBox() const { return Field("lotra_type") == BOX; }
  const json::array& Prizes() const { return _stock.at("prizes").as_array(); }
  int64_t LeftCount() const { return std::accumulate(_left.begin(), _left.end(), int64_t{0}); }
  int64_t FullCount() const {
    const json::array& prizes = Prizes();
    return std::accumulate(
        prizes.begin(), prizes.end(), int64_t{0},
        [](int64_t sum, const json::value& prize) { return sum + Call::Int(prize.at("count")); });
  }
  json::array Items(size_t prize) const {
    json::array items;
    for (const json::value& item : Prizes()[prize].at("items").as_array())
      items.push_back(Join(item.as_object(), {{"item_id_param1", 0}, {"item_id_param2", 0}, {"new_flg", 0}}));
    return items;
  }
  int64_t Purchases() const {
    const json::object row = _call.database.Find(
        "SELECT count FROM lotra_purchases WHERE user_id = ? AND lotra_id = ?", {_call.user_id, Id()});
    return row.empty() ? 0 : Call::Int(row.at("count"));
  }

  // ---- Discounts ----
  const json::object& Discount(int64_t id) const {
    for (const json::value& row : _call.game.Table("m_lotra_discount"))
      if (Call::Int(row.at("lotra_discount_id")) == id) return row.as_object();
    throw Refusal{ERROR_NOT_EXIST_DATA, "no such discount"};
  }
  // What its uses count for: a day of the game, or as long as the lotra is there.
  int64_t Period(const json::object& discount) const {
    // The day is part of what a saved row is found by, so nothing has to be reset: on a new day
    // there is no row yet, and DiscountUses gives 0.
    return Call::Int(discount.at("discount_type")) == DAILY ? GameDay(_call.time) : 0;
  }
  int64_t DiscountUses(const json::object& discount) const {
    const json::object row = _call.database.Find(
        "SELECT count FROM lotra_discounts WHERE user_id = ? AND lotra_discount_id = ? AND period = ?",
        {_call.user_id, discount.at("lotra_discount_id"), Period(discount)});
    return row.empty() ? 0 : Call::Int(row.at("count"));
  }
  bool IsUsedUp(const json::object& discount) const {
    return DiscountUses(discount) >= Call::Int(discount.at("discount_count"));
  }
  // Of those that are steps, each comes when the one before is used up.
  std::vector<int64_t> OpenDiscounts() const {
    const json::array& steps = _stock.at("discount_steps").as_array();
    const auto next = std::ranges::find_if(
        steps, [this](const json::value& id) { return !IsUsedUp(Discount(Call::Int(id))); });
    std::vector<int64_t> open;
    for (const json::value& row : _call.game.Table("m_lotra_discount")) {
      const json::value& id = row.at("lotra_discount_id");
      const auto step = std::ranges::find(steps, id);
      // What isn't a step is open at any time. With steps 7, 8 and 9 and 7 used up, only 8 has its
      // turn. Once all three are used up, 9 stays in the list, and UseDiscount refuses it. The
      // first test also keeps step + 1 from going past the end.
      const bool is_its_turn =
          step == steps.end() || step == next || (next == steps.end() && step + 1 == next);
      if (Call::Int(row.at("lotra_id")) == Id() && is_its_turn) open.push_back(Call::Int(id));
    }
    return open;
  }

  // ---- Drawing ----
  // As many as there are buttons for; the discounts have buttons of their own.
  void CheckCount(const Wish& wish) const {
    const int64_t mode = Field("lotra_mode");
    bool is_possible = wish.count == 1 ? mode != MANY_ONLY : wish.count == MANY && mode != ONE_ONLY;
    if (wish.discount_id > 0) {
      // A discount sets its own count, whatever the mode says: target 0 is for one draw, any other
      // for ten.
      const int64_t target = Call::Int(Discount(wish.discount_id).at("discount_target"));
      is_possible = wish.count == (target == 0 ? 1 : MANY);
    }
    // Taking everything at once needs a box from which the user has drawn nothing since it was
    // full, and a count that names the full number. The test after it holds for each draw from a
    // box: with 7 left, ten are refused.
    if (wish.is_all) is_possible = IsBox() && LeftCount() == FullCount() && wish.count == FullCount();
    if (!is_possible || (IsBox() && wish.count > LeftCount()))
      throw Refusal{ERROR_NOT_EXIST_DATA, "can't be drawn so often"};
  }

  // Gives what it was paid with.
  json::object Pay(const Wish& wish) {
    if (wish.uses_ticket) {
      // One ticket a draw. AddItem stands last among the conditions, so no ticket is taken when
      // another of them refuses.
      const json::object ticket = {{"item_type", ItemType::Ticket}, {"item_id", Field("ticket_id")}};
      if (Field("ticket_id") <= 0 || wish.is_all || wish.discount_id > 0 ||
          !_call.AddItem(ticket, -wish.count))
        throw Refusal{ERROR_NOT_EXIST_DATA, "too few tickets"};
      return ticket;
    }
    if (Field("lotra_mode") == TICKETS_ONLY) throw Refusal{ERROR_NOT_EXIST_DATA, "it takes tickets only"};
    int64_t price = wish.is_all ? Field("price_get_all") : Field("price") * wish.count;
    // This price is for the draws together, not for each: at 30 stones, ten draws cost 30.
    if (wish.discount_id > 0) price = UseDiscount(wish);
    const bool is_paid =
        price == 0 || (Field("paid_only") != 0 ? _call.AddPaidStones(-price) : _call.AddItem(STONES, -price));
    if (!is_paid) throw Refusal{ERROR_NOT_EXIST_DATA, "too few stones"};
    return STONES;
  }

  int64_t UseDiscount(const Wish& wish) {
    const json::object& discount = Discount(wish.discount_id);
    // OpenDiscounts leaves out the discounts of other lotras and the steps whose turn hasn't come.
    // IsUsedUp is needed besides, because the last step stays open when it is used up.
    if (wish.is_all || IsUsedUp(discount) || std::ranges::count(OpenDiscounts(), wish.discount_id) == 0)
      throw Refusal{ERROR_NOT_EXIST_DATA, "the discount is used up"};
    _call.database.Run(
        "INSERT OR REPLACE INTO lotra_discounts (user_id, lotra_discount_id, period, count) VALUES (?, ?, ?, "
        "?)",
        {_call.user_id, wish.discount_id, Period(discount), DiscountUses(discount) + 1});
    return Call::Int(discount.at("discount_price"));
  }

  size_t TakePrize() {
    SafeRandom random;
    // Picks a place among the prizes laid end to end, then walks to the prize that covers it. With
    // 2, 3 and 5 left the places are 0 to 9, and 4 falls to the second prize: 4 - 2 = 2, which is
    // below 3. A prize with none left covers no place. At least one must be left in all, or the
    // range has no numbers; for a box CheckCount sees to it.
    int64_t place = std::uniform_int_distribution<int64_t>(0, LeftCount() - 1)(random);
    size_t prize = 0;
    while (place >= _left[prize]) place -= _left[prize++];
    if (!IsBox()) return prize;
    // Both are needed: _left for the next draw of this call, the table for later calls.
    --_left[prize];
    _call.database.Run(
        "INSERT INTO lotra_boxes (user_id, lotra_id, prize, count) VALUES (?, ?, ?, 1) "
        "ON CONFLICT DO UPDATE SET count = count + 1",
        {_call.user_id, Id(), prize});
    return prize;
  }

  Call& _call;
  // This and the stock are references into the world's data, which has to outlive the object and
  // its copies.
  const json::object& _row;
  const json::object& _stock;
  std::vector<int64_t> _left;  // of each prize; where none runs out, how likely they are
};

// Joins the world's tables with the stocks; a lotra without a stock isn't offered.
std::vector<Lotra> OpenLotras(Call& call) {
  std::vector<Lotra> lotras;
  for (const json::value& row : call.game.Table("m_lotra"))
    for (const json::value& stock : call.game.world.at("lotras").as_array())
      if (row.at("lotra_id") == stock.at("lotra_id"))
        if (const Lotra lotra(call, row.as_object(), stock.as_object()); lotra.IsOpen())
          lotras.push_back(lotra);
  return lotras;
}

// A closed lotra counts as unknown, so it can't be drawn, looked into or refilled. The result is a
// copy with a _left of its own.
Lotra FindLotra(Call& call, const json::value& id) {
  for (const Lotra& lotra : OpenLotras(call))
    if (lotra.Id() == Call::Int(id)) return lotra;
  throw Refusal{ERROR_NOT_EXIST_DATA, "there is no such lotra"};
}

json::object ListLotras(Call& call) {
  json::array records;
  for (const Lotra& lotra : OpenLotras(call)) records.push_back(lotra.Record());
  return {{"lotra_data", records}};
}

json::object DrawLotra(Call& call) {
  const json::value& wanted = call.Member("lotra_data");
  // Has to be done before the list is made, as the list must show the new counts. Written inside
  // the call of Join it might come second: the order in which arguments are evaluated isn't fixed.
  json::object reply = FindLotra(call, Call::Member(wanted, "lotra_id"))
                           .Draw({.count = Call::Int(Call::Member(wanted, "lotra_num")),
                                  .is_all = call.Flag("is_all"),
                                  .uses_ticket = Call::Int(Call::Member(wanted, "use_ticket")) != 0,
                                  .discount_id = call.Int("discount_id")});
  return Join(std::move(reply), ListLotras(call));
}

json::object CheckLotra(Call& call) {
  return {{"result_data", FindLotra(call, Call::Member(call.Member("lotra_data"), "lotra_id")).Chances()}};
}

json::object RefillLotra(Call& call) {
  FindLotra(call, call.Member("lotra_id")).Refill();
  return ListLotras(call);
}

}  // namespace

Endpoints LotraEndpoints() {
  return {
      {"lotra/list", {ListLotras}},
      {"lotra/result", {DrawLotra}},
      {"lotra/check", {CheckLotra}},
      {"lotra/reset", {RefillLotra}},
  };
}

}  // namespace server
