// What all controls have in common: they can be switched off, and show when they are pressed.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

enum class Transition { None, Tint, Sprite };
BOOST_DESCRIBE_ENUM(Transition, None, Tint, Sprite)

// Derived controls override the On... methods and call the base's; kinds of events beyond these they add in
// Handles and OnPointer. Every other component on the object gets the events too, also when the control is not
// interactable.
class Selectable : public Component, public PointerHandler {
 public:
  bool IsInteractable() const { return _interactable; }
  void SetInteractable(bool interactable);
  // Takes the keyboard's attention. Changes no value.
  void Select() { PointerEvents::Select(Owner()); }
  bool IsPressed() const { return _pressed; }

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  virtual void OnPointerDown(PointerEvent& event);
  virtual void OnPointerUp(PointerEvent& event);
  virtual void OnSelected() {}
  virtual void OnDeselected() {}

  void OnEnabled() override { ShowState(); }
  void OnDisabled() override;

 protected:
  // Gives the graphic the look of the current state.
  virtual void ShowState();

  bool _interactable = true;
  Transition _transition = Transition::Tint;
  Ref<Graphic> _graphic;  // none: the object's own
  Color _normal_tint{1, 1, 1, 1};
  Color _pressed_tint{0.78f, 0.78f, 0.78f, 1};
  Color _disabled_tint{0.78f, 0.78f, 0.78f, 0.5f};
  std::shared_ptr<Sprite> _pressed_sprite;  // none: the image's own
  std::shared_ptr<Sprite> _disabled_sprite;

 private:
  bool _pressed = false;
  bool _inside = false;  // the finger is still over it

  ENGINE_DESCRIBE(Selectable, Component, _interactable, _transition, _graphic, _normal_tint, _pressed_tint,
                  _disabled_tint, _pressed_sprite, _disabled_sprite)
};

}  // namespace engine
