// Lists of things that cost something and that the user may not have.
#pragma once

#include "src/ui/Scroller.h"

namespace tovrik {

struct MZRPackageModel;

struct ItemSelectScrollerData : ScrollerData {
  // All of it, for a figure, prop or background.
  void SetPackage(const MZRPackageModel& package);

  std::string name;  // of its files
  int cost = 0;
  bool is_getting = false;  // the user has it
};

// A cell shows the cost on "Cost/Text" and, for what the user hasn't got, "Lock".
class ItemSelectScroller : public Scroller_SelectingActive {
 public:
  // The cell that shows the row of that name; none while it can't be seen.
  Ref<SceneObject> FindItemView(const std::string& name) const;
  // The same for a guide that points at it: the list stands still until it scrolls again by `_vertical`.
  Ref<SceneObject> HoldItemView(const std::string& name) const;

  void UpdateItemView(int index, SceneObject& view) override;

 protected:
  template <class Data>
  std::shared_ptr<Data> GetData(int index) const {
    return std::static_pointer_cast<Data>(GetScrollerData(index));
  }

 private:
  ENGINE_DESCRIBE(ItemSelectScroller, Scroller_SelectingActive)
};

}  // namespace tovrik
