/*
 * Gets the visible height from twice the distance times the tangent of half the angle: 10 at
 * distance 5 and 90 degrees.
 */
#include "src/editor/tools/CamUtil.h"

#include <cmath>

namespace tovrik::CamUtil {

float GetCalcFrustumHeight(Vec3 camera_position, float field_of_view, Vec3 point) {
  return 2 * glm::distance(camera_position, point) * std::tan(glm::radians(field_of_view) / 2);
}

}  // namespace tovrik::CamUtil
