/*
 * Keeps a small record of flags that hold until the next 03:59:59, with that end stored beside
 * them as a stamp. Load takes the saved record or begins a day, and Reset begins a new one once
 * the clock has passed the stamp. Both do so through StartDay, which writes the file at once.
 */
#include "src/core/OneDateOnlySettingData.h"

#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"

namespace tovrik {

std::string OneDateOnlySettingData::FilePath() {
  return VekPath::GetDataPath("OneDateOnlySetting.dat");
}

DateTime OneDateOnlySettingData::GetResetDate() {
  const DateTime now = TimeUtil::GetNowDateTime();
  // At 02:00 on the 5th the day ends at 03:59:59 on the 5th; at 04:00 it ends on the 6th.
  const DateTime today(now.Year(), now.Month(), now.Day(), 3, 59, 59);
  return now <= today ? today : today + std::chrono::days(1);
}

void OneDateOnlySettingData::StartDay() {
  should_show_missing_parts_release_dialog = 0;
  reset_date_time_stamp = GetResetDate().ToStamp();
  Write();
}

void OneDateOnlySettingData::Load() {
  if (const auto saved = ReadSavedRecord<OneDateOnlySettingData>(FilePath(), "アプリ設定を読み込みました"))
    *this = *saved;
  else
    StartDay();
}

void OneDateOnlySettingData::Save() const {
  if (!Write()) SavedText::TellThatItDoesNotLast();
}

bool OneDateOnlySettingData::Write() const {
  return WriteSavedRecord(*this, FilePath(), "一日のみのアプリ設定を保存");
}

void OneDateOnlySettingData::Reset() {
  try {
    const DateTime end = DateTime::Parse(reset_date_time_stamp);
    // One that is further away was set while the device's clock ran ahead.
    if (TimeUtil::GetNowDateTime() < end && end <= GetResetDate() + std::chrono::days(1)) return;
  } catch (const std::invalid_argument& error) {
    // A stamp that can't be parsed falls through to StartDay, which replaces it.
    VekDbg::Log(std::string("The end of the day is unknown: ") + error.what());
  }
  StartDay();
}

}  // namespace tovrik
