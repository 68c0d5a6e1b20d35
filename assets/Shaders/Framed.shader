{
  "name": "Framed",
  "properties": {
    "_decal_tex": null,
    "_back_color": [1, 1, 1, 1],
    "_photo_ratio": 0.0,
    "_place_ratio": 1.0
  }
}
---
// A picture behind glass. One whose ratio is given keeps its shape, on a mount of the back's colour.
#include "Model.glsl"

#ifdef FRAGMENT
vec4 Shade() {
#ifdef HAS_decal_tex
  const float MOUNT = 0.05;  // at least, of the place's height
  vec2 at = uv;
  if (_photo_ratio > 0.0) {
    vec2 place = vec2(_place_ratio, 1.0), room = place - 2.0 * MOUNT;
    vec2 size = vec2(_photo_ratio, 1.0) * min(room.x / _photo_ratio, room.y);
    at = (uv - 0.5) * place / size + 0.5;
  }
  vec2 beyond = abs(at - 0.5);
  vec4 picture = texture(_decal_tex, at);
  float part = max(beyond.x, beyond.y) > 0.5 ? 0.0 : picture.a;
  return vec4(mix(_back_color.rgb, picture.rgb, part), 1.0);
#else
  return vec4(_back_color.rgb, 1.0);
#endif
}
#endif
