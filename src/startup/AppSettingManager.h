// The user's settings, as a dialog.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class Slider;
}  // namespace engine

namespace tovrik {

// What is changed can be heard at once, and is saved when the dialog closes.
class AppSettingManager : public AnimEndBehaviour {
 public:
  void SetData();
  void Show() override;

  Ref<Button> _mask;
  Ref<Button> _close_button;
  Ref<Slider> _master_volume;
  Ref<Slider> _bgm_volume;
  Ref<Slider> _se_volume;
  Ref<Slider> _voice_volume;

 private:
  void Close();

  ENGINE_DESCRIBE(AppSettingManager, AnimEndBehaviour, _mask, _close_button, _master_volume, _bgm_volume,
                  _se_volume, _voice_volume)
};

}  // namespace tovrik
