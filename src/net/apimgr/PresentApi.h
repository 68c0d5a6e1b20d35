// Calls about the present box.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"

namespace tovrik {

struct ResponsePresentData {
  int index = 0;
  int item_type = 0;
  int item_id = 0;
  int item_id_param1 = 0;
  int item_id_param2 = 0;
  int item_num = 0;
  std::string title_text;
  std::string expiration_at;
  std::string received_at;
  int change_gold = 0;
  BOOST_DESCRIBE_CLASS(ResponsePresentData, (),
                       (index, item_type, item_id, item_id_param1, item_id_param2, item_num, title_text,
                        expiration_at, received_at, change_gold),
                       (), ())
};

struct RequestPresentGetModel : RequestModelBase {
  std::vector<int> present_get_data;
  BOOST_DESCRIBE_CLASS(RequestPresentGetModel, (RequestModelBase), (present_get_data), (), ())
};

struct RequestPresentSaleModel : RequestModelBase {
  std::vector<int> present_sale_data;
  BOOST_DESCRIBE_CLASS(RequestPresentSaleModel, (RequestModelBase), (present_sale_data), (), ())
};

struct ResponsePresentListModel : ResponseModelBase {
  std::vector<ResponsePresentData> present_list;
  std::vector<ResponsePresentData> present_limit_list;
  BOOST_DESCRIBE_CLASS(ResponsePresentListModel, (ResponseModelBase), (present_list, present_limit_list), (),
                       ())
};

// What was sold because there was no room for it.
struct PresentSaleInfo {
  int gold_before = 0;
  int gold_after = 0;
  std::vector<ResponsePresentData> present_sale_list;
  BOOST_DESCRIBE_CLASS(PresentSaleInfo, (), (gold_before, gold_after, present_sale_list), (), ())
};

struct ResponsePresentGetModel : ResponseModelBase {
  int is_time_limit_over = 0;
  int is_have_limit_over = 0;
  std::vector<ResponsePresentData> present_get_list;
  std::vector<ResponsePresentData> present_list;
  std::vector<ResponsePresentData> present_limit_list;
  std::shared_ptr<PresentSaleInfo> present_sale_info;
  BOOST_DESCRIBE_CLASS(ResponsePresentGetModel, (ResponseModelBase),
                       (is_time_limit_over, is_have_limit_over, present_get_list, present_list,
                        present_limit_list, present_sale_info),
                       (), ())
};

struct ResponsePresentHistoryModel : ResponseModelBase {
  std::vector<ResponsePresentData> present_history_list;
  BOOST_DESCRIBE_CLASS(ResponsePresentHistoryModel, (ResponseModelBase), (present_history_list), (), ())
};

struct ResponsePresentSaleModel : ResponseModelBase {
  std::vector<ResponsePresentData> present_sale_list;
  std::vector<ResponsePresentData> present_list;
  std::vector<ResponsePresentData> present_limit_list;
  int is_not_sale_item = 0;
  int sale_gold = 0;
  BOOST_DESCRIBE_CLASS(ResponsePresentSaleModel, (ResponseModelBase),
                       (present_sale_list, present_list, present_limit_list, is_not_sale_item, sale_gold), (),
                       ())
};

// Every reply about the box but its history brings both of its lists.
template <class Model>
class ApiPresentBoxMgrOf : public ApiMgrOf<Model> {
 public:
  // ---- No screen calls these ----
  const std::vector<ResponsePresentData>& GetPresentList() const { return this->List(&Model::present_list); }
  const std::vector<ResponsePresentData>& GetPresentLimitList() const {
    return this->List(&Model::present_limit_list);
  }

 protected:
  using ApiMgrOf<Model>::ApiMgrOf;
};

class ApiPresentListMgr : public ApiPresentBoxMgrOf<ResponsePresentListModel> {
 public:
  ApiPresentListMgr() : ApiPresentBoxMgrOf("present/list") {}
};

class ApiPresentGetMgr : public ApiPresentBoxMgrOf<ResponsePresentGetModel> {
 public:
  ApiPresentGetMgr() : ApiPresentBoxMgrOf("present/get") {}
  void CreateRequest(const std::vector<int>& indexes = {}) {
    SetRequest(RequestPresentGetModel{.present_get_data = indexes});
  }
};

class ApiPresentSaleMgr : public ApiPresentBoxMgrOf<ResponsePresentSaleModel> {
 public:
  ApiPresentSaleMgr() : ApiPresentBoxMgrOf("present/sale") {}
  void CreateRequest(const std::vector<int>& indexes = {}) {
    SetRequest(RequestPresentSaleModel{.present_sale_data = indexes});
  }
};

class ApiPresentHistoryMgr : public ApiMgrOf<ResponsePresentHistoryModel> {
 public:
  ApiPresentHistoryMgr() : ApiMgrOf("present/history") {}
  const std::vector<ResponsePresentData>& GetPresentHistoryList() const {
    return List(&ResponsePresentHistoryModel::present_history_list);
  }
};

}  // namespace tovrik
