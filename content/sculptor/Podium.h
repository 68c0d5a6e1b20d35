// Where models are looked at: in the light that the app gives them, by an eye that has all of them in view.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Mesh.h"

namespace sculptor {

class Podium {
 public:
  Podium();  // needs a running Renderer
  ~Podium();
  Podium(const Podium&) = delete;
  Podium& operator=(const Podium&) = delete;

  engine::Camera& Eye() const { return *_eye; }
  // Backgrounds bring their own light, with several moods; all else gets that of the app's lists.
  void Light(const engine::SceneObject& model, int mood = 0);
  void UseLamps();
  void UseOwnLight();
  // As near as the corners of the box allow. Angles are how far the eye is above the middle, and how far to
  // the left of the front; `aspect` is the picture's width by its height.
  void Face(const engine::Bounds& box, float height, float side, float aspect = 1, float closeness = 1);

 private:
  engine::Ref<engine::Camera> _eye;
  engine::Ref<engine::SceneObject> _lamps;
};

// Around all that is shown of a model, as it stands now. Throws when there is nothing to see.
engine::Bounds SeenOf(const engine::SceneObject& model);

}  // namespace sculptor
