// Records of the in-app social network that travel with replies of the game server.
#pragma once

#include "src/core/util/DateTime.h"
#include "src/net/NumberTextFormat.h"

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
  StampedDateTime icon_set_date;
  BOOST_DESCRIBE_CLASS(AppSNSUser, (), (user_id, name, icon_set_date), (), ())
};

struct AppSNSFollowUser : AppSNSUser {
  StampedDateTime follow_date;
  BOOST_DESCRIBE_CLASS(AppSNSFollowUser, (AppSNSUser), (follow_date), (), ())
};

struct AppSNSBlockUser : AppSNSUser {
  StampedDateTime block_date;
  BOOST_DESCRIBE_CLASS(AppSNSBlockUser, (AppSNSUser), (block_date), (), ())
};

struct AppSNSReactionUser : AppSNSUser {
  int text_id = 0;  // -1: none
  int icon_id = 0;
  StampedDateTime reaction_date;
  BOOST_DESCRIBE_CLASS(AppSNSReactionUser, (AppSNSUser), (text_id, icon_id, reaction_date), (), ())
};

// A work that someone has posted.
struct AppSNSDataSuperClass {
  int64_t man_id = 0;
  std::string unique_id;
  int user_id = 0;
  std::string user_name;
  int user_lv = 0;
  bool is_report = false;
  bool is_mute = false;
  StampedDateTime icon_set_date;
  StampedDateTime created_at;
  std::string file_path_prefix;  // of its pictures and movies
  BOOST_DESCRIBE_CLASS(AppSNSDataSuperClass, (),
                       (man_id, unique_id, user_id, user_name, user_lv, is_report, is_mute, icon_set_date,
                        created_at, file_path_prefix),
                       (), ())
};

struct AppSNSData : AppSNSDataSuperClass {
  bool is_movie = false;
  int action_num = 0;
  int action = 0;  // the user's own
  int reaction_num = 0;
  int reaction_text_id = -1;
  int reaction_icon_id = -1;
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
  int category = 0;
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

template <>
struct engine::JsonFormat<tovrik::AppSNS::Contest::ContestStatus>
    : tovrik::NumberTextFormat<tovrik::AppSNS::Contest::ContestStatus> {};
