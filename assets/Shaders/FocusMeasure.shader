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

// What is sharp stays out of what isn't, and what stands before the focus out of what is behind it. All else mixes,
// softness too: edges would get steps as large as a pixel here.
vec4 Shade() {
  vec2 all = vec2(dFdx(uv.x), dFdy(uv.y)), step = all / float(_steps);
  vec2 first = uv - all * 0.5 + step * 0.5;
  float own = Softness(uv), part = max(Amount(own), 0.001);
  vec4 sum = vec4(texture(_main_tex, uv).rgb, 1.0) * part;
  float softness = own * part;
  int i = 0;
  do {
    vec2 at = first + step * vec2(i % _steps, i / _steps);
    float its = Softness(at);
    part = max(Amount(its), 0.001);
    if (min(own, its) < 0.0) part *= max(1.0 - 4.0 / SOFTEST * abs(its - own), 0.0);
    sum += vec4(texture(_main_tex, at).rgb, 1.0) * part;
    softness += its * part;
  } while (++i < _steps * _steps);
  return vec4(sum.rgb / sum.a, softness / sum.a / SOFTEST * 0.5 + 0.5);
}
#endif
