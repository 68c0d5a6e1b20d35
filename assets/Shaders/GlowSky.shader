{
  "name": "GlowSky",
  "cull": "Off",
  "depth_write": false,
  "properties": {
    "_glow_color": [0.3, 0.7, 0.9, 1],
    "_far_color": [0.035, 0.04, 0.12, 1],
    "_middle": [0.5, 0.5, 0, 0],
    "_strength": 0.5
  }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
// Night with a light in it, whose colour fades into the dark.
vec4 Shade() {
  vec2 way = (uv - _middle.xy) * vec2(_pixel_size.x / _pixel_size.y, 1.0);
  float near = 1.0 / (1.0 + 9.0 * dot(way, way));
  vec3 light = mix(_far_color.rgb, _glow_color.rgb * _strength, near * near);
  // Dark gradients would show steps.
  float chance = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
  return vec4(light + (chance - 0.5) / 255.0, 1.0);
}
#endif
