// What all controls have in common: they can be switched off, and show when they are pressed.
#pragma once

#include "engine/graphics/Texture.h"
#include "engine/ui/AuthoredEvent.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

enum class Transition { None, Tint, Sprite };
BOOST_DESCRIBE_ENUM(Transition, None, Tint, Sprite)

// Derived controls override the On... methods and call the base's; further kinds of events they add in
// Handles and OnPointer. Taps don't reach what is above a control, also when it isn't interactable. Other
// components on its object get all events beside it and before it asks whether it is.
class Selectable : public Component, public PointerHandler {
 public:
  bool IsInteractable() const { return _interactable; }
  void SetInteractable(bool interactable);
  // Takes the keyboard's attention. Changes no value.
  void Select() { PointerEvents::Select(Owner()); }

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  virtual void OnPointerDown(PointerEvent& event);
  virtual void OnPointerUp(PointerEvent& event);
  virtual void OnPointerClick(PointerEvent& /*event*/) {}
  virtual void OnSelected() {}
  virtual void OnDeselected() {}

  void OnEnabled() override { ShowState(); }
  void OnDisabled() override;
  void OnCopied(const Component& source) override;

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
  void ShowSprite(const std::shared_ptr<Sprite>& sprite);

  bool _pressed = false;
  bool _inside = false;                 // the finger is over it
  std::shared_ptr<Sprite> _stand_in;    // what the image shows in place of its own sprite
  std::shared_ptr<Sprite> _own_sprite;  // which comes back afterwards

  ENGINE_DESCRIBE(Selectable, Component, _interactable, _transition, _graphic, _normal_tint, _pressed_tint,
                  _disabled_tint, _pressed_sprite, _disabled_sprite)
};

}  // namespace engine
