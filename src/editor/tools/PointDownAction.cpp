/*
 * Registers PointDownAction as a component type and does nothing else.
 */
#include "src/editor/tools/PointDownAction.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(PointDownAction)

}  // namespace tovrik
