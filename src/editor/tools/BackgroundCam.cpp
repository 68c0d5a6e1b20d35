/*
 * Switches the device camera's picture behind the scene on or off and steps through the device's
 * cameras. Setup has to come first, since the other methods use its camera and button. SetBackCam
 * asks for permission, lists the cameras and shows the picture; NextDevice repeats the listing
 * between switching off and on.
 */
#include "src/editor/tools/BackgroundCam.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "platform/CameraBackdrop.h"
#include "src/app/VekApp.h"
#include "src/core/RequestPermissionByCameraDevice.h"
#include "src/core/util/PlainText.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

void BackgroundCam::Setup(Ref<Camera> camera, Ref<Button> device_button, Ref<RichText> device_name) {
  _camera = camera;
  _device_button = device_button;
  _device_name = device_name;
  Util::SetButtonAct(device_button, [this] { NextDevice(); });
  device_button->Owner().SetActive(false);
}

Task BackgroundCam::SetBackCam(bool is_on, std::function<void(bool is_on)> callback) {
  if (is_on) {
    // The answer overwrites is_on, so the steps below and the callback go by what was granted, not
    // by what was asked for.
    co_await RequestPermissionByCameraDevice::RequestPermission([&](bool is_granted) { is_on = is_granted; });
    if (!is_on) VekApp::Instance().ShowInfoPopup("カメラの使用が許可されていません。");
  }
  if (is_on) FindDevices();
  Show(is_on);
  if (callback) callback(is_on);
}

// While none is held: a camera that is in use isn't among them.
void BackgroundCam::FindDevices() {
  _devices.clear();
  for (const auto& kind : platform::CameraDevice::Kinds()) _devices.push_back(kind.name);
  const auto chosen = std::ranges::find(_devices, platform::CameraDevice::Chosen());
  // A chosen name that isn't in the list falls back to the first entry.
  _device = chosen == _devices.end() ? 0 : static_cast<size_t>(chosen - _devices.begin());
}

void BackgroundCam::Show(bool is_on) {
  if (is_on)
    _camera->Owner().GetOrAdd<platform::CameraBackdrop>().SetEnabled(true);
  else if (const auto seen = _camera->Get<platform::CameraBackdrop>())  // a new one would open the camera
    seen->SetEnabled(false);
  _device_button->Owner().SetActive(is_on && _devices.size() > 1);
  if (is_on) _device_name->SetText(Util::PlainText(_devices[_device]));
}

void BackgroundCam::NextDevice() {
  Show(false);  // it lets go of the one before
  // After the last comes the first: with three cameras and _device at 2, (2 + 1) % 3 gives 0.
  platform::CameraDevice::Choose(_devices[(_device + 1) % _devices.size()]);
  FindDevices();  // one may have been unplugged
  Show(true);
}

}  // namespace tovrik
