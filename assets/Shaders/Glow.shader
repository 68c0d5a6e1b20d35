{
  "name": "Glow",
  "blend": "Additive",
  "cull": "Off",
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

vec4 Shade() { return texture(_main_tex, uv) * color; }
