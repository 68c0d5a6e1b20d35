#include "src/net/ShopBadge.h"

#include <charconv>

namespace tovrik {

void ShopBadge::SetData(const std::string& text) {
  const boost::json::value document = engine::ParseJson(text);
  std::map<int, DateTime> times;
  for (const auto& [key, value] : engine::detail::ObjectIn(document)) {
    int number = 0;
    const char* end = key.data() + key.size();
    if (std::from_chars(key.data(), end, number).ptr != end)
      throw engine::JsonError("\"" + std::string(key) + "\" is no tab of the shop");
    engine::ReadValue(times[number], value);
  }
  badge_times = std::move(times);
}

}  // namespace tovrik
