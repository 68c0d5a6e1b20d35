// Keyframe animation: how values change over time.
#pragma once

#include "engine/assets/Asset.h"

namespace engine {

// The way from one key to the next.
enum class Ease { Linear, Hold, In, Out, InOut, Overshoot };
BOOST_DESCRIBE_ENUM(Ease, Linear, Hold, In, Out, InOut, Overshoot)

struct AnimationKey {
  float time = 0;
  Vec4 value{0};  // as many numbers as the property has
  Ease ease = Ease::Linear;
  BOOST_DESCRIBE_CLASS(AnimationKey, (), (time, ease), (), ())
};

struct AnimationCurve {
  std::string object;  // path from the animated object; "" is that itself
  std::string property;
  std::vector<AnimationKey> keys;
  Vec4 At(float time) const;
  BOOST_DESCRIBE_CLASS(AnimationCurve, (), (object, property, keys), (), ())
};

// Calls an operation by name, on the first component of the animated object that has it.
struct AnimationEvent {
  float time = 0;
  std::string call;
  std::string argument;
  BOOST_DESCRIBE_CLASS(AnimationEvent, (), (time, call, argument), (), ())
};

// A document "*.anim.json":
//
//   { "length": 0.3, "loop": false,
//     "curves": [
//       { "object": "Window", "property": "scale", "keys": [
//         { "time": 0, "value": [0, 0, 0], "ease": "Out" }, { "time": 0.3, "value": [1, 1, 1] } ] },
//       { "object": "Icon", "property": "Image._color.a", "keys": [{ "time": 0, "value": 0.5 }] } ],
//     "events": [{ "time": 0.3, "call": "OnEndHideAnimation" }] }
//
// Properties: position, rotation (degrees), scale, rect_position, rect_size, active, or a component's field
// of floats as "Component._field". ".x" or ".a" after any of them means that number alone. Without a length
// the clip ends with its last key or event.
class AnimationClip : public Asset {
 public:
  static std::shared_ptr<AnimationClip> Read(const AssetFile& file);

  float length = 0;
  bool loop = false;
  std::vector<AnimationCurve> curves;
  std::vector<AnimationEvent> events;  // in the order of their times
  BOOST_DESCRIBE_CLASS(AnimationClip, (), (length, loop, curves, events), (), ())
};

}  // namespace engine
