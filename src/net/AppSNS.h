// Records of the in-app social network that travel with replies of the game server.
#pragma once

#include "src/core/util/JapanTime.h"
#include "src/net/NumberTextFormat.h"

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace tovrik {

struct AppSNSConstant {
  inline static std::string UrlPrefix;  // of pictures and movies, without a slash at its end
};

namespace AppSNS {

struct AppSNSUser {
  int user_id = 0;
  std::string name;
  JapanTime icon_set_date;

  // Whoever has the same id is the same user, also as another kind of record.
  bool operator==(const AppSNSUser& other) const { return user_id == other.user_id; }
  BOOST_DESCRIBE_CLASS(AppSNSUser, (), (user_id, name, icon_set_date), (), ())
};

struct AppSNSFollowUser : AppSNSUser {
  JapanTime follow_date;
  BOOST_DESCRIBE_CLASS(AppSNSFollowUser, (AppSNSUser), (follow_date), (), ())
};

struct AppSNSBlockUser : AppSNSUser {
  JapanTime block_date;
  BOOST_DESCRIBE_CLASS(AppSNSBlockUser, (AppSNSUser), (block_date), (), ())
};

struct AppSNSReactionUser : AppSNSUser {
  int text_id = 0;  // -1: none
  int icon_id = 0;
  JapanTime reaction_date;
  BOOST_DESCRIBE_CLASS(AppSNSReactionUser, (AppSNSUser), (text_id, icon_id, reaction_date), (), ())
};

enum class ActionType { None = 0, Nice = 1 };

// A work that someone has posted.
struct AppSNSDataSuperClass {
  virtual ~AppSNSDataSuperClass() = default;

  int64_t man_id = 0;
  std::string unique_id;
  int user_id = 0;
  std::string user_name;
  int user_lv = 0;
  bool is_report = false;
  bool is_mute = false;
  JapanTime icon_set_date;
  JapanTime created_at;
  std::string file_path_prefix;  // of its pictures and movies

  // Behind AppSNSConstant::UrlPrefix and a slash.
  std::string ImageURL() const { return file_path_prefix + "1"; }
  std::string ThumbnailURL() const { return file_path_prefix + "9"; }
  std::string MovieURL() const { return file_path_prefix + "3"; }
  std::string MovieLocalFilePath() const { return file_path_prefix + "3.mp4"; }  // as the device calls it

  // ---- No screen calls these ----
  std::string MetaDataURL() const { return file_path_prefix + "2"; }

  BOOST_DESCRIBE_CLASS(AppSNSDataSuperClass, (),
                       (man_id, unique_id, user_id, user_name, user_lv, is_report, is_mute, icon_set_date,
                        created_at, file_path_prefix),
                       (), ())
};

struct AppSNSData : AppSNSDataSuperClass {
  bool is_movie = false;
  int action_num = 0;
  int action = 0;  // the user's own, an ActionType
  int reaction_num = 0;
  int reaction_text_id = -1;
  int reaction_icon_id = -1;
  bool is_action_open = false;  // the server hasn't answered to the last tap on "nice"
  BOOST_DESCRIBE_CLASS(AppSNSData, (AppSNSDataSuperClass),
                       (is_movie, action_num, action, reaction_num, reaction_text_id, reaction_icon_id), (),
                       ())
};

// An entry of a contest.
struct ContestData : AppSNSDataSuperClass {
  int rank = 0;
  int ranking_point = 0;
  int vote = 0;
  BOOST_DESCRIBE_CLASS(ContestData, (AppSNSDataSuperClass), (rank, ranking_point, vote), (), ())
};

struct TrendData {
  enum Category { Series = 1, Title = 2, Package = 3 };
  int text_id = 0;
  int category = 0;  // a Category
  int count = 0;
  BOOST_DESCRIBE_CLASS(TrendData, (), (text_id, category, count), (), ())
};

namespace Contest {

enum class ContestStatus {
  NotStart = 0,
  Yokoku = 1,
  JoinPeriod = 2,
  BeforeVotePeriod = 3,
  VotePeriod = 4,
  WaitingResult = 5,
  ResultPeriod = 6,
  EndResult = 7
};

}  // namespace Contest

}  // namespace AppSNS

}  // namespace tovrik

template <std::derived_from<tovrik::AppSNS::AppSNSUser> User>
struct std::hash<User> {
  size_t operator()(const User& user) const { return std::hash<int>()(user.user_id); }
};

template <>
struct engine::JsonFormat<tovrik::AppSNS::Contest::ContestStatus>
    : tovrik::NumberTextFormat<tovrik::AppSNS::Contest::ContestStatus> {};
