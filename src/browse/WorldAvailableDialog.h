// The worlds in which an item can be used.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
}

namespace tovrik {

class CustomScrollView;

class WorldAvailableDialog : public Component {
 public:
  void SetData(int title_id, int item_type, int item_id);
  void Show();
  void Hide() { Owner().SetActive(false); }

  Ref<CustomScrollView> _list;
  Ref<SceneObject> _no_world_obj;
  Ref<Button> _close_button;

 private:
  ENGINE_DESCRIBE(WorldAvailableDialog, Component, _list, _no_world_obj, _close_button)
};

}  // namespace tovrik
