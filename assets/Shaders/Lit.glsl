// The look of models under the lights of the scene: light wraps softly around them, comes a little stronger from
// above, and catches their edges.
#include "Model.glsl"
#include "Seen.glsl"
#include "Shadow.glsl"
#include "Fog.glsl"

#ifdef FRAGMENT
uniform int _light_count;
uniform vec4 _light_places[8];  // w: the range, 0 for light from one direction
uniform vec4 _light_axes[8];    // w: the cosine of half a spot's cone
uniform vec4 _light_colors[8];
uniform vec4 _soft_light[3];  // of red, green and blue: how much more to each side, and in any case
uniform int _shadowed_light;  // -1: none
#ifdef HAS_light_map
uniform vec4 _place_in_map;
uniform int _baked_light;  // the one whose light is in the map; -1: none
#endif

const float WRAP = 0.35;
const float AROUND_EDGES = WRAP * WRAP / ((1.0 + WRAP) * (1.0 + WRAP));  // of a light from the side

// To the strength of light and back, as powers of 2.2 would do to within one step of 255: those are slow where
// a processor draws.
vec3 LightOf(vec3 color) {
  vec3 part = min(color, 1.0);
  return color * color * (0.574 + part * (0.7543 - 0.3343 * part));
}
vec3 ColorOf(vec3 light) {
  vec3 root = sqrt(light);
  return 1.0081 * root + 0.0697 * sqrt(root) - 0.0798 * light;
}

// Strong light comes close to 1 and never gets there, so that folds and shadows are seen there too. Each colour
// for itself, all would end in white; by the brightest alone, they'd darken.
vec3 Held(vec3 light) {
  const float SHOULDER = 0.7;
  vec3 rest = 1.0 / (1.0 + 0.5 / (1.0 - SHOULDER) * max(light - SHOULDER, 0.0));
  vec3 each = min(light, SHOULDER) + (1.0 - SHOULDER) * (1.0 - rest * rest);
  float part = max(each.r, max(each.g, each.b)) / max(max(light.r, max(light.g, light.b)), 0.0001);
  return mix(each, light * part, 0.5);
}

// What reaches the point of light `i`; `to_light` gets the way to it.
vec3 Reaching(int i, out vec3 to_light) {
  to_light = -_light_axes[i].xyz;
#ifdef NEEDS_LAMPS
  if (_light_places[i].w == 0.0) return _light_colors[i].rgb;
  vec3 way = _light_places[i].xyz - position;
  float distance = max(length(way), 0.0001);
  to_light = way / distance;
  float part = distance / _light_places[i].w;
  float fading = clamp(1.0 - part * part * part * part, 0.0, 1.0);
  fading = fading * fading / (1.0 + distance * distance);
  float edge = _light_axes[i].w;
  float cone = smoothstep(edge, mix(edge, 1.0, 0.3), dot(-to_light, _light_axes[i].xyz));
  return _light_colors[i].rgb * fading * (edge < -1.0 ? 1.0 : cone);
#else
  return _light_colors[i].rgb;
#endif
}

// From all around, on a surface that faces up.
vec3 SoftLight(vec3 up) {
  vec4 way = vec4(up, 1.0);
  return max(vec3(dot(_soft_light[0], way), dot(_soft_light[1], way), dot(_soft_light[2], way)), 0.0);
}

// Each map that there is lies on the first or the second coordinates.
vec4 InMap(sampler2D map, float is_second) { return texture(map, mix(uv, second_uv, is_second)); }

#ifdef HAS_bump_tex
// Turns away from the surface as the picture says. Its right and up follow from how the coordinates run.
vec3 Bumped(vec3 up) {
  vec2 at = mix(uv, second_uv, _second_uv.w);
  vec3 across = dFdx(position), down = dFdy(position);
  vec2 at_across = dFdx(at), at_down = dFdy(at);
  vec3 a = cross(down, up), b = cross(up, across);
  vec3 right = a * at_across.x + b * at_down.x, above = a * at_across.y + b * at_down.y;
  float size = sqrt(max(max(dot(right, right), dot(above, above)), 1e-30));
  if (dot(cross(across, down), up) < 0.0) size = -size;
  vec3 bump = texture(_bump_tex, at).xyz * 2.0 - 1.0;
  return normalize((right * bump.x + above * bump.y) * (_bumps / size) + up * max(bump.z, 0.01));
}
#endif

vec4 Shade() {
  vec4 surface = Painted();
  surface.a = Seen(surface.a);
  vec3 base = LightOf(surface.rgb);
  vec3 up = normalize(normal) * (gl_FrontFacing ? 1.0 : -1.0);
  vec3 to_eye = normalize(_eye - position);
  float gloss = _gloss, metal = _metal, shade = 1.0;
  vec3 glow = LightOf(_glow.rgb);
#ifdef HAS_glow_tex
  glow *= LightOf(InMap(_glow_tex, _second_uv.x).rgb);
#endif
#ifdef HAS_surface_tex
  vec4 finish = InMap(_surface_tex, _second_uv.y);  // green: how rough, blue: how much of a metal
  gloss = 1.0 - (1.0 - gloss) * finish.g;
  metal *= finish.b;
#endif
#ifdef HAS_shade_tex
  shade = mix(1.0, InMap(_shade_tex, _second_uv.z).r, _shade);
#endif
#ifdef HAS_bump_tex
  up = Bumped(up);
#endif

  float sheen = exp2(1.0 + 9.0 * gloss);
  float edge = 1.0 - clamp(dot(up, to_eye), 0.0, 1.0);
  edge *= edge;
  edge *= edge;
  vec3 light = SoftLight(up) * shade;
  vec3 even = vec3(_soft_light[0].w, _soft_light[1].w, _soft_light[2].w);
  vec3 shine = even * edge * (0.25 + gloss) * shade;
#ifdef HAS_light_map
  vec3 least = light * 0.6;  // is left in any shadow
  vec2 in_map = second_uv * _place_in_map.xy + _place_in_map.zw;
  light = 2.0 * LightOf(texture(_light_map, in_map).rgb);
  least = min(least, light);
#ifdef HAS_light_directions
  vec3 from = texture(_light_directions, in_map).xyz * 2.0 - 1.0;
  float directed = length(from);
  vec3 flat_up = normalize(normal) * (gl_FrontFacing ? 1.0 : -1.0);
  light *= clamp((1.0 + dot(from, up)) / max(1.0 + dot(from, flat_up), 0.05), 0.0, 2.0);
  float in_mirror = clamp(dot(up, normalize(from / max(directed, 0.01) + to_eye)), 0.0, 1.0);
  shine += light * directed * pow(in_mirror, sheen) * gloss * gloss;
#endif
#endif
  // Asked once for all lights: a software driver would do the work in each round of the loop.
  float beside_shadows = 1.0;
#ifdef NEEDS_SHADOW
  vec3 to_shadowed;
  Reaching(_shadowed_light, to_shadowed);
  float shadowed_facing = dot(up, to_shadowed);
  float shadows = smoothstep(0.0, 0.3, shadowed_facing);
#ifndef HAS_bump_tex
  // Normals may turn more to the light than their surface does, as a face's do: where it has turned away, it
  // isn't in its own shadow.
  vec3 across = cross(dFdx(position), dFdy(position));
  float turned = dot(across, to_shadowed) * sign(dot(across, to_eye)) / max(length(across), 1e-15);
  shadows *= smoothstep(-0.15, 0.3, turned / max(shadowed_facing, 0.01));
#endif
  if (shadows > 0.0) beside_shadows = mix(1.0, Unshaded(position, up), shadows);
#endif
  // Unused lights are black. Tested at its end, the loop costs a software driver one round less.
  int i = 0;
  do {
    vec3 to_light;
    vec3 reaching = Reaching(i, to_light);
    float facing = dot(up, to_light);
    float soft = clamp((facing + WRAP) / (1.0 + WRAP), 0.0, 1.0);
    soft *= soft;
    // What light wraps around an edge reaches shadows too: so they begin softly where a surface turns away.
    float unshaded = i == _shadowed_light ? beside_shadows : 1.0;
    float lit = mix(min(soft, AROUND_EDGES), soft, unshaded);
#ifdef HAS_light_map
    if (i == _baked_light) {
      light = max(light - reaching * (soft - lit), least);
      continue;
    }
#endif
    light += reaching * lit;
    reaching *= unshaded;
    float mirrored = clamp(dot(up, normalize(to_light + to_eye)), 0.0, 1.0);
    shine += reaching * pow(mirrored, sheen) * gloss * gloss * clamp(facing * 4.0, 0.0, 1.0);
  } while (++i < _light_count);
  // What is polished mirrors a bright sky over dark ground, the sharper the smoother it is.
  // Metal mirrors even where it is rough.
  float polish = mix(gloss * gloss * gloss, sqrt(gloss), metal), blur = 1.05 - gloss;
  float sky = smoothstep(-blur, blur, reflect(-to_eye, up).y);
  vec3 around = (even + 0.3 * light) * (0.1 + 1.5 * sky) * polish;
  vec3 result = base * (light * (1.0 - 0.75 * metal * polish) + around * 1.6 * metal) +
                shine * mix(vec3(1.0), base, metal) + around * (0.03 + 0.6 * edge) + glow;
  return vec4(InFog(ColorOf(Held(result))), surface.a);
}
#endif
