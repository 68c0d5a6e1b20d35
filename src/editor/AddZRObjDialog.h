// The sheet with what can be added to a diorama: figures, or props.
#pragma once

#include "src/editor/SeriesTabs.h"
#include "src/editor/tools/AddZRObjScroller.h"
#include "src/ui/HalfSheet.h"

namespace tovrik {

class ZRDiorama;

class AddZRObjDialog : public HalfSheet {
 public:
  using PickCheck = std::function<bool(int cost)>;

  // Fills the list, for any number of choices until Clear.
  void Startup(ZRPackage::ZR_TYPE type, std::shared_ptr<const ZRDiorama> diorama, PickCheck is_cost_fine);
  // The name of the chosen package; empty when there is none. The sheet is closed then.
  TaskOf<std::string> Choose();
  void Clear();

  Ref<RichText> _title_text;
  Ref<SeriesTabs> _series_tabs;
  Ref<AddZRObjScroller> _scroller;

 private:
  Scroller::Rows CreateAddZRObjScrollerDataList() const;

  std::shared_ptr<const ZRDiorama> _zr_diorama;
  std::string _select_zr_obj_name;

  ENGINE_DESCRIBE(AddZRObjDialog, HalfSheet, _title_text, _series_tabs, _scroller)
};

}  // namespace tovrik
