// Changes of icon and honor, kept in a file until the server has accepted them.
#pragma once

#include "src/core/Basics.h"

#include <boost/describe.hpp>

namespace tovrik {

class UserProfile {
 public:
  static constexpr const char* UserFileName = "user_profile.dat";

  struct ProfileData {
    int _honorId = -1;
    bool _iconUserIconChange = false;
    bool _isHonorChange = false;
    bool _isDefaultIcon = false;  // the icon was given up for the default one
    BOOST_DESCRIBE_CLASS(ProfileData, (), (_honorId, _iconUserIconChange, _isHonorChange, _isDefaultIcon), (),
                         ())
  };

  static std::string GetProfileDataFilePath();
  static ProfileData ReadUserProfile();
  static void WriteUserProfile(const ProfileData& data);
  static void DeleteUserProfile();
  static void SetHonorId(int honor_id);
  static void SetUserIconChangeFlag(bool is_default = false);
  // The device gets another account: the icon, the changes and the dismissed notices of the one before don't
  // go there.
  static void ForgetFormerUser();

  // Sends the pending change, if there is one. What the server refuses stays pending, and what a quiet one
  // can't send.
  void StartUserProfileUpdate(bool is_quiet = false);
  bool IsUpdateEnd() const { return _update->is_end; }
  // Why the server has refused it, as the key of a text; empty when it hasn't.
  const std::string& ErrorMsg() const { return _update->error_msg; }

 private:
  struct Update {
    bool is_end = true;
    std::string error_msg;
  };
  static Task SendProfile(ProfileData data, std::shared_ptr<Update> update, bool is_quiet);

  std::shared_ptr<Update> _update = std::make_shared<Update>();  // its task may outlive this object
};

}  // namespace tovrik
