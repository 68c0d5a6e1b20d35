// The rectangle of a UI object.
#pragma once

#include "engine/base/Math.h"

#include <array>

namespace engine {

class Layout;
class LayoutGroup;
class SceneObject;
class Transform;

enum class Axis { Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(Axis, Horizontal, Vertical)

// A rectangle hangs between two anchors in its parent's rectangle (0,0 lower left to 1,1 upper right). Its
// size is the anchors' distance plus the size delta; its pivot stands at the anchored position from the
// point between the anchors. Whatever is read is true at once, also on inactive objects.
class UiRect {
 public:
  explicit UiRect(Transform& place) : _place(place) {}

  Vec2 AnchorMin() const { return _anchor_min; }
  Vec2 AnchorMax() const { return _anchor_max; }
  void SetAnchors(Vec2 min, Vec2 max);
  // Moves the anchors and leaves the rectangle where it is.
  void SetAnchorsInPlace(Vec2 min, Vec2 max);
  Vec2 Pivot() const { return _pivot; }
  void SetPivot(Vec2 pivot);
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 position);
  Vec2 SizeDelta() const;
  void SetSizeDelta(Vec2 delta);
  // From the lower-left anchor to the lower-left corner, and from the upper-right one to its corner.
  Vec2 OffsetMin() const;
  void SetOffsetMin(Vec2 offset);
  Vec2 OffsetMax() const;
  void SetOffsetMax(Vec2 offset);

  Vec2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  // Keeps the anchors.
  void SetSize(Vec2 size);
  void SetSize(Axis axis, float length);
  // Lays the object `inset` from its parent's left or bottom edge (`from_start`), or from the other one.
  void SetInset(Axis axis, bool from_start, float inset, float length);
  // Covers the parent.
  void Fill();

  // The rectangle as seen from its own pivot.
  Box2 Box() const;
  // Lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> WorldCorners() const;

  // Layout that an object still waits for runs before anything of it is read. The layout groups set this
  // while they owe some.
  inline static void (*owed_layout)(const Transform& read) = nullptr;

 private:
  friend class Transform;
  friend class SceneObject;
  friend class Layout;
  friend class LayoutGroup;

  Vec2 ParentSize() const;
  Vec2 ParentCorner() const;  // lower left of the parent's rectangle, from the parent's pivot
  Vec2 AnchorPoint() const;
  // Works out size and place anew; passes a changed size on to the children.
  void Resolve();
  void MovedTo(Vec3 local_position);
  void CopyFrom(const UiRect& other);

  Transform& _place;
  Vec2 _anchor_min{0.5f};
  Vec2 _anchor_max{0.5f};
  Vec2 _pivot{0.5f};
  Vec2 _anchored_position{0};
  Vec2 _size_delta{100};
  Vec2 _size{100};
  // The layout's notes: all from here down must be laid out; what the object wants may have changed.
  bool _owes_layout = false;
  bool _wants_anew = false;
};

}  // namespace engine
