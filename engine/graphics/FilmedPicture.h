// Lets a film have what the screen shows, without drawing it again.
#pragma once

#include "engine/core/Component.h"
#include "engine/graphics/RenderTarget.h"

namespace engine {

// Stands beside a camera that clears and draws the screen: it draws into this picture, at least as wide to
// its height as the screen, and the screen shows the middle.
class FilmedPicture : public Component {
 public:
  // Fills a target with the colours of the picture's middle: its largest part of that shape, width by height.
  static void CopyMiddle(const RenderTarget& picture, float shape, const RenderTarget& target);

  std::shared_ptr<RenderTarget> _picture;  // none: nothing is filmed

  ENGINE_DESCRIBE(FilmedPicture, Component)
};

}  // namespace engine
