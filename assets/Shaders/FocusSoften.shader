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
uniform int _points;

const float SOFTEST = 0.02;
const mat2 NEXT = mat2(-0.73737, 0.67549, -0.67549, -0.73737);  // a turn by the golden angle

// Each point around gives its colour as far as it is soft itself: so what is sharp keeps its edge, and what
// stands before the focus spreads over what is behind it. All else comes from as near as this point is soft:
// spread over more, the points would be too few, and edges would show several times.
vec4 Shade() {
  vec4 own = texture(_main_tex, uv);
  float softness = max(abs(own.a * 2.0 - 1.0), 0.001);
  vec4 around = vec4(own.rgb, 1.0), before = vec4(0.0);
  vec2 widest = vec2(_pixel_size.y / _pixel_size.x, 1.0) * SOFTEST;
  vec2 direction = vec2(1.0, 0.0);
  int i = 1;
  do {
    float way = sqrt(float(i) / float(_points));
    direction = NEXT * direction;
    vec4 other = texture(_main_tex, uv + direction * way * softness * widest);
    float reach = abs(other.a * 2.0 - 1.0) / softness;
    float part = smoothstep(way - 0.15, way + 0.05, reach) / clamp(reach * reach, 0.5, 1.0);
    if (other.a >= 0.5 || own.a < 0.5) around += vec4(other.rgb, 1.0) * part;
    if (own.a < 0.5) continue;
    other = texture(_main_tex, uv + direction * way * widest);
    part = smoothstep(way - 0.25, way + 0.05, 1.0 - other.a * 2.0);
    if (other.a < 0.5) before += vec4(other.rgb, 1.0) * part;
  } while (++i <= _points);
  vec4 sum = around / around.a * max(float(_points) * softness * softness, 1.0) + before;
  return vec4(sum.rgb / sum.a, clamp(before.a / float(_points) * 2.0, 0.0, 1.0));
}
#endif
