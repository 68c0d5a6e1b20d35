// Depth of field: how soft each point of a picture is. A share of the picture's height, negative before the focus.
#include "Flat.glsl"

#ifdef FRAGMENT
uniform sampler2D _depths;
uniform vec4 _lens;  // the distance of the focus, how soft it is far behind it, the camera's near and far plane
uniform int _is_orthographic;

const float SOFTEST = 0.02;

float Softness(vec2 at) {
  float depth = texture(_depths, at).r;
  float near = _lens.z, far = _lens.w;
  float way = _is_orthographic == 1 ? mix(near, far, depth) : near * far / (far - depth * (far - near));
  return clamp(_lens.y * (way - _lens.x) / way, -SOFTEST, SOFTEST);
}
#endif
