/*
 * Registers a component that runs its action on pointer down.
 */
#include "src/ui/PointDownAction.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(PointDownAction)

}  // namespace tovrik
