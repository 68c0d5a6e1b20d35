{
  "name": "CutOut",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_size": [1, 1, 0, 0], "_window": [0, 0, 0, 0] }
}
---
#include "Flat.glsl"

// All but a window with round corners, given by its lower left corner and its size in the units of the whole.
#ifndef VERTEX
vec4 Shade() {
  vec2 half_size = _window.zw * 0.5;
  float radius = min(20.0, min(half_size.x, half_size.y));
  vec2 beyond = abs(inside * _size.xy - _window.xy - half_size) - half_size + radius;
  float outside = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
  float cover = radius > 0.0 ? clamp(0.5 + outside / max(fwidth(outside), 0.0001), 0.0, 1.0) : 1.0;
  return texture(_main_tex, uv) * color * vec4(1.0, 1.0, 1.0, cover);
}
#endif
