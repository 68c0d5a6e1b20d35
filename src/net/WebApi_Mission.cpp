/*
 * Reads the replies to reward claims, turning malformed JSON into a log line and an empty reply
 * instead of an exception. Both public functions share one template for this.
 */
#include "src/net/WebApi_Mission.h"

#include "src/core/VekDbg.h"

namespace tovrik {

namespace {

template <class Reply>
Reply ReadOrEmpty(std::string_view text) {
  // Exceptions of other types still reach the caller.
  try {
    return engine::FromJson<Reply>(text);
  } catch (const engine::JsonError& error) {
    VekDbg::Log(std::string("a reward can't be read: ") + error.what());
    return {};
  }
}

}  // namespace

WebApi_MissionRewardResponse WebApi_MissionRewardResponse::Create_fromJson(std::string_view text) {
  return ReadOrEmpty<WebApi_MissionRewardResponse>(text);
}

WebApi_MissionAcquiredPointReward::Response WebApi_MissionAcquiredPointReward::Response::Create_fromJson(
    std::string_view text) {
  return ReadOrEmpty<Response>(text);
}

}  // namespace tovrik
