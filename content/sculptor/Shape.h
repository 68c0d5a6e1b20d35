// Surfaces as the modelling kit makes them, and what can be done to them.
//
//   Shape lamp = Cylinder(0.1f, 0.4f, 0.01f).Colored(RED) + Ball(Vec3(0.12f)).Moved({0, 0.3f, 0}).In(GLOW);
//
// Every operation gives a new shape. Places are those of the app: x right, y up, z forward, metres.
#pragma once

#include "engine/graphics/Texture.h"

#include <array>
#include <functional>
#include <memory>
#include <vector>

namespace sculptor {

using engine::Color;
using engine::Mat4;
using engine::Pixel;
using engine::Quat;
using engine::Texture;
using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

// 0xRRGGBB
constexpr Color Hex(unsigned rgb) {
  return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
          static_cast<float>(rgb & 255) / 255, 1};
}
Color Mixed(Color from, Color to, float amount);

// How a surface takes light. Shapes refer to it: make each once, as a constant.
struct Finish {
  std::string name;
  float gloss = 0.35f;
  float metal = 0;
  Color glow{0, 0, 0, 0};
  float opacity = 1;
  bool both_sides = false;
  bool unlit = false;
  std::shared_ptr<Texture> picture;  // its colours are multiplied with those of the shape
  float shade = 1;                   // how much it takes of what stands around it
};

const Finish MATT{"Matt", 0.12f};
const Finish SATIN{"Satin", 0.38f};
const Finish GLOSSY{"Glossy", 0.68f};
const Finish METAL{"Metal", 0.55f, 0.7f};

struct Corner {
  Vec3 position{0};
  Vec3 normal{0, 1, 0};
  Vec2 uv{0};
  Color color;
  Vec2 in_map{0};  // where its light is; see Bake.h
};

// Says where something is: below zero inside, above it outside.
using Where = std::function<float(Vec3)>;

class Shape {
 public:
  struct Triangle {
    std::array<uint32_t, 3> corners;
    const Finish* finish = &SATIN;
  };
  std::vector<Corner> corners;
  std::vector<Triangle> triangles;

  Shape& operator+=(const Shape& other);
  friend Shape operator+(Shape left, const Shape& right) { return left += right; }

  Shape Moved(Vec3 way) const;
  Shape Turned(Vec3 degrees) const;  // about the origin
  Shape Scaled(Vec3 factors) const;
  Shape Scaled(float factor) const { return Scaled(Vec3(factor)); }
  // What stood upright around the origin now runs from one place towards another.
  Shape Aimed(Vec3 from, Vec3 to) const;
  Shape Mirrored() const { return Scaled({-1, 1, 1}); }  // to the other side
  Shape WithMirrored() const { return *this + Mirrored(); }
  Shape Bent(const std::function<Vec3(Vec3)>& bend) const;  // any change of places

  Shape Colored(Color color) const;
  Shape Tinted(Color color) const;  // multiplies what is there; all begins white
  Shape In(const Finish& finish) const;
  // Gives what lies inside another colour, with a sharp border whatever the triangles are.
  Shape Painted(const Where& inside, Color color) const { return Painted(inside, color, nullptr); }
  Shape Painted(const Where& inside, Color color, const Finish& finish) const {
    return Painted(inside, color, &finish);
  }
  // A thin line along the border.
  Shape Lined(const Where& border, float width, Color color) const;
  // Without what lies inside.
  Shape Without(const Where& inside) const;
  // Changes colours corner by corner: for gradients and soft shades.
  Shape Colored(const std::function<Color(const Corner&)>& color) const;
  // Lays a picture on from the front: its lower left corner at `from`, its upper right one at `to`.
  Shape Projected(Vec2 from, Vec2 to) const;

  // The triangle's corners in the order that makes them go clockwise as seen from its front.
  std::array<uint32_t, 3> Around(const Triangle& triangle) const;
  Vec3 Min() const;
  Vec3 Max() const;

 private:
  Shape Painted(const Where& inside, Color color, const Finish* finish) const;
  // Splits triangles along the border, and tells for each whether it lies inside.
  Shape Split(const Where& inside, std::vector<bool>& is_inside) const;
};

}  // namespace sculptor
