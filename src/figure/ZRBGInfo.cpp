/*
 * Puts one of a background's moods into force. ZRBGInfo chooses by index and switches the lights
 * of all moods off; the chosen element then writes its fog, light maps, probes and sky into
 * settings shared by the whole scene, and switches its own object on.
 */
#include "src/figure/ZRBGInfo.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"

namespace tovrik {

ENGINE_COMPONENT(ZRBGInfo)
ENGINE_COMPONENT(ZRBGLightElement)

void ZRBGLightElement::ApplyBG() {
  ApplyFog();
  ApplyLightmap();
  ApplySkybox();
  SetActive(true);
}

void ZRBGLightElement::SetActive(bool on) {
  Owner().SetActive(on);
}

void ZRBGLightElement::ApplyFog() const {
  // Starts from the fog in force, so that whatever isn't set below stays.
  Fog fog = Surroundings::GetFog();
  fog.is_on = _fog;
  fog.mode = _fog_mode;
  fog.color = _fog_color;
  fog.start = _fog_start_distance;
  fog.end = _fog_end_distance;
  Surroundings::SetFog(fog);
}

void ZRBGLightElement::ApplyLightmap() const {
  std::vector<LightMap> maps;
  // The lists pair up by index: with three colours and two directions, the third map gets a null
  // direction.
  for (size_t i = 0; i < _lightmap_color.size(); ++i)
    maps.push_back({_lightmap_color[i], i < _lightmap_dir.size() ? _lightmap_dir[i] : nullptr});
  Surroundings::SetLightMaps(std::move(maps));
  Surroundings::SetProbes(_light_probes);
}

void ZRBGLightElement::ApplySkybox() const {
  Renderer::SetSky(_skybox_material);
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  camera->_clear = _skybox_material ? Clear::Sky : Clear::Color;
  if (!_skybox_material) camera->_background = {1, 1, 1, 1};
}

void ZRBGLightElement::SetData_fromEditorSetting() {
  const Fog& fog = Surroundings::GetFog();
  _fog = fog.is_on;
  _fog_color = fog.color;
  _fog_mode = fog.mode;
  _fog_start_distance = fog.start;
  _fog_end_distance = fog.end;
  const Ref<Camera> camera = Camera::Main();
  // A sky that the camera doesn't show is saved as none.
  _skybox_material = camera && camera->_clear == Clear::Sky ? Renderer::Sky() : nullptr;
}

void ZRBGInfo::ApplyBG(int index) {
  // Returns before anything is switched off, so a wrong index leaves the present mood.
  if (index < 0 || index >= GetBGLightNum()) return;
  SetActiveAll_BGLightElement(false);
  if (const auto& element = _zr_bg_light_element_list[static_cast<size_t>(index)]) element->ApplyBG();
}

void ZRBGInfo::SetActiveAll_BGLightElement(bool on) {
  for (const auto& element : _zr_bg_light_element_list)
    if (element) element->SetActive(on);
}

}  // namespace tovrik
