// Keeps a dialog in front of the footer.
#pragma once

#include "src/core/Common.h"

namespace engine {
class UiLayer;
}

namespace tovrik {

// Stands on a part of the dialog, usually its mask. While that is shown, the dialog is in front of the
// footer and of the dialogs opened before it, but behind the tutorial and what the system shows.
class DialogToFront : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<UiLayer> _layer;  // the dialog's own; none while the dialog isn't raised
  int _sorting_layer_before = 0;
  int _order_before = 0;

  ENGINE_DESCRIBE(DialogToFront, Component)
};

}  // namespace tovrik
