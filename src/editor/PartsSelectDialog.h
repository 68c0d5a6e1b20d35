// The sheet with what a figure can swap, put on and let float.
#pragma once

#include "src/browse/DataSelectScroller.h"
#include "src/figure/ZRObj.h"
#include "src/ui/HalfSheet.h"

namespace tovrik {

class ReleaseItemDialog;

// A cell also shows "NotFitting" for what doesn't go with the pose.
class PartsSelectScroller : public DataSelectScroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;

 private:
  ENGINE_DESCRIBE(PartsSelectScroller, DataSelectScroller)
};

// Each tap shows at once on the figure: it swaps a part or an arrangement for the others of its group; what
// is put on goes to its next place, then floats if it can, and then comes off.
class PartsSelectDialog : public HalfSheet {
 public:
  struct Work {
    Ref<ZRObj> figure;
    Action begin_change;
    std::function<bool()> is_cost_fine;  // as all stands now; tells the user when it isn't
    Action end_change;
    Ref<ReleaseItemDialog> release_item_dialog;
  };

  // Until the user closes it.
  Task Edit(Work work);

  void OnDisabled() override;

  Ref<PartsSelectScroller> _scroller;

 private:
  void ShowList();
  void ShowUsed();
  void OnRowTap(const DataSelectScrollerData& row);
  void Use(const DataSelectScrollerData& row);
  void PutToNextPlace(ZRExPartsGroup& group);
  void TakeFunnelPose(const std::string& name);

  Work _work;

  ENGINE_DESCRIBE(PartsSelectDialog, HalfSheet, _scroller)
};

}  // namespace tovrik
