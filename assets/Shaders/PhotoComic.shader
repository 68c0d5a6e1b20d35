{
  "name": "PhotoComic",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
float Ink(vec2 way) {
  vec2 step = way * PhotoSize().x / PhotoSize() / 400.0;
  return Grey(Soft(uv + step, 0.0026)) - Grey(Soft(uv - step, 0.0026));
}

vec4 Shade() {
  const float DOTS = 110.0;
  float line = smoothstep(0.1, 0.22, length(vec2(Ink(vec2(1.0, 0.0)), Ink(vec2(0.0, 1.0)))));
  vec3 own = Saturated(Soft(uv, 0.0026), 1.5);
  vec2 place = mat2(0.7071, 0.7071, -0.7071, 0.7071) * (uv * PhotoSize() / PhotoSize().x) * DOTS;
  float dark = 1.0 - Grey(own);
  float edge = fwidth(place.x) * 0.7;
  float dot_radius = sqrt(dark) * 0.62;
  float dots = 1.0 - smoothstep(dot_radius - edge, dot_radius + edge, length(fract(place) - 0.5));
  vec3 paper = floor(own * 4.0 + 0.9) / 4.0;
  return Shown(mix(mix(paper * 1.08, paper * 0.66, dots), vec3(0.06, 0.05, 0.12), line));
}
#endif
