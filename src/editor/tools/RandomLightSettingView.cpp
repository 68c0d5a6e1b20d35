/*
 * Gives the lights below an object random colours and strengths, and puts them back. Both buttons
 * work on the record that Initialize makes of the lights.
 */
#include "src/editor/tools/RandomLightSettingView.h"

#include "engine/core/ComponentType.h"
#include "src/ui/UtilBinding.h"

#include <random>

namespace tovrik {

ENGINE_COMPONENT(RandomLightSettingView)

void RandomLightSettingView::Initialize(Ref<SceneObject> light_list) {
  // Filled only while empty, so a later call doesn't take random values for the defaults.
  if (_defaults.empty())
    for (Light* light : light_list->GetAllBelow<Light>(true))
      _defaults.push_back({*light, light->_color, light->_intensity});
  Util::SetButtonAct(_random_btn, [this] { Randomize(); });
  Util::SetButtonAct(_reset_btn, [this] { Reset(); });
  Hide();
}

void RandomLightSettingView::Randomize() {
  static std::mt19937 random{std::random_device{}()};
  // Bright enough that the figure is seen.
  std::uniform_real_distribution<float> part(0.35f, 1), power(0.6f, 1.6f);
  for (const Default& entry : _defaults) {
    entry.light->_color = {part(random), part(random), part(random), 1};
    // Scaled from the recorded intensity, so repeated presses don't add up: a light of 2 stays
    // between 1.2 and 3.2.
    entry.light->_intensity = entry.intensity * power(random);
  }
}

void RandomLightSettingView::Reset() {
  for (const Default& entry : _defaults) {
    entry.light->_color = entry.color;
    entry.light->_intensity = entry.intensity;
  }
}

}  // namespace tovrik
