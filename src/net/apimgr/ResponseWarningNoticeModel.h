// A notice of the login reply, shown when a page of its scene starts.
#pragma once

#include "engine/data/Json.h"

#include <string>

namespace tovrik {

struct ResponseWarningNoticeModel {
  int warning_notice_id = 0;
  std::string scene_name;
  int platform = 0;  // 0 every platform, 1 Android, 2 iOS
  bool hide_check = false;
  int title_id = 0;
  int text_id = 0;
  bool disp_flg = false;
  BOOST_DESCRIBE_CLASS(ResponseWarningNoticeModel, (),
                       (warning_notice_id, scene_name, platform, hide_check, title_id, text_id, disp_flg), (),
                       ())
};

}  // namespace tovrik
