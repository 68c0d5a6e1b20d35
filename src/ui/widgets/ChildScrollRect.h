// A horizontal scroll view inside a vertical one: drags up and down go to the outer one.
#pragma once

#include "engine/ui/ScrollView.h"
#include "src/core/Common.h"

namespace tovrik {

class ChildScrollRect : public ScrollView {
 public:
  // The wheel is the outer one's too: it would leave a carousel between two pages.
  bool Handles(PointerEventKind kind) const override {
    return kind != PointerEventKind::Scroll && ScrollView::Handles(kind);
  }
  void OnPotentialDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

  Ref<ScrollView> parentScrollRect;

  // ---- No screen calls these ----
  void SetParentScrollRect(Ref<ScrollView> parent) { parentScrollRect = parent; }

 private:
  Vec2 _start_pos{0};
  bool _event_fixed = false;        // it is decided whose drag it is
  bool _parent_event = false;       // the parent's
  bool _parent_event_init = false;  // which has been told of its beginning

  ENGINE_DESCRIBE(ChildScrollRect, ScrollView, parentScrollRect)
};

}  // namespace tovrik
