// The one way in which sheets are closed.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
}

namespace tovrik {

// By its cross, by a tap beside it, which its child "Mask" catches, and by the back key. For each opening anew.
void BindSheetClosing(SceneObject& sheet, const Ref<Button>& cross, const Action& close);

}  // namespace tovrik
