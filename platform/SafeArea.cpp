/*
 * Takes four insets, zero until set, off the screen: of 1000 pixels, 40 left and 60 right leave a
 * width of 900.
 */
#include "platform/SafeArea.h"

#include "engine/graphics/Renderer.h"

namespace platform {

namespace {

engine::Vec4 insets{0};

}  // namespace

engine::Box2 SafeArea::Pixels() {
  const engine::Vec2 screen = engine::Renderer::ScreenSize();
  return {insets.x, insets.y, screen.x - insets.x - insets.z, screen.y - insets.y - insets.w};
}

void SafeArea::SetInsets(engine::Vec4 pixels) {
  insets = pixels;
}

}  // namespace platform
