/*
 * Finds the default parts that a user lacks for the figures they own and asks the server for them
 * in a single request. The search reads just the inventory and the tables; the task sends what it
 * found and ends once the answer is there, so callers await it before they show parts.
 */
#include "src/figure/ZRPartsService.h"

#include "engine/core/Answer.h"
#include "src/content/FigureTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/net/InventoryItem.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "src/ui/LightLoadingPanel.h"

namespace tovrik {

namespace {

std::vector<RequestReleaseItmeData> FindMissingDefaultParts() {
  std::vector<RequestReleaseItmeData> missing;
  const MDataMgr& master = MDataMgr::Instance();
  const auto& inventory = InventoryItem::OfUser();
  const auto* figures = inventory.GetItemList(ItemType::Figure);
  if (figures == nullptr) return missing;
  for (const auto& figure : *figures) {
    if (figure->num <= 0) continue;  // sold
    for (const auto& parts : master.GetMZRPartsModelMgr().GetFindDataList_byZRPackageId(figure->item_id)) {
      // With three default parts of which one is owned, a figure adds two entries. Parts without a
      // release row can't be asked for and are left out.
      if (!parts->IsDefaultParts() || parts->IsOwned()) continue;
      if (const auto release = master.GetMReleaseItemModelMgr().GetFindData(parts->release_item_id))
        missing.push_back({release->release_item_data_id});
    }
  }
  return missing;
}

}  // namespace

Task ZRPartsService::ReleasePossessionFigureDefaultParts() {
  const std::vector<RequestReleaseItmeData> missing = FindMissingDefaultParts();
  // Comes before the panel, so that nothing flashes up when there is nothing to ask for.
  if (missing.empty()) co_return;
  // Lives as long as the coroutine, so it stays up across the await.
  const LightLoadingPanel panel;
  auto& api = ApiManager::Instance().GetTypeApiMgr<ApiReleaseItemMgr>();
  const Answer<> released;
  api.CreateRequest(missing);
  api.SendApi(released.Gives());
  co_await released;
}

}  // namespace tovrik
