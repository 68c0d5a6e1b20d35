// Sizes as a camera sees them.
#pragma once

#include "src/core/Common.h"

namespace tovrik::CamUtil {

// Of what a camera with that vertical angle, in degrees, sees at the point's distance.
float GetCalcFrustumHeight(Vec3 camera_position, float field_of_view, Vec3 point);

}  // namespace tovrik::CamUtil
