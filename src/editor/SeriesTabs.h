// Narrows packages to those of one series.
#pragma once

#include "src/content/MDataMgr.h"
#include "src/core/Common.h"
#include "src/figure/ZRPackage.h"

namespace tovrik {

class TabColorButton;

// Stands on a scroll view; "Viewport/Content/Tag" is the template of its tabs.
class SeriesTabs : public Component {
 public:
  // For packages of the type, as far as they belong to the user's world. All are shown at first; the action
  // runs when the user chooses others.
  void Startup(ZRPackage::ZR_TYPE type, Action change_action);
  void Clear();
  // Those that are shown, the oldest first.
  MDataMgr::PackageList GetPackageList() const;

 private:
  void AddTab(const std::string& name, int series_id);
  void Select(int series_id);

  static constexpr int ALL = -1;
  ZRPackage::ZR_TYPE _zr_type = ZRPackage::ZR_TYPE::NONE;
  int _now_filter_series_id = ALL;
  Action _change_action;
  std::vector<Ref<TabColorButton>> _tab_list;

  ENGINE_DESCRIBE(SeriesTabs, Component)
};

}  // namespace tovrik
