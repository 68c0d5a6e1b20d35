/*
 * Picks the notice for an item the user lacks by searching the offers of the exchange and then
 * those of the shop.
 */
#include "src/economy/WhereToGet.h"

#include "src/content/EconomyTables.h"
#include "src/economy/shop/ShopItemSetInfo.h"

namespace tovrik {

namespace {

template <class Table>
bool IsOffered(int item_type, int item_id) {
  Table offers;
  // The table is loaded and searched anew on each call.
  offers.Load();
  return std::ranges::any_of(offers.GetList(), [&](const auto& offer) {
    return std::ranges::any_of(ShopItemSetInfo::ReadItems(offer->item_json), [&](const auto& item) {
      return item.item_type == item_type && item.item_id == item_id;
    });
  });
}

}  // namespace

const char* GetNoticeOfMissingItem(int item_type, int item_id) {
  // For an item offered in both places the exchange is named.
  if (IsOffered<MExchangeShopModelMgr>(item_type, item_id))
    return "まだ持っていません。\n交換所で手に入ります。";
  if (IsOffered<MShopModelMgr>(item_type, item_id)) return "まだ持っていません。\nショップで手に入ります。";
  return "まだ持っていません。";
}

}  // namespace tovrik
