{
  "name": "SeeThroughDepth",
  "cull": "Off",
  "properties": {
    "_main_tex": null,
    "_color": [1, 1, 1, 1],
    "_cutoff": 0.0,
    "_is_alpha": 0.0,
    "_alpha_z_start_end": [0.5, 1.75, 0, 0],
    "_is_one_sided": 0
  }
}
---
#include "Model.glsl"
#include "Seen.glsl"

#ifdef FRAGMENT
vec4 Shade() {
  if (_is_one_sided == 1 && !gl_FrontFacing) discard;
  return vec4(Seen(Painted().a));
}
#endif
