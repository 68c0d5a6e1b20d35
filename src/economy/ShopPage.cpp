/*
 * Looks up when a shop tab was last seen, by one number made of its type and kind.
 */
#include "src/economy/ShopPage.h"

namespace tovrik {

int ShopPage::BadgeManager::TabKey(int shop_type, int shop_kind) {
  switch (shop_type) {
    case STONE:
    case PASS:
      return shop_type * 10000;
    // TICKET, kind 2, gives 30002; the other two types ignore the kind.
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

}  // namespace tovrik
