// A picture behind all that a camera sees.
#pragma once

#include "engine/core/Component.h"
#include "engine/graphics/Material.h"

#include <memory>

namespace engine {

// Beside a camera that clears with a colour or the sky: takes the place of that while it is active and
// enabled. The material is drawn as a sky is.
class Backdrop : public Component {
 public:
  std::shared_ptr<Material> _material;

  ENGINE_DESCRIBE(Backdrop, Component, _material)
};

}  // namespace engine
