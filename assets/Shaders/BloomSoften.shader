{
  "name": "BloomSoften",
  "blend": "Replace",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
vec4 Shade() {
  vec2 step = 1.5 / vec2(textureSize(_main_tex, 0));
  vec3 light = texture(_main_tex, uv).rgb * 2.0 + texture(_main_tex, uv + step).rgb + texture(_main_tex, uv - step).rgb +
               texture(_main_tex, uv + vec2(step.x, -step.y)).rgb + texture(_main_tex, uv + vec2(-step.x, step.y)).rgb;
  return vec4(light / 6.0, 1.0);
}
#endif
