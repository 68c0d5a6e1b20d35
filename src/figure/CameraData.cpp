/*
 * Copies the settings of a depth of field effect into a DOFParam and from there onto an effect.
 */
#include "src/figure/CameraData.h"

#include "engine/graphics/CameraEffect.h"

namespace tovrik {

// Holds the defaults, so applying it sets the three lens values to 0 besides switching the effect
// off.
const DOFParam DOFParam::Non;

void DOFParam::SetData_formDepthOfField(const DepthOfField& effect) {
  is_enable = effect.IsEnabled();
  focusDistance = effect._focus_distance;
  focalLength = effect._focal_length;
  aperture = effect._aperture;
}

void DOFParam::Apply(Ref<DepthOfField> effect) const {
  if (!effect) return;
  effect->SetEnabled(is_enable);
  effect->_focus_distance = focusDistance;
  effect->_focal_length = focalLength;
  effect->_aperture = aperture;
}

}  // namespace tovrik
