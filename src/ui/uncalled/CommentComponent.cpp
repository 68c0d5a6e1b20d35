/*
 * Registers a component without fields or behaviour of its own.
 */
#include "src/ui/uncalled/CommentComponent.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(CommentComponent)

}  // namespace tovrik
