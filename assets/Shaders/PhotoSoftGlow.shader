{
  "name": "PhotoSoftGlow",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
vec4 Shade() {
  vec3 own = Photo(uv), soft = Soft(uv, 0.02);
  return Shown(mix(own, 1.0 - (1.0 - own) * (1.0 - soft * vec3(1.0, 0.96, 0.92)), 0.65));
}
#endif
