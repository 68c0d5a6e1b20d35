{
  "name": "ShadowDepth",
  "cull": "Off"
}
---
#ifdef VERTEX
void main() { gl_Position = _projection * vec4(a_position, 1.0); }
#else
vec4 Shade() { return vec4(1.0); }
#endif
