{
  "name": "FocusMeasure",
  "blend": "Replace",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Focus.glsl"

#ifdef FRAGMENT
vec4 Shade() {
  vec2 step = 1.0 / _pixel_size;  // a pixel here stands for four by four
  vec3 sum = texture(_main_tex, uv + step).rgb + texture(_main_tex, uv - step).rgb +
             texture(_main_tex, uv + vec2(step.x, -step.y)).rgb + texture(_main_tex, uv + vec2(-step.x, step.y)).rgb;
  return vec4(sum * 0.25, Softness(uv) / SOFTEST * 0.5 + 0.5);
}
#endif
