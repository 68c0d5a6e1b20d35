/*
 * Reads animation clips from JSON and works out the value of a curve at a given time. Reading
 * refuses curves without keys, sorts keys and events by time and settles the length. The search in
 * a curve relies on that sorting.
 */
#include "engine/anim/AnimationClip.h"

#include <algorithm>

namespace engine {

ENGINE_ASSET(AnimationClip, ".anim.json")

template <>
struct JsonFormat<AnimationKey> {
  static void Read(AnimationKey& key, const boost::json::value& value, const JsonContext& context) {
    // A copy, so that "value", which comes in several forms, can be read here and removed before
    // the described fields are read.
    boost::json::object fields = detail::ObjectIn(value);
    if (const auto* numbers = fields.if_contains("value"))
      detail::At("value", [&] { key.value = NumbersIn(*numbers); });
    fields.erase("value");
    ReadFields(key, fields, context);
  }

 private:
  // Unused places stay 0: true gives (1, 0, 0, 0), and [0.5, 2] gives (0.5, 2, 0, 0).
  static Vec4 NumbersIn(const boost::json::value& value) {
    Vec4 numbers{0};
    if (const bool* flag = value.if_bool()) {
      numbers.x = *flag ? 1 : 0;
    } else if (value.is_string()) {
      Color color;
      ReadValue(color, value);
      numbers = {color.r, color.g, color.b, color.a};
    } else if (const auto* several = value.if_array()) {
      detail::ReadNumbers(&numbers.x, std::min<size_t>(several->size(), 4), "xyzw", value);
    } else {
      numbers.x = static_cast<float>(detail::NumberIn(value));
    }
    return numbers;
  }
};
template <>
struct JsonFormat<AnimationCurve> : StrictFormat<AnimationCurve> {};
template <>
struct JsonFormat<AnimationEvent> : StrictFormat<AnimationEvent> {};

namespace {

// Takes the share of the way, from 0 to 1. Overshoot peaks at about 1.1 near t = 0.58.
float Eased(Ease ease, float t) {
  const float left = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::Hold:
      return 0;
    case Ease::In:
      return t * t;
    case Ease::Out:
      return 1 - left * left;
    case Ease::InOut:
      return t * t * (3 - 2 * t);
    case Ease::Overshoot:
      return 1 + left * left * (1.7f - 2.7f * left);  // a tenth beyond, then back
  }
  return t;
}

}  // namespace

Vec4 AnimationCurve::At(float time) const {
  if (keys.empty()) return Vec4(0);
  // Finds the first key strictly later than the time, so the divisor below is never 0. Of keys at
  // the same time the last one counts, which makes a jump.
  const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                     [](float t, const AnimationKey& key) { return t < key.time; });
  if (next == keys.begin()) return next->value;
  const AnimationKey& last = *std::prev(next);
  if (next == keys.end()) return last.value;
  return glm::mix(last.value, next->value, Eased(last.ease, (time - last.time) / (next->time - last.time)));
}

std::shared_ptr<AnimationClip> AnimationClip::Read(const AssetFile& file) {
  auto clip = std::make_shared<AnimationClip>();
  const boost::json::value document = ParseJson(file.bytes);
  ReadFields(*clip, detail::ObjectIn(document), {nullptr, &file.source});
  const auto by_time = [](const auto& a, const auto& b) { return a.time < b.time; };
  float end = 0;
  for (AnimationCurve& curve : clip->curves) {
    if (curve.keys.empty()) throw JsonError("has no keys", curve.object + " " + curve.property);
    std::stable_sort(curve.keys.begin(), curve.keys.end(), by_time);
    end = std::max(end, curve.keys.back().time);
  }
  std::stable_sort(clip->events.begin(), clip->events.end(), by_time);
  if (!clip->events.empty()) end = std::max(end, clip->events.back().time);
  // A length that is missing or not positive becomes the latest time: a last key at 0.3 and an
  // event at 0.5 give 0.5.
  if (clip->length <= 0) clip->length = end;
  return clip;
}

}  // namespace engine
