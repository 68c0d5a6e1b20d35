#include "src/figure/ZRBGInfo.h"

namespace tovrik {

ENGINE_COMPONENT(ZRBGInfo)
ENGINE_COMPONENT(ZRBGLightElement)

}  // namespace tovrik
