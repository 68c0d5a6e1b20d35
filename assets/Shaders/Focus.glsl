// Depth of field: how soft each point of a picture is. A share of the picture's height, negative before the focus.
#include "Flat.glsl"

#ifdef FRAGMENT
uniform highp sampler2D _depths;  // left to itself, a driver takes too few bits for what is far away
uniform vec4 _lens;  // the distance of the focus, how soft it is far behind it, the camera's near and far plane
uniform int _is_orthographic;

const float SOFTEST = 0.02;
const float LEAST = 0.005;  // what is less soft mixes the soft picture with the sharp one

float Softness(vec2 at) {
  float depth = texture(_depths, at).r;
  float near = _lens.z, far = _lens.w;
  float way = _is_orthographic == 1 ? mix(near, far, depth) : near * far / (far - depth * (far - near));
  return clamp(_lens.y * (way - _lens.x) / way, -SOFTEST, SOFTEST);
}

// How much is seen of the soft picture.
float Amount(float softness) { return smoothstep(0.3 * LEAST, LEAST, abs(softness)); }
#endif
