// The banners of the home screen.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"

namespace tovrik {

struct ResponseHomeBannerData {
  int home_banner_id = 0;
  std::string end_time;
  BOOST_DESCRIBE_CLASS(ResponseHomeBannerData, (), (home_banner_id, end_time), (), ())
};

struct ResponseHomeModel : ResponseModelBase {
  std::vector<ResponseHomeBannerData> home_banner_data;
  int is_exit_present_data = 0;
  BOOST_DESCRIBE_CLASS(ResponseHomeModel, (ResponseModelBase), (home_banner_data, is_exit_present_data), (),
                       ())
};

class ApiHomeMgr : public ApiMgrOf<ResponseHomeModel> {
 public:
  ApiHomeMgr() : ApiMgrOf("home/top") {}

  // ---- No screen calls these ----
  const ResponseHomeBannerData* Find(int home_banner_id) const {
    return FindIn(&ResponseHomeModel::home_banner_data, &ResponseHomeBannerData::home_banner_id,
                  home_banner_id);
  }
};

}  // namespace tovrik
