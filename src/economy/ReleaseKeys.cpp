/*
 * Prices release items in keys, tells the user whether the stock covers them and sends the unlock
 * request. A dialog draws the cost with ShowKeys, whose result can decide whether its button
 * works, and hands the same list to Release on a tap. Nothing is remembered between the calls: the
 * stock is read from the inventory each time, and what was unlocked comes from the reply.
 */
#include "src/economy/ReleaseKeys.h"

#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/net/InventoryItem.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/widgets/UseItemInfoView.h"

#include <numeric>

namespace tovrik::ReleaseKeys {

void ShowQuestion(const MReleaseItemDataModel& item, Ref<RichText> label) {
  const MDataMgr& master = MDataMgr::Instance();
  FilledText("release_check_text",
             {{"#KEY_NAME#", master.GetItemName(ItemType::ReleaseKey, item.release_key_item_id, 0, 0)},
              {"#USE_VALUE#", item.needs_release_key_num},
              {"#NAME#",
               master.GetItemName(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2)}})
      ->Apply_ToUI(label);
}

bool ShowKeys(const ReleaseItems& items, Ref<UseItemInfoView> view, Ref<RichText> warning) {
  view->Owner().SetActive(!items.empty());
  warning->Owner().SetActive(false);
  // Must come before front(). An empty list counts as affordable, so a caller that needs something
  // to unlock tests for that itself.
  if (items.empty()) return true;
  const int key_id = items.front()->release_key_item_id;
  const int key_count = InventoryItem::OfUser().GetHaveItemNum(ItemType::ReleaseKey, key_id, 0, 0);
  const int needed = std::accumulate(items.begin(), items.end(), 0, [](int sum, const auto& item) {
    return sum + item->needs_release_key_num;
  });
  view->SetItemIcon(ItemType::ReleaseKey, key_id, 0, 0);
  view->SetItemValue(key_count, needed);
  // Items for 2 and 3 keys need 5: with 5 in stock the warning stays hidden, with 4 it shows and
  // the result is false.
  if (key_count >= needed) return true;
  const std::string name = MDataMgr::Instance().GetItemName(ItemType::ReleaseKey, key_id, 0, 0);
  FilledText("release_item_shortage_warning_text", {{"#NAME#", name}})->Apply_ToUI(warning);
  warning->Owner().SetActive(true);
  return false;
}

void Release(const ReleaseItems& items, ReleaseAction end_action) {
  std::vector<RequestReleaseItmeData> wanted;
  // Only the ids are sent, not the price that was shown.
  for (const auto& item : items) wanted.push_back({.release_item_data_id = item->release_item_data_id});
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiReleaseItemMgr>(wanted);
  // From this very moment on, so that a second tap asks for nothing more. It goes with the call.
  const auto panel = std::make_shared<LightLoadingPanel>();
  api.SendApi<ApiReleaseItemMgr>([panel, end_action = std::move(end_action)] {
    end_action(ApiManager::Instance().GetTypeApiMgr<ApiReleaseItemMgr>().Response()->unlock_item_data);
  });
}

}  // namespace tovrik::ReleaseKeys
