/*
 * Raises onClick with the link found under the pointer; a click beside the links raises nothing.
 */
#include "src/ui/uncalled/ClickableLinkText.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(ClickableLinkText)

void ClickableLinkText::OnPointer(PointerEventKind, PointerEvent& event) {
  if (const std::optional<std::string> link = LinkAt(event.position)) onClick.Raise(*link);
}

}  // namespace tovrik
