// What a feed is asked for, and what is known of the user whom it shows.
#pragma once

#include <cstdint>
#include <string>

namespace tovrik::AppSNS {

enum class SearchType {
  Invalid = -1,  // nothing was asked yet
  None = 0,      // all posts
  Keyword = 1,
  UserId = 2,
  Follower = 3,  // whom the user follows
  Action = 4,    // what the user has marked as nice
  ActionRanking = 5,
  Pickup = 6,
  ContestALL = 50,
  ContestFollwer = 51,
  ContestVote = 52,
  ContestRanking = 53,
  ContestResultRanking1 = 54,
  ContestResultRanking2 = 55
};

enum class ActionRankingType { None = 0, Recent = 1, OneDay = 2, OneWeek = 3, OneMonth = 4, ALL = 5 };

struct SearchInfo {
  AppSNS::SearchType SearchType = AppSNS::SearchType::Invalid;
  std::string Keyword;
  int SearchUserId = 0;
  std::string SearchUserName;  // from the reply
  AppSNS::ActionRankingType ActionRankingType = AppSNS::ActionRankingType::None;
  int ContestId = 0;

  bool IsContest() const { return SearchType >= AppSNS::SearchType::ContestALL; }
};

struct SearchUserInfo {
  int TotalAction = 0;
  int FollowNum = 0;
  int FollowedNum = 0;
  int UserId = 0;
  int64_t UserLv = 0;
  int HonorId = 0;
  std::string UserName;
  bool IsReport = false;
  bool IsOpenGallery = false;
};

}  // namespace tovrik::AppSNS
