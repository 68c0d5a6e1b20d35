/*
 * Loads, repairs, resets and saves the one settings record. Loading takes over the saved record
 * and mends ids and a language that are out of range, or builds defaults and saves them at once
 * when nothing could be read. Those defaults take their language from the device.
 */
#include "src/core/AppSettingData.h"

#include "platform/DeviceInfo.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"

namespace tovrik {

// English where the app doesn't speak it, Japanese where the device names none.
static LocalizationType LanguageOfDevice() {
  const std::string locale = platform::DeviceInfo::Locale();
  // "ja_JP.UTF-8" becomes "ja"; without a separator the whole text stays.
  const std::string language = locale.substr(0, locale.find_first_of("_.@"));
  // The length test catches "C" and the empty text, which every code would start with.
  if (language.size() < 2 || language == "POSIX") return LocalizationType::Jp;
  // Steps through the numbers from Jp to Es, so the values between them must have no gaps.
  for (auto type = LocalizationType::Jp; type <= LocalizationType::Es;
       type = static_cast<LocalizationType>(static_cast<int>(type) + 1))
    if (LanguageCodes::GetCode(type).starts_with(language)) return type;
  return LocalizationType::En;
}

std::string AppSettingData::FilePath() {
  return VekPath::GetDataPath("AppSetting.dat");
}

void AppSettingData::SetDefaults() {
  AppSettingData defaults;
  defaults.ccv = ccv;
  defaults.localization_type = static_cast<int>(LanguageOfDevice());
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
  // Falls back to the field's initial 1, not to the device's language as SetDefaults does. Mended
  // values reach the file only with the next Save.
  if (localization_type < 0 || localization_type > static_cast<int>(LocalizationType::Es))
    localization_type = defaults.localization_type;
  VekDbg::Log("アプリ設定のロード");
}

void AppSettingData::Save() const {
  if (!WriteSavedRecord(*this, FilePath(), "アプリ設定を保存")) SavedText::TellThatItDoesNotLast();
}

// Writes no new file: the defaults live in memory until something saves them.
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
  is_diorama_camera_vector_x = is_diorama_camera_vector_y = ProjectDefine::default_camera_vector;
  is_figure_camera_vector_x = is_figure_camera_vector_y = ProjectDefine::default_camera_vector;
}

}  // namespace tovrik
