#include "src/figure/ZRBGInfo.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(ZRBGInfo)
ENGINE_COMPONENT(ZRBGLightElement)

void ZRBGInfo::ApplyBG(int index) {
  if (index < 0 || index >= GetBGLightNum()) return;
  for (int i = 0; i < GetBGLightNum(); ++i)
    if (_zr_bg_light_element_list[i]) _zr_bg_light_element_list[i]->Owner().SetActive(i == index);
}

}  // namespace tovrik
