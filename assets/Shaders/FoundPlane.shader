{
  "name": "FoundPlane",
  "blend": "Alpha",
  "cull": "Off",
  "depth_write": false,
  "properties": { "_color": [1, 1, 1, 1], "_step": 0.04 }
}
---
#include "Model.glsl"

#ifdef FRAGMENT
// Dots on a light veil. The coordinates are metres.
vec4 Shade() {
  vec2 cell = (fract(uv / _step) - 0.5) * _step;
  float soft = max(fwidth(uv.x), fwidth(uv.y));
  float dot_size = _step * 0.11;
  float seen = 1.0 - smoothstep(dot_size - soft, dot_size + soft, length(cell));
  float far = clamp(soft / (_step * 0.3), 0.0, 1.0);  // where they would flicker
  return vec4(_color.rgb, color.a * _color.a * (0.16 + mix(0.8 * seen, 0.08, far)));
}
#endif
