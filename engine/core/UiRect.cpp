/*
 * Turns anchors, pivot, anchored position and size delta into a size and a local position,
 * measured against the parent's rectangle. Setters store their values and end in Resolve, which
 * writes the position into the Transform and reports a changed size to the scene object. Public
 * getters of what layout can change run owed layout first, while the private helpers read the
 * fields as they stand.
 */
#include "engine/core/UiRect.h"

#include "engine/core/SceneObject.h"

namespace engine {

namespace {

void RunOwedLayout(const Transform& read) {
  if (UiRect::owed_layout) UiRect::owed_layout(read);
}

}  // namespace

// Zero without a parent rectangle, so anchors then have no effect and the size is just the size
// delta.
Vec2 UiRect::ParentSize() const {
  const Transform* parent = _place.ParentPlace();
  return parent && parent->_rect ? parent->_rect->_size : Vec2(0);
}

Vec2 UiRect::ParentCorner() const {
  const Transform* parent = _place.ParentPlace();
  return parent && parent->_rect ? -parent->_rect->_pivot * parent->_rect->_size : Vec2(0);
}

// Measured from the parent's pivot. Anchors 0 and 0.5 with pivot 0.5, in a parent 200 wide with a
// centred pivot, give -100 + 0.25 * 200 = -50.
Vec2 UiRect::AnchorPoint() const {
  return ParentCorner() + (_anchor_min + (_anchor_max - _anchor_min) * _pivot) * ParentSize();
}

// Stretched anchors 0 to 1 in a parent 200 wide with a delta of -20 give a width of 180. A mere
// move ends here, because children depend on this size and pivot, not on the position.
void UiRect::Resolve() {
  const Vec2 size = (_anchor_max - _anchor_min) * ParentSize() + _size_delta;
  const Vec2 position = AnchorPoint() + _anchored_position;
  if (Vec2(_place._position) != position) {
    _place._position = Vec3(position, _place._position.z);
    _place.MarkMoved();
  }
  if (size == _size) return;
  _size = size;
  static_cast<SceneObject&>(_place).RectChanged();
}

// The reverse of the position step in Resolve. The caller, SetLocalPosition, writes the position
// itself.
void UiRect::MovedTo(Vec3 local_position) {
  _anchored_position = Vec2(local_position) - AnchorPoint();
}

void UiRect::CopyFrom(const UiRect& other) {
  _anchor_min = other._anchor_min;
  _anchor_max = other._anchor_max;
  _pivot = other._pivot;
  _anchored_position = other._anchored_position;
  _size_delta = other._size_delta;
  _size = other._size;
}

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
  _anchor_min = min;
  _anchor_max = max;
  Resolve();
}

void UiRect::SetAnchorsInPlace(Vec2 min, Vec2 max) {
  // Size and position are read straight from the fields below, so layout must have run. The new
  // anchors must be stored before AnchorPoint uses them.
  RunOwedLayout(_place);
  const Vec2 size = _size;
  const Vec2 position(_place._position);
  _anchor_min = min;
  _anchor_max = max;
  _size_delta = size - (max - min) * ParentSize();
  _anchored_position = position - AnchorPoint();
  Resolve();
}

// The anchored position stays, so the rectangle shifts about its pivot. The size stays too, so
// Resolve tells the children nothing and they are resolved here.
void UiRect::SetPivot(Vec2 pivot) {
  _pivot = pivot;
  Resolve();
  // The children hang on the corners, which have moved as seen from the pivot.
  for (const auto& child : static_cast<SceneObject&>(_place)._children)
    if (child->HasRect()) child->Rect().Resolve();
}

Vec2 UiRect::AnchoredPosition() const {
  RunOwedLayout(_place);
  return _anchored_position;
}

void UiRect::SetAnchoredPosition(Vec2 position) {
  _anchored_position = position;
  Resolve();
}

Vec2 UiRect::SizeDelta() const {
  RunOwedLayout(_place);
  return _size_delta;
}

void UiRect::SetSizeDelta(Vec2 delta) {
  _size_delta = delta;
  Resolve();
}

Vec2 UiRect::OffsetMin() const {
  return AnchoredPosition() - _size_delta * _pivot;
}

// The upper-right corner stays: with pivot 0.5, a change of 10 takes 10 off the delta and moves
// the pivot by 5.
void UiRect::SetOffsetMin(Vec2 offset) {
  const Vec2 change = offset - OffsetMin();
  _size_delta -= change;
  _anchored_position += change * (Vec2(1) - _pivot);
  Resolve();
}

Vec2 UiRect::OffsetMax() const {
  return AnchoredPosition() + _size_delta * (Vec2(1) - _pivot);
}

void UiRect::SetOffsetMax(Vec2 offset) {
  const Vec2 change = offset - OffsetMax();
  _size_delta += change;
  _anchored_position += change * _pivot;
  Resolve();
}

Vec2 UiRect::Size() const {
  RunOwedLayout(_place);
  return _size;
}

void UiRect::SetSize(Vec2 size) {
  SetSizeDelta(size - (_anchor_max - _anchor_min) * ParentSize());
}

void UiRect::SetSize(Axis axis, float length) {
  const int i = static_cast<int>(axis);
  Vec2 delta = _size_delta;
  delta[i] = length - (_anchor_max[i] - _anchor_min[i]) * ParentSize()[i];
  SetSizeDelta(delta);
}

void UiRect::SetInset(Axis axis, bool from_start, float inset, float length) {
  const int i = static_cast<int>(axis);
  const float anchor = from_start ? 0.0f : 1.0f;
  // Both anchors lie on one edge, so the delta is the length. Inset 10, length 40 and pivot 0.5
  // give 30 from the start, or -30 from the end.
  const float position = from_start ? inset + length * _pivot[i] : -inset - length * (1 - _pivot[i]);
  // A list puts most of its rows where they are.
  if (_anchor_min[i] == anchor && _anchor_max[i] == anchor && _size_delta[i] == length &&
      _anchored_position[i] == position)
    return;
  _anchor_min[i] = _anchor_max[i] = anchor;
  _size_delta[i] = length;
  _anchored_position[i] = position;
  Resolve();
}

// Covers the parent whatever the pivot, which lands at the same fraction of both rectangles.
void UiRect::Fill() {
  _anchor_min = Vec2(0);
  _anchor_max = Vec2(1);
  _size_delta = _anchored_position = Vec2(0);
  Resolve();
}

Box2 UiRect::Box() const {
  const Vec2 size = Size();
  return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

std::array<Vec3, 4> UiRect::WorldCorners() const {
  const Box2 box = Box();
  return {_place.ToWorld({box.x, box.y, 0}), _place.ToWorld({box.x, box.y + box.height, 0}),
          _place.ToWorld({box.x + box.width, box.y + box.height, 0}),
          _place.ToWorld({box.x + box.width, box.y, 0})};
}

}  // namespace engine
