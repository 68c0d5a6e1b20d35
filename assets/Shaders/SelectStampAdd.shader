{
  "name": "SelectStampAdd",
  "blend": "Additive",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white", "_Texture2D": "white", "_Color": [1, 0, 0, 1], "Select": 0 }
}
---
#include "SelectStamp.glsl"
