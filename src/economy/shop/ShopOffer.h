// What the views of the shop tell about a row.
#pragma once

#include "src/content/EconomyTables.h"
#include "src/core/Common.h"
#include "src/net/apimgr/ResponseItemData.h"

namespace engine {
class RichText;
}

namespace tovrik {
class LocalizationString;
struct IPass;
}  // namespace tovrik

namespace tovrik::ShopOffer {

// Whether it is paid through the device's store.
inline bool IsMoney(const MShopModel& row) {
  return row.pay_type == MShopModel::PayType::RealMoney && row.price != 0;
}
// Stones as a number, money in the words of that store: empty while it doesn't know the product.
std::string GetPriceText(const MShopModel& row);
// Of what a pass is; none when the user hasn't got it, or no longer.
std::shared_ptr<IPass> FindValidPass(const MShopModel& row);
// How many the user can still buy of a row's `most`; false, and nothing written, without a limit.
bool ShowStock(Ref<RichText> label, int most, int bought);
// What came with a purchase, for the message at its end: a headline, and a line for each item.
std::string ListAdded(const std::vector<ResponseItemData>& items);
// How many the user has of what a draw or a trade is paid with.
int OwnedNum(const ResponseItemData& money);
std::string NameOf(const ResponseItemData& money);
// That the user hasn't enough of it.
void ShowShortage(Ref<RichText> label, const ResponseItemData& money);
// Whether the user can hold more of anything that a row's `item_json` lists: the rest waits in the present
// box. Poses and parts that come along with their figure don't matter.
bool HasRoom(const std::string& item_json);
// Why a list is empty: nothing is sold there now, or the user's filter leaves all of it out.
void ExplainEmptyList(Ref<LocalizationString> label, bool is_filtered);

}  // namespace tovrik::ShopOffer
