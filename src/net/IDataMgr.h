// The client's copy of what the server pushes of the user's state with its replies.
#pragma once

#include "src/core/ProjectDefine.h"
#include "src/core/util/JapanTime.h"
#include "src/core/util/UtilJson.h"
#include "src/net/AppSNSRelations.h"
#include "src/net/IPassMgr.h"
#include "src/net/InventoryItem.h"
#include "src/net/MissionRecords.h"
#include "src/net/ShopBadge.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace tovrik {

struct IUser {
  int user_id = 0;
  int lv = 0;
  int exp = 0;
  std::string name;
  int birthday = 0;
  int honor_id = 0;
  JapanTime login_date;
  JapanTime create_date;
  BOOST_DESCRIBE_CLASS(IUser, (), (user_id, lv, exp, name, birthday, honor_id, login_date, create_date), (),
                       ())
};

// The user's stones.
struct IUserCurrency {
  int free_currency = 0;
  int paid_currency = 0;
  int TotalCurrency() const { return free_currency + paid_currency; }
  BOOST_DESCRIBE_CLASS(IUserCurrency, (), (free_currency, paid_currency), (), ())
};

struct IUserInfo {
  int action_num = 0;
  int followed_num = 0;
  bool is_new_followed = false;
  int present_num = 0;
  bool is_exist_mission_reward = false;
  bool is_daily_mission_point_max = false;
  bool is_weekly_mission_point_max = false;

  bool IsExistPresent() const { return present_num > 0; }
  // Takes over what the server told; the rest stays.
  void Update(const Util::JsonDict& values);
};

// A part of the tutorial that belongs to one feature.
struct TutorialPartial {
  int tutorial_partial_id = 0;
  int partial_category = 0;
  BOOST_DESCRIBE_CLASS(TutorialPartial, (), (tutorial_partial_id, partial_category), (), ())
};

struct ITutorial {
  struct TargetLockParam {
    ProjectDefine::ReleaseFunctionLockTarget lock_target{};
    bool is_unlock = false;
    BOOST_DESCRIBE_CLASS(TargetLockParam, (), (lock_target, is_unlock), (), ())
  };
  bool is_tutorial_end = false;
  int tutorial_id = -1;                                // -1 before any
  std::vector<TutorialPartial> tutorial_partial_list;  // finished
  std::vector<TargetLockParam> lock_target_param_list;
  BOOST_DESCRIBE_CLASS(ITutorial, (),
                       (is_tutorial_end, tutorial_id, tutorial_partial_list, lock_target_param_list), (), ())
};

// What the user may still pay; -1 until the server tells.
struct IPurchaseInfo {
  int limit_amount = -1;
  int amount = -1;
  std::vector<int> pending_shop_id_list;
  JapanTime told_at;

  // Months begin at midnight, and the server tells of a new one only with the next login.
  int AmountInMonthOf(const JapanTime& now) const {
    const auto month = [](const JapanTime& time) {
      return std::pair(time.InJapan().Year(), time.InJapan().Month());
    };
    return month(told_at) == month(now) ? amount : 0;
  }
  BOOST_DESCRIBE_CLASS(IPurchaseInfo, (), (limit_amount, amount, pending_shop_id_list), (), ())
};

struct IAppSNSLimit {
  int limit_photo = 0;
  int daliy_limit_photo = 0;
  int limit_movie = 0;
  int daliy_limit_movie = 0;
  BOOST_DESCRIBE_CLASS(IAppSNSLimit, (), (limit_photo, daliy_limit_photo, limit_movie, daliy_limit_movie), (),
                       ())
};

// The user's posts to the in-app social network.
struct IAppSNSInfo {
  int post_photo_num = 0;
  int daily_post_photo_num = 0;
  int post_movie_num = 0;
  int daily_post_movie_num = 0;
  // The album's names of what is posted now.
  std::optional<std::vector<std::string>> posted_name_list;

  // The photo's own record may be wrong: the app may have ended before it was answered.
  bool IsPosted(const std::string& name, bool is_recorded) const {
    return posted_name_list ? std::ranges::count(*posted_name_list, name) > 0 : is_recorded;
  }
  // Whether another fits today, and at all.
  std::pair<bool, bool> GetCanPostPhoto(const IAppSNSLimit& limit) const {
    return {daily_post_photo_num < limit.daliy_limit_photo, post_photo_num < limit.limit_photo};
  }
  std::pair<bool, bool> GetCanPostMovie(const IAppSNSLimit& limit) const {
    return {daily_post_movie_num < limit.daliy_limit_movie, post_movie_num < limit.limit_movie};
  }
  BOOST_DESCRIBE_CLASS(IAppSNSInfo, (),
                       (post_photo_num, daily_post_photo_num, post_movie_num, daily_post_movie_num,
                        posted_name_list),
                       (), ())
};

class IDataMgr {
 public:
  // Applies one pushed part; an empty text is none. Throws JsonError for a text that can't be read; what came
  // before the failure stays applied.
  void UpdateIData(const std::string& text);
  // Told of the missions' counters whenever they are pushed; may be none.
  inline static std::function<void(const std::vector<IMissionCntModel>&)> OnMissionCnt;

  tovrik::IUser& IUser() { return _user; }
  tovrik::IUserCurrency& IUserCurrency() { return _user_currency; }
  tovrik::IUserInfo& IUserInfo() { return _user_info; }
  tovrik::ITutorial& ITutorial() { return _tutorial; }
  tovrik::IPassMgr& IPassMgr() { return _pass_mgr; }
  tovrik::IItemMgr& IItemMgr() { return _item_mgr; }
  tovrik::IAppSNSInfo& IAppSNSInfo() { return _app_sns_info; }
  tovrik::IAppSNSLimit& IAppSNSLimit() { return _app_sns_limit; }
  tovrik::IAppSNSFollowMgr& IAppSNSFollowMgr() { return _app_sns_follow_mgr; }
  tovrik::IAppSNSBlockMgr& IAppSNSBlockMgr() { return _app_sns_block_mgr; }
  tovrik::IPurchaseInfo& IPurchaseInfo() { return _purchase_info; }
  ShopBadge& IShop() { return _shop; }

 private:
  tovrik::IUser _user;
  tovrik::IUserCurrency _user_currency;
  tovrik::IUserInfo _user_info;
  tovrik::ITutorial _tutorial;
  tovrik::IPassMgr _pass_mgr;
  tovrik::IItemMgr _item_mgr;
  tovrik::IAppSNSInfo _app_sns_info;
  tovrik::IAppSNSLimit _app_sns_limit;
  tovrik::IAppSNSFollowMgr _app_sns_follow_mgr;
  tovrik::IAppSNSBlockMgr _app_sns_block_mgr;
  tovrik::IPurchaseInfo _purchase_info;
  ShopBadge _shop;
};

}  // namespace tovrik
