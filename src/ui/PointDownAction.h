// Runs an action when a finger goes down on its object.
#pragma once

#include "engine/ui/PointerEvents.h"
#include "src/core/Common.h"

namespace tovrik {

class PointDownAction : public Component, public PointerHandler {
 public:
  void SetAction(Action action) { _action = std::move(action); }

  bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Down; }
  void OnPointer(PointerEventKind, PointerEvent&) override { Run(_action); }

  Action _action;

 private:
  ENGINE_DESCRIBE(PointDownAction, Component)
};

}  // namespace tovrik
