/*
 * Registers the MissionNotification component, which has no logic of its own.
 */
#include "src/missions/uncalled/MissionNotification.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"

namespace tovrik {

ENGINE_COMPONENT(MissionNotification)

}  // namespace tovrik
