#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Graphics, DrawsFlatThings) {
  Engine engine;
  Renderer::Start({.width = 72, .height = 128});
  Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  camera._background = {0, 0, 1, 1};
  Renderer::SetLayerDrawing([](const View& view) {
    if (view.camera != nullptr) return;
    static const Material material(Shader::Find("UI"));
    const std::array<FlatVertex, 3> corners{{{{0, 0, 0}, {0, 0}, {255, 0, 0, 255}},
                                             {{0, 1280, 0}, {0, 0}, {255, 0, 0, 255}},
                                             {{720, 0, 0}, {0, 0}, {255, 0, 0, 255}}}};
    Renderer::DrawFlat(view, corners, std::array<uint16_t, 3>{0, 1, 2}, material, nullptr);
  });
  engine.Step();
  const auto picture = Renderer::CaptureScreen();
  EXPECT_EQ(picture->At(1, 1), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(picture->At(70, 120), (Pixel{0, 0, 255, 255}));
}

}  // namespace
}  // namespace engine
