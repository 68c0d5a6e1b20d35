{
  "name": "GroundShadow",
  "blend": "Alpha",
  "cull": "Off",
  "depth_write": false,
  "properties": { "_contact": 0.5, "_feet": 0.16 }
}
---
#include "Model.glsl"
#include "Shadow.glsl"

#ifdef FRAGMENT
uniform vec4 _light_colors[8];
uniform vec4 _soft_light[3];
uniform int _shadowed_light;  // -1: none

// What models take away of the light on a ground that is only a picture. The sheet lies flat, its coordinates run
// from 0 to 1 over it; the figure stands in the middle.
vec4 Shade() {
  float out_of_middle = length(uv * 2.0 - 1.0);
  vec3 up = normalize(normal) * (normal.y < 0.0 ? -1.0 : 1.0);
  float dark = 0.0;
  if (_shadowed_light >= 0 && out_of_middle < 1.0) {
    // The farther from the feet, the softer.
    float reach = _shadow_pixel * mix(1.5, 16.0, out_of_middle);
    float lit = 0.0;
    vec2 way = vec2(reach, 0.0);
    for (int i = 0; i < 8; ++i) {
      lit += Unshaded(position + vec3(way.x, 0.0, way.y), up);
      way = mat2(-0.737, 0.676, -0.676, -0.737) * way * 0.93;
    }
    vec3 hard = _light_colors[_shadowed_light].rgb;
    vec3 soft = vec3(_soft_light[0].w, _soft_light[1].w, _soft_light[2].w);
    float share = dot(hard, vec3(1.0)) / max(dot(hard + soft, vec3(1.0)), 0.001);
    dark = (1.0 - lit / 8.0) * min(share, 0.8) * (1.0 - smoothstep(0.7, 1.0, out_of_middle));
  }
  float near = out_of_middle / _feet;
  float left = (1.0 - dark) * (1.0 - _contact * exp(-near * near));
  return vec4(0.0, 0.0, 0.0, 1.0 - pow(left, 0.4545));
}
#endif
