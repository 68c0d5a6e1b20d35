// Something to tap.
#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

// Derived buttons narrow their area with IsHit and follow the finger with OnPointerDown and OnPointerUp.
class Button : public Selectable {
 public:
  AuthoredEvent<>& Clicked() { return _clicked; }
  void OnPointerClick(PointerEvent& event) override;

 private:
  AuthoredEvent<> _clicked;

  ENGINE_DESCRIBE(Button, Selectable, _clicked)
};

}  // namespace engine
