#include "src/figure/ZRBoneObj.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(ZRBoneObj)

}  // namespace tovrik
