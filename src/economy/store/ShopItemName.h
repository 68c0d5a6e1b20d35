// What an item of the shop is called.
#pragma once

#include <string>

namespace tovrik {

class MShopModelMgr;

// One that the table doesn't know any more still has a name to show.
std::string ShopItemName(const MShopModelMgr& rows, int shop_item_id);

}  // namespace tovrik
