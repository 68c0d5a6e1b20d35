// The whole record of a user, as tools for developers get it.
#pragma once

#include "src/net/apimgr/ResponseLoginBonusModel.h"
#include "src/net/apimgr/TutorialApi.h"

#include <vector>

namespace tovrik {

// Fields have to be listed in the description at the end as well, since ToJson goes by that list.
struct IUserModel {
  int user_id = 0;
  std::string unique_str;
  std::string user_name;
  int birthday = 0;
  int lv = 0;
  int exp = 0;
  std::vector<ResponseLoginBonusModel> login_bonus_data;
  TutorialSaveData tutorial_data;
  int user_visible_id = 0;

  // ---- No screen calls these ----
  const IUserModel& GetModel() const { return *this; }
  std::string GetJson() const { return engine::ToJson(*this); }
  const std::string& GetUniqueStr() const { return unique_str; }
  // The id alone decides; two records of one user with different levels are still equal.
  bool IsEqualUser(const IUserModel& other) const { return user_id == other.user_id; }
  // Copies just the level and the experience: name, ids, bonuses and tutorial of the destination
  // stay. With a null on either side nothing happens.
  static void CopyParam_shallow(IUserModel* destination, const IUserModel* source) {
    if (destination == nullptr || source == nullptr) return;
    destination->lv = source->lv;
    destination->exp = source->exp;
  }

  BOOST_DESCRIBE_CLASS(IUserModel, (),
                       (user_id, unique_str, user_name, birthday, lv, exp, login_bonus_data, tutorial_data,
                        user_visible_id),
                       (), ())
};

}  // namespace tovrik
