#include "src/figure/ZRObj.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(ZRObj)
ENGINE_COMPONENT(BoundingBoxOR)

}  // namespace tovrik
