{
  "name": "PhotoMiniature",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
// Sharp along a line only, as if taken from very near.
vec4 Shade() {
  float blur = smoothstep(0.1, 0.42, abs(InFrame().y - 0.46)) * 2.0;
  vec3 near = mix(Photo(uv), Soft(uv, 0.005), min(blur, 1.0));
  return Shown(Saturated(mix(near, Soft(uv, 0.014), max(blur - 1.0, 0.0)), 1.45) * 1.06);
}
#endif
