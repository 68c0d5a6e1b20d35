#include "src/social/PostRecords.h"

#include <map>

namespace tovrik::AppSNS {

std::shared_ptr<AppSNSData> ShareRecord(const std::shared_ptr<AppSNSData>& post) {
  static std::map<int64_t, std::weak_ptr<AppSNSData>> records;
  if (!post) return post;
  std::erase_if(records, [](const auto& record) { return record.second.expired(); });
  const auto known = records.try_emplace(post->man_id, post).first->second.lock();
  const bool is_action_open = known->is_action_open;
  *known = *post;
  known->is_action_open = is_action_open;
  return known;
}

}  // namespace tovrik::AppSNS
