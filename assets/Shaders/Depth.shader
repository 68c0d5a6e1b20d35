{ "name": "Depth" }
---
#include "Model.glsl"

#ifdef FRAGMENT
vec4 Shade() { return vec4(0.0); }
#endif
