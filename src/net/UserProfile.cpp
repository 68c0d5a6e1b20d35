/*
 * Gathers changes of icon and honor in a saved record and sends them to the server in one call.
 * Each setter reads the record, changes its own fields and writes it back, so the other pending
 * change survives. StartUserProfileUpdate hands a copy to a task, which reports through the shared
 * Update and deletes the record once the server has accepted it.
 */
#include "src/net/UserProfile.h"

#include "engine/graphics/Texture.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/net/IndividualNoticeUtil.h"
#include "src/net/SendMessage.h"
#include "src/net/UserIcon.h"
#include "src/net/WebApi_User.h"

#include <filesystem>

namespace tovrik {

namespace {

// As a JPEG; empty when the device has none that can be read.
std::string ReadIcon() {
  if (!VekPath::FileExists(UserIcon::GetUserIconPath())) return "";
  const auto icon = Texture::FromFile(UserIcon::GetUserIconPath());
  return icon ? icon->EncodeJpeg() : "";
}

}  // namespace

std::string UserProfile::GetProfileDataFilePath() {
  return VekPath::GetDataPath(UserFileName);
}

UserProfile::ProfileData UserProfile::ReadUserProfile() {
  // Without a saved record the defaults apply, which mean that nothing is pending.
  const auto saved = ReadSavedRecord<ProfileData>(GetProfileDataFilePath());
  return saved ? *saved : ProfileData();
}

void UserProfile::WriteUserProfile(const ProfileData& data) {
  SavedText::Write(GetProfileDataFilePath(), Util::JsonSerializeObject(data));
}

void UserProfile::DeleteUserProfile() {
  SavedText::Delete(GetProfileDataFilePath());
}

void UserProfile::SetHonorId(int honor_id) {
  ProfileData data = ReadUserProfile();
  data._honorId = honor_id;
  data._isHonorChange = true;
  WriteUserProfile(data);
}

void UserProfile::SetUserIconChangeFlag(bool is_default) {
  ProfileData data = ReadUserProfile();
  data._iconUserIconChange = true;
  data._isDefaultIcon = is_default;
  WriteUserProfile(data);
}

void UserProfile::ForgetFormerUser() {
  IndividualNotice::IndividualNoticeUtil::_displayedNoticeTypeIdList.clear();
  DeleteUserProfile();
  std::error_code ignored;
  // With an error_code, an icon that is missing or can't be removed doesn't stop the change of
  // account.
  std::filesystem::remove(UserIcon::GetUserIconPath(), ignored);
}

void UserProfile::StartUserProfileUpdate(bool is_quiet) {
  const ProfileData data = ReadUserProfile();
  // With nothing pending no task starts and _update stays untouched. In a fresh object is_end is
  // true, so whoever waits for IsUpdateEnd goes on at once.
  if (!data._iconUserIconChange && !data._isHonorChange) return;
  *_update = {.is_end = false};
  CoroutineHandler::StartStaticCoroutine(SendProfile(data, _update, is_quiet));
}

// The parameters are taken by value because the coroutine goes on after its caller has returned.
Task UserProfile::SendProfile(ProfileData data, std::shared_ptr<Update> update, bool is_quiet) {
  WebApi_UserProfileChange::Request body;
  body.honor_id = data._honorId;
  body.is_honor_change = data._isHonorChange;
  if (data._iconUserIconChange) body.img_base64 = Util::ToBase64(ReadIcon());
  // Without one, the server would delete its own: only for those who have gone back to the default.
  body.is_icon_change = data._iconUserIconChange && (data._isDefaultIcon || !body.img_base64.empty());
  // No reply at all leaves ErrorMsg empty, as success does, but the record stays and is sent again
  // next time.
  const auto reply = co_await SendMessage<WebApi_UserProfileChange>(std::move(body), is_quiet);
  // Refused, it stays for the next attempt; nobody waits for that.
  *update = {.is_end = true, .error_msg = !reply || reply->is_success ? "" : reply->error_msg};
  if (reply && reply->is_success) DeleteUserProfile();
}

}  // namespace tovrik
