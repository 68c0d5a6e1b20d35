{
  "name": "FacingDot",
  "blend": "Alpha",
  "cull": "Off",
  "depth_write": false,
  "properties": { "_color": [1, 1, 1, 1], "_rim_color": [1, 1, 1, 1] }
}
---
// A quad that faces the camera wherever it is seen from: a dot in a wide, soft rim.
VARYING vec2 from_middle;  // 1 at its edge

#ifdef VERTEX
void main() {
  from_middle = a_position.xy * 2.0;
  vec4 middle = _view * _place[3];
  gl_Position = _projection * (middle + vec4(a_position.xy * length(_place[0].xyz), 0.0, 0.0));
}
#else
vec4 Shade() {
  float far = length(from_middle), pixel = fwidth(far);
  float inside = clamp((0.45 - far) / pixel + 0.5, 0.0, 1.0);
  float rim = _rim_color.a * (1.0 - smoothstep(0.6, 1.0, far));
  return vec4(mix(_rim_color.rgb, _color.rgb, inside), mix(rim, _color.a, inside));
}
#endif
