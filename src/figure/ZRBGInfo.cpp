#include "src/figure/ZRBGInfo.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(ZRBGInfo)
ENGINE_COMPONENT(ZRBGLightElement)

}  // namespace tovrik
