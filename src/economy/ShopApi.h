// Calls about the shop.
#pragma once

#include "src/content/EconomyTables.h"
#include "src/core/util/JapanTime.h"
#include "src/core/util/OrderedMap.h"
#include "src/net/apimgr/ApiMgrBase.h"
#include "src/net/apimgr/ResponseItemData.h"

#include <map>

namespace tovrik {

// An item that was bought or is to be.
struct ResponsePurchaseData {
  int exchange_id = 0;
  int shop_item_id = 0;
  int purchases_num = 0;
  BOOST_DESCRIBE_CLASS(ResponsePurchaseData, (), (exchange_id, shop_item_id, purchases_num), (), ())
};

struct RequestPurchaseModel : RequestModelBase {
  std::vector<ResponsePurchaseData> purchases_data;
  BOOST_DESCRIBE_CLASS(RequestPurchaseModel, (RequestModelBase), (purchases_data), (), ())
};

// An item on sale.
struct ResponseShopData {
  int shop_item_id = 0;
  std::string end_time;
  int purchases_count = 0;
  JapanTime start_time;

  // ---- No screen calls these ----
  const JapanTime& StartTime() const { return start_time; }

  BOOST_DESCRIBE_CLASS(ResponseShopData, (), (shop_item_id, end_time, purchases_count, start_time), (), ())
};

struct ResponseShopModel : ResponseModelBase {
  std::vector<ResponseShopData> shop_item_data;
  BOOST_DESCRIBE_CLASS(ResponseShopModel, (ResponseModelBase), (shop_item_data), (), ())
};

struct ResponsePurchaseModel : ResponseModelBase {
  int is_send_present_box = 0;
  std::vector<ResponsePurchaseData> purchases_data;
  std::vector<ResponseShopData> shop_item_data;
  std::vector<ResponseItemData> add_item_data;
  BOOST_DESCRIBE_CLASS(ResponsePurchaseModel, (ResponseModelBase),
                       (is_send_present_box, purchases_data, shop_item_data, add_item_data), (), ())
};

struct ResponsePurchaseHistoryData {
  int shop_item_id = 0;
  int purchases_num = 0;
  int pay_type = 0;
  std::string purchases_date;
  BOOST_DESCRIBE_CLASS(ResponsePurchaseHistoryData, (),
                       (shop_item_id, purchases_num, pay_type, purchases_date), (), ())
};

struct ResponsePurchaseHistoryModel : ResponseModelBase {
  std::vector<ResponsePurchaseHistoryData> purchases_history;
  BOOST_DESCRIBE_CLASS(ResponsePurchaseHistoryModel, (ResponseModelBase), (purchases_history), (), ())
};

// What the shop sells, by type and tab. A list that was handed out stays as it is when the next is built.
class ApiShopMgr : public ApiMgrOf<ResponseShopModel> {
 public:
  ApiShopMgr() : ApiMgrOf("shop/list") {}

  struct ShopDataModel {
    bool is_sold_out = false;
    JapanTime startDateTime;
    std::string end_time;
    int purchases_count = 0;
    JapanTime lastShowTime;  // when the user last saw its tab
    bool isShowNew = false;  // set by the views
    std::shared_ptr<const MShopModel> model;
  };
  using ShopDataList = std::vector<std::shared_ptr<ShopDataModel>>;

  void CreateShopDataDictionary(const MShopModelMgr& rows);
  std::shared_ptr<ShopDataModel> Find(int shop_item_id) const;
  // None when there is nothing in the tab.
  std::shared_ptr<ShopDataList> FindShopDataByKey(int shop_type, int shop_kind) const;
  std::shared_ptr<ShopDataList> FindShopDataByPickup(int shop_type) const;
  // Takes the new state from the reply to a purchase.
  void UpdateShopDataPurchasesCount(const ResponsePurchaseModel& purchase, const MShopModelMgr& rows);

  // ---- No screen calls these ----
  // All that is paid with money.
  ShopDataList GetIAPShopDataList() const;

 private:
  ShopDataList GetAll() const;

  OrderedMap<int, OrderedMap<int, std::shared_ptr<ShopDataList>>> _shopDataDictionary;  // type, kind
  std::map<int, std::shared_ptr<ShopDataList>> _shopDataPickupDictionary;               // type
};

// Buys one of an item that isn't paid with money.
class ApiPurchasesMgr : public ApiMgrOf<ResponsePurchaseModel> {
 public:
  ApiPurchasesMgr() : ApiMgrOf("shop/buy") {}
  void CreateRequest(const MShopModel& row) {
    SetRequest(RequestPurchaseModel{
        .purchases_data = {{.exchange_id = 0, .shop_item_id = row.shop_item_id, .purchases_num = 1}}});
  }
};

struct PurchaseHistoryDataModel {
  ResponsePurchaseHistoryData histtory_data;
  std::string name;  // in the current language
  std::string font_name;
};

class ApiPurchasesHistoryMgr : public ApiMgrOf<ResponsePurchaseHistoryModel> {
 public:
  ApiPurchasesHistoryMgr() : ApiMgrOf("shop/history") {}

  using HistoryDataList = std::vector<PurchaseHistoryDataModel>;

  void ClearAll() override;
  void CreateDictionaryData(const MShopModelMgr& rows);
  // None when nothing was paid that way.
  const HistoryDataList* FindHistoryDataByKey(int pay_type) const {
    return _historyDataDictionary.Find(pay_type);
  }

 private:
  OrderedMap<int, HistoryDataList> _historyDataDictionary;
};

}  // namespace tovrik
