/*
 * Groups the shop's reply by type and kind so that a tab can find its items, and does the same for
 * past purchases by pay type. CreateShopDataDictionary joins each entry of the reply with its
 * table row; a second dictionary holds the pickups again by type. After a purchase the new shop
 * list replaces the old one and both dictionaries are rebuilt, so the finders give what the last
 * build left. The history is built in a step of its own.
 */
#include "src/economy/ShopApi.h"

#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/economy/shop/ShopPage.h"

namespace tovrik {

namespace {

JapanTime LastShowTime(const MShopModel& row) {
  const auto& badges = ShopPage::BadgeManager::Instance();
  const JapanTime time = badges.GetShowTime(row.shop_type, row.shop_kind);
  // A digital pickup stands in two tabs, so the later visit counts: its own tab at 10:00 and the
  // pickup tab at 12:00 give 12:00.
  if (row.shop_type != ShopPage::DIGITAL_ITEM || row.pickup == 0) return time;
  return std::max(time, badges.GetShowTime(row.shop_type, static_cast<int>(ShopPage::SHOP_KIND::PICKUP)));
}

void Add(std::shared_ptr<ApiShopMgr::ShopDataList>& list,
         const std::shared_ptr<ApiShopMgr::ShopDataModel>& item) {
  if (!list) list = std::make_shared<ApiShopMgr::ShopDataList>();
  list->push_back(item);
}

}  // namespace

void ApiShopMgr::CreateShopDataDictionary(const MShopModelMgr& rows) {
  _shopDataDictionary.clear();
  _shopDataPickupDictionary.clear();
  for (const ResponseShopData& data : List(&ResponseShopModel::shop_item_data)) {
    const auto row = rows.Find(data.shop_item_id);
    // An entry without a table row is left out, as the type and kind to file it under come from
    // the row.
    if (!row) continue;
    const auto item = std::make_shared<ShopDataModel>(
        ShopDataModel{.is_sold_out = IsSoldOut(row->purchases_count, data.purchases_count),
                      .startDateTime = data.start_time,
                      .end_time = data.end_time,
                      .purchases_count = data.purchases_count,
                      .lastShowTime = LastShowTime(*row),
                      .model = row});
    Add(_shopDataDictionary[row->shop_type][row->shop_kind], item);
    // The same object goes into both dictionaries, so what a view sets on it in one list shows in
    // the other.
    if (row->pickup != 0) Add(_shopDataPickupDictionary[row->shop_type], item);
  }
}

// Reads the main dictionary alone; adding the pickups would list them twice.
ApiShopMgr::ShopDataList ApiShopMgr::GetAll() const {
  ShopDataList all;
  for (const auto& [type, kinds] : _shopDataDictionary)
    for (const auto& [kind, items] : kinds) all.insert(all.end(), items->begin(), items->end());
  return all;
}

std::shared_ptr<ApiShopMgr::ShopDataModel> ApiShopMgr::Find(int shop_item_id) const {
  for (const auto& item : GetAll())
    if (item->model->shop_item_id == shop_item_id) return item;
  return nullptr;
}

// PICKUP and NONE get a new list on each call, other kinds the stored one. The items in them are
// shared either way. Null means that the type, or the kind asked for, has no entry.
std::shared_ptr<ApiShopMgr::ShopDataList> ApiShopMgr::FindShopDataByKey(int shop_type, int shop_kind) const {
  const auto none = [&] {
    VekDbg::Log("ショップデータ 無し : shop_type = " + std::to_string(shop_type) +
                ", shop_kind = " + std::to_string(shop_kind));
    return nullptr;
  };
  const auto* const kinds = _shopDataDictionary.Find(shop_type);
  if (kinds == nullptr) return none();
  switch (static_cast<ShopPage::SHOP_KIND>(shop_kind)) {
    case ShopPage::SHOP_KIND::PICKUP: {
      const auto pickup = _shopDataPickupDictionary.find(shop_type);
      // A known type without pickups gives an empty list here, where FindShopDataByPickup gives
      // null.
      return pickup == _shopDataPickupDictionary.end() ? std::make_shared<ShopDataList>()
                                                       : std::make_shared<ShopDataList>(*pickup->second);
    }
    case ShopPage::SHOP_KIND::NONE: {
      const auto all = std::make_shared<ShopDataList>();
      for (const auto& [kind, items] : *kinds) all->insert(all->end(), items->begin(), items->end());
      return all;
    }
    default: {
      const auto* const items = kinds->Find(shop_kind);
      if (items == nullptr) return none();
      VekDbg::Log("ショップデータ数 : " + std::to_string((*items)->size()));
      return *items;
    }
  }
}

std::shared_ptr<ApiShopMgr::ShopDataList> ApiShopMgr::FindShopDataByPickup(int shop_type) const {
  const auto found = _shopDataPickupDictionary.find(shop_type);
  if (found == _shopDataPickupDictionary.end()) {
    VekDbg::Log("ショップデータ 無し : shop_type = " + std::to_string(shop_type));
    return nullptr;
  }
  VekDbg::Log("ショップデータ数 : " + std::to_string(found->second->size()));
  return found->second;
}

ApiShopMgr::ShopDataList ApiShopMgr::GetIAPShopDataList() const {
  ShopDataList items = GetAll();
  std::erase_if(items,
                [](const auto& item) { return item->model->pay_type != MShopModel::PayType::RealMoney; });
  return items;
}

void ApiShopMgr::UpdateShopDataPurchasesCount(const ResponsePurchaseModel& purchase,
                                              const MShopModelMgr& rows) {
  if (!_response) _response = std::make_shared<ResponseShopModel>();
  Response()->shop_item_data = purchase.shop_item_data;
  // Builds new items: one that a caller got earlier keeps its old count and has to be looked up
  // again.
  CreateShopDataDictionary(rows);
}

void ApiPurchasesHistoryMgr::ClearAll() {
  ApiMgrOf::ClearAll();
  _historyDataDictionary.clear();
}

void ApiPurchasesHistoryMgr::CreateDictionaryData(const MShopModelMgr& rows) {
  // Without this a second build would list each purchase twice.
  _historyDataDictionary.clear();
  for (const auto& data : List(&ResponsePurchaseHistoryModel::purchases_history)) {
    // What is no longer in the tables was bought all the same: it is listed without a name.
    const auto row = rows.Find(data.shop_item_id);
    const auto name = row ? MDataMgr::Instance().GetTextData(row->name_id) : nullptr;
    // Pay types 1, 2, 1 in the reply give two entries under 1 and one under 2, in the reply's
    // order.
    _historyDataDictionary[data.pay_type].push_back(
        {.histtory_data = data, .name = name ? name->text : "", .font_name = name ? name->font_name : ""});
  }
}

}  // namespace tovrik
