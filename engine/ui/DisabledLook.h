#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

// Gives the control on its object one look while it can't be used, whatever its own colours are: those of its
// ground and label are put away meanwhile.
class DisabledLook : public Component {
 public:
  void Show(bool disabled);

  void OnCopied(const Component& source) override;

 private:
  Ref<Graphic> _label;
  Color _color{1, 1, 1, 1};
  Color _label_color{1, 1, 1, 1};

  bool _shown = false;
  Color _own_color;
  Color _own_label_color;

  ENGINE_DESCRIBE(DisabledLook, Component, _label, _color, _label_color)
};

}  // namespace engine
