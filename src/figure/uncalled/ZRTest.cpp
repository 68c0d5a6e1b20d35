/*
 * Only the component macro stands here; the class is whole in its header.
 */
#include "src/figure/uncalled/ZRTest.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(ZRTest)

}  // namespace tovrik
