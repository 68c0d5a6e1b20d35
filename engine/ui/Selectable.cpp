/*
 * Turns pointer events into the flags for pressed and inside, and these together with the
 * interactable flag into a look. Each change ends in ShowState, which works out the look afresh
 * and applies it as a tint or a sprite. For sprites, the image's own one is set aside while
 * another stands in for it.
 */
#include "engine/ui/Selectable.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/DisabledLook.h"
#include "engine/ui/Image.h"

namespace engine {

ENGINE_COMPONENT(Selectable)

void Selectable::SetInteractable(bool interactable) {
  _interactable = interactable;
  ShowState();
}

bool Selectable::Handles(PointerEventKind kind) const {
  using enum PointerEventKind;
  return kind == Enter || kind == Exit || kind == Down || kind == Up || kind == Click ||
         kind == PointerEventKind::Select || kind == Deselect;
}

void Selectable::OnPointer(PointerEventKind kind, PointerEvent& event) {
  switch (kind) {
    case PointerEventKind::Enter:
    case PointerEventKind::Exit:
      _inside = kind == PointerEventKind::Enter;
      return ShowState();
    case PointerEventKind::Down:
      return OnPointerDown(event);
    case PointerEventKind::Up:
      return OnPointerUp(event);
    case PointerEventKind::Click:
      return OnPointerClick(event);
    case PointerEventKind::Select:
      return OnSelected();
    case PointerEventKind::Deselect:
      return OnDeselected();
    default:
      return;
  }
}

void Selectable::OnPointerDown(PointerEvent&) {
  _pressed = true;
  ShowState();
}

void Selectable::OnPointerUp(PointerEvent&) {
  _pressed = false;
  ShowState();
}

void Selectable::OnDisabled() {
  _pressed = _inside = false;
  ShowState();
}

void Selectable::OnCopied(const Component& source) {
  const auto& other = static_cast<const Selectable&>(source);
  _own_sprite = other._own_sprite;
  _stand_in = other._stand_in;
}

void Selectable::ShowState() {
  if (const Ref<DisabledLook> look = Get<DisabledLook>()) look->Show(!_interactable);
  const Ref<Graphic> graphic = _graphic ? _graphic : Get<Graphic>();
  if (!graphic) return;
  // Sliding off while pressed shows the normal look, and sliding back the pressed one.
  const bool looks_pressed = _pressed && _inside;
  if (_transition == Transition::Tint)
    graphic->SetTint(!_interactable ? _disabled_tint : looks_pressed ? _pressed_tint : _normal_tint);
  else if (_transition == Transition::Sprite)
    ShowSprite(!_interactable ? _disabled_sprite : looks_pressed ? _pressed_sprite : nullptr);
}

// The image's own sprite, if it gets none.
void Selectable::ShowSprite(const std::shared_ptr<Sprite>& sprite) {
  const Ref<Image> image = _graphic ? _graphic.As<Image>() : Get<Image>();
  if (!image) return;
  // Code may have given the image a new one meanwhile.
  if (_stand_in && image->GetSprite() == _stand_in) image->SetSprite(_own_sprite);
  // By now the image shows its own sprite again, or a new one from elsewhere. So a change from
  // pressed to disabled doesn't keep the pressed sprite as the own one.
  _stand_in = sprite;
  if (!sprite) return;
  _own_sprite = image->GetSprite();
  image->SetSprite(sprite);
}

}  // namespace engine
