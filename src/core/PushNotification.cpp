/*
 * Fetches the device's push token through the Android activity and reads it and two other texts
 * from there. StartGetToken raises a shared flag and starts GetToken, which asks for permission,
 * starts the fetch, looks once a frame whether it has ended and then lowers the flag. Exceptions
 * from the activity become error lines.
 */
#include "src/core/PushNotification.h"

#include "platform/ActivityBridge.h"
#include "src/core/VekDbg.h"

namespace tovrik {

using platform::ProjectZRActivity;

namespace {

// Empty when the call fails.
std::string TextFrom(std::string (ProjectZRActivity::*call)()) {
  try {
    return (ProjectZRActivity::GetInstance().*call)();
  } catch (const std::exception& error) {
    VekDbg::LogError(std::string("PushNotification: ") + error.what());
    return "";
  }
}

}  // namespace

void PushNotification::StartGetToken(Component& host) {
  *_isWaitGetToken = true;
  // A task that isn't running after its start may never have reached its last line, so the flag is
  // lowered here; otherwise the page would wait for good.
  if (!host.StartTask(GetToken(_isWaitGetToken)).IsRunning()) *_isWaitGetToken = false;
}

Task PushNotification::GetToken(std::shared_ptr<bool> is_waiting) {
  VekDbg::Log("PushNotification GetToken call");
  try {
    // These ask the user, who wouldn't see a question while the activity is still starting.
    if (ProjectZRActivity::GetInstance().GetAndroidVersion() > 32)
      for (int frame = 0; frame < 5; ++frame) co_await NextFrame{};
    ProjectZRActivity::GetInstance().RequestFCMPermission();
    while (ProjectZRActivity::GetInstance().IsWaitRequestFCMPermission()) co_await NextFrame{};
    // The user's answer isn't looked at: the fetch starts after a refusal too.
    ProjectZRActivity::GetInstance().StartGetFCMTokenProcess();
    while (!ProjectZRActivity::GetInstance().IsEndGetFCMToken()) co_await NextFrame{};
  } catch (const std::exception& error) {
    VekDbg::LogError(std::string("The push token can't be fetched: ") + error.what());
  }
  *is_waiting = false;
}

std::string PushNotification::GetDeviceToken() {
  return TextFrom(&ProjectZRActivity::GetFCMToken);
}

std::string PushNotification::GetNotificationTapInfoPath() {
  return TextFrom(&ProjectZRActivity::getPushNotificationTapInfoFilePath);
}

std::string AdidFunction::GetAdidNativeCall() {
  return TextFrom(&ProjectZRActivity::GetAdvertisingId);
}

}  // namespace tovrik
