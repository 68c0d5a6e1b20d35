// The lists of the figure page.
#pragma once

#include "src/browse/DataSelectScroller.h"

namespace tovrik {

struct FigureSelectScrollerData : ItemSelectScrollerData {
  int possession_num = 0;
};

// A cell also has "AllocableNum/Text", for how many the user owns.
class FigureSelectScroller : public ItemSelectScroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;

 private:
  ENGINE_DESCRIBE(FigureSelectScroller, ItemSelectScroller)
};

// The poses, slots or parts of one figure. A cell also has "Lock/Keys" with "Icon" and "Text", for the keys
// that the user has and needs.
class EditDataScroller2 : public PoseSelectScroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;

 private:
  ENGINE_DESCRIBE(EditDataScroller2, PoseSelectScroller)
};

}  // namespace tovrik
