/*
 * Recognises devices by a salted hash of their identity. The identities of devices that lost an
 * account are kept in former_devices, so that a later call from one of them is told that the
 * account has moved, not that it is missing.
 */
#include "server/game/FormerDevices.h"

#include <algorithm>

#include "server/Codec.h"
#include "server/game/Game.h"
#include "shared/Accounts.h"

namespace server {

bool IsDevice(const Call& call, const std::string& unique_str) {
  return call.HeaderText("unique_str") == ToBase64(Sha256(unique_str + call.game.settings.token_salt +
                                                          std::to_string(call.HeaderInt("user_id"))));
}

void LeaveDevice(Call& call, int64_t user_id, const char* table) {
  // A table name can't be bound as a parameter, so it is joined in: pass a fixed name only.
  const std::string query =
      std::string("INSERT OR IGNORE INTO former_devices SELECT user_id, unique_str FROM ") + table +
      " WHERE user_id = ?";
  call.database.Run(query.c_str(), {user_id});
}

Refusal UnknownDevice(const Call& call) {
  const json::array former = call.database.Run("SELECT unique_str FROM former_devices WHERE user_id = ?",
                                               {call.HeaderInt("user_id")});
  const bool has_moved = std::ranges::any_of(
      former, [&](const json::value& device) { return IsDevice(call, Call::Text(device.at("unique_str"))); });
  return {ERROR_USER, "unknown device", has_moved ? tovrik::ACCOUNT_HAS_MOVED : tovrik::ACCOUNT_IS_MISSING};
}

}  // namespace server
