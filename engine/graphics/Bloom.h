// The glow around what shines.
#pragma once

#include "engine/graphics/CameraEffect.h"

#include <array>

namespace engine {

// What is brighter than the threshold spills its light over what is around it.
class Bloom : public CameraEffect {
 public:
  void Draw(const View& view, const RenderTarget& world) override;
  void AddAppearance(Appearance& all) const override { all.Add(Vec2(_intensity, _threshold)); }

  float _intensity = 1;  // 1 is a breath of light, 10 floods the picture
  float _threshold = 0.8f;

 private:
  // Each half as wide as the one before. Going down they soften the light, going up they add it together.
  std::array<std::shared_ptr<RenderTarget>, 4> _steps;

  ENGINE_DESCRIBE(Bloom, CameraEffect, _intensity, _threshold)
};

}  // namespace engine
