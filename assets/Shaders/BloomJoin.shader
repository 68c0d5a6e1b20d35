{
  "name": "BloomJoin",
  "blend": "Additive",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
uniform float _intensity;

vec4 Shade() { return vec4(texture(_main_tex, uv).rgb * (_intensity * 0.15), 1.0); }
#endif
