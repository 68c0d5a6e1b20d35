// Calls about the user's items.
#pragma once

#include "src/core/ItemParam.h"
#include "src/net/apimgr/ApiMgrBase.h"
#include "src/net/apimgr/ResponseItemData.h"

#include <map>
#include <optional>

namespace tovrik {

struct RquestItemData {
  std::vector<int> item_type;
  BOOST_DESCRIBE_CLASS(RquestItemData, (), (item_type), (), ())
};

struct RequestItemModel : RequestModelBase {
  RquestItemData item_data;
  BOOST_DESCRIBE_CLASS(RequestItemModel, (RequestModelBase), (item_data), (), ())
};

struct RquestItemSaleData {
  int item_type = 0;
  int item_id = 0;
  int item_id_param1 = 0;
  int item_id_param2 = 0;
  int item_num = 0;
  BOOST_DESCRIBE_CLASS(RquestItemSaleData, (), (item_type, item_id, item_id_param1, item_id_param2, item_num),
                       (), ())
};

struct RequestItemSaleModel : RequestModelBase {
  std::optional<std::vector<RquestItemSaleData>> item_data;
  BOOST_DESCRIBE_CLASS(RequestItemSaleModel, (RequestModelBase), (item_data), (), ())
};

struct RquestItemLockData {
  int item_type = 0;
  int item_id = 0;
  int item_id_param1 = 0;
  int item_id_param2 = 0;
  int item_lock = 0;
  BOOST_DESCRIBE_CLASS(RquestItemLockData, (),
                       (item_type, item_id, item_id_param1, item_id_param2, item_lock), (), ())
};

struct RequestItemLockModel : RequestModelBase {
  std::optional<std::vector<RquestItemLockData>> item_data;
  BOOST_DESCRIBE_CLASS(RequestItemLockModel, (RequestModelBase), (item_data), (), ())
};

struct RequestReleaseItmeData {
  int release_item_data_id = 0;
  BOOST_DESCRIBE_CLASS(RequestReleaseItmeData, (), (release_item_data_id), (), ())
};

struct RequestReleaseItemModel : RequestModelBase {
  std::optional<std::vector<RequestReleaseItmeData>> release_item_data;
  BOOST_DESCRIBE_CLASS(RequestReleaseItemModel, (RequestModelBase), (release_item_data), (), ())
};

struct RequestDebugAddItemModel : RequestModelBase {
  std::vector<ResponseItemData> add_item_data;
  BOOST_DESCRIBE_CLASS(RequestDebugAddItemModel, (RequestModelBase), (add_item_data), (), ())
};

struct ResponseItemModel : ResponseModelBase {
  std::vector<ResponseItemData> item_data;
  BOOST_DESCRIBE_CLASS(ResponseItemModel, (ResponseModelBase), (item_data), (), ())
};

using ResponseItemSaleModel = ResponseItemModel;

struct ResponseReleaseItemModel : ResponseModelBase {
  std::vector<ResponseItemData> release_item_data;
  std::vector<ResponseItemData> unlock_item_data;
  int is_send_present_box = 0;
  BOOST_DESCRIBE_CLASS(ResponseReleaseItemModel, (ResponseModelBase),
                       (release_item_data, unlock_item_data, is_send_present_box), (), ())
};

// Items that end on the same day.
struct ItemLimitData {
  std::string limit_at;
  std::vector<ResponseItemData> data_list;
  BOOST_DESCRIBE_CLASS(ItemLimitData, (), (limit_at, data_list), (), ())
};

struct ResponseDeleteItemListModel : ResponseModelBase {
  std::vector<ItemLimitData> item_limit_data;
  BOOST_DESCRIBE_CLASS(ResponseDeleteItemListModel, (ResponseModelBase), (item_limit_data), (), ())
};

struct ResponseDebugAddItemModel : ResponseModelBase {
  std::vector<ResponseItemData> add_item_data;
  BOOST_DESCRIBE_CLASS(ResponseDebugAddItemModel, (ResponseModelBase), (add_item_data), (), ())
};

class ApiItemMgr : public ApiMgrOf<ResponseItemModel> {
 public:
  ApiItemMgr() : ApiMgrOf("user/item") {}
  void CreateRequest(const std::vector<int>& item_types = {0}) {
    SetRequest(RequestItemModel{.item_data = {.item_type = item_types}});
  }

  // ---- No screen calls these ----
  // The reply's items by their type.
  const std::map<int, std::vector<ResponseItemData>>& GetItemDataDic() const { return _item_data_dic; }

 protected:
  void Load() override;

 private:
  std::map<int, std::vector<ResponseItemData>> _item_data_dic;
};

// The effects for photos alone.
class ApiUserPhotoEffectMgr : public ApiMgrOf<ResponseItemModel> {
 public:
  ApiUserPhotoEffectMgr() : ApiMgrOf("user/item") {}
  void CreateRequest(const std::vector<int>& item_types = {static_cast<int>(ItemType::PhotoEffect)}) {
    SetRequest(RequestItemModel{.item_data = {.item_type = item_types}});
  }

  // ---- No screen calls these ----
  const ResponseItemData* Find(int item_id) const {
    return FindIn(&ResponseItemModel::item_data, &ResponseItemData::item_id, item_id);
  }
  const std::vector<ResponseItemData>& GetItemList() const { return List(&ResponseItemModel::item_data); }
};

class ApiItemSaleMgr : public ApiMgrOf<ResponseItemSaleModel> {
 public:
  ApiItemSaleMgr() : ApiMgrOf("user/item_sale") {}
  void CreateRequest(const std::optional<std::vector<RquestItemSaleData>>& item_data) {
    SetRequest(RequestItemSaleModel{.item_data = item_data});
  }
};

class ApiItemLockMgr : public ApiMgrOf<ResponseItemModel> {
 public:
  ApiItemLockMgr() : ApiMgrOf("user/item_lock") {}
  void CreateRequest(const std::optional<std::vector<RquestItemLockData>>& item_data) {
    SetRequest(RequestItemLockModel{.item_data = item_data});
  }
};

class ApiReleaseItemMgr : public ApiMgrOf<ResponseReleaseItemModel> {
 public:
  ApiReleaseItemMgr() : ApiMgrOf("user/item_release") {}
  void CreateRequest(const std::optional<std::vector<RequestReleaseItmeData>>& release_item_data) {
    SetRequest(RequestReleaseItemModel{.release_item_data = release_item_data});
  }
};

class ApiLimitItemListMgr : public ApiMgrOf<ResponseDeleteItemListModel> {
 public:
  ApiLimitItemListMgr() : ApiMgrOf("user/limit_item_list") {}
  const std::vector<ItemLimitData>& GetAllList() const {
    return List(&ResponseDeleteItemListModel::item_limit_data);
  }
};

// For developers.
class ApiDebugAddItemMgr : public ApiMgrOf<ResponseDebugAddItemModel> {
 public:
  ApiDebugAddItemMgr() : ApiMgrOf("debug/add_item") {}
  void CreateRequest(const RequestDebugAddItemModel& request) { SetRequest(request); }
};

}  // namespace tovrik
