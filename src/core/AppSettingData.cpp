#include "src/core/AppSettingData.h"

#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"

namespace tovrik {

std::string AppSettingData::FilePath() {
  return VekPath::GetDataPath("AppSetting.dat");
}

void AppSettingData::SetDefaults() {
  AppSettingData defaults;
  defaults.ccv = ccv;
  *this = defaults;
}

void AppSettingData::LoadSettingData() {
  const auto saved = ReadSavedRecord<AppSettingData>(FilePath(), "アプリ設定を読み込みました");
  if (!saved) {
    SetDefaults();
    Save();
    VekDbg::Log("アプリ設定が無かったので新規設定");
    return;
  }
  *this = *saved;
  const AppSettingData defaults;
  if (bgm_id <= 0) bgm_id = defaults.bgm_id;
  if (edit_bgm_id <= 0) edit_bgm_id = defaults.edit_bgm_id;
  if (localization_type < 0 || localization_type > static_cast<int>(LocalizationType::Es))
    localization_type = defaults.localization_type;
  VekDbg::Log("アプリ設定のロード");
}

void AppSettingData::Save() const {
  if (!WriteSavedRecord(*this, FilePath(), "アプリ設定を保存")) SavedText::TellThatItDoesNotLast();
}

void AppSettingData::Delete() {
  SavedText::Delete(FilePath());
  SetDefaults();
  VekDbg::Log("アプリ設定を削除 [ " + FilePath() + " ]");
}

void AppSettingData::ResetOptionSetting() {
  const AppSettingData defaults;
  master_volume = defaults.master_volume;
  bgm_volume = defaults.bgm_volume;
  se_volume = defaults.se_volume;
  voice_volume = defaults.voice_volume;
  diorama_camera_speed = defaults.diorama_camera_speed;
  figure_camera_speed = defaults.figure_camera_speed;
  is_diorama_camera_vector_x = is_diorama_camera_vector_y = 0;
  is_figure_camera_vector_x = is_figure_camera_vector_y = 0;
}

}  // namespace tovrik
