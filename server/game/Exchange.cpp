// Trades of items for items. There are none yet.
#include "server/game/Game.h"

namespace server {

namespace {

json::object ExchangeTop(Call&) {
  return {{"exchange_data", json::array()}};
}

json::object RefuseExchange(Call&) {
  return {{"error_code", 1},
          {"is_send_present_box", 0},
          {"exchange_id", 0},
          {"purchases_data", json::array()},
          {"shop_item_data", json::array()},
          {"add_item_data", json::array()},
          {"use_item_data", nullptr}};
}

}  // namespace

Endpoints ExchangeEndpoints() {
  return {
      {"exchange/top", {ExchangeTop}},
      {"exchange/list", {RefuseExchange}},
      {"exchange/purchases", {RefuseExchange}},
  };
}

}  // namespace server
