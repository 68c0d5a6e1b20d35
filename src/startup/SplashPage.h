// The app's first page.
#pragma once

#include "src/app/PageBase.h"
#include "src/core/PushNotification.h"

namespace engine {
class Button;
class GroupAlpha;
}  // namespace engine

namespace tovrik {

// Shows who the app is and what to mind, picture by picture, while the device is asked for what it needs. A
// tap goes on to the next one.
class SplashPage : public PageBase {
 public:
  void OnCreated() override;
  void StartFrame() override;
  bool IsAfterDownloadPage() override { return false; }
  bool IsAfterUserAuthPage() override { return false; }

 private:
  Task Show();
  Task WaitForFolders();
  Task Fade(Ref<GroupAlpha> picture, float from, float to);

  std::vector<Ref<GroupAlpha>> _pictures;
  Ref<Button> _skip_button;  // all of the screen
  PushNotification _push_notification;
  bool _is_skipped = false;

  ENGINE_DESCRIBE(SplashPage, PageBase, _pictures, _skip_button)
};

}  // namespace tovrik
