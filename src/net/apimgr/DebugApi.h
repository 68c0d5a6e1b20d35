// For developers; ApiDebugAddItemMgr stands with the items.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"

namespace tovrik {

// Has the server run its regular jobs for the social network.
class ApiDebugSnsCronMgr : public ApiMgrOf<ResponseModelBase> {
 public:
  ApiDebugSnsCronMgr() : ApiMgrOf("debug/app_sns_cron") {}
};

}  // namespace tovrik
