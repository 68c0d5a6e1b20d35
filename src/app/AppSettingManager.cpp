#include "src/app/AppSettingManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/app/ContentClear.h"
#include "src/app/LanguageSelectView.h"
#include "src/app/PrevScene.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/core/Localization.h"
#include "src/ui/ControlSound.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(SettingSlider)
ENGINE_COMPONENT(AppSettingManager)

using DownloadMode = AppSettingData::DATA_DOWNLOAD_MODE;

namespace {

// Beside a slider: a tap sets its value with the click, a drag before the finger is lifted.
class SliderRelease : public Component, public PointerHandler {
 public:
  bool Handles(PointerEventKind kind) const override {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Up || kind == PointerEventKind::Click;
  }
  void OnPointer(PointerEventKind kind, PointerEvent&) override {
    const float value = Get<Slider>()->Value();
    if (std::exchange(_value, value) != value && kind != PointerEventKind::Down) Run(_action);
  }

  Action _action;

 private:
  float _value = 0;

  ENGINE_DESCRIBE(SliderRelease, Component)
};
ENGINE_COMPONENT(SliderRelease)

}  // namespace

void SettingSlider::SetData(float& value, Action on_change, Action on_release) {
  _slider->Owner().GetOrAdd<SliderRelease>()._action = std::move(on_release);
  _slider->SetValueQuietly(value);
  _slider->Changed().Set([this, &value, on_change = std::move(on_change)](float changed) {
    value = changed;
    ShowNumber();
    Run(on_change);
  });
  ShowNumber();
}

void SettingSlider::ShowNumber() {
  _number->SetText(std::to_string(std::lround(_slider->Value())));
}

// What a page has written on its labels is in the new language when it opens anew. A page that no way back
// leads to, such as the editor, may hold unsaved work and stays.
static void OpenPageAnew() {
  VekApp& app = VekApp::Instance();
  const auto& visited = app.PrevScene().List();
  if (app.IsLeavingScene() || visited.empty() || visited.back().scene_name != VekApp::GetActiveScene())
    return;
  app.LoadScene(visited.back().scene_name, visited.back().params_str);
}

void AppSettingManager::SetData() {
  _language = CurrentLanguage();
  _language_manager->Close();  // an error may have led away from it
  SetHideAnimFunc([this] {
    VekApp::Instance().GetAppSettingData().Save();
    if (CurrentLanguage() != _language) OpenPageAnew();
  });
  ShowSettings();
}

void AppSettingManager::ShowSettings() {
  AppSettingData& setting = VekApp::Instance().GetAppSettingData();
  const Action hear = [] {
    if (const Ref<SoundManager> sound = VekApp::Instance().Sound()) sound->ChangeVolumeBGM(-1);
  };
  _master_volume->SetData(setting.master_volume, hear);
  _bgm_volume->SetData(setting.bgm_volume, hear);
  // Effects and voices take their volume when they start: one of each tells how loud they are now.
  _se_volume->SetData(setting.se_volume, {}, [] { ControlSound::Play(DEFAULT_SE::OK); });
  _voice_volume->SetData(setting.voice_volume, {}, [] { SoundManager::Say(SoundManager::GUIDE::HELLO); });
  _diorama_camera_speed->SetData(setting.diorama_camera_speed);
  _figure_camera_speed->SetData(setting.figure_camera_speed);
  BindSwitch(_diorama_camera_x, setting.is_diorama_camera_vector_x);
  BindSwitch(_diorama_camera_y, setting.is_diorama_camera_vector_y);
  BindSwitch(_figure_camera_x, setting.is_figure_camera_vector_x);
  BindSwitch(_figure_camera_y, setting.is_figure_camera_vector_y);
  Util::SetToggleAct(_download_all, [this](bool) { AskToChangeDownloadMode(); });
  ShowDownloadMode();
  Util::SetButtonAct(_reset_button, [this] { Reset(); });
  Util::SetButtonAct(_language_button, [this] {
    _language_manager->Initialize();
    _language_manager->ShowFirst();
  });
}

void AppSettingManager::BindSwitch(Ref<Toggle> toggle, int& value) {
  toggle->SetValueQuietly(value != 0);
  Util::SetToggleAct(toggle, [&value](bool is_on) { value = is_on ? 1 : 0; });
}

void AppSettingManager::Reset() {
  VekApp::Instance().GetAppSettingData().ResetOptionSetting();
  ShowSettings();
  if (const Ref<SoundManager> sound = VekApp::Instance().Sound()) sound->ChangeVolumeBGM(-1);
  VekApp::Instance().ShowInfoPopup("初期設定に戻しました。");
}

void AppSettingManager::ShowDownloadMode() {
  _download_all->SetValueQuietly(VekApp::Instance().GetAppSettingData().GetDataDownloadMode() ==
                                 DownloadMode::FULL);
}

// What is installed belongs to the old mode.
void AppSettingManager::AskToChangeDownloadMode() {
  Ask(
      "ダウンロード方法の変更", "ダウンロードしたデータを削除して、\nタイトルへ戻ります。",
      [this] { ShowDownloadMode(); },
      [this] {
        VekApp::Instance().GetAppSettingData().data_download_mode =
            _download_all->Value() ? DownloadMode::FULL : DownloadMode::SPLIT;
        Close();
        ClearContentAndRestart();
      });
}

}  // namespace tovrik
