{
  "name": "Reveal",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_ClipTime": 1.0 }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
// The picture comes in from below, behind a bright edge.
vec4 Shade() {
  vec4 picture = texture(_main_tex, uv) * color;
  float left = _ClipTime * 1.3 - inside.y - 0.12 * sin(inside.x * 3.14159);
  picture.rgb = mix(vec3(1.0), picture.rgb, clamp(left * 5.0, 0.0, 1.0));
  picture.a *= clamp(left * 20.0, 0.0, 1.0);
  return picture;
}
#endif
