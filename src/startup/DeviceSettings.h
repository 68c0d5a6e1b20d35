// What the app may use, as a page of its own: a phone has that in its settings.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class Toggle;
}

namespace tovrik {

class DeviceSettings : public ClosableWindow {
 public:
  // Over all pages; gone when it has closed.
  void Open();
  void OnHideCallback() override;

 private:
  Ref<Toggle> _camera;
  Ref<Toggle> _photos;
  Ref<Toggle> _notifications;

  ENGINE_DESCRIBE(DeviceSettings, ClosableWindow, _camera, _photos, _notifications, Open)
};

}  // namespace tovrik
