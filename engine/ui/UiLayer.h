// A surface that UI objects stand on.
#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"

namespace engine {

// Its object's rectangle has the size of the screen in layout units: 720 wide, or 1280 high on wide screens. Drawn
// through a camera, the layer stands before it at 0.01 world units to a layout unit; a layer whose camera is
// missing, off or about to go is a plain overlay: it must be seen. Later sorting layers, then higher orders, are
// in front; the same order decides who catches touches.
class UiLayer : public Component {
 public:
  static constexpr float WIDTH = 720;
  static constexpr float HEIGHT = 1280;
  static constexpr float WORLD_SCALE = 0.01f;

  static std::vector<UiLayer*> All();  // active ones, back to front
  // The layer that an object stands on; none outside any.
  static Ref<UiLayer> Of(const SceneObject& object);

  // The camera that really draws it now; none while it is an overlay.
  Ref<Camera> ActiveCamera() const;
  float PixelsPerUnit() const;
  // From pixels to the plane of a rectangle on this layer, seen from its pivot, and to the world.
  Vec2 ScreenToLocal(const SceneObject& object, Vec2 pixels) const;
  Vec3 ScreenToWorld(Vec2 pixels) const;
  Vec2 WorldToScreen(Vec3 point) const;

  void OnEnabled() override;
  void OnDisabled() override;

  Ref<Camera> _camera;
  float _distance = 10;  // from the camera
  int _sorting_layer = 0;  // an id of the project's list
  int _order = 0;
  bool _catches_touches = true;

  ENGINE_DESCRIBE(UiLayer, Component, _camera, _distance, _sorting_layer, _order, _catches_touches)
};

}  // namespace engine
