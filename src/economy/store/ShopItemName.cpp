/*
 * Finds an item's text through its row's name_id, with a general text as fallback; the caller
 * loads the table beforehand.
 */
#include "src/economy/store/ShopItemName.h"

#include "src/content/EconomyTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"

namespace tovrik {

std::string ShopItemName(const MShopModelMgr& rows, int shop_item_id) {
  const auto row = rows.Find(shop_item_id);
  return row ? MDataMgr::Instance().GetTextString(row->name_id) : GetTextData("ショップの商品")->text;
}

}  // namespace tovrik
