// How much of the main light reaches a place.
#ifdef FRAGMENT
uniform sampler2DShadow _shadow;
uniform mat4 _to_shadow;
uniform float _shadow_pixel;  // in the world

float Unshaded(vec3 place, vec3 up) {
  // A little above the surface, or it would shade itself.
  vec4 seen = _to_shadow * vec4(place + up * _shadow_pixel * 2.0, 1.0);
  vec3 at = seen.xyz / seen.w * 0.5 + 0.5;
  vec2 edge = min(at.xy, 1.0 - at.xy);
  float inside = seen.w > 0.0 ? clamp(min(edge.x, edge.y) * 16.0, 0.0, 1.0) : 0.0;
  float sum = 0.0;
  vec2 step = vec2(0.9, 0.36) / float(textureSize(_shadow, 0).x);
  int taps = inside > 0.0 ? 4 : 1;  // a software driver goes through the loop once in any case
  do {
    sum += textureLod(_shadow, at + vec3(step, 0.0), 0.0);
    step = vec2(-step.y, step.x);
  } while (--taps > 0);
  return inside > 0.0 ? mix(1.0, sum * 0.25, inside) : 1.0;
}
#endif
