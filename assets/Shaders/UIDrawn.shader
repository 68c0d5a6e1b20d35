{
  "name": "UIDrawn",
  "blend": "Premultiplied",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

vec4 Shade() { return texture(_main_tex, uv) * vec4(color.rgb * color.a, color.a); }
