// What controls sound like.
#pragma once

#include "engine/ui/Selectable.h"
#include "src/core/DefaultSe.h"
#include "src/ui/PointDownAction.h"

namespace tovrik {

// Heard as soon as the finger goes down, as a click would be heard too late. In a list the finger may go down
// to scroll: there a tap is heard when it counts.
class ControlSound : public PointDownAction {
 public:
  // In place of what they sounded like before.
  static void Set(std::initializer_list<Ref<Selectable>> controls, DEFAULT_SE se_id);
  static void Play(DEFAULT_SE se_id);

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;

 private:
  bool _is_usable = false;

  ENGINE_DESCRIBE(ControlSound, PointDownAction)
};

}  // namespace tovrik
