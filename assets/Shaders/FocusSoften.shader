{
  "name": "FocusSoften",
  "blend": "Replace",
  "cull": "Off",
  "depth_test": false,
  "depth_write": false,
  "properties": { "_main_tex": "white" }
}
---
#include "Focus.glsl"

#ifdef FRAGMENT
uniform int _points;
uniform int _is_last;  // of two times, which are as smooth as one with the square of the points

const mat2 NEXT = mat2(-0.73737, 0.67549, -0.67549, -0.73737);  // a turn by the golden angle

float SoftnessOf(vec4 point) { return (point.a * 2.0 - 1.0) * SOFTEST; }

// Whether one stands before the focus, and clearly before the other.
float IsBefore(float one, float other) { return one < 0.0 ? smoothstep(0.0, LEAST, other - one) : 0.0; }

// What a point gives to another that is so far away: the wider it spreads, the less. Near the middle the points lie
// closer, and each counts less.
float Part(float way, float reach) { return max(1.0 - way * way / (reach * reach), 0.0) * way / (reach * reach); }

// Each point around spreads as far as it is soft itself; from behind the focus, over what stands before it only as
// far as that is. So what is sharp keeps its edge, and both sides of an edge agree on its colour: it has no steps
// where softness jumps. What stands before the focus covers all that is behind it.
vec4 Shade() {
  ivec2 last = textureSize(_main_tex, 0) - 1;
  vec2 middle = gl_FragCoord.xy;
  float scale = 0.87 * float(last.y + 1);
  float narrowest = max(LEAST, 2.0 / scale);  // two pixels, or edges would show these
  float farthest = max(SOFTEST, narrowest);
  vec4 own = texelFetch(_main_tex, ivec2(middle), 0);
  float softness = SoftnessOf(own), amount = Amount(softness), widest = max(abs(softness), narrowest);
  vec4 around = vec4(own.rgb, 1.0) * max(amount * 0.5 / float(_points), 0.0001), before = vec4(0.0);
  vec2 direction = vec2(_is_last, 1 - _is_last);  // not to the same points both times
  int i = 1;
  do {
    float way = (float(i) - 0.25) / float(_points);
    direction = NEXT * direction;
    ivec2 at = ivec2(middle + direction * (way * widest * scale));
    vec4 other = texelFetch(_main_tex, clamp(at, ivec2(0), last), 0);
    float its = SoftnessOf(other), behind = IsBefore(softness, its);
    float reach = mix(min(max(abs(its), narrowest) / widest, 1.0), 1.0, behind);
    float part = mix(Amount(its) * (1.0 - IsBefore(its, softness)), float(_is_last), behind);
    around += vec4(other.rgb, 1.0) * (part * Part(way, reach));
    if (_is_last == 0) continue;
    at = ivec2(middle + direction * (way * farthest * scale));
    other = texelFetch(_main_tex, clamp(at, ivec2(0), last), 0);
    its = SoftnessOf(other);
    part = Amount(its) * IsBefore(its, softness);
    before += vec4(other.rgb, 1.0) * (part * Part(way, max(-its, narrowest) / farthest));
  } while (++i <= _points);
  around.rgb /= around.a;
  if (_is_last == 0) return vec4(around.rgb, own.a);

  float cover = min(before.a / (0.25 * float(_points)), 1.0);
  // Beside such an edge the sharp picture isn't seen at all, or it would come through as a line.
  float shown = min(cover * 2.5, 1.0);
  if (softness < 0.0) shown = max(shown, amount);
  vec3 covered = mix(around.rgb, mix(own.rgb, around.rgb, amount), shown);
  float share = cover / max(max(amount, shown), 0.0001);
  return vec4(mix(covered, before.rgb / max(before.a, 0.0001), share), shown);
}
#endif
