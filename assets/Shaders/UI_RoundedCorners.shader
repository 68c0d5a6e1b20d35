{
  "name": "UI_RoundedCorners",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_Radius": 0.0, "_RectWidth": 100.0, "_RectHeight": 100.0 }
}
---
#include "Flat.glsl"

#ifndef VERTEX
vec4 Shade() {
  vec2 half_size = vec2(_RectWidth, _RectHeight) * 0.5;
  float radius = min(_Radius, min(half_size.x, half_size.y));
  vec2 beyond = abs(inside * 2.0 - 1.0) * half_size - (half_size - radius);
  float outside = length(max(beyond, 0.0)) - radius;
  float cover = radius > 0.0 ? clamp(0.5 - outside / fwidth(outside), 0.0, 1.0) : 1.0;
  return texture(_main_tex, uv) * color * vec4(1.0, 1.0, 1.0, cover);
}
#endif
