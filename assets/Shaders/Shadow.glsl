// How much of the main light reaches a place, by its shadow map.
#ifdef FRAGMENT
uniform sampler2DShadow _shadow;
uniform mat4 _to_shadow;
uniform float _shadow_pixel;  // in the world
uniform vec4 _shadow_slope;   // Shadow::SetUniforms tells

const float SHADOW_SOFTNESS = 2.5;  // how many of its pixels an edge reaches to each side
// What stands less above a surface throws no shadow on it: normals make models rounder than their triangles.
const float SMALLEST_SHADE = 0.005;

float Unshaded(vec3 place, vec3 up) {
  // A little above the surface, or it would shade itself.
  vec4 seen = _to_shadow * vec4(place + up * (_shadow_pixel * 1.5 + SMALLEST_SHADE), 1.0);
  vec3 at = seen.xyz / seen.w;
  // How the surface's depth changes to the right and upwards. Where the light grazes, that has no end.
  vec3 turned = mat3(_to_shadow) * up;
  vec2 slope = turned.xy * _shadow_slope.x * (1.0 - at.z * _shadow_slope.y) / max(-turned.z, _shadow_slope.z);
  at = at * 0.5 + 0.5;
  vec2 edge = min(at.xy, 1.0 - at.xy);
  float inside = seen.w > 0.0 ? clamp(min(edge.x, edge.y) * 16.0, 0.0, 1.0) : 0.0;
  if (inside == 0.0) return 1.0;
  float reach = SHADOW_SOFTNESS / float(textureSize(_shadow, 0).x);
  float sum = 0.0;
  vec2 way = vec2(0.92, 0.38) * reach;
  int i = 0;
  do {
    sum += textureLod(_shadow, at + vec3(way, dot(slope, way)), 0.0);
    way = vec2(-way.y, way.x);
  } while (++i < 4);
  if (sum > 0.0 && sum < 4.0) {  // at an edge
    way = vec2(0.0, 0.2) * reach;
    do {
      sum += textureLod(_shadow, at + vec3(way, dot(slope, way)), 0.0);
      way = mat2(-0.73737, 0.67549, -0.67549, -0.73737) * way * (1.0 + 0.8 / float(i));
    } while (++i < 16);
    sum *= 0.25;
  }
  return mix(1.0, sum * 0.25, inside);
}
#endif
