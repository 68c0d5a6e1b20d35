#include "src/figure/ZRObj.h"

namespace tovrik {

ENGINE_COMPONENT(ZRObj)
ENGINE_COMPONENT(BoundingBoxOR)

}  // namespace tovrik
