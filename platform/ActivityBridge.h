// What the phone gave the app's main activity: push notifications, the country, the web view's name, the
// system's settings of the app, and the way to other apps.
#pragma once

#include <memory>
#include <string>

namespace platform {

// The desktop's form; tests put their own in its place. Calls may fail with an exception.
class ProjectZRActivity {
 public:
  virtual ~ProjectZRActivity() = default;
  static ProjectZRActivity& GetInstance();
  static void SetInstance(std::unique_ptr<ProjectZRActivity> instance);  // none: the desktop's

  virtual std::string GetCountryCode();  // "JP", from the user's locale; may be empty
  virtual int GetAndroidVersion() { return 33; }

  // A request that takes a while: start it, and ask until it has ended.
  virtual void StartGetUserAgent() {}
  virtual bool IsEndSetUserAgent() { return true; }
  virtual std::string GetUserAgent();

  virtual void RequestFCMPermission();
  virtual bool IsWaitRequestFCMPermission() { return false; }
  virtual void StartGetFCMTokenProcess() {}
  virtual bool IsEndGetFCMToken() { return true; }
  // By which the server addresses this device; made once and kept. Empty when the user wants no
  // notifications.
  virtual std::string GetFCMToken();
  // By which advertisers know this device; made once and kept.
  virtual std::string GetAdvertisingId();
  // Whoever opens the app from a notification writes its parameters there, one a line.
  virtual std::string getPushNotificationTapInfoFilePath();

  // Shows the user what the app may use, to be changed there: the page "Prefabs/DeviceSettings".
  virtual void OpenSetting();

  // Other apps get copies of pictures and movies. On the desktop these lie in the outbox, where "shares.txt"
  // says for whom; so every app is there. False when that can't be written.
  virtual bool FBSharePhoto(const std::string& path, const std::string& hashtag);
  virtual bool FBShareVideo(const std::string& path, const std::string& hashtag);
  virtual int IsInstagramAppInstalled() { return 1; }
  // What it is to get has to lie there.
  virtual std::string getTempInsragramImageDirectory();
  virtual bool createInstagramIntent(const std::string& media_type, const std::string& path);
  static std::string OutboxFolder();
};

}  // namespace platform
