/*
 * Sends a set of lock changes as one request and, on the reply, writes the new state into the rows
 * before the caller's action runs.
 */
#include "src/economy/items/ItemLock.h"

#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"

namespace tovrik::ItemSale {

void SendItemLock(const std::vector<ItemLock>& locks, Action end_action) {
  std::vector<RquestItemLockData> wanted;
  for (const auto& [row, is_locked] : locks) {
    const ResponseItemData& item = *row->_item_data;
    wanted.push_back({item.item_type, item.item_id, item.item_id_param1, item.item_id_param2, is_locked});
  }
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiItemLockMgr>(wanted);
  // The list is captured by value, since the caller's own may be gone when the reply comes.
  api.SendApi<ApiItemLockMgr>([locks, end_action = std::move(end_action)] {
    for (const auto& [row, is_locked] : locks) {
      row->FollowInventory();
      row->_item_data->item_lock = is_locked;
    }
    Run(end_action);
  });
}

}  // namespace tovrik::ItemSale
