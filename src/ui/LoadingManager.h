// A panel that covers the screen while the app is busy.
#pragma once

#include "src/core/Common.h"

namespace engine {
class GroupAlpha;
}

namespace tovrik {

// Catches touches at once. What one sees of it comes only when it lasts.
class LoadingManager : public Component {
 public:
  // Its tasks run on the host, so they outlast scenes.
  void Startup(Component& host);
  void Show();
  void Hide();
  bool IsDisplaying() const { return _is_displaying; }

 private:
  Task ShowSign();
  Task PulseText();

  Ref<Component> _vek_app_sys_obj;
  Ref<SceneObject> _panel_obj;
  Ref<SceneObject> _text_obj;  // may be none
  Ref<GroupAlpha> _sign;
  Ref<SceneObject> _waiting;  // of the sign: what the bar of a download stands in for
  TaskHandle _text_anim_task;
  bool _is_displaying = false;

  ENGINE_DESCRIBE(LoadingManager, Component, _panel_obj, _text_obj, _sign, _waiting)
};

}  // namespace tovrik
