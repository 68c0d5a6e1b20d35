// What the user lets the app do.
#pragma once

#include <optional>
#include <string>

#include <boost/describe/enum.hpp>

namespace platform {

enum class Permission { Denied = 0, Granted = 1, ShouldAsk = 2 };
BOOST_DESCRIBE_ENUM(Permission, Denied, Granted, ShouldAsk)

// On the desktop a program may do what its user may, so asking is granting. Who doesn't want that says so on
// the page that ProjectZRActivity::OpenSetting opens.
class Permissions {
 public:
  static constexpr const char* CAMERA = "android.permission.CAMERA";
  static constexpr const char* WRITE_GALLERY = "android.permission.WRITE_EXTERNAL_STORAGE";
  static constexpr const char* NOTIFICATIONS = "android.permission.POST_NOTIFICATIONS";

  static Permission Check(const std::string& name);
  // Asks the user, unless there is an answer already.
  static void Request(const std::string& name);
  static void Set(const std::string& name, Permission permission);
  static std::string FilePath();
  // For a data folder that can be used again: what the user has answered before counts.
  static void ForgetUnwritten();

  // For tests: what the user will answer; none is the usual.
  static void SetNextAnswer(std::optional<Permission> answer);
};

}  // namespace platform
