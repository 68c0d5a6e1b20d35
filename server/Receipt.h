// The receipts of the device's store: what was bought, signed by the store. Whoever knows its public key can
// check them without asking it.
#pragma once

#include <boost/json.hpp>
#include <optional>
#include <string>

namespace server {

namespace json = boost::json;

constexpr size_t SIGNING_KEY_SIZE = 32;  // any bytes that nobody can guess

std::string PublicKey(const std::string& signing_key);
std::string SignReceipt(const json::object& receipt, const std::string& signing_key);
// None for a text that isn't a receipt of the key's owner.
std::optional<json::object> ReadReceipt(const std::string& text, const std::string& public_key);

}  // namespace server
