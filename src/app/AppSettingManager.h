// The user's settings, as a dialog.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class RichText;
class Slider;
class Toggle;
}  // namespace engine

namespace tovrik {

class AppSettingData;
class LanguageManager;
enum class LocalizationType;

// A value between two ends, with its number.
class SettingSlider : public Component {
 public:
  // The value must live as long as the slider. `on_release` runs when the user has set another one.
  void SetData(float& value, Action on_change = {}, Action on_release = {});

 private:
  void ShowNumber();

  Ref<Slider> _slider;
  Ref<RichText> _number;

  ENGINE_DESCRIBE(SettingSlider, Component, _slider, _number)
};

// What is changed counts at once, and is saved when the dialog closes.
class AppSettingManager : public ClosableWindow {
 public:
  void SetData();

 private:
  void ShowSettings();
  static void BindSwitch(Ref<Toggle> toggle, int& value);
  void ShowDownloadMode();
  void AskToChangeDownloadMode();
  void Reset();

  LocalizationType _language{};  // in which it was opened

  Ref<SettingSlider> _master_volume;
  Ref<SettingSlider> _bgm_volume;
  Ref<SettingSlider> _se_volume;
  Ref<SettingSlider> _voice_volume;
  Ref<SettingSlider> _diorama_camera_speed;
  Ref<Toggle> _diorama_camera_x;  // reversed
  Ref<Toggle> _diorama_camera_y;
  Ref<SettingSlider> _figure_camera_speed;
  Ref<Toggle> _figure_camera_x;
  Ref<Toggle> _figure_camera_y;
  Ref<Button> _language_button;
  Ref<LanguageManager> _language_manager;
  Ref<Toggle> _download_all;
  Ref<Button> _reset_button;

  ENGINE_DESCRIBE(AppSettingManager, ClosableWindow, _master_volume, _bgm_volume, _se_volume, _voice_volume,
                  _diorama_camera_speed, _diorama_camera_x, _diorama_camera_y, _figure_camera_speed,
                  _figure_camera_x, _figure_camera_y, _language_button, _language_manager, _download_all,
                  _reset_button)
};

}  // namespace tovrik
