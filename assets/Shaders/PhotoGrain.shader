{
  "name": "PhotoGrain",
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
  vec2 grain = floor(uv * PhotoSize() / PhotoSize().x * 540.0);
  vec3 own = Contrasted(mix(Photo(uv), Saturated(Photo(uv), 0.45), 0.8));
  return Shown(mix(Photo(uv), own, 0.6) + (Chance(grain) - 0.5) * 0.26);
}
#endif
