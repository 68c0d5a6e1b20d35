{
  "name": "PhotoRetro",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
// An old print: its darkness has faded, and light has come in at a corner.
vec4 Shade() {
  vec3 own = Saturated(Photo(uv), 0.7);
  own = mix(vec3(0.16, 0.2, 0.24), vec3(1.0, 0.94, 0.78), own);
  float leak = smoothstep(0.75, 0.0, length((InFrame() - vec2(1.0, 0.86)) * vec2(1.0, 0.7)));
  return Shown(1.0 - (1.0 - own) * (1.0 - vec3(1.0, 0.45, 0.2) * leak * 0.7));
}
#endif
