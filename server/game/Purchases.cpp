// What is paid with money, through the store of the device. There is nothing yet.
#include "server/game/Game.h"

namespace server {

namespace {

json::object StartPurchase(Call&) {
  return {{"product_id", ""}, {"is_ok", false}, {"msg", "現在利用できません"}};
}

json::object RefuseReceipt(Call&) {
  return {{"shop_item_id", 0}, {"is_accept", false}};
}

json::object RefusePending(Call&) {
  return {{"is_accept", false}};
}

json::object PendingPurchases(Call&) {
  return {{"item_data_list", json::array()}};
}

}  // namespace

Endpoints PurchaseEndpoints() {
  return {
      {"shop/in_app_purchase_start", {StartPurchase}},
      {"shop/in_app_purchase", {RefuseReceipt}},
      {"shop/in_app_purchase_pending", {RefusePending}},
      {"shop/in_app_purchase_get_pending", {PendingPurchases}},
  };
}

}  // namespace server
