// Narrows packages to those of one series.
#pragma once

#include "src/content/MDataMgr.h"
#include "src/figure/ZRPackage.h"
#include "src/ui/widgets/TabRow.h"

namespace tovrik {

class SeriesTabs : public TabRow {
 public:
  // For packages of the type, as far as they belong to the user's world. All are shown at first; the action
  // runs when the user chooses others.
  void Startup(ZRPackage::ZR_TYPE type, Action change_action);
  // Those that are shown, the oldest first.
  MDataMgr::PackageList GetPackageList() const;

 private:
  static constexpr int ALL = -1;
  ZRPackage::ZR_TYPE _zr_type = ZRPackage::ZR_TYPE::NONE;

  ENGINE_DESCRIBE(SeriesTabs, TabRow)
};

}  // namespace tovrik
