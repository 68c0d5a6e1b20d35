// For tests that look at what is drawn.
#pragma once

#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace engine {

inline bool IsNear(Pixel a, Pixel b, int tolerance = 2) {
  return std::abs(a.r - b.r) <= tolerance && std::abs(a.g - b.g) <= tolerance &&
         std::abs(a.b - b.b) <= tolerance && std::abs(a.a - b.a) <= tolerance;
}

inline std::ostream& operator<<(std::ostream& out, Pixel pixel) {
  return out << '(' << +pixel.r << ' ' << +pixel.g << ' ' << +pixel.b << ' ' << +pixel.a << ')';
}

// An engine with a renderer and a screen of 90 x 160 pixels: an eighth of a layout unit each.
class DrawingTest : public testing::Test {
 protected:
  DrawingTest() { Renderer::Start({.width = 90, .height = 160}); }

  Camera& AddCamera(Color background, float depth = 0) {
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera._background = background;
    camera._depth = depth;
    return camera;
  }

  // One frame; answers what it showed.
  std::shared_ptr<Texture> DrawFrame() {
    _engine.Step();
    return Renderer::CaptureScreen();
  }

  // For eyes: below "build/pictures/".
  static void Save(const Texture& picture, const std::string& name) {
    std::filesystem::create_directories("build/pictures");
    std::ofstream("build/pictures/" + name + ".png", std::ios::binary) << picture.EncodePng();
  }

  Engine _engine;
};

}  // namespace engine
