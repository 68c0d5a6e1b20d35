#include "src/net/apimgr/ResponseItemData.h"

namespace tovrik {

std::vector<RewardItemData> RewardItemData::CreateRewardItemDataList(std::string_view text) {
  return text.empty() ? std::vector<RewardItemData>() : engine::FromJson<std::vector<RewardItemData>>(text);
}

}  // namespace tovrik
