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
  if (min(edge.x, edge.y) <= 0.0 || seen.w <= 0.0) return 1.0;
  vec2 step = 0.9 / vec2(textureSize(_shadow, 0));
  float sum = texture(_shadow, at + vec3(-step.x, -step.y * 0.4, 0)) + texture(_shadow, at + vec3(step.x, step.y * 0.4, 0)) +
              texture(_shadow, at + vec3(-step.x * 0.4, step.y, 0)) + texture(_shadow, at + vec3(step.x * 0.4, -step.y, 0));
  return mix(1.0, sum * 0.25, clamp(min(edge.x, edge.y) * 16.0, 0.0, 1.0));
}
#endif
