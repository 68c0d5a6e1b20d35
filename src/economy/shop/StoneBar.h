// The user's stones, and the way to more.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

class StoneBar : public Component {
 public:
  void OnStart() override { UpdateStoneValue(); }
  void UpdateStoneValue();

  Ref<RichText> _stone_value_text;
  Ref<Button> _stone_button;  // may be none

 private:
  ENGINE_DESCRIBE(StoneBar, Component, _stone_value_text, _stone_button)
};

}  // namespace tovrik
