#include "src/core/RequestPermissionByCameraDevice.h"

#include "platform/Permissions.h"

namespace tovrik {

using platform::Permissions;

bool RequestPermissionByCameraDevice::CheckPermission() {
  return Permissions::Check(Permissions::CAMERA) == platform::Permission::Granted;
}

Task RequestPermissionByCameraDevice::RequestPermission(Answer callback) {
  if (Permissions::Check(Permissions::CAMERA) == platform::Permission::ShouldAsk) {
    Permissions::Request(Permissions::CAMERA);
    co_await Seconds{3};
  }
  if (callback) callback(CheckPermission());
}

}  // namespace tovrik
