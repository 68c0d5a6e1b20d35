{
  "name": "RoundIcon",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": {
    "_main_tex": "white",
    "_LeftTexCoord": 0.0,
    "_BottomTexCoord": 0.0,
    "_TexCoordWidth": 1.0,
    "_TexCoordHeight": 1.0
  }
}
---
#include "Flat.glsl"

// A part of a picture in a circle. The colours of saved icons are multiplied with their alpha already.
#ifndef VERTEX
vec4 Shade() {
  vec2 place = vec2(_LeftTexCoord, _BottomTexCoord) + inside * vec2(_TexCoordWidth, _TexCoordHeight);
  vec4 picture = texture(_main_tex, place);
  float outside = length(inside - 0.5) - 0.5;
  float cover = clamp(-outside / fwidth(outside), 0.0, 1.0);
  return vec4(picture.rgb / max(picture.a, 0.01), min(picture.a * 2.0, 1.0) * cover) * color;
}
#endif
