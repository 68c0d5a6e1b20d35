// What the device's camera sees, behind the scene.
#pragma once

#include "engine/graphics/Backdrop.h"
#include "platform/CameraDevice.h"

namespace platform {

class CameraBackdrop : public engine::Backdrop {
 public:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFollow() override;

 private:
  std::shared_ptr<CameraDevice> _device;

  ENGINE_DESCRIBE(CameraBackdrop, engine::Backdrop)
};

}  // namespace platform
