#pragma once

#include "engine/ui/Graphic.h"

#include <vector>

namespace engine {

// Gives the control on its object one look while it can't be used, whatever its own colours are: those of its
// ground and labels are put away meanwhile.
class DisabledLook : public Component {
 public:
  void Show(bool disabled);

  void OnCopied(const Component& source) override;

 private:
  std::vector<Ref<Graphic>> _labels;
  Color _color{1, 1, 1, 1};
  Color _label_color{1, 1, 1, 1};

  bool _shown = false;
  Color _own_color;
  std::vector<Color> _own_label_colors;

  ENGINE_DESCRIBE(DisabledLook, Component, _labels, _color, _label_color)
};

}  // namespace engine
