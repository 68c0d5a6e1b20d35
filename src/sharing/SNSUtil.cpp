/*
 * Hands photos and movies to Facebook and Instagram through the platform's activity. Facebook
 * needs a login, which each share asks for when there is none; Instagram gets a copy of the file
 * in a folder of its own and the text by the clipboard. The share functions return false when a
 * step before or during the handover fails.
 */
#include "src/sharing/SNSUtil.h"

#include "engine/input/Clipboard.h"
#include "platform/ActivityBridge.h"
#include "platform/FacebookKit.h"
#include "platform/Storage.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/ui/ErrorDialog.h"

namespace tovrik::SNSUtil {

using platform::FacebookKit;
using platform::ProjectZRActivity;

// ---- Facebook ---------------------------------------------------------------------------------

void FacebookLib::Initialize() {
  FacebookKit& kit = FacebookKit::GetInstance();
  // A further call only tells the kit that the app is active.
  if (kit.IsInitialized()) return kit.ActivateApp();
  const auto on_end = [](bool is_initialized) {
    if (is_initialized)
      FacebookKit::GetInstance().ActivateApp();
    else
      VekDbg::LogError("Failed to Initialize the Facebook SDK");
  };
  // The app rests while the kit covers it.
  kit.Initialize(on_end, [](bool is_app_shown) { Time::SetScale(is_app_shown ? 1.0f : 0.0f); });
}

static bool LogInToFacebook() {
  FacebookKit& kit = FacebookKit::GetInstance();
  if (kit.IsLoggedIn()) return true;
  VekDbg::Log("FBLogin");
  const std::string error = kit.LogIn();
  // No error alone isn't enough: a login may end without one and still leave the user logged out,
  // which is logged as "Login Failed".
  const bool is_logged_in = error.empty() && kit.IsLoggedIn();
  VekDbg::Log(is_logged_in ? "Login Success" : error.empty() ? "Login Failed" : "Login Error : " + error);
  if (is_logged_in) return true;
  ErrorDialog::Create()
      ->SetWindowText(GetTextData("Facebookログインに失敗しました"))
      .SetButton1(GetTextData("OK"), [] {})
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  return false;
}

bool FacebookLib::ShareImage(const std::string& path, const std::string& hashtag) {
  // The photo is shared only once the login stands; a failed one has already shown its dialog.
  return LogInToFacebook() && ProjectZRActivity::GetInstance().FBSharePhoto(path, hashtag);
}

bool FacebookLib::ShareVideo(const std::string& path, const std::string& hashtag) {
  return LogInToFacebook() && ProjectZRActivity::GetInstance().FBShareVideo(path, hashtag);
}

// ---- Instagram --------------------------------------------------------------------------------

bool InstagramLib::IsInstagramInstalled() {
  return ProjectZRActivity::GetInstance().IsInstagramAppInstalled() == 1;
}

bool InstagramLib::Post(const std::string& text, bool is_image, const std::string& path) {
  VekDbg::LogFormat("call PostToInstagram isImage:{0} path:{1}", {is_image ? "True" : "False", path});
  // The intent is given only type and file, so the text waits in the clipboard for the user to
  // paste.
  Clipboard::SetText(text);
  ProjectZRActivity& activity = ProjectZRActivity::GetInstance();
  const std::string copy =
      activity.getTempInsragramImageDirectory() + (is_image ? "/Tovrik-share.png" : "/Tovrik-share.mp4");
  const std::optional<std::string> bytes = platform::Storage::ReadFile(path);
  // Each step needs the one before: unread or unwritten, the file isn't offered to Instagram.
  return bytes && platform::Storage::WriteFile(copy, *bytes) &&
         activity.createInstagramIntent(is_image ? "image/*" : "video/*", copy);
}

}  // namespace tovrik::SNSUtil
