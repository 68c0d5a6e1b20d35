{
  "name": "Unlit",
  "properties": {
    "_main_tex": null,
    "_color": [1, 1, 1, 1],
    "_cutoff": 0.0,
    "_is_alpha": 0.0,
    "_alpha_z_start_end": [0.5, 1.75, 0, 0]
  }
}
---
#include "Unlit.glsl"
