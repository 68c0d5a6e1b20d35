/*
 * Does nothing but invoke the engine's component macro for CommentComponent.
 */
#include "src/ui/CommentComponent.h"

namespace tovrik {

ENGINE_COMPONENT(CommentComponent)

}  // namespace tovrik
