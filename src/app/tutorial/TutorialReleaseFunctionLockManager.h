// Which features the tutorial still keeps closed.
#pragma once

#include "src/core/Common.h"
#include "src/core/ProjectDefine.h"

#include <map>

namespace engine {
class Animator;
class Camera;
}  // namespace engine

namespace tovrik {

// What the server has pushed of the tutorial says so; until then everything is open. A feature that is opened
// shows it when one of its buttons is next seen: the lock springs off.
class TutorialReleaseFunctionLockManager : public Component {
 public:
  using LockTarget = ProjectDefine::ReleaseFunctionLockTarget;

  // At the start and after a logout.
  void Startup();
  bool IsLock(LockTarget target) const;
  // It is open from now on. The animation may be played on the given buttons.
  void SetReleaseLock(LockTarget target, std::vector<Ref<SceneObject>> button_objs);
  // The callback removes the button's own lock: after the animation, or at once when there is nothing to
  // show.
  void StartReleaseLockAnimation(LockTarget target, Ref<SceneObject> button_obj,
                                 Action hide_button_lock_call_back);

  Ref<Camera> camera;  // shows the buttons that stand on no layer

  Ref<SceneObject> _overlay;        // keeps touches away while the animation plays
  Ref<Animator> _unlock_animation;  // comes over the button

 private:
  void PlaceOver(const SceneObject& button);
  Task PlayRelease(LockTarget target, Ref<SceneObject> button, Action callback);

  std::map<LockTarget, std::vector<Ref<SceneObject>>> _release_list;  // opened, not shown yet

  ENGINE_DESCRIBE(TutorialReleaseFunctionLockManager, Component, _overlay, _unlock_animation)
};

}  // namespace tovrik
