// The lighting moods of a background.
#pragma once

#include "engine/graphics/Material.h"
#include "src/core/Common.h"

namespace tovrik {

enum class FogMode { Linear, Exponential, ExponentialSquared };
BOOST_DESCRIBE_ENUM(FogMode, Linear, Exponential, ExponentialSquared)

// One mood; its lights are its object's children.
class ZRBGLightElement : public Component {
 public:
  std::string _light_name;
  std::string _light_disp_name;
  bool _fog = false;
  Color _fog_color;
  FogMode _fog_mode = FogMode::Linear;
  float _fog_start_distance = 0;
  float _fog_end_distance = 300;
  std::vector<std::shared_ptr<Texture>> _lightmap_color;
  std::vector<std::shared_ptr<Texture>> _lightmap_dir;
  std::shared_ptr<TextFile> _light_probes;
  std::shared_ptr<Material> _skybox_material;  // none: a plain white background

  ENGINE_DESCRIBE(ZRBGLightElement, Component, _light_name, _light_disp_name, _fog, _fog_color, _fog_mode,
                  _fog_start_distance, _fog_end_distance, _lightmap_color, _lightmap_dir, _light_probes,
                  _skybox_material)
};

class ZRBGInfo : public Component {
 public:
  void ApplyBG(int index);
  int GetBGLightNum() const { return static_cast<int>(_zr_bg_light_element_list.size()); }

  std::vector<Ref<ZRBGLightElement>> _zr_bg_light_element_list;  // by index

  ENGINE_DESCRIBE(ZRBGInfo, Component, _zr_bg_light_element_list)
};

}  // namespace tovrik
