// A list that slides in over its scene, and out again. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Animator;
class Button;
class GroupAlpha;
}  // namespace engine

namespace tovrik {

// Its look is "UI/Home/SlidePanel". The scene calls Startup.
class HomeSnsView : public Component {
 public:
  void Startup();
  // At once, also while it is closing.
  void Show();
  // After its animation.
  void Hide();

  Ref<Button> _open_button;
  Ref<Button> _close_button;
  Ref<SceneObject> _scroll_view_obj;
  Ref<Animator> _animator;
  Ref<GroupAlpha> _group;

 private:
  Task WaitHide();

  TaskHandle _closing;

  ENGINE_DESCRIBE(HomeSnsView, Component, _open_button, _close_button, _scroll_view_obj, _animator, _group,
                  Startup)
};

}  // namespace tovrik
