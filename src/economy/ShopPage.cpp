#include "src/economy/ShopPage.h"

#include <charconv>

namespace tovrik {

int ShopPage::BadgeManager::TabKey(int shop_type, int shop_kind) {
  switch (shop_type) {
    case STONE:
    case PASS:
      return shop_type * 10000;
    case DIGITAL_ITEM:
      return 30000 + shop_kind;
    default:
      return 0;
  }
}

DateTime ShopPage::BadgeManager::GetShowTime(int shop_type, int shop_kind) const {
  const auto found = _show_times.find(TabKey(shop_type, shop_kind));
  return found != _show_times.end() ? found->second : DateTime() + std::chrono::seconds(1);
}

void ShopPage::IShopBadge::SetData(const std::string& text) {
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
