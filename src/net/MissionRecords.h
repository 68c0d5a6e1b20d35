// What the server tells of the user's missions.
#pragma once

#include "engine/data/Json.h"

#include <string>

namespace tovrik {

// The two numbers are read as flags. With is_cmp 1, is_acquired 0 makes IsAcquiredOK true and 1
// makes IsClear true; with both 0, IsNonCmp holds. With is_acquired alone set, none of the three
// does.
struct IMissionModel {
  int mission_id = 0;
  int is_acquired = 0;  // its reward was taken
  int is_cmp = 0;

  static IMissionModel CreateDummy(int mission_id) { return {.mission_id = mission_id}; }
  bool IsCmp() const { return is_cmp != 0; }
  bool IsAcquired() const { return is_acquired != 0; }
  bool IsClear() const { return IsCmp() && IsAcquired(); }
  bool IsAcquiredOK() const { return IsCmp() && !IsAcquired(); }
  bool IsNonCmp() const { return !IsCmp() && !IsAcquired(); }
  BOOST_DESCRIBE_CLASS(IMissionModel, (), (mission_id, is_acquired, is_cmp), (), ())
};

struct IMissionCntModel {
  std::string mission_cnt_id;
  // Compared as text by IsResetTime, so its "never" date has to match to the character.
  std::string reset_time;  // "yyyy-MM-dd HH:mm:ss"
  int cnt = 0;

  // The count is 0 and the reset time empty, so IsResetTime is false for it.
  static IMissionCntModel CreateDummy(const std::string& mission_cnt_id) {
    return {.mission_cnt_id = mission_cnt_id};
  }
  // Whether it ever starts anew.
  bool IsResetTime() const { return !reset_time.empty() && reset_time != "2099-01-01 00:00:00"; }
  BOOST_DESCRIBE_CLASS(IMissionCntModel, (), (mission_cnt_id, reset_time, cnt), (), ())
};

// Both fields start at 0, which is also what CreateDummy gives.
struct IMissionPointRewardModel {
  int point_id = 0;
  int reward_progress = 0;

  // ---- No screen calls these ----
  static IMissionPointRewardModel CreateDummy() { return {}; }

  BOOST_DESCRIBE_CLASS(IMissionPointRewardModel, (), (point_id, reward_progress), (), ())
};

}  // namespace tovrik
