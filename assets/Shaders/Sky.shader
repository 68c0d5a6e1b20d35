{
  "name": "Sky",
  "cull": "Off",
  "depth_write": false,
  "properties": {
    "_top_color": [0.62, 0.74, 0.88, 1],
    "_middle_color": [0.93, 0.94, 0.95, 1],
    "_bottom_color": [0.78, 0.77, 0.76, 1]
  }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
vec4 Shade() {
  float height = normalize(position - _eye).y;
  vec4 far = height > 0.0 ? _top_color : _bottom_color;
  return mix(_middle_color, far, smoothstep(0.0, 0.7, abs(height)));
}
#endif
