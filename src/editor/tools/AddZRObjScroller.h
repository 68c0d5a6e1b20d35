// What can be added to a diorama.
#pragma once

#include "src/browse/ItemSelectScroller.h"

namespace tovrik {

struct AddZRObjScrollerData : ItemSelectScrollerData {
  int Remaining() const { return possession_count - usage_count; }

  int possession_count = 0;
  int usage_count = 0;  // in this diorama
};

// "AllocableNum/Text" tells how many are left. "Lock" covers a cell with none, and tells why by its children
// "UpperLimit" and "NotPossessed". Only the others can be tapped.
class AddZRObjScroller : public ItemSelectScroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;
  void OnItemObjClicked(SceneObject& view, const std::string& key) override;

 private:
  ENGINE_DESCRIBE(AddZRObjScroller, ItemSelectScroller)
};

}  // namespace tovrik
