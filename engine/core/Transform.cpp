/*
 * Keeps each object's place relative to its parent and works out the world matrix only when it is
 * read. A change marks the object and all below it as moved; the next read settles the parents
 * first, then caches the product. World setters turn their argument into the parent's terms and go
 * through the local setters. Reading the matrix first runs layout that is owed, as that may still
 * move the object.
 */
#include "engine/core/Transform.h"

#include "engine/core/SceneObject.h"

namespace engine {

const Transform* Transform::ParentPlace() const {
  return static_cast<const SceneObject*>(this)->_parent;
}

// A marked object has only marked ones below it, so the walk may stop at the first mark.
// SettledPlace keeps this true by settling parents before children.
void Transform::MarkMoved() const {
  if (_moved) return;
  _moved = true;
  for (const auto& child : static_cast<const SceneObject*>(this)->_children) child->MarkMoved();
}

Vec3 Transform::LocalPosition() const {
  if (_rect && UiRect::owed_layout) UiRect::owed_layout(*this);
  return _position;
}

void Transform::SetLocalPosition(Vec3 position) {
  if (_rect) _rect->MovedTo(position);
  if (_position == position) return;
  _position = position;
  MarkMoved();
}

void Transform::SetLocalRotation(Quat rotation) {
  const float length = glm::length(rotation);
  _rotation = length > 0.00001f ? rotation / length : NO_ROTATION;
  _euler.reset();
  MarkMoved();
}

Vec3 Transform::LocalEuler() const {
  if (!_euler) return ToEuler(_rotation);
  return *_euler;
}

void Transform::SetLocalEuler(Vec3 degrees) {
  // Comes first because it clears _euler. The angles are then wrapped: -90 becomes 270, and a tiny
  // negative one, which rounds to 360 in the addition, becomes 0.
  SetLocalRotation(FromEuler(degrees));
  for (int axis = 0; axis < 3; ++axis) {
    float& angle = degrees[axis];
    angle = std::fmod(angle, 360.0f);
    if (angle < 0) angle += 360.0f;
    if (angle >= 360.0f) angle = 0;
  }
  _euler = degrees;
}

void Transform::SetLocalScale(Vec3 scale) {
  _scale = scale;
  MarkMoved();
}

void Transform::SetPosition(Vec3 position) {
  const Transform* parent = ParentPlace();
  SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

Quat Transform::Rotation() const {
  const Transform* parent = ParentPlace();
  return parent ? glm::normalize(parent->Rotation() * _rotation) : _rotation;
}

void Transform::SetRotation(Quat rotation) {
  const Transform* parent = ParentPlace();
  SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

Vec3 Transform::Scale() const {
  // What is left of the matrix when the rotation is taken out; keeps the signs of mirrored objects.
  const glm::mat3 scaled = glm::mat3_cast(glm::inverse(Rotation())) * glm::mat3(LocalToWorld());
  return {scaled[0][0], scaled[1][1], scaled[2][2]};
}

void Transform::RotateAround(Vec3 point, Vec3 axis, float degrees) {
  const Quat turn = AngleAxis(degrees, axis);
  SetPosition(point + turn * (Position() - point));
  SetRotation(turn * Rotation());
}

const Mat4& Transform::LocalToWorld() const {
  if (UiRect::owed_layout) UiRect::owed_layout(*this);
  return SettledPlace();
}

// Climbs through itself, not LocalToWorld, so that no layout starts halfway. The local matrix
// scales first, then turns, then moves.
const Mat4& Transform::SettledPlace() const {
  if (!_moved) return _local_to_world;
  const glm::mat3 turned = glm::mat3_cast(_rotation);
  const Mat4 local(Vec4(turned[0] * _scale.x, 0), Vec4(turned[1] * _scale.y, 0),
                   Vec4(turned[2] * _scale.z, 0), Vec4(_position, 1));
  const Transform* parent = ParentPlace();
  _local_to_world = parent ? parent->SettledPlace() * local : local;
  _moved = false;
  return _local_to_world;
}

Mat4 Transform::WorldToLocal() const {
  const Mat4& matrix = LocalToWorld();
  // An object scaled to nothing has no inverse; the zero matrix keeps what follows finite.
  return std::abs(glm::determinant(matrix)) > 1e-30f ? glm::inverse(matrix) : Mat4(0);
}

UiRect& Transform::Rect() {
  if (!_rect) throw std::logic_error(static_cast<const SceneObject*>(this)->Path() + " has no rectangle");
  return *_rect;
}

UiRect& Transform::AddRect() {
  if (!_rect) {
    _rect.emplace(*this);
    // With centred anchors and a centred parent pivot the object stays put: in a parent 200 wide,
    // -100 + 0.5 * 200 = 0.
    _rect->_anchored_position = Vec2(_position);
    _rect->Resolve();
  }
  return *_rect;
}

void Transform::CopyPlace(const Transform& from) {
  // Binds the new rectangle to this object and takes over only the numbers. Nothing is resolved,
  // since the matching position is copied below.
  if (from._rect) _rect.emplace(*this).CopyFrom(*from._rect);
  _position = from._position;
  _rotation = from._rotation;
  _scale = from._scale;
  _euler = from._euler;
  MarkMoved();
}

}  // namespace engine
