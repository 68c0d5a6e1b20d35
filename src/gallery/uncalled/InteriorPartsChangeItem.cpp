/*
 * Registers the cell's component type; no behaviour is added to it here.
 */
#include "src/gallery/uncalled/InteriorPartsChangeItem.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

namespace tovrik {

ENGINE_COMPONENT(InteriorPartsChangeItem)

}  // namespace tovrik
