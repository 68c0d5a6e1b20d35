// The lotras. There are none yet.
#include "server/game/Game.h"

namespace server {

namespace {

json::object NothingForSale(Call&) {
  throw Refusal{ERROR_NOT_EXIST_DATA, "there is no such article"};
}

json::object DrawList(Call&) {
  return {{"lotra_data", json::array()}};
}

}  // namespace

Endpoints LotraEndpoints() {
  return {
      {"lotra/list", {DrawList}},
      {"lotra/result", {NothingForSale}},
      {"lotra/check", {NothingForSale}},
      {"lotra/reset", {NothingForSale}},
  };
}

}  // namespace server
