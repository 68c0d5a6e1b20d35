{
  "name": "FocusJoin",
  "blend": "Replace",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Focus.glsl"

#ifdef FRAGMENT
uniform sampler2D _soft;

vec4 Shade() {
  vec4 sharp = texture(_main_tex, uv);
  vec4 soft = texture(_soft, uv);
  float amount = Amount(Softness(uv));
  return vec4(mix(sharp.rgb, soft.rgb, max(amount, soft.a)), sharp.a);
}
#endif
