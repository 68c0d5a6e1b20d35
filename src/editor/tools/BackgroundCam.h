// What the device's camera sees, as the background.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

class BackgroundCam {
 public:
  // The button leads from one of the device's cameras to the next; it is only there while there are several.
  void Setup(Ref<Camera> camera, Ref<Button> device_button, Ref<RichText> device_name);
  // The callback runs in any case, and learns whether it is on now. Without the permission it stays off, and
  // the user is told why.
  Task SetBackCam(bool is_on, std::function<void(bool is_on)> callback);

 private:
  void FindDevices();
  void Show(bool is_on);
  void NextDevice();

  Ref<Camera> _camera;
  Ref<Button> _device_button;
  Ref<RichText> _device_name;
  std::vector<std::string> _devices;
  size_t _device = 0;
};

}  // namespace tovrik
