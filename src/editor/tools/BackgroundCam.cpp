#include "src/editor/tools/BackgroundCam.h"

#include "src/core/RequestPermissionByCameraDevice.h"
#include "src/core/VekApp.h"
#include "src/ui/Footer.h"

namespace tovrik {

Task BackgroundCam::SetBackCam(bool is_on, std::function<void(bool is_on)> callback) {
  if (is_on) {
    bool is_granted = false;
    co_await RequestPermissionByCameraDevice::RequestPermission([&](bool answer) { is_granted = answer; });
    // What the app runs on has no camera on its back.
    VekApp::Instance().Footer()->ShowInfoPopup(is_granted ? "カメラが見つかりません。"
                                                          : "カメラの使用が許可されていません。");
  }
  if (callback) callback(false);
}

}  // namespace tovrik
