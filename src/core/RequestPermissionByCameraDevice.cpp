/*
 * Finds out whether the camera may be used and hands the answer to a callback. RequestPermission
 * takes the Android way; the others differ in how they wait for the user.
 */
#include "src/core/RequestPermissionByCameraDevice.h"

#include "platform/Permissions.h"

namespace tovrik {

using platform::Permissions;

bool RequestPermissionByCameraDevice::CheckPermission() {
  return Permissions::Check(Permissions::CAMERA) == platform::Permission::Granted;
}

Task RequestPermissionByCameraDevice::RequestPermission(Answer callback) {
  return RequestAndroid(std::move(callback));
}

Task RequestPermissionByCameraDevice::RequestAndroid(Answer callback) {
  if (Permissions::Check(Permissions::CAMERA) == platform::Permission::ShouldAsk) {
    Permissions::Request(Permissions::CAMERA);
    // If the question is still open after these seconds, the callback is told false.
    co_await Seconds{3};
  }
  if (callback) callback(CheckPermission());
}

Task RequestPermissionByCameraDevice::RequestIOS(Answer callback) {
  Permissions::Request(Permissions::CAMERA);
  co_await Until{[] { return Permissions::Check(Permissions::CAMERA) != platform::Permission::ShouldAsk; }};
  if (callback) callback(CheckPermission());
}

Task RequestPermissionByCameraDevice::RequestOther(Answer callback) {
  if (callback) callback(true);
  // Without a co_await this would be no coroutine and would have to return a Task itself.
  co_await NextFrame{};
}

}  // namespace tovrik
