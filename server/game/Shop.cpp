// The shop, where stones are spent. Its shelves are empty yet.
#include "server/game/Game.h"

namespace server {

namespace {

json::object NothingForSale(Call&) {
  throw Refusal{ERROR_NOT_EXIST_DATA, "there is no such article"};
}

json::object ShopList(Call&) {
  return {{"shop_item_data", json::array()}};
}

json::object ShopHistory(Call&) {
  return {{"purchases_history", json::array()}};
}

}  // namespace

Endpoints ShopEndpoints() {
  return {
      {"shop/list", {ShopList}},
      {"shop/buy", {NothingForSale}},
      {"shop/history", {ShopHistory}},
  };
}

}  // namespace server
