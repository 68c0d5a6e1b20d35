#ifdef FRAGMENT
uniform vec4 _fog;        // what it is (0: none, 1: linear, 2: exponential, 3: squared), start, end, density
uniform vec4 _fog_color;

vec3 InFog(vec3 seen) {
#ifdef NEEDS_FOG
  float way = distance(_eye, position);
  float thick = way * _fog.w;
  float left = _fog.x == 1.0 ? (_fog.z - way) / max(_fog.z - _fog.y, 0.0001)
               : exp(_fog.x == 2.0 ? -thick : -thick * thick);
  seen = mix(_fog_color.rgb, seen, clamp(left, 0.0, 1.0));
#endif
  return seen;
}
#endif
