{
  "name": "UI/Rounded",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_Radius": 0.0, "_RectWidth": 100.0, "_RectHeight": 100.0 }
}
---
#include "Flat.glsl"

// The corners are cut by a radius in the units of the given size, with a smooth edge.
vec4 Shade() {
  vec2 half_size = vec2(_RectWidth, _RectHeight) * 0.5;
  float radius = min(_Radius, min(half_size.x, half_size.y));
  vec2 from_corner = abs(inside - 0.5) * 2.0 * half_size - half_size + radius;
  float outside = length(max(from_corner, 0.0)) + min(max(from_corner.x, from_corner.y), 0.0) - radius;
  vec4 result = texture(_main_tex, uv) * color;
  result.a *= clamp(0.5 - outside / max(fwidth(outside), 0.0001), 0.0, 1.0);
  return result;
}
