{
  "name": "FocusSoften",
  "blend": "Replace",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
const float SOFTEST = 0.02;
const int POINTS = 28;
const mat2 NEXT = mat2(-0.73737, 0.67549, -0.67549, -0.73737);  // a turn by the golden angle

// Each point around gives its colour as far as it is soft itself: so what is sharp keeps its edge, and what
// stands before the focus spreads over what is behind it.
vec4 Shade() {
  vec4 own = texture(_main_tex, uv);
  float softness = abs(own.a * 2.0 - 1.0);
  vec4 sum = vec4(own.rgb, 1.0);
  float before = 0.0;
  vec2 widest = vec2(_pixel_size.y / _pixel_size.x, 1.0) * SOFTEST;
  vec2 direction = vec2(1.0, 0.0);
  int i = 1;
  do {
    float way = sqrt(float(i) / float(POINTS));
    direction = NEXT * direction;
    vec4 other = texture(_main_tex, uv + direction * way * widest);
    float signed_softness = other.a * 2.0 - 1.0;
    float reach = signed_softness < 0.0 ? -signed_softness : min(signed_softness, softness);
    float part = smoothstep(way - 0.25, way + 0.05, reach);
    sum += vec4(other.rgb, 1.0) * part;
    if (signed_softness < 0.0) before += part;
  } while (++i <= POINTS);
  return vec4(sum.rgb / sum.a, clamp(before / float(POINTS) * 2.0, 0.0, 1.0));
}
#endif
