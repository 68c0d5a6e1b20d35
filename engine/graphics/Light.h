// What lights the models of a scene.
#pragma once

#include "engine/core/Component.h"
#include "engine/graphics/Material.h"

#include <memory>

namespace engine {

enum class LightKind { Directional, Point, Spot };
BOOST_DESCRIBE_ENUM(LightKind, Directional, Point, Spot)

// Shines along its forward axis. A point or spot light fades to nothing at its range.
class Light : public Component {
 public:
  LightKind _kind = LightKind::Directional;
  Color _color;
  float _intensity = 1;
  float _range = 10;
  float _angle = 45;  // of the spot's whole cone, degrees

  void OnEnabled() override;
  void OnDisabled() override;

  ENGINE_DESCRIBE(Light, Component, _kind, _color, _intensity, _range, _angle)
};

// The light that comes from everywhere, and the sky. They hold for all scenes until they are changed; as a
// component of a scene or template this sets them when it becomes active.
class Surroundings : public Component {
 public:
  static constexpr Color STANDARD_AMBIENT{0.5f, 0.51f, 0.55f, 1};
  static Color Ambient();
  static void SetAmbient(Color color);

  void OnEnabled() override;

 private:
  Color _ambient = STANDARD_AMBIENT;
  std::shared_ptr<Material> _sky;  // none: cameras show their background colour

  ENGINE_DESCRIBE(Surroundings, Component, _ambient, _sky)
};

}  // namespace engine
