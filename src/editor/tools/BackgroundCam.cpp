#include "src/editor/tools/BackgroundCam.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "platform/CameraBackdrop.h"
#include "src/app/Footer.h"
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
    co_await RequestPermissionByCameraDevice::RequestPermission([&](bool is_granted) { is_on = is_granted; });
    if (!is_on) VekApp::Instance().Footer()->ShowInfoPopup("カメラの使用が許可されていません。");
  }
  if (is_on) {
    _devices.clear();
    for (const auto& kind : platform::CameraDevice::Kinds()) _devices.push_back(kind.name);
    _device = std::min(_device, _devices.size() - 1);
  }
  Show(is_on);
  if (callback) callback(is_on);
}

void BackgroundCam::Show(bool is_on) {
  _camera->Owner().GetOrAdd<platform::CameraBackdrop>().SetEnabled(is_on);
  _device_button->Owner().SetActive(is_on && _devices.size() > 1);
  if (is_on) _device_name->SetText(Util::PlainText(_devices[_device]));
}

void BackgroundCam::NextDevice() {
  _device = (_device + 1) % _devices.size();
  Show(false);  // it lets go of the one before
  platform::CameraDevice::Choose(_devices[_device]);
  Show(true);
}

}  // namespace tovrik
