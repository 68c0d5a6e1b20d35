/*
 * Builds one tab per series found among the packages of a type, plus one for all, and returns the
 * packages behind the selected tab. Startup takes the series from GetPackageList, so its type must
 * be set before.
 */
#include "src/editor/SeriesTabs.h"

#include "engine/core/ComponentType.h"
#include "src/content/FigureTables.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/net/InventoryItem.h"
#include "src/net/UserData.h"

namespace tovrik {

ENGINE_COMPONENT(SeriesTabs)

void SeriesTabs::Startup(ZRPackage::ZR_TYPE type, Action change_action) {
  Begin([this, change_action = std::move(change_action)] {
    VekDbg::LogFormat("tab : {0}", {std::to_string(GetSelectId())});
    Run(change_action);
  });
  _zr_type = type;
  AddTab(ALL, GetTextData("すべて")->text);
  const MDataMgr& master = MDataMgr::Instance();
  // A series without a name gets no tab; its packages still appear under the tab for all.
  for (const int series_id : MZRPackageModelMgr::GetDefinedSeriesIdList_byZRPackageList(GetPackageList()))
    if (const std::string name = master.GetSeriesName(series_id); !name.empty()) AddTab(series_id, name);
}

MDataMgr::PackageList SeriesTabs::GetPackageList() const {
  const MDataMgr& master = MDataMgr::Instance();
  const MZRPackageModelMgr& packages = master.GetMZRPackageModelMgr();
  MDataMgr::PackageList shown = master.FilterPackageList_ForWorldId(
      UserData::Instance()._select_world_id,
      GetSelectId() == ALL ? packages.GetFindDataList_byZRType(_zr_type)
                           : packages.GetFindDataList_bySeriesId(_zr_type, {GetSelectId()}));
  // What the user can take comes first.
  const InventoryItem& inventory = InventoryItem::OfUser();
  // False sorts before true, so owned packages lead, then the release date decides, then the sort
  // order. An owned package of a later date still precedes a missing one of an earlier date.
  std::ranges::stable_sort(shown, {}, [&inventory](const auto& package) {
    const bool is_missing = !inventory.IsHaveItem(package->zr_type, package->id, 0, 0);
    return std::tuple(is_missing, package->release_date, package->sort_order);
  });
  return shown;
}

}  // namespace tovrik
