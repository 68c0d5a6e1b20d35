/*
 * Decides whether an offer passes the user's filter: the search text, the brand and the further
 * switches must all let it through. Passes reads the offer's items from their JSON once and shares
 * them among the checks. Text and brand are compared with the offer itself and with its first
 * item, while the question of what the user lacks goes through the whole set.
 */
#include "src/economy/shop/OfferFilter.h"

#include "src/content/MDataMgr.h"
#include "src/economy/shop/ShopItemSetInfo.h"
#include "src/net/InventoryItem.h"

namespace tovrik::OfferFilter {

namespace {

using Filter = ShopFilter::ShopFilterData;
using Items = std::vector<ShopItemSetInfo::SetItemData>;

ItemCommonData DataOf(const ShopItemSetInfo::SetItemData& item) {
  return MDataMgr::Instance().GetItemCommonData(item.item_type, item.item_id, item.item_id_param1,
                                                item.item_id_param2);
}

// The offer itself is looked at, and then what it has first.
bool CheckInputText(const Filter& filter, const Offer& offer, const Items& items) {
  if (filter.input_text.empty()) return true;
  const MDataMgr& master = MDataMgr::Instance();
  // An id of 0 or less means that there is no series or title, and its name isn't looked up. An
  // offer has no title of its own, hence the 0 passed for it below.
  const auto finds = [&](int series_id, int title_id, const std::string& name) {
    using enum FigureFilter::InputSearchType;
    return (series_id > 0 && filter.Finds(Series, master.GetSeriesName(series_id))) ||
           (title_id > 0 && filter.Finds(Title, master.GetTitleName(title_id))) || filter.Finds(Name, name);
  };
  // The offer's own names come first; the item's data is fetched when they don't match. An offer
  // without items has nothing else to be found by.
  if (finds(offer.series_id, 0, master.GetTextString(offer.name_id))) return true;
  if (items.empty()) return false;
  const ItemCommonData main = DataOf(items.front());
  return finds(main.series_id, main.title_id, main.disp_name);
}

// -1 stands for any brand. With brand 7 selected, an offer of brand 3 still passes if its first
// item is of brand 7; a later item of that brand doesn't help.
bool CheckBrandId(const Filter& filter, const Offer& offer, const Items& items) {
  return filter.select_brand_id == -1 || offer.brand_id == filter.select_brand_id ||
         (!items.empty() && DataOf(items.front()).brand_id == filter.select_brand_id);
}

bool CheckShopOther(const Filter& filter, const std::string& end_time, const Items& items) {
  const auto is_on = [&](ShopFilter::FilterShopOther flag) {
    const auto place = static_cast<size_t>(flag);
    return place >= filter.shop_other_flg_list.size() || filter.shop_other_flg_list[place];
  };
  if (is_on(ShopFilter::FilterShopOther::TimeLimit) && end_time.empty()) return false;
  // One missing item is enough: a set of three of which the user has two passes. A set that he has
  // completely fails, and so does an offer without items, since any_of finds nothing in an empty
  // list.
  return !is_on(ShopFilter::FilterShopOther::NotHave) || std::ranges::any_of(items, [](const auto& item) {
    return !InventoryItem::OfUser().IsHaveItem(item.item_type, item.item_id, item.item_id_param1,
                                               item.item_id_param2);
  });
}

}  // namespace

bool Passes(const Filter& filter, const Offer& offer) {
  const Items items = ShopItemSetInfo::ReadItems(offer.item_json);
  return CheckInputText(filter, offer, items) && CheckBrandId(filter, offer, items) &&
         CheckShopOther(filter, offer.end_time, items);
}

}  // namespace tovrik::OfferFilter
