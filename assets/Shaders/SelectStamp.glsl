#include "Flat.glsl"

#ifdef FRAGMENT
// A chosen stamp has a line of `_Color` along its edge; `_Texture2D` is its picture once more.
float AlphaAt(vec2 point) {
  vec2 is_inside = step(0.0, point) * step(point, vec2(1.0));
  return texture(_Texture2D, point).a * is_inside.x * is_inside.y;
}

vec4 Shade() {
  vec4 result = texture(_main_tex, uv) * color;
  if (Select == 0) return result;
  vec2 width = fwidth(uv) * 4.0;
  float least = 1.0;
  for (int i = 0; i < 12; ++i) {
    float angle = float(i) * 0.5235988;
    least = min(least, AlphaAt(uv + width * vec2(cos(angle), sin(angle))));
  }
  float edge = 1.0 - smoothstep(0.4, 0.8, least);
  return vec4(mix(result.rgb, _Color.rgb, edge), result.a);
}
#endif
