// Calls about the exchanges, where points and items are traded for goods.
#pragma once

#include "src/economy/ShopApi.h"

namespace tovrik {

struct RequestExchangeShopModel : RequestModelBase {
  int exchange_id = 0;
  BOOST_DESCRIBE_CLASS(RequestExchangeShopModel, (RequestModelBase), (exchange_id), (), ())
};

using RequestExchangePurchaseModel = RequestPurchaseModel;

struct ResponseExchangeData {
  int exchange_id = 0;
  int end_flg = 0;
  std::string end_time;
  std::shared_ptr<ResponseItemData> use_item_data;
  BOOST_DESCRIBE_CLASS(ResponseExchangeData, (), (exchange_id, end_flg, end_time, use_item_data), (), ())
};

struct ResponseExchangeModel : ResponseModelBase {
  std::vector<ResponseExchangeData> exchange_data;
  BOOST_DESCRIBE_CLASS(ResponseExchangeModel, (ResponseModelBase), (exchange_data), (), ())
};

// `use_item_data` is what the user pays with, and has left. An `error_code` that isn't 0 is a refusal.
struct ResponseExchangeShopModel : ResponseModelBase {
  int error_code = 0;
  int exchange_id = 0;
  std::shared_ptr<ResponseItemData> use_item_data;
  std::vector<ResponseShopData> shop_item_data;
  BOOST_DESCRIBE_CLASS(ResponseExchangeShopModel, (ResponseModelBase),
                       (error_code, exchange_id, use_item_data, shop_item_data), (), ())
};

struct ResponseExchangePurchaseModel : ResponseModelBase {
  int error_code = 0;
  int is_send_present_box = 0;
  int exchange_id = 0;
  std::vector<ResponsePurchaseData> purchases_data;
  std::vector<ResponseShopData> shop_item_data;
  std::vector<ResponseItemData> add_item_data;
  std::shared_ptr<ResponseItemData> use_item_data;
  BOOST_DESCRIBE_CLASS(ResponseExchangePurchaseModel, (ResponseModelBase),
                       (error_code, is_send_present_box, exchange_id, purchases_data, shop_item_data,
                        add_item_data, use_item_data),
                       (), ())
};

class ApiExchangeMgr : public ApiMgrOf<ResponseExchangeModel> {
 public:
  ApiExchangeMgr() : ApiMgrOf("exchange/top") {}

  // ---- No screen calls these ----
  const ResponseExchangeData* Find(int exchange_id) const {
    return FindIn(&ResponseExchangeModel::exchange_data, &ResponseExchangeData::exchange_id, exchange_id);
  }
};

// The goods of one exchange, by tab.
class ApiExchangeShopMgr : public ApiMgrOf<ResponseExchangeShopModel> {
 public:
  ApiExchangeShopMgr() : ApiMgrOf("exchange/list") {}

  struct ShopDataModel {
    bool is_sold_out = false;
    std::string end_time;
    int purchases_count = 0;
    std::shared_ptr<ResponseItemData> use_item_data;
    std::shared_ptr<const MExchangeShopModel> model;
  };
  using ShopDataList = std::vector<std::shared_ptr<ShopDataModel>>;

  void CreateRequest(int exchange_id) { SetRequest(RequestExchangeShopModel{.exchange_id = exchange_id}); }
  void CreateShopDataDictionary(const MExchangeShopModelMgr& rows);
  // None when there is nothing in the tab.
  std::shared_ptr<ShopDataList> FindShopDataByKey(int shop_kind) const;
  std::shared_ptr<ShopDataList> FindShopDataByPickup() const;
  // Takes the new state from the reply to an exchange.
  void UpdateShopDataPurchasesCount(const ResponseExchangePurchaseModel& purchase,
                                    const MExchangeShopModelMgr& rows);

  // ---- No screen calls these ----
  std::shared_ptr<ShopDataModel> Find(int shop_item_id) const;

 private:
  OrderedMap<int, std::shared_ptr<ShopDataList>> _shopDataDictionary;  // by kind
  std::shared_ptr<ShopDataList> _shopDataPickupDictionary;             // none before the first build
};

// Takes one of a good.
class ApiExchangePurchasesMgr : public ApiMgrOf<ResponseExchangePurchaseModel> {
 public:
  ApiExchangePurchasesMgr() : ApiMgrOf("exchange/purchases") {}
  void CreateRequest(const MExchangeShopModel& row) {
    SetRequest(RequestExchangePurchaseModel{
        .purchases_data = {
            {.exchange_id = row.exchange_id, .shop_item_id = row.exchange_item_id, .purchases_num = 1}}});
  }
};

}  // namespace tovrik
