/*
 * Joins the goods in the server's reply with their table rows and sorts them into lists by shop
 * kind, plus one list of pickups. The lookups read only these lists, so CreateShopDataDictionary
 * has to run after a reply has come. A purchase writes its new state into the stored reply and
 * builds the lists again.
 */
#include "src/economy/ExchangeApi.h"

#include "src/core/VekDbg.h"

namespace tovrik {

void ApiExchangeShopMgr::CreateShopDataDictionary(const MExchangeShopModelMgr& rows) {
  _shopDataDictionary.clear();
  // A new list instead of a cleared one: whoever still holds the earlier one keeps its contents.
  _shopDataPickupDictionary = std::make_shared<ShopDataList>();
  for (const ResponseShopData& data : List(&ResponseExchangeShopModel::shop_item_data)) {
    const auto row = rows.Find(data.shop_item_id);
    // Goods without a table row are left out of all lists.
    if (!row) continue;
    const auto item = std::make_shared<ShopDataModel>(
        ShopDataModel{.is_sold_out = IsSoldOut(row->purchases_count, data.purchases_count),
                      .end_time = data.end_time,
                      .purchases_count = data.purchases_count,
                      .use_item_data = Response()->use_item_data,
                      .model = row});
    auto& items = _shopDataDictionary[row->shop_kind];
    if (!items) items = std::make_shared<ShopDataList>();
    items->push_back(item);
    // A pickup is in both lists as the same object, so Find needs to search only those by kind.
    if (row->pickup != 0) _shopDataPickupDictionary->push_back(item);
  }
}

std::shared_ptr<ApiExchangeShopMgr::ShopDataModel> ApiExchangeShopMgr::Find(int shop_item_id) const {
  for (const auto& [kind, items] : _shopDataDictionary)
    for (const auto& item : *items)
      if (item->model->exchange_item_id == shop_item_id) return item;
  return nullptr;
}

std::shared_ptr<ApiExchangeShopMgr::ShopDataList> ApiExchangeShopMgr::FindShopDataByKey(int shop_kind) const {
  const auto* const items = _shopDataDictionary.Find(shop_kind);
  if (items == nullptr) {
    VekDbg::Log("交換所データ 無し : shop_kind = " + std::to_string(shop_kind));
    return nullptr;
  }
  VekDbg::Log("交換所データ数 : " + std::to_string((*items)->size()));
  return *items;
}

std::shared_ptr<ApiExchangeShopMgr::ShopDataList> ApiExchangeShopMgr::FindShopDataByPickup() const {
  if (_shopDataPickupDictionary)
    VekDbg::Log("交換所データ数 : " + std::to_string(_shopDataPickupDictionary->size()));
  return _shopDataPickupDictionary;
}

void ApiExchangeShopMgr::UpdateShopDataPurchasesCount(const ResponseExchangePurchaseModel& purchase,
                                                      const MExchangeShopModelMgr& rows) {
  // The purchase may come before any list was loaded, and the lines below need a reply to write
  // into.
  if (!_response) _response = std::make_shared<ResponseExchangeShopModel>();
  Response()->shop_item_data = purchase.shop_item_data;
  Response()->use_item_data = purchase.use_item_data;
  // Makes new objects for all goods; those handed out before keep their old counts.
  CreateShopDataDictionary(rows);
}

}  // namespace tovrik
