// What the feed of the social network can be asked for.
#pragma once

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

// The time whose marks count.
enum class ActionRankingType { None = 0, Recent = 1, OneDay = 2, OneWeek = 3, OneMonth = 4, ALL = 5 };

}  // namespace tovrik::AppSNS
