// A surface that UI objects stand on.
#pragma once

#include "engine/graphics/Camera.h"
#include "engine/ui/LayoutGroup.h"

namespace engine {

// Its object's rectangle has the size of the screen in layout units: 720 wide, or 1280 high on wide screens.
// Drawn through a camera, the layer fills the camera's picture, and what the camera draws into is its screen.
// A layer whose camera is missing, off or about to go is a plain overlay: it must be seen. Overlays cover
// what cameras draw, cameras go by their depth; then later sorting layers, then higher orders, are in front,
// then what comes later in the tree. The same order decides who catches touches.
//
// A layer on another one has an order of its own and is otherwise an ordinary object of that layer.
class UiLayer : public Fitter {
 public:
  static constexpr float WIDTH = 720;
  static constexpr float HEIGHT = 1280;
  static constexpr float WORLD_SCALE = 0.01f;

  static std::vector<UiLayer*> All();  // active ones, back to front
  static void UpdateAll();             // for the frame: they follow their cameras and the screen
  // The layer that an object stands on; none outside any.
  static Ref<UiLayer> Of(const SceneObject& object);

  // The camera that really draws it now; none while it is an overlay.
  Ref<Camera> ActiveCamera() const;
  float PixelsPerUnit() const;
  // From pixels to the plane of a rectangle on this layer, seen from its pivot, and to the world. A point
  // that misses the plane, which only turned objects let happen, is far outside any rectangle.
  Vec2 ScreenToLocal(const SceneObject& object, Vec2 pixels) const;
  Vec3 ScreenToWorld(Vec2 pixels) const;
  Vec2 WorldToScreen(Vec3 point) const;

  std::optional<float> Length(Axis axis) const override;
  void OnAdded() override { Owner().AddRect(); }
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<Camera> _camera;
  // From the camera. 0: a camera with perspective sees a layout unit as 0.01 world units, whatever its angle.
  float _distance = 0;
  int _sorting_layer = 0;  // an id of the project's list
  int _order = 0;
  bool _catches_touches = true;

 private:
  friend class UiDrawing;

  const UiLayer& Root() const;  // the outermost layer that it stands on, or itself
  Vec2 PixelSize() const;
  Vec2 UnitSize() const;
  // Follows the camera and the size of what it draws into. True when the size is new.
  bool Update() const;
  // To pixels, after the division by w.
  Mat4 WorldToPixels() const;

  // So that the next reading finds the real size again.
  void ForgetSize() const;

  mutable Vec2 _laid_out_for{0};  // pixels

  ENGINE_DESCRIBE(UiLayer, Fitter, _camera, _distance, _sorting_layer, _order, _catches_touches)
};

// The same for a matrix from a flat object to pixels.
Vec2 ScreenToLocal(const Mat4& to_pixels, Vec2 pixels);

}  // namespace engine
