{
  "name": "LitAlpha",
  "blend": "Alpha",
  "depth_write": false,
  "properties": {
    "_main_tex": null,
    "_color": [1, 1, 1, 1],
    "_cutoff": 0.0,
    "_is_alpha": 0.0,
    "_alpha_z_start_end": [0.5, 1.75, 0, 0],
    "_gloss": 0.3,
    "_metal": 0.0,
    "_glow": [0, 0, 0, 0],
    "_glow_tex": null,
    "_surface_tex": null,
    "_shade_tex": null,
    "_shade": 1.0,
    "_bump_tex": null,
    "_bumps": 1.0,
    "_second_uv": [0, 0, 0, 0],
    "_light_map": null,
    "_light_directions": null
  }
}
---
#include "Lit.glsl"
