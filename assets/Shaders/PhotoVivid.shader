{
  "name": "PhotoVivid",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
vec4 Shade() { return Shown(Saturated(mix(Photo(uv), Contrasted(Photo(uv)), 0.6), 1.7)); }
#endif
