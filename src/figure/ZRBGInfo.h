// The lighting moods of a background.
#pragma once

#include "engine/graphics/Light.h"
#include "src/core/Common.h"

namespace tovrik {

// One mood: settings of the whole scene, and lights as children of its object.
class ZRBGLightElement : public Component {
 public:
  // The settings stay until others are applied, also when the background is gone.
  void ApplyBG();
  void SetActive(bool on);

  std::string _light_name;
  std::string _light_disp_name;
  bool _fog = false;
  Color _fog_color;
  FogMode _fog_mode = FogMode::Linear;
  float _fog_start_distance = 0;
  float _fog_end_distance = 300;
  std::vector<std::shared_ptr<Texture>> _lightmap_color;
  std::vector<std::shared_ptr<Texture>> _lightmap_dir;
  std::shared_ptr<LightProbes> _light_probes;
  std::shared_ptr<Material> _skybox_material;  // none: a plain white background

  // ---- No screen calls these ----
  // For authors: takes over how the scene looks now.
  void SetData_fromEditorSetting();

 private:
  void ApplyFog() const;
  void ApplyLightmap() const;
  void ApplySkybox() const;

  ENGINE_DESCRIBE(ZRBGLightElement, Component, _light_name, _light_disp_name, _fog, _fog_color, _fog_mode,
                  _fog_start_distance, _fog_end_distance, _lightmap_color, _lightmap_dir, _light_probes,
                  _skybox_material)
};

class ZRBGInfo : public Component {
 public:
  // Nothing when there is no such mood.
  void ApplyBG(int index);
  void SetActiveAll_BGLightElement(bool on);

  int GetBGLightNum() const { return static_cast<int>(_zr_bg_light_element_list.size()); }

  std::vector<Ref<ZRBGLightElement>> _zr_bg_light_element_list;  // by index

  // ---- No screen calls these ----
  const std::vector<Ref<ZRBGLightElement>>& GetZRBGLightElementList() const {
    return _zr_bg_light_element_list;
  }

  ENGINE_DESCRIBE(ZRBGInfo, Component, _zr_bg_light_element_list)
};

}  // namespace tovrik
