/*
 * Copies colour, intensity and range from a light and back onto one, and compares two such
 * settings.
 */
#include "src/figure/ObjLightParam.h"

#include "engine/graphics/Light.h"

namespace tovrik {

void ObjLightParam::SetData_fromLight(const Light& light) {
  _color = light._color;
  _pow = light._intensity;
  _range = light._range;
}

void ObjLightParam::ApplyLight(Light& light) const {
  light._color = _color;
  light._intensity = _pow;
  light._range = _range;
}

bool ObjLightParam::IsValEqual(const ObjLightParam* other) const {
  // Nothing equals null. Intensity and range must match exactly; only the colour has a tolerance.
  if (other == nullptr || _pow != other->_pow || _range != other->_range) return false;
  const Vec4 difference(_color.r - other->_color.r, _color.g - other->_color.g, _color.b - other->_color.b,
                        _color.a - other->_color.a);
  // This is the squared distance, so colours count as equal when they are less than 0.00001 apart.
  return glm::dot(difference, difference) < 1e-10f;
}

}  // namespace tovrik
