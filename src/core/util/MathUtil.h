// Angles and directions.
#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace tovrik {

using engine::Quat;
using engine::Vec2;
using engine::Vec3;

struct FloatMinMax {
  float min = 0;
  float max = 0;
  BOOST_DESCRIBE_CLASS(FloatMinMax, (), (min, max), (), ())
};

// Angles are degrees. The ways to fold them differ: who uses one relies on just what it does.
class MathUtil {
 public:
  enum Axis { X = 1, Y = 2, Z = 4 };
  // Without the turn about that axis.
  static Quat ResetRot(Quat rotation, int axis);
  static Quat getZZeroQuaternion(Quat rotation) { return ResetRot(rotation, Z); }

  static void ConvAngle180_center(Vec3& angles);  // 200 gives -160

  // From one point to the other: 0 is up, 90 left.
  static float getFromToAngle(Vec2 from, Vec2 to);  // 0 to 360
  // As seen along the axis.
  static float SignedAngle_ProjectOnPlane(Vec3 from, Vec3 to, Vec3 axis);

  // ---- No screen calls these ----
  static Vec3 GetCalcDirVec(Vec3 start, Vec3 end) { return end - start; }
  // The candidate that points most along the vector; zero without any.
  static Vec3 GetNearVec3(Vec3 vector, const std::vector<Vec3>& candidates);
  static Vec3 GetNearWorldVec3(Vec3 vector);  // among the six axis directions
  static void AddVec3(Vec3& vector, float value) { vector += value; }
  static float ConvAngle180(float angle);  // 200 gives 160
  static void ConvAngle180(Vec3& angles);  // the same, for angles up to 360
  static void ConvAngle360(float* angle);  // only adds a turn to what is below 0
  static float ConvAngle360(float angle);  // the same, and 200 gives 160
  static float getAngle180(float angle);   // within -180 and 180
  // Into the range, or into the copy of it, whole turns away, that lies nearest.
  static float ClampAngle(float angle, float min, float max);
  static float getFromToAngle180(Vec2 from, Vec2 to);  // -180 to 180
  static float getFromToRad(Vec2 from, Vec2 to);       // in radians, -pi/2 to 3/2 pi
  static float getDistance2D(Vec2 a, Vec2 b) { return glm::distance(a, b); }
};

}  // namespace tovrik
