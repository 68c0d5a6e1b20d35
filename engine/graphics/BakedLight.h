// Light that was worked out beforehand and costs next to nothing to show.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Math.h"
#include "engine/graphics/Texture.h"

#include <memory>
#include <vector>

namespace engine {

// The light on surfaces that stand still. Colours are as seen, and white is twice full light. The directions
// tell where from in the world most of it comes, one way as black, the other as white; the longer they are,
// the more of it does. With them it shows bumps and makes surfaces shine.
struct LightMap {
  std::shared_ptr<Texture> color;
  std::shared_ptr<Texture> direction;  // or none
  bool operator==(const LightMap&) const = default;
  BOOST_DESCRIBE_CLASS(LightMap, (), (color, direction), (), ())
};

// Light from all around, as strengths of red, green and blue (spherical harmonics of the first order): a
// surface gets `light`, and so much of the others as it faces their way.
struct SoftLight {
  Vec3 light{0};
  Vec3 right{0};
  Vec3 up{0};
  Vec3 forward{0};
  bool operator==(const SoftLight&) const = default;
  BOOST_DESCRIBE_CLASS(SoftLight, (), (light, right, up, forward), (), ())
};

struct LightProbe : SoftLight {
  Vec3 place{0};
  BOOST_DESCRIBE_CLASS(LightProbe, (SoftLight), (place), (), ())
};

// The soft light at some places, for models that move. A document "*.probes.json":
//
//   { "probes": [ { "place": [0, 0.5, 0], "light": [0.4, 0.4, 0.5], "up": [0.1, 0.1, 0.1] } ] }
class LightProbes : public Asset {
 public:
  static std::shared_ptr<LightProbes> Read(const AssetFile& file);  // throws when there is none in it
  // Between probes it changes smoothly.
  SoftLight At(Vec3 place) const;

  std::vector<LightProbe> probes;
  BOOST_DESCRIBE_CLASS(LightProbes, (), (probes), (), ())
};

}  // namespace engine
