/*
 * Answers on the desktop what an app asks of its phone, from the locale, the system's name, the
 * stored preferences and the data folder. Callers go through GetInstance, whose object can be
 * exchanged. Sharing sends nothing: the share methods end in PutIntoOutbox, which copies the file
 * and notes it in a list.
 */
#include "platform/ActivityBridge.h"

#include "engine/assets/Resources.h"
#include "engine/core/Template.h"
#include "platform/DeviceInfo.h"
#include "platform/Permissions.h"
#include "platform/Preferences.h"
#include "platform/Storage.h"

#include <sys/utsname.h>

namespace platform {

namespace {

std::unique_ptr<ProjectZRActivity> the_instance;

// Made when first asked for; later calls find the stored one, also after a restart.
std::string KeptId(const char* key) {
  if (!Preferences::Has(key)) Preferences::SetText(key, NewGuid());
  return Preferences::GetText(key);
}

bool PutIntoOutbox(const std::string& app, const std::string& path, const std::string& note) {
  const std::optional<std::string> bytes = Storage::ReadFile(path);
  if (!bytes) return false;
  const std::filesystem::path folder = ProjectZRActivity::OutboxFolder();
  const std::string extension = std::filesystem::path(path).extension().string();
  std::string name;
  // Looks for the first free number: with "facebook-1.jpg" there, the next is "facebook-2.jpg".
  // The empty name lets the loop run at least once.
  for (int n = 1; name.empty() || std::filesystem::exists(folder / name); ++n)
    name = app + "-" + std::to_string(n) + extension;
  const std::string list = Storage::ReadFile(folder / "shares.txt").value_or("");
  // The list is written anew with one more line, and only after the copy succeeded, so it names no
  // file that couldn't be written.
  return Storage::WriteFile(folder / name, *bytes) &&
         Storage::WriteFile(folder / "shares.txt", list + name + " " + note + "\n");
}

}  // namespace

ProjectZRActivity& ProjectZRActivity::GetInstance() {
  // Also makes a new one after SetInstance was given none. References from before an exchange are
  // no longer valid.
  if (!the_instance) the_instance = std::make_unique<ProjectZRActivity>();
  return *the_instance;
}

void ProjectZRActivity::SetInstance(std::unique_ptr<ProjectZRActivity> instance) {
  the_instance = std::move(instance);
}

std::string ProjectZRActivity::GetCountryCode() {
  const std::string locale = DeviceInfo::Locale();
  const size_t country = locale.find('_');
  // "ja_JP.UTF-8" gives "JP"; a locale without an underscore, such as "C", gives an empty text.
  return country == locale.npos ? "" : locale.substr(country + 1, 2);
}

std::string ProjectZRActivity::GetUserAgent() {
  utsname system{};
  ::uname(&system);
  return std::string("Tovrik (") + system.sysname + " " + system.machine + ")";
}

void ProjectZRActivity::RequestFCMPermission() {
  Permissions::Request(Permissions::NOTIFICATIONS);
}

std::string ProjectZRActivity::GetFCMToken() {
  // Checked on each call, so a token made earlier is withheld too once the user refuses.
  if (Permissions::Check(Permissions::NOTIFICATIONS) == Permission::Denied) return "";
  return KeptId("push_token");
}

std::string ProjectZRActivity::GetAdvertisingId() {
  return KeptId("advertising_id");
}

std::string ProjectZRActivity::getPushNotificationTapInfoFilePath() {
  return (Storage::DataFolder() / "push_notification_tap.txt").string();
}

void ProjectZRActivity::OpenSetting() {
  engine::Resources::Load<engine::Template>("Prefabs/DeviceSettings")->Instantiate().Call("Open");
}

std::string ProjectZRActivity::OutboxFolder() {
  return (Storage::DataFolder() / "outbox").string();
}

bool ProjectZRActivity::FBSharePhoto(const std::string& path, const std::string& hashtag) {
  return PutIntoOutbox("facebook", path, hashtag);
}

bool ProjectZRActivity::FBShareVideo(const std::string& path, const std::string& hashtag) {
  return PutIntoOutbox("facebook", path, hashtag);
}

std::string ProjectZRActivity::getTempInsragramImageDirectory() {
  return (Storage::DataFolder() / "share").string();
}

bool ProjectZRActivity::createInstagramIntent(const std::string& media_type, const std::string& path) {
  return PutIntoOutbox("instagram", path, media_type);
}

}  // namespace platform
