#include "src/app/tutorial/TutorialReleaseFunctionLockManager.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"
#include "src/app/VekApp.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"

namespace tovrik {

ENGINE_COMPONENT(TutorialReleaseFunctionLockManager)

static ITutorial::TargetLockParam* FindLock(ProjectDefine::ReleaseFunctionLockTarget target) {
  auto& locks = UserData::Instance().IDataMgr().ITutorial().lock_target_param_list;
  const auto lock = std::ranges::find(locks, target, &ITutorial::TargetLockParam::lock_target);
  return lock != locks.end() && !lock->is_unlock ? &*lock : nullptr;
}

void TutorialReleaseFunctionLockManager::Startup() {
  _release_list.clear();
  _overlay->SetActive(false);
}

bool TutorialReleaseFunctionLockManager::IsLock(LockTarget target) const {
  return FindLock(target) != nullptr;
}

void TutorialReleaseFunctionLockManager::SetReleaseLock(LockTarget target,
                                                        std::vector<Ref<SceneObject>> button_objs) {
  if (ITutorial::TargetLockParam* const lock = FindLock(target)) lock->is_unlock = true;
  _release_list[target] = std::move(button_objs);
}

void TutorialReleaseFunctionLockManager::StartReleaseLockAnimation(LockTarget target,
                                                                   Ref<SceneObject> button_obj,
                                                                   Action hide_button_lock_call_back) {
  const auto released = _release_list.find(target);
  if (released == _release_list.end()) {
    Run(hide_button_lock_call_back);
    return;
  }
  if (!button_obj || std::ranges::find(released->second, button_obj) == released->second.end()) return;
  StartTask(PlayRelease(target, button_obj, std::move(hide_button_lock_call_back)));
}

void TutorialReleaseFunctionLockManager::PlaceOver(const SceneObject& button) {
  const Ref<UiLayer> own_layer = UiLayer::Of(Owner());
  if (!own_layer) return;
  const Vec3 place = button.Position();
  Vec2 pixels{0};
  if (const Ref<UiLayer> layer = UiLayer::Of(button))
    pixels = layer->WorldToScreen(place);
  else if (camera)
    pixels = Vec2(camera->WorldToScreen(place));
  _unlock_animation->Owner().SetPosition(own_layer->ScreenToWorld(pixels));
}

Task TutorialReleaseFunctionLockManager::PlayRelease(LockTarget target, Ref<SceneObject> button,
                                                     Action callback) {
  // A page shows its buttons before it can be seen itself.
  co_await Until{[&button] { return !button || (button->IsActive() && !VekApp::Instance().IsFade(-1)); }};
  // Asked for twice meanwhile, it plays once; after a logout not at all.
  if (!button || _release_list.erase(target) == 0) co_return;
  _overlay->SetActive(true);
  PlaceOver(*button);
  co_await Until{[this] { return !_unlock_animation || _unlock_animation->NormalisedTime() >= 1; }};
  _overlay->SetActive(false);
  Run(callback);
}

}  // namespace tovrik
