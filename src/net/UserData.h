// The device's user: the record in the user file, the last register reply, and what the server pushes.
#pragma once

#include "src/core/Singleton.h"
#include "src/core/util/DateTime.h"
#include "src/net/apimgr/ResponseLoginBonusModel.h"
#include "src/net/apimgr/ResponseWarningNoticeModel.h"

#include <memory>
#include <optional>
#include <string>

namespace tovrik {

class IDataMgr;

struct LocalUserData {
  int user_id = -1;        // -1 while the device isn't registered
  std::string unique_str;  // by which the server knows the device; whoever has it is the user
  bool is_name_set = false;
  bool is_tracking_dialog = false;
  std::string TwitterAccessToken;
  std::string TwitterAccessTokenSecret;
  std::optional<std::string> OneHourEventTime;  // local, "yyyy-MM-dd HH:mm:ss"
  BOOST_DESCRIBE_CLASS(LocalUserData, (),
                       (user_id, unique_str, is_name_set, is_tracking_dialog, TwitterAccessToken,
                        TwitterAccessTokenSecret, OneHourEventTime),
                       (), ())
};

// What a login brings.
struct UserRegisterResponse {
  std::vector<ResponseLoginBonusModel> login_bonus_data;  // due, until they have been shown
  std::string user_hash;
  std::string sports;  // both together give the content key
  std::string fruits;
  std::vector<ResponseWarningNoticeModel> warning_notice_data;
  BOOST_DESCRIBE_CLASS(UserRegisterResponse, (),
                       (login_bonus_data, user_hash, sports, fruits, warning_notice_data), (), ())
};

class UserData : public Singleton<UserData> {
 public:
  static constexpr const char* UserFileName = "user_file.dat";
  static constexpr const char* USER_DATA_END_POINT = "user/register";
  static constexpr const char* DBG_BACKUP_USER_FILE_NAME = "backup_user_file.dat";
  static const int UserNameMaxLength;
  static const std::string EncriptPass;

  UserData();
  ~UserData();

  static std::string GetEndPoint() { return USER_DATA_END_POINT; }
  static std::string GetUserDataPath();
  static bool IsExistsUserFile();
  // Reads the file into the singleton. False when that is impossible; nothing has changed then.
  static bool LoadUserData();
  // -1 when there is no readable file. Leaves the singleton alone.
  static int GetLoadUserId_fromUserDataFile();
  static void DeleteLocalUserFile();
  // The device can start anew; the file stays beside, for whoever can still make use of it.
  static void SetUserFileAside();
  static std::string CreateUniqueString();

  // Logged out: no user, no pushed state. The file stays.
  void InitUserData();
  void SetUserDataModel(const LocalUserData& record);
  bool SaveUserData() const;  // false when the file can't be written; the one of before stays then
  // The same for a user who comes to this device: the file of whoever was here before is set aside.
  bool SaveArrivedUser() const;
  // Each login bonus comes with one reply alone, and the app may end before its user has seen it: so the
  // device keeps it for the rest of the day. To be called after a reply that may bring some.
  void KeepLoginBonus();
  void SetLoginBonusShown();
  // After an account transfer. The caller saves.
  void SetData_fromIUserModel(int user_id, const std::string& unique_str);

  // Replaced at every login and logout: don't keep it.
  tovrik::IDataMgr& IDataMgr() const { return *_i_data_mgr; }

  // For developers, who become other users for a while. The file alone; whoever is logged in stays so.
  static std::string DBG_GetBackupUserFilePath();
  static bool DBG_CreateBackupUserData();  // false when it can't be written
  static void DBG_ApplyUserBackupData();
  static void DBG_DeleteUserData();
  static bool DBG_ExistsBackupUserData();

  LocalUserData _user_data;
  std::shared_ptr<UserRegisterResponse> _userRegisterResponse;  // none until the first login
  int _select_world_id = -1;                                    // chosen for editing and photos
  int _select_gallery_world_id = -1;                            // chosen for a gallery

  // ---- No screen calls these ----
  const DateTime& GetOneHourEventTime() const { return _tmpOneHourEventDateTime; }
  void SetOneHourEventTime(const DateTime& time);

 private:
  DateTime _tmpOneHourEventDateTime;
  std::unique_ptr<tovrik::IDataMgr> _i_data_mgr;
};

}  // namespace tovrik
