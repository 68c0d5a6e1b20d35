{
  "name": "IconFrame",
  "blend": "Alpha",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": {
    "_main_tex": "white",
    "_MaxTexRatioX": 1.0,
    "_MaxTexRatioY": 1.0,
    "_MainTexInvScale": 1.0,
    "_ClipTexRatioX": 2.0,
    "_ClipTexRatioY": 2.0,
    "_MainTexOffsetX": 0.0,
    "_MainTexOffsetY": 0.0
  }
}
---
#include "Flat.glsl"

// A photo from which an icon is cut: the icon's circle is bright, the square around it less so, the rest dark.
#ifndef VERTEX
vec4 Shade() {
  vec2 from_middle = inside - 0.5;
  vec2 place = (from_middle * _MainTexInvScale + 0.5) / vec2(_MaxTexRatioX, _MaxTexRatioY) +
               vec2(_MainTexOffsetX, _MainTexOffsetY);
  vec2 beyond = abs(place - 0.5);
  vec3 picture = max(beyond.x, beyond.y) > 0.5 ? vec3(0.09, 0.1, 0.14) : texture(_main_tex, place).rgb;

  vec2 square = from_middle * 4.0 / vec2(_ClipTexRatioX, _ClipTexRatioY);  // -1 to 1
  float step_wide = fwidth(square.y);
  float circle = length(square);
  float light = max(abs(square.x), abs(square.y)) > 1.0 ? 0.3 : 0.5;
  light = mix(1.0, light, clamp((circle - 1.0) / step_wide + 0.5, 0.0, 1.0));
  float rim = clamp(2.0 - abs(circle - 1.0 + 2.0 * step_wide) / step_wide, 0.0, 1.0);
  return vec4(mix(picture * light, vec3(1.0), rim), 1.0) * color;
}
#endif
