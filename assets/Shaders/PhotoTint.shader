{
  "name": "PhotoTint",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_Color": [1, 1, 1, 0.5] }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
// In the light of `_Color`. Its alpha says how much of the photo's own colours is gone.
vec4 Shade() {
  vec3 own = Saturated(Photo(uv), 1.0 - _Color.a);
  return Shown(own * _Color.rgb / mix(1.0, Grey(_Color.rgb), 0.7));
}
#endif
