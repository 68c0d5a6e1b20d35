/*
 * Registers the window base as a component type; its behaviour is all in the header.
 */
#include "src/social/FrontWindow.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(FrontWindow)

}  // namespace tovrik
