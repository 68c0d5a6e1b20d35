/*
 * Makes posts with the same id share one record across replies, held weakly so that it lives only
 * as long as somebody uses it.
 */
#include "src/social/PostRecords.h"

#include <map>

namespace tovrik::AppSNS {

void ShareRecords(std::vector<std::shared_ptr<AppSNSData>>& posts) {
  static std::map<int64_t, std::weak_ptr<AppSNSData>> records;
  std::erase_if(records, [](const auto& record) { return record.second.expired(); });
  for (std::shared_ptr<AppSNSData>& post : posts) {
    if (!post) continue;
    // Never null: expired records were erased above, and a new one is held by the post itself. If
    // an id comes twice in a reply, both entries end up as the first.
    const auto known = records.try_emplace(post->man_id, post).first->second.lock();
    // Kept over the copy, which would overwrite it with the reply's value.
    const bool is_action_open = known->is_action_open;
    *known = *post;
    known->is_action_open = is_action_open;
    post = known;
  }
}

}  // namespace tovrik::AppSNS
