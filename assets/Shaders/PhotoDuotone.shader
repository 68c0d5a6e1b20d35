{
  "name": "PhotoDuotone",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_Color": [0.1, 0.2, 0.5, 1] }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
// From `_Color` to the white of paper.
vec4 Shade() {
  return Shown(mix(_Color.rgb, vec3(1.0, 0.96, 0.86), Contrasted(vec3(Grey(Photo(uv)))).r));
}
#endif
