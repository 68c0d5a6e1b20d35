// The eyes of a scene.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/graphics/RenderTarget.h"

namespace engine {

enum class Clear { Sky, Color, Depth, Nothing };
BOOST_DESCRIBE_ENUM(Clear, Sky, Color, Depth, Nothing)

// Cameras draw in the order of their depth, each what its mask lets it see. Screen points are pixels from the
// lower left, with the distance from the camera as z.
class Camera : public Component {
 public:
  // The camera marked as main one: of the active scene if it has one, never of a scene that is being
  // unloaded.
  static Ref<Camera> Main();
  static std::vector<Camera*> All();  // active ones, in drawing order

  // Everything but the place and which camera is the main one.
  void CopySettings(const Camera& other);

  Mat4 View() const;
  Mat4 Projection() const;
  Vec2 PixelSize() const;  // of what it draws into

  Vec3 WorldToScreen(Vec3 point) const;
  Vec3 ScreenToWorld(Vec3 point) const;
  Vec3 ViewportToWorld(Vec3 point) const;  // x and y in 0..1
  Ray ScreenToRay(Vec2 point) const;       // from the near plane on

  bool Sees(const SceneObject& object) const {
    return _culling_mask.Has(object.Layer()) && (!_stage || object.IsBelow(*_stage));
  }

  void OnEnabled() override;
  void OnDisabled() override;

  bool _is_main = false;
  bool _orthographic = false;
  float _orthographic_size = 5;  // half the height, in world units
  float _field_of_view = 60;     // vertical, degrees
  float _near = 0.1f;
  float _far = 1000;
  float _depth = 0;
  Clear _clear = Clear::Color;
  Color _background{1, 1, 1, 1};
  LayerMask _culling_mask;
  // Sees only what stands below this object, and by its lights alone; none: everything.
  Ref<SceneObject> _stage;
  std::shared_ptr<RenderTarget> _target;  // none: the screen; not copied with templates

 private:
  Vec2 HalfSizeAt(float distance) const;

  ENGINE_DESCRIBE(Camera, Component, _is_main, _orthographic, _orthographic_size, _field_of_view, _near, _far,
                  _depth, _clear, _background, _culling_mask, _stage)
};

}  // namespace engine
