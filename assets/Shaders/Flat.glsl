// For UI, sprites and particles.
VARYING vec2 uv;
VARYING vec4 color;
VARYING vec2 inside;    // 0 to 1 over the whole image
VARYING vec3 position;  // in the world

#ifdef VERTEX
void main() {
  uv = a_uv;
  color = a_color;
  inside = a_inside;
  position = (_place * vec4(a_position, 1.0)).xyz;
  gl_Position = _projection * _view * vec4(position, 1.0);
}
#endif
