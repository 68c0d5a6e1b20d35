// What lights the models of a scene.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/graphics/BakedLight.h"
#include "engine/graphics/Material.h"

#include <memory>

namespace engine {

enum class LightKind { Directional, Point, Spot };
BOOST_DESCRIBE_ENUM(LightKind, Directional, Point, Spot)

// Shines along its forward axis. A point or spot light fades to nothing at its range. The strongest
// directional light that a camera's picture has throws shadows, or else the strongest spot.
class Light : public Component {
 public:
  LightKind _kind = LightKind::Directional;
  Color _color;
  float _intensity = 1;
  float _range = 10;
  float _angle = 45;        // of the spot's whole cone, degrees
  LayerMask _culling_mask;  // what it shines on
  bool _throws_shadows = true;
  // Its light is in the light maps as well: what has one isn't lit twice, but shows the shadows of others.
  bool _is_baked = false;

  void OnEnabled() override;
  void OnDisabled() override;

  ENGINE_DESCRIBE(Light, Component, _kind, _color, _intensity, _range, _angle, _culling_mask, _throws_shadows,
                  _is_baked)
};

enum class FogMode { Linear, Exponential, ExponentialSquared };
BOOST_DESCRIBE_ENUM(FogMode, Linear, Exponential, ExponentialSquared)

struct Fog {
  bool is_on = false;
  FogMode mode = FogMode::Linear;
  Color color{0.5f, 0.5f, 0.5f, 1};
  float start = 0;  // of linear fog, and where it hides all:
  float end = 300;
  float density = 0.01f;  // of the others, a unit
  BOOST_DESCRIBE_CLASS(Fog, (), (is_on, mode, color, start, end, density), (), ())
};

// The light that comes from everywhere, the baked light, the sky and the fog. They hold for all scenes until
// they are changed; as a component of a scene or template this sets them when it becomes active. Beside a
// camera it holds for that camera alone.
class Surroundings : public Component {
 public:
  static constexpr Color STANDARD_AMBIENT{0.5f, 0.51f, 0.55f, 1};
  static Color Ambient();
  static void SetAmbient(Color color);
  static const Fog& GetFog();
  static void SetFog(const Fog& fog);
  // Models say which of them lies on them.
  static const std::vector<LightMap>& LightMaps();
  static void SetLightMaps(std::vector<LightMap> maps);
  // In place of the ambient light; none: that.
  static const std::shared_ptr<LightProbes>& Probes();
  static void SetProbes(std::shared_ptr<LightProbes> probes);

  void OnEnabled() override;

  Color _ambient = STANDARD_AMBIENT;
  std::shared_ptr<Material> _sky;  // none: cameras show their background colour
  Fog _fog;
  std::vector<LightMap> _light_maps;
  std::shared_ptr<LightProbes> _light_probes;

  ENGINE_DESCRIBE(Surroundings, Component, _ambient, _sky, _fog, _light_maps, _light_probes)
};

// On top of models that carry their light and shadows painted on, such as backgrounds: they throw no shadows,
// and show those of others.
class PaintedLight : public Component {
  ENGINE_DESCRIBE(PaintedLight, Component)
};

}  // namespace engine
