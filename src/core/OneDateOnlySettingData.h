// What the user has set for this day only.
#pragma once

#include "src/core/Singleton.h"
#include "src/core/util/DateTime.h"

#include <string>

namespace tovrik {

// Kept as "OneDateOnlySetting.dat"; a day ends at 03:59:59 on the app's clock. Whoever changes a flag calls
// Save.
class OneDateOnlySettingData : public Singleton<OneDateOnlySettingData> {
 public:
  std::string reset_date_time_stamp;
  int should_show_missing_parts_release_dialog = 0;  // 1: not again today

  void Load();
  void Save() const;  // tells the user when that is impossible
  // At every page start: a new day drops the flags.
  void Reset();
  bool ShouldShowMissingPartsReleaseDialog() const { return should_show_missing_parts_release_dialog == 0; }
  static DateTime GetResetDate();  // the next one

 private:
  static std::string FilePath();
  void StartDay();
  bool Write() const;

  BOOST_DESCRIBE_CLASS(OneDateOnlySettingData, (),
                       (reset_date_time_stamp, should_show_missing_parts_release_dialog), (), ())
};

}  // namespace tovrik
