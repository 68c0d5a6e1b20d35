// What lives in the scenery of a draw's presentation.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Camera;
class Image;
class Light;
class Material;
class ParticleSystem;
class SpriteRenderer;
class WorldRenderer;
}  // namespace engine

namespace tovrik {

// Turns about its own axes, in degrees a second. Each activation begins without any turn in the world.
class LotraReactorRotater : public Component {
 public:
  void OnEnabled() override;
  void OnFrame() override;

  float rotateX = 0;
  float rotateY = 0;
  float rotateZ = 0;

  ENGINE_DESCRIBE(LotraReactorRotater, Component, rotateX, rotateY, rotateZ)
};

// One colour for all that shines, so that clips have only that to change. Sprites and particles keep their
// transparency, lamps of models (their material "Lamp") and lights take it as it is.
class LotraGlow : public Component {
 public:
  void OnEnabled() override { OnFieldsChanged(); }
  void OnFieldsChanged() override;

  Color _color;
  float _rainbow = 0;  // 0 to 1: how much of the colour is that of a rainbow, at `_turn` of its way round
  float _turn = 0;
  std::vector<Ref<Light>> _lights;
  std::vector<Ref<WorldRenderer>> _renderers;
  std::vector<Ref<Image>> _images;
  std::shared_ptr<Material> _backdrop;  // its "_glow_color"

 private:
  ENGINE_DESCRIBE(LotraGlow, Component, _color, _rainbow, _turn, _lights, _renderers, _images, _backdrop)
};

// Beside a camera: sees as much from side to side on any screen that is higher than 9 to 16.
class LotraViewAngle : public Component {
 public:
  void OnLateFrame() override;

  float _angle = 30;  // from top to bottom at 9 to 16, degrees

  ENGINE_DESCRIBE(LotraViewAngle, Component, _angle)
};

// Lets the scenery answer the finger: the fuller the gauge, the more its object trembles and shrinks, the
// stronger the light and the more particles there are.
class LotraChargeEffect : public Component {
 public:
  void OnLateFrame() override;

  Ref<Image> _gauge;
  Ref<Light> _light;
  float _light_intensity = 0;  // when it is full
  Ref<ParticleSystem> _particles;
  float _rate = 0;        // when it is full
  float _full_scale = 1;  // of the own object
  float _shake = 0;       // how far that trembles when it is full, in the world

 private:
  ENGINE_DESCRIBE(LotraChargeEffect, Component, _gauge, _light, _light_intensity, _particles, _rate,
                  _full_scale, _shake)
};

}  // namespace tovrik
