{
  "name": "PhotoVignette",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_Color": [0, 0, 0, 0.6] }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
// Towards `_Color`, as far as its alpha says.
vec4 Shade() {
  float far = length((InFrame() - 0.5) * vec2(0.9, 1.0));
  return Shown(mix(Photo(uv), _Color.rgb, smoothstep(0.28, 0.72, far) * min(_Color.a * 1.5, 1.0)));
}
#endif
