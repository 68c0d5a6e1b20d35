// What the user has set.
#pragma once

#include "src/core/Localization.h"
#include "src/core/ProjectDefine.h"
#include "src/core/Singleton.h"

#include <optional>
#include <string>

namespace tovrik {

// Kept as "AppSetting.dat". Whoever changes a field calls Save.
class AppSettingData : public Singleton<AppSettingData> {
 public:
  // Content is fetched when it is needed, or everything at once.
  enum class DATA_DOWNLOAD_MODE { SPLIT = 0, FULL = 1 };
  BOOST_DESCRIBE_NESTED_ENUM(DATA_DOWNLOAD_MODE, SPLIT, FULL)

  // Volumes and speeds are percents; flags are 0 or not.
  float master_volume = ProjectDefine::default_master_volume;
  float bgm_volume = ProjectDefine::default_bgm_volume;
  float se_volume = ProjectDefine::default_se_volume;
  float voice_volume = ProjectDefine::default_voice_volume;
  float diorama_camera_speed = ProjectDefine::default_camera_speed;
  int is_diorama_camera_vector_x = ProjectDefine::default_camera_vector;  // the axis is reversed
  int is_diorama_camera_vector_y = ProjectDefine::default_camera_vector;
  float figure_camera_speed = ProjectDefine::default_camera_speed;
  int is_figure_camera_vector_x = ProjectDefine::default_camera_vector;
  int is_figure_camera_vector_y = ProjectDefine::default_camera_vector;
  int localization_type = 1;
  int bgm_id = ProjectDefine::default_bgm_id;
  int edit_bgm_id = ProjectDefine::default_edit_bgm_id;
  std::optional<std::string> ccv;  // the last accepted stamp of the content; none is not empty
  DATA_DOWNLOAD_MODE data_download_mode = DATA_DOWNLOAD_MODE::SPLIT;

  // A missing or damaged file is replaced by the defaults; `ccv` stays then.
  void LoadSettingData();
  // Tells the user when that is impossible; the values then last for this run.
  void Save() const;
  void Delete();
  void ResetOptionSetting();  // volumes and cameras; not saved

  float GetMasterVolumeRate() const { return master_volume * 0.01f; }
  float GetBgmVolumeRate() const { return bgm_volume * 0.01f; }
  float GetSeVolumeRate() const { return se_volume * 0.01f; }
  float GetVoiceVolumeRate() const { return voice_volume * 0.01f; }

  float GetDioramaCameraSpeedRate() const { return diorama_camera_speed * 0.01f; }
  float GetFigureCameraSpeedRate() const { return figure_camera_speed * 0.01f; }
  bool IsDioramaCameraVectorReverse_X() const { return is_diorama_camera_vector_x != 0; }
  bool IsDioramaCameraVectorReverse_Y() const { return is_diorama_camera_vector_y != 0; }
  bool IsFigureCameraVectorReverse_X() const { return is_figure_camera_vector_x != 0; }
  bool IsFigureCameraVectorReverse_Y() const { return is_figure_camera_vector_y != 0; }

  LocalizationType GetLocalizationType() const { return static_cast<LocalizationType>(localization_type); }
  std::string GetLanguaueCode() const { return LanguageCodes::GetCode(localization_type); }
  DATA_DOWNLOAD_MODE GetDataDownloadMode() const { return data_download_mode; }

  // ---- No screen calls these ----
  // Negative on reversed axes.
  float GetDioramaRotSpeedRate_X() const {
    return Signed(GetDioramaCameraSpeedRate(), is_diorama_camera_vector_x);
  }
  float GetDioramaRotSpeedRate_Y() const {
    return Signed(GetDioramaCameraSpeedRate(), is_diorama_camera_vector_y);
  }
  float GetDioramaRotSpeedRate_Z() const { return GetDioramaCameraSpeedRate(); }
  float GetFigureRotSpeedRate_X() const {
    return Signed(GetFigureCameraSpeedRate(), is_figure_camera_vector_x);
  }
  float GetFigureRotSpeedRate_Y() const {
    return Signed(GetFigureCameraSpeedRate(), is_figure_camera_vector_y);
  }
  float GetFigureRotSpeedRate_Z() const { return GetFigureCameraSpeedRate(); }

 private:
  static float Signed(float rate, int reversed) { return reversed != 0 ? -rate : rate; }
  static std::string FilePath();
  void SetDefaults();

  BOOST_DESCRIBE_CLASS(AppSettingData, (),
                       (master_volume, bgm_volume, se_volume, voice_volume, diorama_camera_speed,
                        is_diorama_camera_vector_x, is_diorama_camera_vector_y, figure_camera_speed,
                        is_figure_camera_vector_x, is_figure_camera_vector_y, localization_type, bgm_id,
                        edit_bgm_id, ccv, data_download_mode),
                       (), ())
};

}  // namespace tovrik
