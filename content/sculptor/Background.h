// A background: scenery on a floor that things are put on, and the moods that light it.
#pragma once

#include "content/sculptor/Model.h"

#include <string>
#include <vector>

namespace sculptor {

struct Lamp {
  std::string kind = "Directional";  // or "Point", "Spot"
  Color color;
  float intensity = 1;
  Vec3 place{0};
  Vec3 degrees{0};  // it shines along its z axis
  float range = 4;
  float angle = 45;
};
// Light from one direction: `height` above the horizon, `side` from the front to the right.
Lamp Sun(float height, float side, Color color, float intensity);

struct Mood {
  std::string name;
  Color ambient;
  Color sky_top, sky_middle, sky_bottom;
  Color fog{0, 0, 0, 0};  // none unless it's opaque
  float fog_start = 8;
  float fog_end = 40;
  std::vector<Lamp> lamps;
};

class Background {
 public:
  // The floor lies at height 0, with its middle at the origin.
  Background(const std::string& name, Vec2 floor);

  Node& Add(const std::string& name, const Shape& shape);
  // For floors, walls and whatever is large and simple: its light is baked, with the shadows of all that
  // stands around it.
  Node& AddMapped(const std::string& name, const Shape& shape) { return Add(name, shape).Map(); }
  // Throws no shadow on them: that of thin things in the air is a stain that nobody can read.
  Node& AddShadowless(const std::string& name, const Shape& shape);
  // The first one is shown. Gives its object, for what is seen only then.
  Node& Light(const Mood& mood);
  void Write(const std::filesystem::path& package, float shade_reach = 0.35f);

 private:
  void AddBakedLight(const std::filesystem::path& folder);

  Model _model;
  const Vec2 _floor;
  Node* _main;
  Node* _lights;
  std::vector<const Node*> _shadowless;
  std::vector<Mood> _moods;
};

// A flat sheet that faces forward, in cells small enough to take soft shades. Pictures stand on it as they
// are.
Shape Sheet(Vec2 size, float cell = 0.12f);

// Without the triangles that face that way: walls that can be seen through from behind.
Shape OpenTo(const Shape& shape, Vec3 way);

// A number from 0 to 1 that looks like chance and is always the same for `seed`.
float Chance(int seed);

}  // namespace sculptor
