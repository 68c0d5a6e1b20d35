{
  "name": "FacingCross",
  "blend": "Alpha",
  "cull": "Off",
  "depth_write": false,
  "properties": { "_color": [1, 1, 1, 1], "_rim_color": [0, 0, 0, 1] }
}
---
// A quad that faces the camera wherever it is seen from: four strokes round an empty middle, with a rim.
VARYING vec2 from_middle;  // 1 at its edge

#ifdef VERTEX
void main() {
  from_middle = a_position.xy * 2.0;
  vec4 middle = _view * _place[3];
  gl_Position = _projection * (middle + vec4(a_position.xy * length(_place[0].xyz), 0.0, 0.0));
}
#else
vec4 Shade() {
  vec2 way = abs(from_middle);
  float along = max(way.x, way.y), across = min(way.x, way.y);
  float outside = max(abs(along - 0.6) - 0.3, across - 0.05), pixel = fwidth(along);
  float inside = clamp(0.5 - outside / pixel, 0.0, 1.0);
  float rim = _rim_color.a * (1.0 - smoothstep(0.0, 0.1, outside));
  return vec4(mix(_rim_color.rgb, _color.rgb, inside), mix(rim, _color.a, inside));
}
#endif
