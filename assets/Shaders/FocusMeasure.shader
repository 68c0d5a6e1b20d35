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
vec4 Shade() { return vec4(texture(_main_tex, uv).rgb, Softness(uv) / SOFTEST * 0.5 + 0.5); }
#endif
