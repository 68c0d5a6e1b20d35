/*
 * Only registers the component type; its methods are inline in the class.
 */
#include "src/ui/widgets/HomeTopViewToggleText.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(HomeTopViewToggleText)

}  // namespace tovrik
