// For developers; ApiDebugAddItemMgr stands with the items.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"

namespace tovrik {

struct RequestDebugSnsCronModel : RequestModelBase {
  std::string job;
  std::string date;  // of the device
  BOOST_DESCRIBE_CLASS(RequestDebugSnsCronModel, (RequestModelBase), (job, date), (), ())
};
struct ResponseDebugSnsCronModel : ResponseModelBase {
  int changed_num = -1;  // works; -1: nothing is ever left to do
  BOOST_DESCRIBE_CLASS(ResponseDebugSnsCronModel, (ResponseModelBase), (changed_num), (), ())
};

// Has the server run one of its jobs for the social network.
class ApiDebugSnsCronMgr : public ApiMgrOf<ResponseDebugSnsCronModel> {
 public:
  ApiDebugSnsCronMgr() : ApiMgrOf("debug/app_sns_cron") {}
  using ApiMgrBase::CreateRequest;
  void CreateRequest(const RequestDebugSnsCronModel& request) { SetRequest(request); }
};

}  // namespace tovrik
