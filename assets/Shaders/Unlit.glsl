// Models in their own colours, whatever the light.
#include "Model.glsl"
#include "Seen.glsl"
#include "Fog.glsl"

#ifdef FRAGMENT
vec4 Shade() {
  vec4 surface = Painted();
  return vec4(InFog(surface.rgb), Seen(surface.a));
}
#endif
