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
uniform int _steps;  // across and down: each takes two by two of the picture's pixels

vec4 Shade() {
  vec2 all = vec2(dFdx(uv.x), dFdy(uv.y)), step = all / float(_steps);
  vec2 first = uv - all * 0.5 + step * 0.5;
  float own = Softness(uv);
  vec4 sum = vec4(0.0);
  int i = 0;
  do {
    vec2 at = first + step * vec2(i % _steps, i / _steps);
    float part = max(1.0 - 4.0 / SOFTEST * abs(Softness(at) - own), 0.001);  // what is sharp stays out of what isn't
    sum += vec4(texture(_main_tex, at).rgb, 1.0) * part;
  } while (++i < _steps * _steps);
  return vec4(sum.rgb / sum.a, own / SOFTEST * 0.5 + 0.5);
}
#endif
