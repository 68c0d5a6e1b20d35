// What a user does in a contest: one call to the game server each. They outlive the screen that starts them.
// To enter one is AppSNSPostApiHandler's, to withdraw an entry AppSNSRevokeApiHandler's.
#pragma once

#include "src/core/Basics.h"
#include "src/social/contest/ContestRecords.h"

namespace tovrik::AppSNS::Contest {

// How far the contest is, and the user in it.
struct ContestGetApiHandler {
  using Callback = std::function<void(const JoinInfo& info)>;
  static void GetData(int contest_id, Callback callback);
};

// The callbacks of the others run when the server has done it; else the user is told why not.

struct ContestVoteApiHandler {
  // 0 votes where tickets don't count: the server knows how many a call gives.
  static void StartVote(int contest_id, int64_t man_id, int vote_num, Action callback,
                        Action refused_callback);
};

struct ContestRevokeApiHandler {
  // ---- No screen calls these ----
  static void Revoke(int contest_id, Action callback);
};

}  // namespace tovrik::AppSNS::Contest

namespace tovrik::Contest {

// Enters the contest that is on with a photo of the album and a comment, or changes them.
struct ContestPostApiHandler {
  using Callback = std::function<void(const WebApi_PostContestJoinInfo::Response& reply)>;

  // ---- No screen calls these ----
  static void StartPost(AppSNS::Contest::PostData post_data, Callback callback);
};

}  // namespace tovrik::Contest
