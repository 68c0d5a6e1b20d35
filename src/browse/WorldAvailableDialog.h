// The worlds in which an item can be used.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

class CustomScrollView;

class WorldAvailableDialog : public ClosableWindow {
 public:
  void SetData(int title_id, int item_type, int item_id);

  Ref<CustomScrollView> _list;
  Ref<SceneObject> _no_world_obj;

 private:
  ENGINE_DESCRIBE(WorldAvailableDialog, ClosableWindow, _list, _no_world_obj)
};

}  // namespace tovrik
