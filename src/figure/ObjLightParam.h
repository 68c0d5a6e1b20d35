// How the light of a prop is set.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Light;
}

namespace tovrik {

struct ObjLightParam {
  void SetData_fromLight(const Light& light);
  void ApplyLight(Light& light) const;
  bool IsValEqual(const ObjLightParam* other) const;

  Color _color;
  float _pow = 0;
  float _range = 0;
  BOOST_DESCRIBE_CLASS(ObjLightParam, (), (_color, _pow, _range), (), ())
};

}  // namespace tovrik
