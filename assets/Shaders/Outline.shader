{
  "name": "Outline",
  "cull": "Front",
  "properties": {
    "_color": [0.1, 0.6, 1, 1],
    "_width": 4.0
  }
}
---
#define OUTLINE
#include "Model.glsl"

#ifdef FRAGMENT
vec4 Shade() { return _color; }
#endif
