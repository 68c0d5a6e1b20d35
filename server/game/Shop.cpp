// Shop, exchange, draws and presents. Their shelves are empty: lists say so, and what needs an article that
// isn't there is refused.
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
json::object DrawList(Call&) {
  return {{"lotra_data", json::array()}};
}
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

json::object PresentList(Call&) {
  return {{"present_list", json::array()}, {"present_limit_list", json::array()}};
}
json::object PresentHistory(Call&) {
  return {{"present_history_list", json::array()}};
}

json::object GetPresents(Call& call) {
  json::object reply =
      Join({{"is_time_limit_over", 0}, {"is_have_limit_over", 0}, {"present_get_list", json::array()}},
           PresentList(call));
  reply["present_sale_info"] = {{"gold_before", 0}, {"gold_after", 0}, {"present_sale_list", json::array()}};
  return reply;
}

json::object SellPresents(Call& call) {
  json::object reply = Join({{"present_sale_list", json::array()}}, PresentList(call));
  reply["is_not_sale_item"] = 0;
  reply["sale_gold"] = 0;
  return reply;
}

}  // namespace

Endpoints ShopEndpoints() {
  return {
      {"shop/list", {ShopList}},
      {"shop/buy", {NothingForSale}},
      {"shop/history", {ShopHistory}},
      {"shop/in_app_purchase_start", {StartPurchase}},
      {"shop/in_app_purchase", {RefuseReceipt}},
      {"shop/in_app_purchase_pending", {RefusePending}},
      {"shop/in_app_purchase_get_pending", {PendingPurchases}},
      {"lotra/list", {DrawList}},
      {"lotra/result", {NothingForSale}},
      {"lotra/check", {NothingForSale}},
      {"lotra/reset", {NothingForSale}},
      {"exchange/top", {ExchangeTop}},
      {"exchange/list", {RefuseExchange}},
      {"exchange/purchases", {RefuseExchange}},
      {"present/list", {PresentList}},
      {"present/get", {GetPresents}},
      {"present/history", {PresentHistory}},
      {"present/sale", {SellPresents}},
  };
}

}  // namespace server
