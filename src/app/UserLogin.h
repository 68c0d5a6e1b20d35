// Registers the device at its first start and logs it in at every later one.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Singleton.h"
#include "src/net/UserData.h"

namespace tovrik {

class UserLogin : public Singleton<UserLogin> {
 public:
  static constexpr const char* USER_DATA_END_POINT = "user/register";

  // Ends when the login is complete or has failed, or at a logout; a second caller waits for the first one's
  // login.
  Task Login();
  bool IsLogin() const { return _is_login_cmp; }
  bool IsLogout() const { return !_is_login_cmp; }

  // The user file stays; the next login reads it again.
  void Logout();
  // Loading the title scene logs out.
  void LogoutChangeScene(const std::string& scene_name);

  // Deciphers the downloaded content. Throws for texts that aren't Base64.
  static std::string CreateAssetBundlePassword(const std::string& text_a, const std::string& text_b);

  // ---- No screen calls these ----
  bool IsError() const { return _is_error; }
  static std::string GetEndPoint() { return USER_DATA_END_POINT; }

 private:
  Task LoadData_fromServer(int user_id);
  void OnRegistered(int user_id, const std::string& response);

  bool _is_login_cmp = false;
  bool _is_error = false;  // the last register step failed
  int _logouts = 0;
  std::weak_ptr<void> _running;
};

}  // namespace tovrik
