{
  "name": "PhotoPencil",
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
  float own = Grey(Photo(uv)), soft = Grey(Soft(uv, 0.012));
  float line = smoothstep(0.55, 1.0, (own + 0.02) / (soft + 0.02));
  vec2 place = uv * PhotoSize() / PhotoSize().x;
  float stroke = 0.5 + 0.5 * sin((place.x + place.y) * 520.0 + Chance(floor(place * 90.0)) * 1.6);
  float shade = smoothstep(0.62, 0.1, soft) * mix(0.2, 0.75, stroke);
  return Shown(mix(vec3(0.2, 0.2, 0.25), vec3(0.98, 0.96, 0.92), line * (1.0 - shade)));
}
#endif
