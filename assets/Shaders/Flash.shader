{
  "name": "Flash",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

// Strong light is white, whatever its colour; what is left of it as it fades has more of that.
vec4 Shade() {
  float light = texture(_main_tex, uv).a * color.a;
  return vec4(mix(color.rgb, vec3(1.0), light * light), light);
}
