/*
 * Turns a click into a raised event while the button is interactable.
 */
#include "engine/ui/Button.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT(Button)

void Button::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) _clicked.Raise();
}

}  // namespace engine
