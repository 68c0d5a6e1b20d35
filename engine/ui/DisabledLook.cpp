/*
 * Swaps the colours of the object's graphic and labels for a fixed look and puts the saved ones
 * back later.
 */
#include "engine/ui/DisabledLook.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT(DisabledLook)

// Code may have given a graphic another colour or alpha meanwhile: those stay.
static void Exchange(const Ref<Graphic>& graphic, bool disabled, Color look, Color& own) {
  if (!graphic) return;
  if (disabled) {
    own = graphic->GetColor();
    graphic->SetColor(look);
  } else if (const float alpha = graphic->Alpha(); graphic->GetColor() == look.WithAlpha(alpha)) {
    // A fade from the look's alpha 1 to 0.5 stays: the own colour returns with alpha 0.5.
    graphic->SetColor(alpha == look.a ? own : own.WithAlpha(alpha));
  }
}

void DisabledLook::Show(bool disabled) {
  // A second call with true would save the look as the own colour.
  if (_shown == disabled) return;
  _shown = disabled;
  Exchange(Get<Graphic>(), disabled, _color, _own_color);
  _own_label_colors.resize(_labels.size());
  for (size_t i = 0; i < _labels.size(); ++i)
    Exchange(_labels[i], disabled, _label_color, _own_label_colors[i]);
}

// A copy taken while disabled needs the saved colours to find its way back.
void DisabledLook::OnCopied(const Component& source) {
  const auto& other = static_cast<const DisabledLook&>(source);
  _shown = other._shown;
  _own_color = other._own_color;
  _own_label_colors = other._own_label_colors;
}

}  // namespace engine
