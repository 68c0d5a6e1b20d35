// The app's first page.
#pragma once

#include "src/core/PageBase.h"
#include "src/core/PushNotification.h"

namespace tovrik {

// Shows who the app is while the device is asked for what it needs.
class SplashPage : public PageBase {
 public:
  void OnCreated() override;
  void StartFrame() override;
  bool IsAfterDownloadPage() override { return false; }
  bool IsAfterUserAuthPage() override { return false; }

 private:
  Task Show();

  PushNotification _push_notification;

  ENGINE_DESCRIBE(SplashPage, PageBase)
};

}  // namespace tovrik
