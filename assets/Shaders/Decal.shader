{
  "name": "Decal",
  "blend": "Alpha",
  "depth_write": false,
  "properties": {
    "_decal_tex": null,
    "_color": [1, 1, 1, 1],
    "_to_box_x": [1, 0, 0, 0],
    "_to_box_y": [0, 1, 0, 0],
    "_to_box_z": [0, 0, 1, 0]
  }
}
---
// What a DecalProjector lays over models. The rows lead from the world into its box, in which all is nearer than a
// half.
#include "Model.glsl"

#ifdef FRAGMENT
vec4 Shade() {
#ifdef HAS_decal_tex
  vec4 place = vec4(position, 1.0);
  vec3 at = vec3(dot(_to_box_x, place), dot(_to_box_y, place), dot(_to_box_z, place));
  vec4 picture = texture(_decal_tex, at.xy + 0.5) * _color;
  return all(lessThan(abs(at), vec3(0.5))) ? picture : vec4(0.0);
#else
  return vec4(0.0);
#endif
}
#endif
