/*
 * Holds a drag back until its first uneven movement shows whether it runs across or up and down,
 * then sends what follows to this view or to the parent. The end of the drag clears the decision.
 */
#include "src/ui/widgets/ChildScrollRect.h"

#include "engine/core/ComponentType.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(ChildScrollRect)

void ChildScrollRect::OnPotentialDrag(PointerEvent& event) {
  ScrollView::OnPotentialDrag(event);
  _start_pos = event.position;
}

void ChildScrollRect::OnDrag(PointerEvent& event) {
  if (!_event_fixed) {
    const Vec2 way = glm::abs(event.position - _start_pos);
    // Equal ways, such as none at all, leave it undecided.
    _event_fixed = way.x != way.y;
    _parent_event = parentScrollRect && way.x < way.y;
    return;
  }
  if (!_parent_event) return ScrollView::OnDrag(event);
  if (!parentScrollRect) return;
  // Done once a drag: this view lets go before the parent begins.
  if (!std::exchange(_parent_event_init, true)) {
    ScrollView::OnEndDrag(event);
    parentScrollRect->OnPotentialDrag(event);
    parentScrollRect->OnBeginDrag(event);
  }
  parentScrollRect->OnDrag(event);
}

void ChildScrollRect::OnEndDrag(PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  if (_parent_event && parentScrollRect) parentScrollRect->OnEndDrag(event);
  _event_fixed = _parent_event = _parent_event_init = false;
}

}  // namespace tovrik
