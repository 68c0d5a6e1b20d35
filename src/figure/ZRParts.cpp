#include "src/figure/ZRParts.h"

#include "engine/core/ComponentType.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(ZRPartsBase)
ENGINE_COMPONENT(ZRPartsJointPoint)
ENGINE_COMPONENT(ZRParts)
ENGINE_COMPONENT(ZRExPartsGroup)
ENGINE_COMPONENT(ZRPartsJoint)
ENGINE_COMPONENT(ZRFunnelFloat)
ENGINE_COMPONENT(ZRChangeParts)
ENGINE_COMPONENT(ZRTransformParts)

}  // namespace tovrik
