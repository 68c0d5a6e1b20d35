// The worlds in which an item can be used.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
}

namespace tovrik {

// The table of worlds can't be installed yet, and the dialog says so.
class WorldAvailableDialog : public Component {
 public:
  void SetData(int title_id, int item_type, int item_id);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

  Ref<Button> _close_button;

 private:
  ENGINE_DESCRIBE(WorldAvailableDialog, Component, _close_button)
};

}  // namespace tovrik
