// Calls about the user's account.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"
#include "src/net/apimgr/ResponseLoginBonusModel.h"

namespace tovrik {

struct RequestUserChangeNameModel : RequestModelBase {
  std::string name;
  BOOST_DESCRIBE_CLASS(RequestUserChangeNameModel, (RequestModelBase), (name), (), ())
};

struct ResponseUserChangeNameModel : ResponseModelBase {
  int is_success = 0;
  std::string error_msg;  // key of the text to show
  BOOST_DESCRIBE_CLASS(ResponseUserChangeNameModel, (ResponseModelBase), (is_success, error_msg), (), ())
};

struct ResponseLoginBonusCheckModel : ResponseModelBase {
  std::vector<ResponseLoginBonusModel> login_bonus_data;
  BOOST_DESCRIBE_CLASS(ResponseLoginBonusCheckModel, (ResponseModelBase), (login_bonus_data), (), ())
};

class ApiUserChangeNameMgr : public ApiMgrOf<ResponseUserChangeNameModel> {
 public:
  ApiUserChangeNameMgr() : ApiMgrOf("user/name_change") {}
  void CreateRequest(const RequestUserChangeNameModel& request) { SetRequest(request); }
};

class ApiLoginBonusCheckMgr : public ApiMgrOf<ResponseLoginBonusCheckModel> {
 public:
  ApiLoginBonusCheckMgr() : ApiMgrOf("user/tomorrow_bonus") {}

  // ---- No screen calls these ----
  const ResponseLoginBonusModel* Find(int login_bonus_id) const {
    return FindIn(&ResponseLoginBonusCheckModel::login_bonus_data, &ResponseLoginBonusModel::login_bonus_id,
                  login_bonus_id);
  }
};

class ApiUserDeleteRegisterMgr : public ApiMgrOf<ResponseModelBase> {
 public:
  ApiUserDeleteRegisterMgr() : ApiMgrOf("user/delete_register") {}
};

class ApiUserDeleteCancelMgr : public ApiMgrOf<ResponseModelBase> {
 public:
  ApiUserDeleteCancelMgr() : ApiMgrOf("user/delete_cancel") {}
};

}  // namespace tovrik
