{
  "name": "BloomAdd",
  "blend": "Additive",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Flat.glsl"

#ifdef FRAGMENT
// From a smaller step: softened once more, as its pixels are large here.
vec4 Shade() {
  vec2 step = 1.0 / vec2(textureSize(_main_tex, 0));
  vec3 light = texture(_main_tex, uv + vec2(step.x, 0.0)).rgb + texture(_main_tex, uv - vec2(step.x, 0.0)).rgb +
               texture(_main_tex, uv + vec2(0.0, step.y)).rgb + texture(_main_tex, uv - vec2(0.0, step.y)).rgb;
  return vec4(light * 0.18, 1.0);
}
#endif
