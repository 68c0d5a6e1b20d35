{
  "name": "PhotoGrey",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "PhotoEffect.glsl"

#ifdef FRAGMENT
vec4 Shade() { return Shown(mix(vec3(Grey(Photo(uv))), Contrasted(vec3(Grey(Photo(uv)))), 0.5)); }
#endif
