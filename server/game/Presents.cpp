// The present box.
#include "server/game/Game.h"

namespace server {

namespace {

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

Endpoints PresentEndpoints() {
  return {
      {"present/list", {PresentList}},
      {"present/get", {GetPresents}},
      {"present/history", {PresentHistory}},
      {"present/sale", {SellPresents}},
  };
}

}  // namespace server
