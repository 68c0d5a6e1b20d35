#include "src/editor/tools/BackgroundCam.h"

#include "platform/CameraBackdrop.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/RequestPermissionByCameraDevice.h"

namespace tovrik {

Task BackgroundCam::SetBackCam(Ref<Camera> camera, bool is_on, std::function<void(bool is_on)> callback) {
  if (is_on) {
    co_await RequestPermissionByCameraDevice::RequestPermission([&](bool is_granted) { is_on = is_granted; });
    if (!is_on) VekApp::Instance().Footer()->ShowInfoPopup("カメラの使用が許可されていません。");
  }
  camera->Owner().GetOrAdd<platform::CameraBackdrop>().SetEnabled(is_on);
  if (callback) callback(is_on);
}

}  // namespace tovrik
