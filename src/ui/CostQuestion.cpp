/*
 * Sets the canvas group's _rest to 0.6 each time it is enabled, after the base class.
 */
#include "src/ui/CostQuestion.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiDrawing.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(CostQuestion)

void CostQuestion::OnEnabled() {
  ClosableWindow::OnEnabled();
  _canvas_group->_rest = 0.6f;
}

}  // namespace tovrik
