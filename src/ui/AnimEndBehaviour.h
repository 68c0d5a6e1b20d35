// Base of every dialog and panel that closes with an animation.
#pragma once

#include "engine/anim/AnimatorController.h"
#include "src/core/Common.h"

namespace engine {
class Animator;
class GroupAlpha;
}  // namespace engine

namespace tovrik {

// Showing and hiding is switching the panel's object on and off. HideAnim and CancelHideAnim play a short
// clip first, during which neither the panel nor what lies behind takes touches; its last event ends in Hide
// and OnHideCallback.
// From Show to the beginning of the close the back key is the panel's. A subclass that overrides OnStart or
// OnEnabled calls the base's.
class AnimEndBehaviour : public Component {
 public:
  virtual void OnEndHideAnimation();  // called by the clips
  virtual bool IsActive() const;      // its own flag, whatever its parents'
  virtual void Show();
  virtual void Hide();
  virtual void HideAnim();
  virtual void CancelHideAnim();
  virtual void OnHideCallback() {}  // it is gone from the screen
  virtual void OnBackKey() { CancelHideAnim(); }

  // Show does nothing then; whoever has to show it anew hides it first.
  bool IsClosing() const { return !_closing_state.empty(); }

  // Runs each time that a closing animation starts.
  void SetHideAnimFunc(Action action) { _hide_anim_func = std::move(action); }

  void OnEnabled() override;
  void OnStart() override { _was_seen = true; }

  std::shared_ptr<AnimatorController> _hide_animator_controller;  // none: "UI/Common/HideAnimController"
  Ref<Animator> _hide_animator;                                   // none until the panel was first seen
  Ref<GroupAlpha> _canvas_group;
  Vec3 _pos{0};  // in its parent, as when the close began
  Vec3 _local_scale{1};

 private:
  void Close(const std::string& state);

  Action _hide_anim_func;
  bool _was_seen = false;
  std::string _closing_state;  // that the animator plays; empty while the panel isn't closing

  ENGINE_DESCRIBE(AnimEndBehaviour, Component, _hide_animator_controller, OnEndHideAnimation)
};

}  // namespace tovrik
