/*
 * Binds four volume sliders to the app's settings and saves these on closing. SetData connects
 * sliders and buttons, Show adds the back key's action, and Close takes it away again. Until Close
 * the changes are in memory only.
 */
#include "src/startup/AppSettingManager.h"

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "src/core/AppSettingData.h"
#include "src/core/SoundManager.h"
#include "src/core/VekApp.h"
#include "src/core/util/UtilBinding.h"
#include "src/ui/AndroidBackButtonMgr.h"

namespace tovrik {

ENGINE_COMPONENT(AppSettingManager)

void AppSettingManager::SetData() {
  AppSettingData& setting = Singleton<VekApp>::Instance().GetAppSettingData();
  // The pairs hold references, so each handler writes into the app's settings themselves and not
  // into this local array.
  const std::pair<Ref<Slider>, float&> volumes[] = {{_master_volume, setting.master_volume},
                                                    {_bgm_volume, setting.bgm_volume},
                                                    {_se_volume, setting.se_volume},
                                                    {_voice_volume, setting.voice_volume}};
  for (const auto& [slider, volume] : volumes) {
    slider->SetValueQuietly(volume);
    slider->Changed().Set([&volume](float value) {
      volume = value;
      if (const Ref<SoundManager> sound = Singleton<VekApp>::Instance().Sound()) sound->ChangeVolumeBGM(-1);
    });
  }
  Util::SetButtonAct(
      _mask, [this] { Close(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(
      _close_button, [this] { Close(); }, DEFAULT_SE::CANCEL);
}

void AppSettingManager::Show() {
  AnimEndBehaviour::Show();
  Singleton<VekApp>::Instance().AndroidBackBtnMgr().AddBackBtnAct([dialog = Ref(*this)] {
    if (dialog) dialog->Close();
  });
}

void AppSettingManager::Close() {
  // A second tap during the closing animation must not remove a back action that belongs to
  // another page.
  if (IsClosing()) return;
  Singleton<VekApp>::Instance().GetAppSettingData().Save();
  Singleton<VekApp>::Instance().AndroidBackBtnMgr().RemoveBackBtnAct();
  HideAnim();
}

}  // namespace tovrik
