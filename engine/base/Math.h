// Vectors, rotations and colours. The world is left-handed: x right, y up, z forward; angles are degrees.
#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include <boost/describe.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;  // constructed as (w, x, y, z)
using Mat4 = glm::mat4;

inline constexpr Quat NO_ROTATION{1, 0, 0, 0};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  BOOST_DESCRIBE_CLASS(Color, (), (r, g, b, a), (), ())
};

// Left, bottom, width, height; y grows upwards.
struct Box2 {
  float x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Box2&) const = default;
  bool Contains(Vec2 point) const {
    return point.x >= x && point.y >= y && point.x <= x + width && point.y <= y + height;
  }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  BOOST_DESCRIBE_CLASS(Box2, (), (x, y, width, height), (), ())
};

// An axis-aligned box in the world.
struct Bounds {
  Vec3 center{0};
  Vec3 extents{0};
  Vec3 Min() const { return center - extents; }
  Vec3 Max() const { return center + extents; }
  Vec3 Size() const { return extents * 2.0f; }
  void Grow(const Bounds& other);
  void Grow(Vec3 point);
  bool Contains(Vec3 point) const;
  static Bounds FromMinMax(Vec3 min, Vec3 max) { return {(min + max) / 2.0f, (max - min) / 2.0f}; }
  BOOST_DESCRIBE_CLASS(Bounds, (), (center, extents), (), ())
};

struct Ray {
  Vec3 origin{0};
  Vec3 direction{0, 0, 1};
  Vec3 At(float distance) const { return origin + direction * distance; }
};

// Turns about z, then x, then y. Reading back gives each angle in [0, 360), and stays stable where a
// rotation looks straight up or down.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(Quat rotation);

// The rotation that looks along `forward`; none of its own for a direction without length.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});
// The shortest turn from one direction to another.
Quat FromTo(Vec3 from, Vec3 to);
Quat AngleAxis(float degrees, Vec3 axis);

// Equal for all purposes of the app: positions closer than 0.00001, rotations by their signed product.
bool Near(Vec3 a, Vec3 b);
bool Near(Vec2 a, Vec2 b);
bool Near(Quat a, Quat b);

// Zero for vectors shorter than 0.00001.
Vec3 Normalized(Vec3 vector);
Vec2 Normalized(Vec2 vector);

float Lerp(float from, float to, float amount);  // amount is held in 0..1, here and below
Vec3 Lerp(Vec3 from, Vec3 to, float amount);
Quat Lerp(Quat from, Quat to, float amount);  // normalised linear, by the shorter way
Color Lerp(Color from, Color to, float amount);

// Projections for a left-handed world and the depth range of OpenGL.
Mat4 PerspectiveProjection(float vertical_fov, float aspect, float near_plane, float far_plane);
Mat4 OrthographicProjection(float half_height, float aspect, float near_plane, float far_plane);

}  // namespace engine
