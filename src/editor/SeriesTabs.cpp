#include "src/editor/SeriesTabs.h"

#include "engine/core/ComponentType.h"
#include "src/app/VekApp.h"
#include "src/content/FigureTables.h"
#include "src/core/Localization.h"
#include "src/net/InventoryItem.h"
#include "src/net/UserData.h"
#include "src/ui/widgets/TabColorButton.h"

namespace tovrik {

ENGINE_COMPONENT(SeriesTabs)

void SeriesTabs::Startup(ZRPackage::ZR_TYPE type, Action change_action) {
  Clear();
  _zr_type = type;
  _now_filter_series_id = ALL;
  _change_action = std::move(change_action);
  AddTab(VekApp::Instance().GetTextData("すべて")->text, ALL);
  const MDataMgr& master = MDataMgr::Instance();
  for (const int series_id : MZRPackageModelMgr::GetDefinedSeriesIdList_byZRPackageList(GetPackageList()))
    if (const std::string name = master.GetSeriesName(series_id); !name.empty()) AddTab(name, series_id);
}

void SeriesTabs::Clear() {
  for (const Ref<TabColorButton>& tab : std::exchange(_tab_list, {}))
    if (tab) tab->Owner().Destroy();
}

void SeriesTabs::AddTab(const std::string& name, int series_id) {
  const Ref<SceneObject> content = Find("Viewport/Content");
  const Ref<SceneObject> tag = content->Find("Tag");
  tag->SetActive(false);
  SceneObject& made = tag->Copy(content);
  const Ref<TabColorButton> tab = made.Get<TabColorButton>();
  tab->_tab_text->SetText(name);
  tab->SetSelectFunc([this](int id) { Select(id); }, series_id);
  tab->SetButtonColor(series_id == _now_filter_series_id);
  made.SetActive(true);
  _tab_list.push_back(tab);
}

void SeriesTabs::Select(int series_id) {
  if (series_id == _now_filter_series_id) return;
  _now_filter_series_id = series_id;
  for (const Ref<TabColorButton>& tab : _tab_list) tab->SetButtonColor(tab->GetFuncParam() == series_id);
  Run(_change_action);
}

MDataMgr::PackageList SeriesTabs::GetPackageList() const {
  const MDataMgr& master = MDataMgr::Instance();
  const MZRPackageModelMgr& packages = master.GetMZRPackageModelMgr();
  MDataMgr::PackageList shown = master.FilterPackageList_ForWorldId(
      UserData::Instance()._select_world_id,
      _now_filter_series_id == ALL ? packages.GetFindDataList_byZRType(_zr_type)
                                   : packages.GetFindDataList_bySeriesId(_zr_type, {_now_filter_series_id}));
  // What the user can take comes first.
  const InventoryItem& inventory = InventoryItem::OfUser();
  std::ranges::stable_sort(shown, {}, [&inventory](const auto& package) {
    const bool is_missing = !inventory.IsHaveItem(package->zr_type, package->id, 0, 0);
    return std::tuple(is_missing, package->release_date, package->sort_order);
  });
  return shown;
}

}  // namespace tovrik
