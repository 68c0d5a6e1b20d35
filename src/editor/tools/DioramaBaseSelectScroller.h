// The backgrounds that a diorama can stand on.
#pragma once

#include "src/browse/ItemSelectScroller.h"

namespace tovrik {

struct DioramaBaseSelectScrollerData : ItemSelectScrollerData {
  int allocable_num = 0;  // how many are left
};

// The one in use is selected; it can't be tapped, nor can what the user hasn't got.
class DioramaBaseSelectScroller : public ItemSelectScroller {
 public:
  // After another one was selected.
  void UpdateAllocableNum();

  void UpdateItemView(int index, SceneObject& view) override;
  void OnItemObjClicked(SceneObject& view, const std::string& key) override;

 private:
  ENGINE_DESCRIBE(DioramaBaseSelectScroller, ItemSelectScroller)
};

}  // namespace tovrik
