// Little sparks under the user's finger, everywhere in the app.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Camera;
class ParticleSystem;
}  // namespace engine

namespace tovrik {

// One burst.
class TouchEffect : public Component {
 public:
  void Startup(Ref<Camera> camera);
  void Play();  // where the pointer is
  void Step();

  Ref<ParticleSystem> _eff;

  // ---- No screen calls these ----
  bool IsAlive() const;

 private:
  Ref<Camera> _cam;
  float _touchEffectFrame = 0;  // seconds since it was played

  ENGINE_DESCRIBE(TouchEffect, Component, _eff)
};

class TouchEffectManager : public Component {
 public:
  // From now on the effects are seen where that camera looks, in front of everything.
  void Restart(Ref<Camera> camera);
  void Clear();
  // Effects that are playing end as usual.
  void SetEnableEfect(bool is_enable) { _is_enable_efect = is_enable; }

  void OnFrame() override;

  Ref<SceneObject> _eff_parent;
  Ref<TouchEffect> _effect_template;
  int MAX_EFFECT = 5;

  // ---- No screen calls these ----
  void Startup(Ref<Camera> camera) { Restart(camera); }

 private:
  void PlayEffect();

  std::vector<Ref<TouchEffect>> _effect_list;
  Ref<Camera> _front_camera;  // shows the effects, and nothing else
  size_t _eff_index = 0;
  float _delta_time = 0;   // of movement since the last effect
  Vec2 _mousePosition{0};  // at the last effect
  bool _is_enable_efect = true;

  ENGINE_DESCRIBE(TouchEffectManager, Component, _eff_parent, _effect_template, MAX_EFFECT)
};

}  // namespace tovrik
