#include "engine/anim/RotationLimits.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT_BASE(RotationLimit)
ENGINE_COMPONENT(AngleLimit)
ENGINE_COMPONENT(HingeLimit)

}  // namespace engine
