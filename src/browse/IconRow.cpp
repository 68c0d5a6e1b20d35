/*
 * Holds the ENGINE_COMPONENT line of the icon and name row.
 */
#include "src/browse/IconRow.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace tovrik {

ENGINE_COMPONENT(IconRow)

}  // namespace tovrik
