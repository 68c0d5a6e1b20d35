#include "Flat.glsl"

#ifdef FRAGMENT
// For what is laid over a whole photo. Lengths are parts of its width: a photo of any size looks the same.
vec2 PhotoSize() { return vec2(textureSize(_main_tex, 0)); }

// Where in the part that is kept of the photo, 4 to 5 out of its middle.
vec2 InFrame() {
  vec2 size = PhotoSize();
  return (uv - 0.5) * size / min(size, size.yx * vec2(0.8, 1.25)) + 0.5;
}

vec3 Photo(vec2 point) { return texture(_main_tex, point).rgb; }

// Softened over that length, by a smaller copy of the photo.
vec3 Soft(vec2 point, float width) {
  float level = max(floor(log2(width * PhotoSize().x)), 0.0);
  vec2 pixel = exp2(level) / PhotoSize();
  vec3 sum = vec3(0.0);
  for (int y = -1; y <= 1; ++y)
    for (int x = -1; x <= 1; ++x)
      sum += textureLod(_main_tex, point + vec2(x, y) * pixel, level).rgb * float((2 - abs(x)) * (2 - abs(y)));
  return sum / 16.0;
}

float Grey(vec3 light) { return dot(light, vec3(0.3, 0.59, 0.11)); }
vec3 Saturated(vec3 light, float amount) { return mix(vec3(Grey(light)), light, amount); }
vec3 Contrasted(vec3 light) {
  light = clamp(light, 0.0, 1.0);
  return light * light * (3.0 - 2.0 * light);
}
float Chance(vec2 place) { return fract(sin(dot(place, vec2(12.9898, 78.233))) * 43758.5453); }

vec4 Shown(vec3 light) { return vec4(clamp(light, 0.0, 1.0), texture(_main_tex, uv).a) * color; }
#endif
