// What is paid with money, through the store of the device. The store takes the money and signs receipts;
// here they become stones, passes and whatever else was bought.
#include <algorithm>

#include "server/Receipt.h"
#include "server/game/Game.h"
#include "server/game/Purchases.h"
#include "shared/Languages.h"

namespace server {

namespace {

// Sells rows of the shop for real money in two steps, before and after the device's store has
// asked the user. StartPurchase looks for an obstacle and answers with the store's id of the
// product, but writes nothing down. Afterwards the app brings a receipt: TakePending notes an
// order that is still to be paid, TakeReceipt notes a paid one and hands out its goods once. Both
// go through ReadPurchase and WriteDown, and the payments table is the state they share with
// PaymentState, from which the next start learns what was spent and what is pending.
constexpr int REAL_MONEY = 1;
// Whoever hasn't paid by then has changed his mind, or has lost the device.
constexpr int64_t TIME_TO_PAY = 7 * 86400;

// All three conditions have to hold: a row with the right pay_type but a price of 0, or without an
// id in the store, can't be bought here. FindForMoney, the debug purchase and the product list all
// rely on this one test.
bool IsForMoney(const json::value& row) {
  return Call::Int(row.at("pay_type")) == REAL_MONEY && Call::Int(row.at("price")) > 0 &&
         !Call::Text(row.at("google_store_item_id")).empty();
}

// The first row that matches wins, and a row that matches but isn't for money is passed over. The
// result points into the game's table, so it is good only as long as that table stays as it is.
const json::object* FindForMoney(const Call& call, const char* column, const json::value& value) {
  for (const json::value& row : call.game.Table("m_shop"))
    if (row.at(column) == value && IsForMoney(row)) return &row.as_object();
  // Null also stands for a row that exists but isn't for money; callers can't tell the two apart.
  return nullptr;
}

// An unpaid order drops out by itself after TIME_TO_PAY, though its row stays in the table. Times
// are compared as texts, which works because year, month and day come first and have a fixed
// width. PendingPurchases sends these rows to the app unchanged, so the column names here, with
// the alias date, are part of its reply.
json::array Unpaid(const Call& call) {
  return call.database.Run(
      "SELECT shop_item_id, time AS date FROM payments WHERE user_id = ? AND is_paid = 0 AND time >= ? "
      "ORDER BY time",
      {call.user_id, DateText(call.time - TIME_TO_PAY)});
}

// -1: as much as he likes. Without a birthday there is nothing to go by yet.
int64_t MonthlyLimit(const Call& call, int64_t birthday) {
  // A negative birthday means that none is registered. The -1 then looks like "no limit", so
  // whoever decides about a purchase has to check the birthday first, as Obstacle does.
  if (birthday < 0) return -1;
  const std::string now = DateText(call.time);
  // Cuts the digits out of the date to get a number like 20240315, the form that the birthday has
  // too.
  const int64_t today = std::stoll(now.substr(0, 4) + now.substr(5, 2) + now.substr(8, 2));
  // Dropping the last four digits of the difference leaves the full years. On 20240315, somebody
  // born on 20100316 gets 139999 / 10000 = 13; born a day earlier, on 20100315, he gets 140000 /
  // 10000 = 14.
  const int64_t age = (today - birthday) / 10000;
  // The first entry whose below_age is above the age decides, so the list has to be sorted by
  // rising age. With 16 before 20, a user of 15 gets the limit for 16; the other way round he
  // would get the one for 20.
  for (const json::value& limit : call.game.world.at("spending_limits").as_array())
    if (age < Call::Int(limit.at("below_age"))) return Call::Int(limit.at("a_month"));
  // Old enough for none of the entries to apply.
  return -1;
}

int64_t Birthday(const Call& call) {
  return Call::Int(
      call.database.Find("SELECT birthday FROM users WHERE user_id = ?", {call.user_id}).at("birthday"));
}

// ---- Before the store asks the user ------------------------------------------------------------

// Why he can't buy it now; "" when he can.
std::string Obstacle(const Call& call, const json::object* row) {
  // This has to come first: all later checks that look at the price or the id read through row.
  if (!row) return "この商品は、いま購入できません。";
  // Must come before the limit is looked at, because without a birthday PaymentState reports -1,
  // which the check below takes for no limit at all.
  if (Birthday(call) < 0) return "購入には、生年月日の登録が必要です。";
  // One snapshot serves both the pending check and the limit check.
  const json::object state = PaymentState(call);
  for (const json::value& shop_item_id : state.at("pending_shop_id_list").as_array())
    if (shop_item_id == row->at("shop_item_id")) return "この商品は、お支払いを待っています。";
  // The amount includes orders of this month that are still pending. Reaching the limit exactly is
  // allowed: with a limit of 5000 and 4000 spent, a price of 1000 passes and one of 1200 doesn't.
  const int64_t limit = Call::Int(state.at("limit_amount"));
  if (limit >= 0 && Call::Int(state.at("amount")) + Call::Int(row->at("price")) > limit)
    return "今月の購入の上限をこえるため、購入できません。";
  // Counts paid orders of all time, not just of this month. Pending ones needn't be counted, since
  // a recent one has already led to a refusal above.
  const json::object bought = call.database.Find(
      "SELECT count(*) AS num FROM payments WHERE user_id = ? AND shop_item_id = ? AND is_paid",
      {call.user_id, row->at("shop_item_id")});
  // A negative number means as often as he likes. With 1, the first paid order closes the row for
  // this user; with 0 nobody can buy it, as 0 >= 0 holds at once.
  const int64_t most = Call::Int(row->at("purchases_count"));
  return most >= 0 && Call::Int(bought.at("num")) >= most ? "この商品は、いま購入できません。" : "";
}

// Turns the app's text into a row of the shop, or null when the text is no number or names nothing
// that is sold for money. Obstacle makes a message of the null.
const json::object* FindToBuy(const Call& call, const std::string& id) {
  // By which developers try a purchase: whatever comes first.
  if (id == "20002" && call.game.settings.debug != 0) {
    const json::array& shop = call.game.Table("m_shop");
    // The debug purchase takes the first row for money in table order, whatever its own
    // shop_item_id is; from there on it passes the same checks as any other.
    const auto first = std::ranges::find_if(shop, &IsForMoney);
    return first == shop.end() ? nullptr : &first->as_object();
  }
  // Digits alone, at most nine of them, so the largest number is 999999999 and std::stoll can
  // neither overflow nor fail. Signs, blanks and an empty text are refused here.
  const bool is_number = !id.empty() && id.size() < 10 && id.find_first_not_of("0123456789") == id.npos;
  return is_number ? FindForMoney(call, "shop_item_id", std::stoll(id)) : nullptr;
}

// The obstacles are looked for here, before money changes hands; the handlers that take receipts
// don't ask about them again. A refusal is an ordinary reply with is_ok false and a message for
// the user.
json::object StartPurchase(Call& call) {
  const json::object* const row = FindToBuy(call, call.Text("shop_item_id"));
  const std::string obstacle = Obstacle(call, row);
  if (!obstacle.empty()) return {{"product_id", ""}, {"is_ok", false}, {"msg", obstacle}};
  // Row can't be null here, since Obstacle has a message for that case.
  return {{"product_id", row->at("google_store_item_id")}, {"is_ok", true}, {"msg", ""}};
}

// ---- After it ----------------------------------------------------------------------------------

// The receipt tells what was bought and by whom, whatever else the app sends along.
struct Purchase {
  // The key of payments, by which WriteDown recognises an order that comes again.
  json::value order_id;
  bool is_paid;
  // Refers into the m_shop table and isn't a copy, so a Purchase is for use within the call that
  // has read it.
  const json::object& row;
};

// Gives nothing when the receipt can't be read, belongs to another user or names a product that
// isn't for money now. The callers treat these cases alike and answer with is_accept false.
std::optional<Purchase> ReadPurchase(const Call& call) {
  const std::optional<json::object> receipt = ReadReceipt(call.Text("receipt"), call.game.receipt_key);
  // The receipt carries the user's id as text, so the number is turned into text for the
  // comparison and not the other way round, which could fail on a receipt without a number.
  if (!receipt || Call::Text(receipt->at("profile_id")) != std::to_string(call.user_id)) return std::nullopt;
  const json::object* const row = FindForMoney(call, "google_store_item_id", receipt->at("product_id"));
  if (!row) return std::nullopt;
  return Purchase{receipt->at("order_id"), receipt->at("is_paid").as_bool(), *row};
}

// False when the same was written down before.
bool WriteDown(Call& call, const Purchase& purchase) {
  // A new order inserts a row; a known one changes only from unpaid to paid, because the WHERE
  // needs 1 > 0. RETURNING gives a row just in these cases. The same paid receipt again (1 > 1) or
  // a late pending one (0 > 1) changes nothing and gives no row. On a conflict the first time,
  // price and user stay, so an order counts for the month in which it was first written down.
  const json::array changed = call.database.Run(
      "INSERT INTO payments (order_id, user_id, shop_item_id, price, time, is_paid) VALUES (?, ?, ?, ?, ?, "
      "?) "
      "ON CONFLICT DO UPDATE SET is_paid = 1 WHERE excluded.is_paid > is_paid RETURNING order_id",
      {purchase.order_id, call.user_id, purchase.row.at("shop_item_id"), purchase.row.at("price"),
       DateText(call.time), purchase.is_paid ? 1 : 0});
  call.Push({"payment"});
  return !changed.empty();
}

// Hands out everything that a shop row contains. It doesn't check whether that was done before:
// the caller has to ask WriteDown first.
void GiveBought(Call& call, const json::object& row) {
  // Kept in a variable because the loop goes over a part of it by reference, so the parsed text
  // has to live until the loop ends.
  const json::value set = json::parse(Call::Text(row.at("item_json")));
  for (const json::value& record : set.at("record_data").as_array()) {
    const json::object& item = record.as_object();
    if (Call::Int(item.at("item_type")) == ItemType::Stone)
      call.AddPaidStones(Call::Int(item.at("num")));
    else
      call.Give({item}, "present_shop");
  }
}

// The order is written down before its goods are given, and they are given only if that changed
// something. A receipt sent twice is therefore accepted twice but pays out once, so the app can
// ask again when it missed the first reply.
json::object TakeReceipt(Call& call) {
  const std::optional<Purchase> purchase = ReadPurchase(call);
  if (!purchase || !purchase->is_paid) return {{"shop_item_id", 0}, {"is_accept", false}};
  if (WriteDown(call, *purchase)) GiveBought(call, purchase->row);
  return {{"shop_item_id", purchase->row.at("shop_item_id")}, {"is_accept", true}};
}

// Takes unpaid orders alone. If a paid one were written down here, TakeReceipt would find nothing
// changed later and the user would never get his goods. The result of WriteDown doesn't matter, as
// nothing is given yet.
json::object TakePending(Call& call) {
  const std::optional<Purchase> purchase = ReadPurchase(call);
  if (!purchase || purchase->is_paid) return {{"is_accept", false}};
  WriteDown(call, *purchase);
  return {{"is_accept", true}};
}

json::object PendingPurchases(Call& call) {
  return {{"item_data_list", Unpaid(call)}};
}

}  // namespace

// What is still to be paid counts: it was decided this month.
json::object PaymentState(const Call& call) {
  // Just the ids, without the dates. An order from the end of last month can be in this list
  // without being part of the amount below, which starts anew with the month.
  json::array pending;
  for (const json::value& purchase : Unpaid(call)) pending.push_back(purchase.at("shop_item_id"));
  // Sums up the prices as they were written down, so a later change of the shop doesn't alter what
  // was spent. On 2024/03/15 the month starts at "2024/03/01", which sorts before any time of that
  // day. An unpaid order of 03/05 no longer counts then, being older than seven days, but a paid
  // one does. Without rows the sum would be null, hence the coalesce.
  const json::object month = call.database.Find(
      "SELECT coalesce(sum(price), 0) AS amount FROM payments WHERE user_id = ? AND time >= ? "
      "AND (is_paid OR time >= ?)",
      {call.user_id, DateText(call.time).substr(0, 8) + "01", DateText(call.time - TIME_TO_PAY)});
  return {{"limit_amount", MonthlyLimit(call, Birthday(call))},
          {"amount", month.at("amount")},
          {"pending_shop_id_list", pending}};
}

// Lists each product for money with its price and its titles in all languages of LANGUAGES. The
// lock is held until the list is complete, over the reading of both tables.
json::array Game::ProductsForMoney() {
  const std::lock_guard lock(_mutex);
  json::array products;
  for (const json::value& row : Table("m_shop")) {
    if (!IsForMoney(row)) continue;
    // Stays empty when no text has the row's name_id; the product is listed all the same. The
    // search doesn't stop at the first match, so text_id should be unique in m_text, or languages
    // would come twice.
    json::array titles;
    for (const json::value& text : Table("m_text"))
      if (text.at("text_id") == row.at("name_id"))
        for (const auto& [language, column] : tovrik::LANGUAGES)
          titles.push_back({{"Key", language}, {"Value", text.at(column)}});
    products.push_back(
        {{"id", row.at("google_store_item_id")}, {"price", row.at("price")}, {"titles", titles}});
  }
  return products;
}

// The one place where the handlers above are made known under the paths that the app calls; they
// can't be reached by name from elsewhere.
Endpoints PurchaseEndpoints() {
  return {
      {"shop/in_app_purchase_start", {StartPurchase}},
      {"shop/in_app_purchase", {TakeReceipt}},
      {"shop/in_app_purchase_pending", {TakePending}},
      {"shop/in_app_purchase_get_pending", {PendingPurchases}},
  };
}

}  // namespace server
