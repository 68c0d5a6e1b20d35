{
  "name": "Lit",
  "properties": {
    "_main_tex": "white",
    "_color": [1, 1, 1, 1],
    "_cutoff": 0.0,
    "_is_alpha": 0.0,
    "_alpha_z_start_end": [0.5, 1.75, 0, 0],
    "_gloss": 0.3,
    "_metal": 0.0,
    "_glow": [0, 0, 0, 0]
  }
}
---
#include "Lit.glsl"
