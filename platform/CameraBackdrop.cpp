/*
 * Holds the shared camera device and a material while enabled, and gives the material each new
 * picture; comparing first spares setting the same one again.
 */
#include "platform/CameraBackdrop.h"

#include "engine/core/ComponentType.h"

namespace platform {

using namespace engine;

ENGINE_COMPONENT(CameraBackdrop)

void CameraBackdrop::OnEnabled() {
  _device = CameraDevice::Open();
  _material = std::make_shared<Material>(Shader::Find("Backdrop"));
}

void CameraBackdrop::OnDisabled() {
  _device = nullptr;
  _material = nullptr;  // it holds the last picture
}

void CameraBackdrop::OnFollow() {
  const std::shared_ptr<Texture> picture = _device->Picture();
  if (picture && picture != _material->GetTexture(Material::MAIN_TEXTURE)) _material->SetMainTexture(picture);
}

}  // namespace platform
