// The list of templates for photos.
#pragma once

#include "src/ui/Scroller.h"

namespace tovrik {

// A row is one template; its key is the name.
struct PhotoDecorationRow : ScrollerData {
  int world_id = -1;
};

// A cell also shows "WorldNameText", "Mask" over a template of another world, and "DeleteBtn".
class PhotoDecorationScroller : public Scroller_SelectingActive {
 public:
  void UpdateItemView(int index, SceneObject& view) override;

  std::function<void(const std::string& name)> _delete_listener;

 private:
  ENGINE_DESCRIBE(PhotoDecorationScroller, Scroller_SelectingActive)
};

}  // namespace tovrik
