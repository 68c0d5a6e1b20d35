// What the shop sells.
#pragma once

#include "server/game/Call.h"

namespace server {

// When something new came into each tab of the shop, by the keys that the app has for them.
json::object ShopNews(const Call& call);
// Whether it is for sale now, and the user hasn't bought all that he may.
bool IsForSale(const Call& call, int64_t shop_item_id);

}  // namespace server
