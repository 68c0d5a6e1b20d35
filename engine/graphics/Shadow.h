// Shadow maps: what a light doesn't reach because something stands in its way.
#pragma once

#include "engine/graphics/GpuObject.h"
#include "engine/graphics/PlacedModels.h"

#include <span>
#include <vector>

namespace engine {

class Light;

// A picture of distances as seen from the light. It is kept until the light or one of the models moves; then
// only what moves is drawn anew.
class Shadow {
 public:
  struct Caster {
    const PlacedModel* model;
    Bounds box;
  };
  // None where nothing throws a shadow. Valid for the picture that is being drawn.
  static const Shadow* Of(const Light& light, std::span<const Caster> casters);

  // For the material in use.
  void SetUniforms() const;

 private:
  // What the picture depends on.
  struct Subject {
    Mat4 from_world{0};
    std::vector<uint64_t> models;
    bool operator==(const Subject&) const = default;
  };

  struct Picture {
    Subject subject;
    GpuObject texture;
    GpuObject framebuffer;

    void Prepare();
    void Add(std::span<const Caster> casters, float pixel);
  };

  void Draw(Subject subject, std::span<const Caster> casters);

  Picture _picture;
  Picture _resting;      // without what moved last
  float _pixel = 0;      // its size in the world; for a spot, at one unit from it
  int64_t _used_in = 0;  // the frame
};

}  // namespace engine
