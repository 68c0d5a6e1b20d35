{
  "name": "Backdrop",
  "cull": "Off",
  "depth_write": false,
  "properties": { "_main_tex": "black" }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
// Fills the view without stretching the picture: what is too wide or too high is cut on both sides.
vec4 Shade() {
  vec2 size = vec2(textureSize(_main_tex, 0));
  float part = (size.x * _pixel_size.y) / (size.y * _pixel_size.x);  // of the picture's shape to the view's
  vec2 shown = part > 1.0 ? vec2(1.0 / part, 1.0) : vec2(1.0, part);
  return vec4(texture(_main_tex, (uv - 0.5) * shown + 0.5).rgb, 1.0);
}
#endif
