{
  "name": "FloorArea",
  "blend": "Alpha",
  "cull": "Off",
  "depth_write": false,
  "properties": { "_color": [1, 1, 1, 1], "_inset": 0.8, "_cell": 4.0 }
}
---
// A cube that fills a room would be hidden by its walls. So only its foot is shown, a little smaller, as a grid.
VARYING vec2 from_middle;  // in the world
VARYING vec2 reach;

#ifdef VERTEX
void main() {
  vec3 size = vec3(length(_place[0].xyz), length(_place[1].xyz), length(_place[2].xyz));
  reach = size.xz / 2.0 - _inset;
  from_middle = a_position.xz * 2.0 * reach;
  vec3 local = vec3(from_middle.x / size.x, 0.08 / size.y - 0.5, from_middle.y / size.z);
  gl_Position = a_normal.y < -0.5 ? _projection * (_view * (_place * vec4(local, 1.0))) : vec4(0.0);
}
#else
vec4 Shade() {
  vec2 pixel = fwidth(from_middle);
  vec2 to_line = abs(fract(from_middle / _cell + 0.5) - 0.5) * _cell / pixel;
  vec2 to_edge = (reach - abs(from_middle)) / pixel;
  float line = 0.45 * clamp(1.25 - min(to_line.x, to_line.y), 0.0, 1.0);
  float edge = clamp(4.0 - min(to_edge.x, to_edge.y), 0.0, 1.0);
  return vec4(_color.rgb, _color.a * max(line, edge));
}
#endif
