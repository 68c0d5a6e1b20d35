// The place of a scene object, and for UI objects its rectangle.
#pragma once

#include "engine/base/Math.h"
#include "engine/core/UiRect.h"

#include <optional>

namespace engine {

class SceneObject;

// Every scene object is one. Positions and rotations are true at once after any change, anywhere above.
class Transform {
 public:
  Transform() = default;
  Transform(const Transform&) = delete;
  Transform& operator=(const Transform&) = delete;

  // For UI objects: from the parent's pivot to the own one.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Quat LocalRotation() const { return _rotation; }
  void SetLocalRotation(Quat rotation);
  Vec3 LocalEuler() const;
  void SetLocalEuler(Vec3 degrees);
  Vec3 LocalScale() const { return _scale; }
  void SetLocalScale(Vec3 scale);

  Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
  void SetPosition(Vec3 position);
  Quat Rotation() const;
  void SetRotation(Quat rotation);
  Vec3 Euler() const { return ToEuler(Rotation()); }
  void SetEuler(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
  // Along the object's own axes.
  Vec3 Scale() const;

  Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
  Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
  Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
  void LookAt(Vec3 point) { SetRotation(LookRotation(point - Position())); }
  void RotateAround(Vec3 point, Vec3 axis, float degrees);
  // Turns about the object's own axes.
  void Rotate(Vec3 degrees) { SetLocalRotation(_rotation * FromEuler(degrees)); }

  const Mat4& LocalToWorld() const;
  Mat4 WorldToLocal() const;
  Vec3 ToWorld(Vec3 local_point) const { return Vec3(LocalToWorld() * Vec4(local_point, 1)); }
  Vec3 ToLocal(Vec3 world_point) const { return Vec3(WorldToLocal() * Vec4(world_point, 1)); }
  // Directions turn, but aren't scaled.
  Vec3 DirectionToWorld(Vec3 direction) const { return Rotation() * direction; }
  Vec3 DirectionToLocal(Vec3 direction) const { return glm::inverse(Rotation()) * direction; }

  bool HasRect() const { return _rect.has_value(); }
  // The rectangle of a UI object; throws where there is none.
  UiRect& Rect();
  const UiRect& Rect() const { return const_cast<Transform*>(this)->Rect(); }
  // Makes the object a UI object. Harmless when it is one.
  UiRect& AddRect();

 protected:
  void CopyPlace(const Transform& from);
  void MarkMoved() const;

 private:
  friend class UiRect;
  friend class Layout;
  const Transform* ParentPlace() const;
  const Mat4& SettledPlace() const;  // once no layout is owed

  Vec3 _position{0};
  Quat _rotation = NO_ROTATION;
  Vec3 _scale{1};
  // As last set: reading the angles back gives the same numbers, not those of the quaternion.
  std::optional<Vec3> _euler;
  std::optional<UiRect> _rect;
  mutable Mat4 _local_to_world{1};
  mutable bool _moved = true;
};

}  // namespace engine
