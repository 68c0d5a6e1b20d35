// Shows a part of something larger, which fingers and the wheel move.
#pragma once

#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollBar.h"

#include <optional>

namespace engine {

// What happens at the ends of the content: it can be pulled beyond them and swings back, stops there, or goes
// on.
enum class ScrollMovement { Elastic, Clamped, Unrestricted };
BOOST_DESCRIBE_ENUM(ScrollMovement, Elastic, Clamped, Unrestricted)

enum class BarVisibility { Always, Hide, HideAndWiden };
BOOST_DESCRIBE_ENUM(BarVisibility, Always, Hide, HideAndWiden)

// The content is a child of the viewport. Where it is shorter than that, it rests where its pivot says: at
// the top with a pivot of 1.
class ScrollView : public Component, public PointerHandler {
 public:
  // The part of the hidden length that lies left of and below the viewport: x is 0 at the left, y is 1 at the
  // top. Beyond 0 to 1 while the content is pulled over its end. Content that is shorter reads 0 and 1 at the
  // same edges.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void SetNormalizedPosition(Axis axis, float position);

  // In layout units a second.
  Vec2 Velocity() const { return _velocity; }
  void SetVelocity(Vec2 velocity) { _velocity = velocity; }
  void StopMovement() { _velocity = Vec2(0); }
  bool IsDragging() const { return _pointer.has_value(); }

  // Raised late in each frame in which the content has moved or its size or the viewport's has changed, by
  // whatever cause; and in the first.
  AuthoredEvent<Vec2>& Changed() { return _changed; }

  // The steps of a drag, in this order. A view inside another one hands a drag on by calling the other one's.
  virtual void OnPotentialDrag(PointerEvent& event);
  virtual void OnBeginDrag(PointerEvent& event);
  virtual void OnDrag(PointerEvent& event);
  virtual void OnEndDrag(PointerEvent& event);
  virtual void OnScroll(PointerEvent& event);

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  bool FollowsDrag(Vec2 way) const override;
  void OnLateFrame() override;
  void OnDisabled() override;

  Ref<SceneObject> _content;
  Ref<SceneObject> _viewport;  // none: the view's own object
  bool _horizontal = true;
  bool _vertical = true;
  ScrollMovement _movement = ScrollMovement::Elastic;
  float _swing_time = 0.1f;  // about how long the way back from beyond an end takes, in seconds
  bool _inertia = true;
  float _slowdown = 0.135f;       // what a second leaves of the speed
  float _wheel_sensitivity = 60;  // layout units a notch
  Ref<ScrollBar> _horizontal_bar;
  Ref<ScrollBar> _vertical_bar;
  BarVisibility _horizontal_bar_visibility = BarVisibility::Hide;
  BarVisibility _vertical_bar_visibility = BarVisibility::Hide;
  float _bar_spacing = 0;  // between viewport and bar, where the viewport makes room for it

 private:
  struct Span {
    float from;
    float to;
    float Length() const { return to - from; }
  };
  // What decides where the view stands, for telling changes.
  struct Place {
    Vec2 position;
    Vec2 content;
    Vec2 viewport;
    bool operator==(const Place&) const = default;
  };

  bool HasContent() const;
  bool Scrolls(int axis) const { return axis == 0 ? _horizontal : _vertical; }
  const SceneObject& Viewport() const { return _viewport ? *_viewport : Owner(); }
  Span ContentSpan(int axis) const;  // both as seen from the viewport's pivot
  Span ViewSpan(int axis) const;
  // The way back for content that stands beyond an end, after a move by `shift`.
  float WayBack(int axis, float shift = 0) const;
  void MoveContent(Vec2 shift);
  Vec2 PointerPlace(const PointerEvent& event) const;
  float Glide(int axis, float seconds);
  void FollowBar(int axis);
  void UpdateBar(int axis);

  AuthoredEvent<Vec2> _changed;
  Vec2 _velocity{0};
  std::optional<int> _pointer;  // that drags it
  Vec2 _drag_start{0};
  Vec2 _content_start{0};
  Vec2 _dragged_to{0};
  Vec2 _pulled{0};  // by the finger since the last frame
  std::optional<Place> _shown;
  std::optional<float> _bar_value[2];  // as this view last set it

  ENGINE_DESCRIBE(ScrollView, Component, _content, _viewport, _horizontal, _vertical, _movement, _swing_time,
                  _inertia, _slowdown, _wheel_sensitivity, _horizontal_bar, _vertical_bar,
                  _horizontal_bar_visibility, _vertical_bar_visibility, _bar_spacing, _changed, StopMovement)
};

}  // namespace engine
