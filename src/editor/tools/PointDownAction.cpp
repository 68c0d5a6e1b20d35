#include "src/editor/tools/PointDownAction.h"

namespace tovrik {

ENGINE_COMPONENT(PointDownAction)

}  // namespace tovrik
