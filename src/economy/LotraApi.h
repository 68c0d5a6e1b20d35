// Calls about the lotras, the app's draws.
#pragma once

#include "src/content/EconomyTables.h"
#include "src/net/apimgr/ApiMgrBase.h"
#include "src/net/apimgr/ResponseItemData.h"

#include <optional>

namespace tovrik {

struct RequestLotraData {
  int lotra_id = 0;
  int lotra_num = 0;
  int use_ticket = 0;
  BOOST_DESCRIBE_CLASS(RequestLotraData, (), (lotra_id, lotra_num, use_ticket), (), ())
};

struct RequestLotraResultModel : RequestModelBase {
  int is_all = 0;
  int discount_id = 0;
  std::optional<RequestLotraData> lotra_data;
  BOOST_DESCRIBE_CLASS(RequestLotraResultModel, (RequestModelBase), (is_all, discount_id, lotra_data), (), ())
};

struct RequestLotraResetModel : RequestModelBase {
  int lotra_id = 0;
  BOOST_DESCRIBE_CLASS(RequestLotraResetModel, (RequestModelBase), (lotra_id), (), ())
};

struct ResponseLotraDiscountData {
  int lotra_discount_id = 0;
  int discount_purchases_count = 0;
  BOOST_DESCRIBE_CLASS(ResponseLotraDiscountData, (), (lotra_discount_id, discount_purchases_count), (), ())
};

struct ResponseLotraData {
  int lotra_id = 0;
  std::string end_time;
  int purchases_count = 0;
  int box_max_num = 0;
  int box_num = 0;
  std::vector<ResponseLotraDiscountData> lotra_discount_list;
  BOOST_DESCRIBE_CLASS(ResponseLotraData, (),
                       (lotra_id, end_time, purchases_count, box_max_num, box_num, lotra_discount_list), (),
                       ())
};

struct ResponseLotraModel : ResponseModelBase {
  std::vector<ResponseLotraData> lotra_data;
  BOOST_DESCRIBE_CLASS(ResponseLotraModel, (ResponseModelBase), (lotra_data), (), ())
};

using ResponseLotraResetModel = ResponseLotraModel;

struct ResponseLotraItem {
  int item_type = 0;
  int item_id = 0;
  int item_id_param1 = 0;
  int item_id_param2 = 0;
  int num = 0;
  int new_flg = 0;
  BOOST_DESCRIBE_CLASS(ResponseLotraItem, (),
                       (item_type, item_id, item_id_param1, item_id_param2, num, new_flg), (), ())
};

struct ResponseLotraResultData {
  std::vector<ResponseLotraItem> item;
  int rarity = 0;
  BOOST_DESCRIBE_CLASS(ResponseLotraResultData, (), (item, rarity), (), ())
};

struct ResponseLotraResultModel : ResponseModelBase {
  int hope_rarity = 0;
  int is_send_present_box = 0;
  std::vector<ResponseLotraResultData> result_data;
  std::vector<ResponseLotraData> lotra_data;
  std::vector<ResponseItemData> use_item_data;
  std::vector<ResponseItemData> add_item_data;
  BOOST_DESCRIBE_CLASS(ResponseLotraResultModel, (ResponseModelBase),
                       (hope_rarity, is_send_present_box, result_data, lotra_data, use_item_data,
                        add_item_data),
                       (), ())
};

struct ResponseLotraCheckData {
  std::vector<ResponseLotraItem> item;
  int percent = 0;
  int item_num = 0;
  int item_max_num = 0;
  BOOST_DESCRIBE_CLASS(ResponseLotraCheckData, (), (item, percent, item_num, item_max_num), (), ())
};

struct ResponseLotraCheckModel : ResponseModelBase {
  std::vector<ResponseLotraCheckData> result_data;
  BOOST_DESCRIBE_CLASS(ResponseLotraCheckModel, (ResponseModelBase), (result_data), (), ())
};

// The lotras that the user can draw now.
class ApiLotraMgr : public ApiMgrOf<ResponseLotraModel> {
 public:
  ApiLotraMgr() : ApiMgrOf("lotra/list") {}

  struct LotraDataModel {
    bool is_sold_out = false;  // those aren't listed
    int purchases_count = 0;
    std::string end_time;
    int box_max_num = 0;
    int box_num = 0;
    std::vector<ResponseLotraDiscountData> lotra_discount_list;
    std::shared_ptr<const MLotraModel> model;
    std::vector<ResponseItemData> use_item_data;  // the cost and the discount that the user has chosen
    int lotra_discount_id = -1;

    bool IsBox() const { return model->lotra_type == MLotraModel::BOX; }
    // Whether so many can be drawn; only boxes run out.
    bool Holds(int count) const { return !IsBox() || box_num >= count; }
  };
  using LotraDataList = std::vector<std::shared_ptr<LotraDataModel>>;

  // Builds the list anew from the reply: by priority, then by id.
  void CreateLotraData(const MLotraModelMgr& rows);
  const LotraDataList& GetLotraDataList() const { return _lotraDataList; }
  std::shared_ptr<LotraDataModel> Find(int lotra_id) const;
  // Takes the new state from the reply to a draw or a reset; the list stays until it is built again.
  void OverrideLotraData(const std::vector<ResponseLotraData>& lotra_data);

 private:
  LotraDataList _lotraDataList;
};

class ApiLotraResultMgr : public ApiMgrOf<ResponseLotraResultModel> {
 public:
  ApiLotraResultMgr() : ApiMgrOf("lotra/result") {}
  void CreateRequest(const RequestLotraResultModel& request) { SetRequest(request); }

 protected:
  // Each draw gives something: a reply without it is none, and what was paid isn't settled by it.
  void Load() override;
};

// What the lotra may give.
class ApiLotraCheckMgr : public ApiMgrOf<ResponseLotraCheckModel> {
 public:
  ApiLotraCheckMgr() : ApiMgrOf("lotra/check") {}
  void CreateRequest(const RequestLotraResultModel& request) { SetRequest(request); }
};

class ApiLotraResetMgr : public ApiMgrOf<ResponseLotraResetModel> {
 public:
  ApiLotraResetMgr() : ApiMgrOf("lotra/reset") {}
  void CreateRequest(const RequestLotraResetModel& request) { SetRequest(request); }
};

}  // namespace tovrik
