// One playing of a clip on an object.
#pragma once

#include "engine/anim/AnimationClip.h"
#include "engine/core/Component.h"

#include <span>

namespace engine {

// One value that a clip moves, found once for each playing.
class AnimatedProperty {
 public:
  // A warning where the object or its property isn't there; such a one does nothing.
  AnimatedProperty(const SceneObject& root, const AnimationCurve& curve, const std::string& clip);

  Vec4 Value() const;
  // Touches the object only when that changes something.
  void SetValue(Vec4 value) const;
  // `amount` of the way; angles go the shorter way round.
  Vec4 Blend(Vec4 from, Vec4 to, float amount) const;

 private:
  enum class Kind { Missing, Position, Rotation, Scale, RectPosition, RectSize, Active, Field };

  Kind FindKind(std::string_view property);
  Vec4 Whole() const;

  Kind _kind = Kind::Missing;
  int _part = -1;  // of the value's numbers; -1 for all
  Ref<SceneObject> _object;
  Ref<Component> _component;
  std::span<float> _numbers;  // in the component: only read while that is there
};

// Copied before it is applied: what it sets may run code that starts or ends the playing.
class ClipRun {
 public:
  ClipRun() = default;
  // Times are told in lengths of the clip. Without a clip, or where that has no length, a length is one
  // second.
  ClipRun(const SceneObject& animated, std::shared_ptr<const AnimationClip> clip, float from_time,
          float fade = 0);

  void Advance(float seconds, float speed);
  void Apply() const;
  float NormalisedTime() const { return static_cast<float>(_time / Length()); }
  // Whether the last step went past that time, on a looping clip in any turn.
  bool HasReached(float normalised_time) const;
  // What the last step went past, also when it skipped several turns.
  std::vector<AnimationEvent> DueEvents() const;
  const AnimationClip* Clip() const { return _clip.get(); }

 private:
  struct Target {
    AnimatedProperty property;
    Vec4 start;  // where a fade begins
  };
  double Length() const { return _clip && _clip->length > 0.001f ? static_cast<double>(_clip->length) : 1; }
  bool Loops() const { return _clip && _clip->loop; }

  std::shared_ptr<const AnimationClip> _clip;
  std::shared_ptr<const std::vector<Target>> _targets;
  double _time = 0;
  double _reached = 0;  // by the last step; before the first one a moment earlier than the start
  double _step_start = 0;
  float _fade = 0;
  float _faded = 0;
};

// Calls each operation on the player's object, as long as the player is active.
void RaiseEvents(const Component& player, const std::vector<AnimationEvent>& events);

}  // namespace engine
