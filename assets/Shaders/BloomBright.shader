{
  "name": "BloomBright",
  "blend": "Replace",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
uniform float _threshold;

// Four pictures' pixels become one: each point asked lies between four of them.
vec4 Shade() {
  vec2 step = 1.0 / vec2(textureSize(_main_tex, 0));
  vec3 light = texture(_main_tex, uv + step).rgb + texture(_main_tex, uv - step).rgb +
               texture(_main_tex, uv + vec2(step.x, -step.y)).rgb + texture(_main_tex, uv + vec2(-step.x, step.y)).rgb;
  light *= 0.25;
  float brightest = max(light.r, max(light.g, light.b));
  return vec4(light * clamp((brightest - _threshold) / max(1.0 - _threshold, 0.01), 0.0, 1.0), 1.0);
}
#endif
