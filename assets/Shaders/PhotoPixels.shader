{
  "name": "PhotoPixels",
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
  float size = PhotoSize().x / 72.0;
  vec2 place = (floor(uv * PhotoSize() / size) + 0.5) * size / PhotoSize();
  vec3 own = Saturated(Soft(place, 1.0 / 200.0), 1.2);
  return Shown(floor(own * 9.0 + 0.5) / 9.0);
}
#endif
