// The store of the users' devices, where apps sell for money. It belongs to no game: it knows its buyers and
// what they bought, keeps a purchase until the app has confirmed it, and signs receipts.
#pragma once

#include <mutex>
#include <string>

#include "server/Database.h"
#include "server/Settings.h"

namespace server {

class DeviceStore {
 public:
  explicit DeviceStore(const Settings& settings);

  // By which its receipts can be checked.
  std::string ReceiptKey() const;

  // What devices ask. Buyers have accounts, whatever device they use. The catalogue is what the app's maker
  // sells: lists of {id, price, titles}. Each throws for a request that isn't as expected.
  //
  // {buyer, products: [id]}: the products with their prices, and the buyer's paid purchases that no app has
  // confirmed.
  json::object Open(const json::object& request, const json::array& catalogue);
  // {buyer, order_id, product_id, profile_id, is_later}: the purchase. The device makes the
  // order's number, so that it can ask again when it got no answer. Who pays later does so within a day.
  json::object Buy(const json::object& request, const json::array& catalogue);
  // {buyer, order_id}
  json::object Confirm(const json::object& request);

 private:
  json::object Purchase(const json::object& row) const;

  Database _database;
  std::string _signing_key;
  std::mutex _mutex;
};

}  // namespace server
