{
  "name": "FocusFill",
  "blend": "Replace",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
// As wide as the gaps between the points that softening takes, or it would show thin lines several times. What
// is as soft as its surroundings mixes with them alone, so that nothing sharp gets a rim. What is sharp isn't
// shown out of this picture, and takes on what is soft beside it: or its colour would come back around its edge.
vec4 Shade() {
  const float GAP = 0.003;
  vec4 own = texture(_main_tex, uv);
  bool is_sharp = abs(own.a * 2.0 - 1.0) < 0.075;
  vec4 sum = vec4(own.rgb, 1.0) * 0.01;
  vec2 way = vec2(GAP);
  int i = 0;
  do {
    vec4 other = texture(_main_tex, uv + way * vec2(_pixel_size.y / _pixel_size.x, 1.0));
    float part = is_sharp ? smoothstep(0.075, 0.25, abs(other.a * 2.0 - 1.0)) : 1.0 - 8.0 * abs(other.a - own.a);
    sum += vec4(other.rgb, 1.0) * max(part, 0.0);
    way = vec2(-way.y, way.x);
  } while (++i < 4);
  return vec4(sum.rgb / sum.a, own.a);
}
#endif
