// What missions count, and what there is to get for them.
#pragma once

#include "server/game/Call.h"

namespace server {

// With each login: on the game's new day or week its missions start anew.
void BeginMissionDay(Call& call);
// What the user has done, told by the server itself: the app learns it with the reply.
void CountForMissions(Call& call, const std::string& counter, int64_t count = 1);
// The user's counters, as records of the app.
json::array MissionCounts(const Call& call);
// Whether any reward of a mission or for points waits to be taken.
bool HasMissionReward(const Call& call);
constexpr int64_t DAILY_MISSION_POINT = 54;
constexpr int64_t WEEKLY_MISSION_POINT = 55;
bool HasAllMissionPoints(const Call& call, int64_t point_id);

}  // namespace server
