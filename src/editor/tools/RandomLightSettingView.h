// Lights of random colours, for the single figure.
#pragma once

#include "engine/graphics/Light.h"
#include "engine/ui/Button.h"
#include "src/core/Common.h"

namespace tovrik {

class RandomLightSettingView : public Component {
 public:
  // Below the object stand the lights; how they are now is what the reset brings back.
  void Initialize(Ref<SceneObject> light_list);
  void Hide() { Owner().SetActive(false); }
  void ChangeDisp() { Owner().SetActive(!IsOpen()); }
  bool IsOpen() const { return Owner().IsActiveSelf(); }

  Ref<Button> _random_btn;
  Ref<Button> _reset_btn;

 private:
  struct Default {
    Ref<Light> light;
    Color color;
    float intensity;
  };
  void Randomize();
  void Reset();

  std::vector<Default> _defaults;

  ENGINE_DESCRIBE(RandomLightSettingView, Component, _random_btn, _reset_btn)
};

}  // namespace tovrik
