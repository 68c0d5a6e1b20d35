/*
 * Checks what user settings, daily flags and the usage log keep from one run of the app to the
 * next, and what they make of damaged files. A test usually saves with one object and loads with a
 * second, which stands for the next run. Write puts a file's text in place by hand, and SetTime
 * pins the device's clock so that the end of a day can be hit to the second.
 */
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "platform/ActivityBridge.h"
#include "platform/DeviceClock.h"
#include "src/core/AppSettingData.h"
#include "src/core/BootSetting.h"
#include "src/core/OneDateOnlySettingData.h"
#include "src/core/VekDbg.h"
#include "src/net/AnalysisLogData.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace tovrik {
namespace {

class SettingsTest : public testing::Test {
 protected:
  // The clock is static, so a pinned time would otherwise reach the tests that follow.
  ~SettingsTest() override { platform::DeviceClock::Set({}); }

  static void Write(const std::string& file, const std::string& text) {
    platform::Storage::WriteFile(VekPath::GetDataPath(file), text);
  }
  static void SetTime(const DateTime& time) {
    const auto since_epoch = time.GetPoint().time_since_epoch();
    platform::DeviceClock::Set(platform::DeviceClock::TimePoint(since_epoch), std::chrono::seconds(0));
  }

  FreshDevice device;
};

// Odd values are saved as they are and put right for the reader: 0 becomes track 1, -3 becomes 2,
// and language 9 falls back to Jp. The volume is kept in percent, so 80 reads as 0.8.
TEST_F(SettingsTest, UserSettingsSurviveAndOddValuesDoNot) {
  AppSettingData settings;
  settings.ccv = "7";
  settings.bgm_id = 0;
  settings.edit_bgm_id = -3;
  settings.localization_type = 9;
  settings.se_volume = 80;
  settings.data_download_mode = AppSettingData::DATA_DOWNLOAD_MODE::FULL;
  settings.Save();

  AppSettingData loaded;
  loaded.LoadSettingData();
  EXPECT_EQ(loaded.ccv, "7");
  EXPECT_EQ(loaded.bgm_id, 1);
  EXPECT_EQ(loaded.edit_bgm_id, 2);
  EXPECT_EQ(loaded.GetLocalizationType(), LocalizationType::Jp);
  EXPECT_FLOAT_EQ(loaded.GetSeVolumeRate(), 0.8f);
  EXPECT_EQ(loaded.GetDataDownloadMode(), AppSettingData::DATA_DOWNLOAD_MODE::FULL);

  Write("AppSetting.dat", R"({"localization_type": 6})");
  loaded.LoadSettingData();
  // The file doesn't name ccv, so the "7" of the earlier load must not linger in the object.
  EXPECT_EQ(loaded.ccv, std::nullopt);
  EXPECT_EQ(loaded.GetLanguaueCode(), "zh-TW");
}

TEST_F(SettingsTest, AFreshDeviceSpeaksItsOwnLanguage) {
  // The cases cover a locale with and without region or encoding, a Chinese region other than
  // Taiwan, a language that falls back to English (it_IT), and the C locale, which gives Jp.
  for (const auto& [locale, language] : {std::pair("en_US.UTF-8", LocalizationType::En),
                                         {"de", LocalizationType::De},
                                         {"zh_HK", LocalizationType::Zh_TW},
                                         {"it_IT.UTF-8", LocalizationType::En},
                                         {"C.UTF-8", LocalizationType::Jp},
                                         {"ja_JP.UTF-8", LocalizationType::Jp}}) {
    ::setenv("LC_ALL", locale, 1);
    AppSettingData settings;
    // Deleted first, so that the load finds no language kept from an earlier case.
    settings.Delete();
    settings.LoadSettingData();
    EXPECT_EQ(settings.GetLocalizationType(), language) << locale;
  }
}

TEST_F(SettingsTest, DamagedUserSettingsGiveDefaultsButKeepTheStamp) {
  // Valid JSON that is no object, a member of the wrong type, JSON cut short, and an empty file.
  for (const char* text : {"null", "{\"bgm_id\": \"loud\"}", "{", ""}) {
    AppSettingData settings;
    settings.ccv = "7";
    settings.master_volume = 10;
    Write("AppSetting.dat", text);
    settings.LoadSettingData();
    EXPECT_EQ(settings.master_volume, 50) << text;
    EXPECT_EQ(settings.ccv, "7") << text;
    // None of the damaged texts holds ccv, so a second object can only find "7" if the failed load
    // also wrote the file anew.
    AppSettingData saved;
    saved.LoadSettingData();
    EXPECT_EQ(saved.ccv, "7") << text;
  }
}

TEST_F(SettingsTest, ReversedAxesTurnTheOtherWay) {
  AppSettingData settings;
  settings.diorama_camera_speed = 150;
  // Turns the sign of this axis alone: speed 150 gives -1.5 for X and 1.5 for Y and Z.
  settings.is_diorama_camera_vector_x = 1;
  EXPECT_FLOAT_EQ(settings.GetDioramaRotSpeedRate_X(), -1.5f);
  EXPECT_FLOAT_EQ(settings.GetDioramaRotSpeedRate_Y(), 1.5f);
  EXPECT_FLOAT_EQ(settings.GetDioramaRotSpeedRate_Z(), 1.5f);
  settings.ResetOptionSetting();
  EXPECT_FLOAT_EQ(settings.GetDioramaRotSpeedRate_X(), 1);
}

TEST_F(SettingsTest, ADayEndsBeforeFour) {
  // The last second still belongs to the day it ends: at 03:59:59 sharp the answer is that moment,
  // and one millisecond later it is a day on, here March 1, as 2024 is a leap year. 23:00 on the
  // 28th already counts towards the 29th.
  const DateTime end(2024, 2, 29, 3, 59, 59);
  for (const auto& [now, expected] :
       {std::pair(DateTime(2024, 2, 29), end), std::pair(end, end),
        std::pair(end + std::chrono::milliseconds(1), end + std::chrono::days(1)),
        std::pair(DateTime(2024, 2, 28, 23), end)}) {
    SetTime(now);
    EXPECT_EQ(OneDateOnlySettingData::GetResetDate(), expected) << now.ToStamp();
  }
}

TEST_F(SettingsTest, DailyFlagsLastUntilTheDayEnds) {
  SetTime({2024, 2, 29, 12});
  OneDateOnlySettingData flags;
  flags.Load();
  // A 1 means that the dialog was dealt with, so ShouldShowMissingPartsReleaseDialog() turns
  // false.
  flags.should_show_missing_parts_release_dialog = 1;
  flags.Save();

  OneDateOnlySettingData later;
  // Saved at noon on February 29, the flag runs out at 03:59:59 on March 1. One second earlier
  // Reset() keeps it; at that second it clears it, though GetResetDate() still names the same
  // moment.
  SetTime({2024, 3, 1, 3, 59, 58});
  later.Load();
  later.Reset();
  EXPECT_FALSE(later.ShouldShowMissingPartsReleaseDialog());
  SetTime({2024, 3, 1, 3, 59, 59});
  later.Reset();
  EXPECT_TRUE(later.ShouldShowMissingPartsReleaseDialog());
  EXPECT_EQ(later.reset_date_time_stamp, "2024/03/01 03:59:59");

  // A date that can't be read and one ten years ahead, as after a clock set wrong, both count as
  // run out. Otherwise the dialog could stay away for years.
  for (const std::string end : {"soon", "2034/03/01 03:59:59"}) {
    Write("OneDateOnlySetting.dat",
          R"({"reset_date_time_stamp": ")" + end + R"(", "should_show_missing_parts_release_dialog": 1})");
    later.Load();
    later.Reset();
    EXPECT_TRUE(later.ShouldShowMissingPartsReleaseDialog()) << end;
    EXPECT_EQ(later.reset_date_time_stamp, "2024/03/01 03:59:59");
  }
}

// Checks the form of the addresses and not their values, so a build may name other servers.
TEST_F(SettingsTest, TheBuildNamesItsServers) {
  EXPECT_TRUE(BootSetting::ApiServerUrl().starts_with("http"));
  for (const std::string& url :
       {BootSetting::ApiServerUrl(), BootSetting::DataServerUrl(), BootSetting::HtmlServerUrl()})
    EXPECT_FALSE(url.empty() || url.ends_with('/')) << url;
  EXPECT_TRUE(BootSetting::Data().IsUseLibCurl());
}

TEST_F(SettingsTest, UsageLogIsKeptUntilItIsSent) {
  Engine engine;
  Scenes::SetActive(Scenes::CreateEmpty("Home"));
  const std::string taps = platform::ProjectZRActivity::GetInstance().getPushNotificationTapInfoFilePath();
  // The break after "B" leaves an empty third line, which is logged too: one entry from AddLog and
  // three from here make the four expected below.
  platform::Storage::WriteFile(taps, "A\nB\n");
  AnalysisLogData log;
  log.AddLog("c_diorama_new");
  log.CheckPushNotificationStart();
  // Gone once read, so the next start doesn't log the same taps again.
  EXPECT_FALSE(std::filesystem::exists(taps));

  // Nothing was saved explicitly above, so what this object loads shows that adding an entry also
  // stores it.
  AnalysisLogData next_run;
  next_run.LoadAnalysisLogSaveData();
  ASSERT_EQ(next_run.List().size(), 4u);
  EXPECT_EQ(next_run.List()[0].scene_name, "Home");
  EXPECT_TRUE(next_run.List()[0].other_data.is_null());
  const char* const LINES[] = {"A", "B", ""};
  for (size_t i = 0; i < 3; ++i)
    EXPECT_EQ(next_run.List()[i + 1].other_data, (boost::json::object{{"paramater", LINES[i]}}));

  // JSON cut short must leave the entries already in memory alone.
  platform::Storage::WriteFile(AnalysisLogData::GetFilePath(), "[{");
  next_run.LoadAnalysisLogSaveData();
  EXPECT_EQ(next_run.List().size(), 4u);
}

}  // namespace
}  // namespace tovrik
