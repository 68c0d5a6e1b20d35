// A ball in the picture's corner with a small sun: it shows from where the light falls, and turns it.
#pragma once

#include "src/core/Common.h"
#include "src/ui/VekEvent.h"

namespace engine {
class Light;
}

namespace tovrik {

class EditPage;

// For the single figure. It stands in the scene, on the layer of the handles, and is lit as the figure is.
class LightController : public Component {
 public:
  void Init(EditPage& page);
  void OnLateFrame() override;
  void OnDestroyed() override;

  Ref<SceneObject> _sun;  // on the ball, opposite to where the light goes

 private:
  static constexpr const char* KEY = "LightController";

  Ref<Light> GetLight() const;  // the one that is on
  Vec2 SunPixels() const;
  void PointSun(Vec2 pixels);
  bool OnPointerDown(const PointerEvent& event);
  bool OnDrag(const PointerEvent& event);
  bool OnPointerUp(const PointerEvent& event);

  Ref<EditPage> _edit_page;
  std::optional<int> _pointer;  // that turns the ball
  Vec2 _grip{0};                // from the finger to the sun, in pixels
  bool _is_behind = false;      // the sun is on the ball's far side

  ENGINE_DESCRIBE(LightController, Component, _sun)
};

}  // namespace tovrik
