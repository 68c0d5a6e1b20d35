// What a feed is asked for, and what is known of the user whom it shows.
#pragma once

#include "shared/SearchType.h"

#include <cstdint>
#include <string>

namespace tovrik::AppSNS {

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
