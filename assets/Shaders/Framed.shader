{
  "name": "Framed",
  "properties": {
    "_decal_tex": "white",
    "_back_color": [1, 1, 1, 1]
  }
}
---
// A picture behind glass; the back shows where it is smaller than its frame.
#include "Model.glsl"

#ifdef FRAGMENT
vec4 Shade() {
  vec2 beyond = abs(uv - 0.5);
  vec4 picture = texture(_decal_tex, uv);
  float part = max(beyond.x, beyond.y) > 0.5 ? 0.0 : picture.a;
  return vec4(mix(_back_color.rgb, picture.rgb, part), 1.0);
}
#endif
