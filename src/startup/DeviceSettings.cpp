/*
 * Shows three permissions as toggles and passes a change to the platform at once. Open fills the
 * toggles before the window appears, and the object destroys itself when it has hidden.
 */
#include "src/startup/DeviceSettings.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiLayer.h"
#include "platform/Permissions.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DeviceSettings)

void DeviceSettings::Open() {
  using platform::Permission;
  using platform::Permissions;
  const auto bind = [](Ref<Toggle> toggle, const char* name) {
    // Only a denied permission shows as off; any other state counts as on.
    toggle->SetValueQuietly(Permissions::Check(name) != Permission::Denied);
    Util::SetToggleAct(toggle, [name](bool is_on) {
      Permissions::Set(name, is_on ? Permission::Granted : Permission::Denied);
    });
  };
  bind(_camera, Permissions::CAMERA);
  bind(_photos, Permissions::WRITE_GALLERY);
  bind(_notifications, Permissions::NOTIFICATIONS);
  Util::PutInFront(*Get<UiLayer>());
  Show();
}

void DeviceSettings::OnHideCallback() {
  Owner().Destroy();
}

}  // namespace tovrik
