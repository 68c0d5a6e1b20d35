#include "src/figure/ZRBoneObj.h"

namespace tovrik {

ENGINE_COMPONENT(ZRBoneObj)

}  // namespace tovrik
