// What can be placed in an exhibition room.
#pragma once

#include "src/editor/tools/AddZRObjScroller.h"
#include "src/gallery/GalleryItem.h"

namespace tovrik {

struct ItemArrangementSelectScrollerData : AddZRObjScrollerData {
  bool is_cost_over = false;  // with it the room would cost too much
  // One of these.
  GalleryItem::Row gallery_obj;
  std::string diorama_json_path;
};

// A cell also has "CostOver", which covers what would be too much.
class ItemArrangementSelectScroller : public AddZRObjScroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;
  void OnItemObjClicked(SceneObject& view, const std::string& key) override;

 private:
  ENGINE_DESCRIBE(ItemArrangementSelectScroller, AddZRObjScroller)
};

}  // namespace tovrik
