// Post-processing: what changes the world's picture before UI is drawn over it.
#pragma once

#include "engine/core/Component.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Renderer.h"

namespace engine {

// Stands beside a camera and holds for it while it is active and enabled; several work in their order.
class CameraEffect : public Component {
 public:
  // Draws the changed picture over all of what is being drawn into. `world` has the colours and depths.
  virtual void Draw(const View& view, const RenderTarget& world) = 0;
  // What the change depends on beside the view and the world.
  virtual void AddAppearance(Appearance& all) const { all.AddUnknown(); }

  // Fills what is being drawn into with a shader whose "_main_tex" is the picture.
  static void Fill(const View& view, const Material& material, const RenderTarget& picture);

  ENGINE_DESCRIBE(CameraEffect, Component)

 protected:
  // One material for each shader, whatever the effect.
  static const Material& Using(const char* shader);
};

// Sharp at one distance, and soft before and behind it, as a lens draws.
class DepthOfField : public CameraEffect {
 public:
  void Draw(const View& view, const RenderTarget& world) override;
  void AddAppearance(Appearance& all) const override {
    all.Add(Vec3(_focus_distance, _focal_length, _aperture));
  }
  // How wide a point so far from the camera is drawn, as a share of the picture's height. Negative before the
  // focus.
  float SoftnessAt(float distance) const;

  float _focus_distance = 10;  // in the world
  float _focal_length = 50;    // of the lens, in millimetres: the longer, the softer
  float _aperture = 5.6f;      // its f-number: the smaller, the softer

 private:
  std::shared_ptr<RenderTarget> _small;
  std::shared_ptr<RenderTarget> _soft;

  ENGINE_DESCRIBE(DepthOfField, CameraEffect, _focus_distance, _focal_length, _aperture)
};

}  // namespace engine
