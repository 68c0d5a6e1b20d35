/*
 * Binds the curves of a clip to values on an object and carries one playing through time. The
 * ClipRun constructor finds a target for each curve and keeps its present value, from which a fade
 * begins. Advance comes before HasReached and DueEvents, as both judge the stretch from
 * _step_start to _time that it sets. Apply reads the curves at the present time and writes through
 * AnimatedProperty.
 */
#include "engine/anim/ClipRun.h"

#include "engine/core/ComponentType.h"

#include <cmath>

namespace engine {

// ---- Properties -------------------------------------------------------------------------------

AnimatedProperty::AnimatedProperty(const SceneObject& root, const AnimationCurve& curve,
                                   const std::string& clip)
    : _object(root.Find(curve.object)) {
  std::string_view property = curve.property;
  // The full name is tried first. Only when that finds nothing is an ending like ".y" cut off:
  // "position.y" becomes Position with part 1.
  if (_object) _kind = FindKind(property);
  // "position.x": one number of the value.
  if (const size_t size = property.size();
      _object && _kind == Kind::Missing && size > 2 && property[size - 2] == '.') {
    for (const std::string_view names : {"xyzw", "rgba"})
      if (const size_t part = names.find(property.back()); part != names.npos) _part = static_cast<int>(part);
    property.remove_suffix(2);
    _kind = FindKind(property);
  }
  if (_kind == Kind::Missing)
    Log::Warning("the animation " + clip + " finds no " + curve.property + " on " + root.Path() + "/" +
                 curve.object);
}

AnimatedProperty::Kind AnimatedProperty::FindKind(std::string_view property) {
  if (property == "position") return Kind::Position;
  if (property == "rotation") return Kind::Rotation;
  if (property == "scale") return Kind::Scale;
  if (property == "active") return Kind::Active;
  if (property == "rect_position" || property == "rect_size") {
    if (!_object->HasRect()) return Kind::Missing;
    return property == "rect_size" ? Kind::RectSize : Kind::RectPosition;
  }
  // Without a dot the field name is empty. The bounds matter: npos + 1 would wrap to 0 and pass
  // the type's name on as the field.
  const size_t dot = std::min(property.find('.'), property.size());
  const ComponentType* type = ComponentType::Find(property.substr(0, dot));
  for (const auto& component : _object->Components())
    if (&component->Type() == type && !component->IsDestroyed()) {
      // Where the object has several components of the type, the first that isn't destroyed
      // decides.
      _component = *component;
      _numbers = type->Numbers(*component, property.substr(std::min(dot + 1, property.size())));
      return _numbers.empty() ? Kind::Missing : Kind::Field;
    }
  return Kind::Missing;
}

Vec4 AnimatedProperty::Whole() const {
  switch (_kind) {
    case Kind::Missing:
      break;
    case Kind::Position:
      return {_object->LocalPosition(), 0};
    case Kind::Rotation:
      return {_object->LocalEuler(), 0};
    case Kind::Scale:
      return {_object->LocalScale(), 0};
    case Kind::RectPosition:
      return {_object->Rect().AnchoredPosition(), 0, 0};
    case Kind::RectSize:
      return {_object->Rect().Size(), 0, 0};
    case Kind::Active:
      return {_object->IsActiveSelf() ? 1 : 0, 0, 0, 0};
    case Kind::Field: {
      Vec4 value{0};
      // The numbers lie inside the component, so they are read only while the reference holds. A
      // Vec4 has room for four of them.
      if (_component) std::copy(_numbers.begin(), _numbers.end(), &value.x);
      return value;
    }
  }
  return Vec4(0);
}

Vec4 AnimatedProperty::Value() const {
  if (!_object) return Vec4(0);
  const Vec4 whole = Whole();
  // A single part travels in x, whichever number of the value it is; SetValue expects it there
  // too.
  return _part < 0 ? whole : Vec4(whole[_part], 0, 0, 0);
}

void AnimatedProperty::SetValue(Vec4 value) const {
  if (!_object) return;
  const Vec4 before = Whole();
  // Puts the one number among the present others: with part 1, a 3 on (1, 2, 0) gives (1, 3, 0).
  if (_part >= 0) {
    const float number = value.x;
    value = before;
    value[_part] = number;
  }
  // glm::mod rounds down, so -90 becomes 270. This comes before the comparison, which then sees
  // the angle that would be set.
  if (_kind == Kind::Rotation) value = glm::mod(value, 360.0f);
  if (value == before) return;
  switch (_kind) {
    case Kind::Missing:
      break;
    case Kind::Position:
      return _object->SetLocalPosition(Vec3(value));
    case Kind::Rotation:
      return _object->SetLocalEuler(Vec3(value));
    case Kind::Scale:
      return _object->SetLocalScale(Vec3(value));
    case Kind::RectPosition:
      return _object->Rect().SetAnchoredPosition(Vec2(value));
    case Kind::RectSize:
      return _object->Rect().SetSize(Vec2(value));
    case Kind::Active:
      return _object->SetActive(value.x > 0.5f);
    case Kind::Field:
      if (!_component) return;
      std::copy_n(&value.x, _numbers.size(), _numbers.begin());
      // Told after the numbers are written, so that the component sees the new ones.
      _component->OnFieldsChanged();
  }
}

Vec4 AnimatedProperty::Blend(Vec4 from, Vec4 to, float amount) const {
  // Moves the target to within half a turn of the start. From 350 to 10 the difference becomes 20
  // and the target 370, so halfway is 360 and not 180.
  if (_kind == Kind::Rotation) to = from + glm::mod(to - from + 180.0f, 360.0f) - 180.0f;
  return glm::mix(from, to, amount);
}

// ---- Playing ----------------------------------------------------------------------------------

ClipRun::ClipRun(const SceneObject& animated, std::shared_ptr<const AnimationClip> clip, float from_time,
                 float fade)
    : _clip(std::move(clip)), _fade(fade) {
  // Length already sees the clip, which the initialiser list has set. Half of a clip of 2 seconds
  // gives 1 second.
  _time = static_cast<double>(from_time) * Length();
  _reached = _time - 0.000001;  // so that events at the very start are due
  if (!_clip) return;
  auto targets = std::make_shared<std::vector<Target>>();
  // One target for each curve, in the same order, even where the property is missing: Apply pairs
  // them by index.
  for (const AnimationCurve& curve : _clip->curves) {
    const AnimatedProperty property(animated, curve, _clip->Name());
    targets->push_back({property, property.Value()});
  }
  _targets = std::move(targets);
}

void ClipRun::Advance(float seconds, float speed) {
  _time += static_cast<double>(seconds * speed);
  // The new step begins where the last one ended, so no moment is counted twice or left out.
  _step_start = std::exchange(_reached, _time);
  // Fades run in plain seconds, whatever the speed of the clip.
  _faded += seconds;
}

void ClipRun::Apply() const {
  if (!_clip) return;
  // Brings the time into one turn: 2.5 seconds in a clip of 1 second reads the curves at 0.5.
  const double time = Loops() ? _time - std::floor(_time / Length()) * Length() : _time;
  for (size_t i = 0; i < _targets->size(); ++i) {
    const Target& target = (*_targets)[i];
    const Vec4 value = _clip->curves[i].At(static_cast<float>(time));
    // Without a fade the comparison is 0 < 0, so nothing is divided by zero. After 0.1 of 0.4
    // seconds the value is a quarter of the way.
    target.property.SetValue(_faded < _fade ? target.property.Blend(target.start, value, _faded / _fade)
                                            : value);
  }
}

bool ClipRun::HasReached(float normalised_time) const {
  const double wanted = static_cast<double>(normalised_time);
  const double now = _time / Length() - wanted;
  // Counts turns from the wanted time. For 0.75, a step from 1.7 to 1.8 lengths goes from 0.95 to
  // 1.05 and so into a new turn. A clip that doesn't loop stays past the time once it got there.
  return now >= 0 && (!Loops() || std::floor(now) > std::floor(_step_start / Length() - wanted));
}

std::vector<AnimationEvent> ClipRun::DueEvents() const {
  std::vector<AnimationEvent> due;
  if (!_clip || _clip->events.empty()) return due;
  const double length = Length();
  // The first step starts just below 0, which would round down to turn -1; there an event at the
  // very end of the clip would fall on 0 and be due at once.
  double turn_start = Loops() ? std::max(std::floor(_step_start / length), 0.0) * length : 0;
  do {
    for (const AnimationEvent& event : _clip->events) {
      const double time = turn_start + static_cast<double>(event.time);
      // The start is left out and the end counts, so an event on the border of two steps is due
      // once. With a length of 1, a step from 0.9 to 2.3 gives an event at 0.2 twice, for 1.2 and
      // 2.2.
      if (time > _step_start && time <= _time) due.push_back(event);
    }
    turn_start += length;
  } while (Loops() && turn_start <= _time);
  return due;
}

void RaiseEvents(const Component& player, const std::vector<AnimationEvent>& events) {
  for (const AnimationEvent& event : events) {
    // Asked before each event, since the one before may have switched the player off; the rest are
    // then dropped.
    if (!player.IsActiveAndEnabled()) return;
    Guard("an animation event", [&] {
      if (!player.Owner().Call(event.call, event.argument))
        Log::Warning("an animation on " + player.Owner().Path() + " calls " + event.call +
                     ", which isn't there");
    });
  }
}

}  // namespace engine
