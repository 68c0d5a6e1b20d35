/*
 * Keeps purchases in a SQLite table and answers with signed receipts for them. Buy adds a row,
 * Open lists a buyer's rows that are paid but unconfirmed, and Confirm takes them off that list.
 * Whether a purchase is paid isn't stored but follows from its pay time and the clock at each
 * call. These three hold one mutex while they use the database; the signing key is set in the
 * constructor and only read afterwards.
 */
#include "server/DeviceStore.h"

#include <algorithm>
#include <stdexcept>

#include "server/Clock.h"
#include "server/Codec.h"
#include "server/Receipt.h"

namespace server {

namespace {

constexpr int64_t TIME_TO_PAY = 86400;

constexpr const char* SCHEMA = R"(
CREATE TABLE IF NOT EXISTS signing_key (bytes TEXT NOT NULL);  -- one; as Base64
CREATE TABLE IF NOT EXISTS purchases (
  order_id TEXT PRIMARY KEY,
  buyer TEXT NOT NULL,
  product_id TEXT NOT NULL,
  profile_id TEXT NOT NULL,             -- the buyer, as the app's server knows them
  pay_time INTEGER NOT NULL,            -- may lie ahead
  is_confirmed INTEGER NOT NULL DEFAULT 0);
)";

// Without a folder the tables live in memory, so purchases and the signing key end with the store.
std::string DatabasePath(const Settings& settings) {
  return settings.data.empty() ? ":memory:" : settings.data + "/store.sqlite";
}

// The only currency that it takes.
std::string PriceText(int64_t yen) {
  // Commas are set from the right, so that none shifts a place still to come: 1234567 gets them at
  // 4 and at 1 and becomes 1,234,567, while 100 starts at 0 and gets none.
  std::string digits = std::to_string(yen);
  for (int at = static_cast<int>(digits.size()) - 3; at > 0; at -= 3) digits.insert(at, ",");
  return "¥" + digits;
}

// The pointer leads into `catalogue`, so it holds only while that lives unchanged.
const json::object* Find(const json::array& catalogue, const json::value& id) {
  const auto found = std::find_if(catalogue.begin(), catalogue.end(),
                                  [&](const json::value& row) { return row.at("id") == id; });
  return found == catalogue.end() ? nullptr : &found->as_object();
}

}  // namespace

DeviceStore::DeviceStore(const Settings& settings) : _database(DatabasePath(settings)) {
  _database.RunScript(SCHEMA);
  const json::object key = _database.Find("SELECT bytes FROM signing_key");
  // The key is made once and read again at later starts, so that receipts from before a restart
  // still fit ReceiptKey.
  _signing_key = key.empty() ? RandomBytes(SIGNING_KEY_SIZE)
                             : FromBase64(std::string(key.at("bytes").as_string())).value();
  if (key.empty()) _database.Run("INSERT INTO signing_key (bytes) VALUES (?)", {ToBase64(_signing_key)});
}

std::string DeviceStore::ReceiptKey() const {
  return PublicKey(_signing_key);
}

json::object DeviceStore::Open(const json::object& request, const json::array& catalogue) {
  const std::lock_guard lock(_mutex);
  // What was paid while the clock ran ahead counts as paid now.
  const int64_t now = Clock::Now();
  // Buy sets a pay time at most TIME_TO_PAY ahead, so one that lies further off means that the
  // clock has gone back since. One at now + 90000 becomes now, one at now + 80000 stays and is
  // still waited for.
  _database.Run("UPDATE purchases SET pay_time = ? WHERE pay_time > ?", {now, now + TIME_TO_PAY});
  json::array products, purchases;
  for (const json::value& id : request.at("products").as_array()) {
    const json::object* const row = Find(catalogue, id);
    if (!row) continue;
    json::object product = *row;
    product["price_text"] = PriceText(row->at("price").as_int64());
    product["currency"] = "JPY";
    products.push_back(product);
  }
  // Purchases of the same second come in the order of their rows.
  for (const json::value& row : _database.Run("SELECT * FROM purchases WHERE buyer = ? AND pay_time <= ? AND "
                                              "is_confirmed = 0 ORDER BY pay_time, rowid",
                                              {request.at("buyer").as_string(), now}))
    purchases.push_back(Purchase(row.as_object()));
  return {{"products", products}, {"purchases", purchases}};
}

json::object DeviceStore::Buy(const json::object& request, const json::array& catalogue) {
  const std::lock_guard lock(_mutex);
  if (!Find(catalogue, request.at("product_id"))) throw std::invalid_argument("there is no such product");
  const auto text = [&](const char* name) {
    const json::string& value = request.at(name).as_string();
    // The limit counts bytes, not characters.
    if (value.size() > 200) throw std::invalid_argument(std::string("too long: ") + name);
    return value;
  };
  const int64_t pay_time = Clock::Now() + (request.at("is_later").as_bool() ? TIME_TO_PAY : 0);
  // An order number that is already there leaves its row untouched, so a repeated request gets the
  // first purchase with its first pay time. The query then asks for the buyer too: no row means
  // that the number is taken by somebody else.
  _database.Run(
      "INSERT OR IGNORE INTO purchases (order_id, buyer, product_id, profile_id, pay_time) "
      "VALUES (?, ?, ?, ?, ?)",
      {text("order_id"), text("buyer"), text("product_id"), text("profile_id"), pay_time});
  const json::object row = _database.Find("SELECT * FROM purchases WHERE order_id = ? AND buyer = ?",
                                          {text("order_id"), text("buyer")});
  if (row.empty()) throw std::invalid_argument("another buyer's order");
  return Purchase(row);
}

json::object DeviceStore::Confirm(const json::object& request) {
  const std::lock_guard lock(_mutex);
  // An unpaid or unknown order matches no row, and the reply is the same as for a confirmed one.
  _database.Run("UPDATE purchases SET is_confirmed = 1 WHERE order_id = ? AND buyer = ? AND pay_time <= ?",
                {request.at("order_id").as_string(), request.at("buyer").as_string(), Clock::Now()});
  return {};
}

json::object DeviceStore::Purchase(const json::object& row) const {
  // Read once, so that the reply and the signed receipt agree even when the clock moves on in
  // between.
  const bool is_paid = row.at("pay_time").as_int64() <= Clock::Now();
  const json::object receipt = {{"order_id", row.at("order_id")},
                                {"product_id", row.at("product_id")},
                                {"profile_id", row.at("profile_id")},
                                {"is_paid", is_paid}};
  return {{"order_id", row.at("order_id")},
          {"product_id", row.at("product_id")},
          {"is_paid", is_paid},
          {"token", SignReceipt(receipt, _signing_key)}};
}

}  // namespace server
