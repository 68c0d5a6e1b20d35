/*
 * Holds the device's user in memory, in an encrypted file, and, for login bonuses not yet seen, in
 * the preferences. Loading goes from the file through a LocalUserData record into the singleton;
 * saving writes _user_data back the same way. SetData_fromIUserModel and SetOneHourEventTime
 * change the memory alone, so a change lasts beyond this run once the caller has saved.
 * InitUserData makes the logged-out state, for the constructor too, and leaves the file as it is.
 */
#include "src/net/UserData.h"

#include "platform/DeviceInfo.h"
#include "platform/Preferences.h"
#include "platform/Storage.h"
#include "shared/Limits.h"
#include "shared/Secrets.h"
#include "src/core/AppSettingData.h"
#include "src/core/ProjectDefine.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TextUtil.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilJson.h"
#include "src/net/IDataMgr.h"
#include "src/ui/SoundManager.h"

#include <algorithm>
#include <filesystem>

namespace tovrik {

const int UserData::UserNameMaxLength = MAX_NAME_LENGTH;
const std::string UserData::EncriptPass = TOVRIK_SHARED_PASSWORD;

UserData::UserData() {
  InitUserData();
}
UserData::~UserData() = default;

std::string UserData::GetUserDataPath() {
  return VekPath::GetDataPath(UserFileName);
}
bool UserData::IsExistsUserFile() {
  return VekPath::FileExists(GetUserDataPath());
}
std::string UserData::CreateUniqueString() {
  return platform::NewGuid();
}
std::string UserData::DBG_GetBackupUserFilePath() {
  return VekPath::GetDataPath(DBG_BACKUP_USER_FILE_NAME);
}
bool UserData::DBG_CreateBackupUserData() {
  // The bytes are copied as they stand, still encrypted. Without a user file nothing is written
  // and the answer is false.
  const auto file = platform::Storage::ReadFile(GetUserDataPath());
  return file && platform::Storage::WriteFile(DBG_GetBackupUserFilePath(), *file);
}
void UserData::DBG_ApplyUserBackupData() {
  // Renaming uses the backup up. Without one this throws, so ask DBG_ExistsBackupUserData first.
  std::filesystem::rename(DBG_GetBackupUserFilePath(), GetUserDataPath());
}
void UserData::DBG_DeleteUserData() {
  std::filesystem::remove(GetUserDataPath());
}
bool UserData::DBG_ExistsBackupUserData() {
  return VekPath::FileExists(DBG_GetBackupUserFilePath());
}

namespace {

// None for a damaged file.
std::shared_ptr<LocalUserData> ReadUserFile() {
  int result = 0;
  const std::string text =
      TextUtil::LoadTextFile_Cryptography(UserData::GetUserDataPath(), UserData::EncriptPass, result);
  if (result != TextUtil::SUCCESS) {
    VekDbg::Log("UserData : LoadUserData : ユーザーデータロードエラー");
    return nullptr;
  }
  try {
    return Util::JsonDeserialize<LocalUserData>(text);
  } catch (const std::exception& error) {
    VekDbg::LogErrorFormat("UserData : LoadUserData : データ解析エラー [ {0} ]", {error.what()});
    return nullptr;
  }
}

bool WriteUserFile(const LocalUserData& record, const std::string& path) {
  try {
    TextUtil::SaveTextFile_Cryptography(path, Util::JsonSerializeObject(record), UserData::EncriptPass);
    return true;
  } catch (const std::runtime_error& error) {
    VekDbg::Log(error.what());
    return false;
  }
}

}  // namespace

bool UserData::LoadUserData() {
  if (!IsExistsUserFile()) {
    VekDbg::Log(
        "UserData : LoadUserData : Warning : ユーザーデータが保存されていないのに読み込もうとしました");
    return false;
  }
  // The record is parsed in full before the singleton is touched, so a damaged file can't leave a
  // half-changed user.
  const auto record = ReadUserFile();
  if (record) Instance().SetUserDataModel(*record);
  return record != nullptr;
}

int UserData::GetLoadUserId_fromUserDataFile() {
  // A file saved before the device was registered gives -1 as well, from the record itself.
  const auto record = IsExistsUserFile() ? ReadUserFile() : nullptr;
  return record ? record->user_id : -1;
}

void UserData::DeleteLocalUserFile() {
  std::filesystem::remove(GetUserDataPath());
  AppSettingData::Instance().Delete();
  SoundManager::OfApp()->StopAllBGM(SoundManager::FADE_TYPE::None, 0.3f);
}

void UserData::SetUserFileAside() {
  platform::Storage::SetAside(GetUserDataPath());
}

void UserData::InitUserData() {
  _user_data = {};
  // This destroys the manager of before, and with it whatever a reference got from IDataMgr()
  // still points at.
  _i_data_mgr = std::make_unique<tovrik::IDataMgr>();
  _select_world_id = -1;
  _select_gallery_world_id = -1;
}

void UserData::SetUserDataModel(const LocalUserData& record) {
  _user_data = record;
  // A record without the time leaves the parsed one as it was, just as one that can't be parsed
  // does.
  if (!record.OneHourEventTime) return;
  try {
    _tmpOneHourEventDateTime = DateTime::Parse(*record.OneHourEventTime);
  } catch (const std::invalid_argument&) {
    // None has been set yet; the time of before stays.
  }
}

bool UserData::SaveUserData() const {
  return WriteUserFile(_user_data, GetUserDataPath());
}

// The old file may be whole, even if it couldn't be read: it only moves once the new one is written.
bool UserData::SaveArrivedUser() const {
  const std::string arrived = GetUserDataPath() + ".arrived";
  if (!WriteUserFile(_user_data, arrived)) return false;
  if (IsExistsUserFile()) SetUserFileAside();
  std::error_code error;
  // With an error_code a failed move comes back as false and not as an exception, like a failed
  // write.
  std::filesystem::rename(arrived, GetUserDataPath(), error);
  return !error;
}

// ---- The login bonus --------------------------------------------------------------------------

namespace {

constexpr const char* UNSEEN_BONUS = "UnseenLoginBonus";

// The hash and the day say whose bonuses these are and for when: another user, or the same one
// tomorrow, doesn't get them.
struct UnseenBonus {
  std::string user_hash;
  std::string day;
  std::vector<ResponseLoginBonusModel> login_bonus_data;
  BOOST_DESCRIBE_CLASS(UnseenBonus, (), (user_hash, day, login_bonus_data), (), ())
};

// The day changes OVER_NEXT_DAY_TIME hours after midnight in Japan, so the clock is set back by as
// much before its date is taken. Were it 4, 03:30 on the 2nd would still count as the 1st, and
// 04:00 as the 2nd.
std::string GameDay() {
  const JapanTime day = TimeUtil::GetNowInJapan() - std::chrono::hours(ProjectDefine::OVER_NEXT_DAY_TIME);
  return day.InJapan().Format("yyyy/MM/dd");
}

}  // namespace

// Needs a register reply, which it reads without asking whether there is one. Bonuses kept earlier
// in the day are added to the reply itself, so the screens find both in one list, and the sum is
// then kept. With 1 and 2 kept and 2 and 3 due, the list becomes 2, 3, 1: the reply's own 2 wins.
void UserData::KeepLoginBonus() {
  auto& due = _userRegisterResponse->login_bonus_data;
  const std::string& user_hash = _userRegisterResponse->user_hash;
  const auto kept = ParseSavedRecord<UnseenBonus>(platform::Preferences::GetText(UNSEEN_BONUS), UNSEEN_BONUS);
  if (kept && kept->user_hash == user_hash && kept->day == GameDay())
    for (const ResponseLoginBonusModel& bonus : kept->login_bonus_data)
      if (std::ranges::find(due, bonus.login_bonus_id, &ResponseLoginBonusModel::login_bonus_id) == due.end())
        due.push_back(bonus);
  // With nothing due the preferences aren't written. An outdated entry may stay there, since its
  // hash and day keep it from being used.
  if (!due.empty())
    platform::Preferences::SetText(UNSEEN_BONUS, ToJson(UnseenBonus{user_hash, GameDay(), due}));
}

void UserData::SetLoginBonusShown() {
  // Both copies go: one left in the preferences would be merged into the next reply of the day.
  if (_userRegisterResponse) _userRegisterResponse->login_bonus_data.clear();
  platform::Preferences::Remove(UNSEEN_BONUS);
}

void UserData::SetData_fromIUserModel(int user_id, const std::string& unique_str) {
  _user_data.unique_str = unique_str;
  _user_data.user_id = user_id;
  _user_data.is_name_set = true;
}

void UserData::SetOneHourEventTime(const DateTime& time) {
  // The time is held twice, as a value for the getter and as a text for the file. SetUserDataModel
  // parses that text again after a restart, so the format must stay one that it can read.
  _tmpOneHourEventDateTime = time;
  _user_data.OneHourEventTime = time.Format("yyyy-MM-dd HH:mm:ss");
}

}  // namespace tovrik
