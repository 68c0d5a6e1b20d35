/*
 * Applies the on or off state to whatever parts a toggle has: label colour, two marks of which one
 * shows, and extra graphics in the label's colour.
 */
#include "src/ui/widgets/ToggleLooks.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(ToggleLooks)

void ToggleLooks::ShowLooks(bool is_on) {
  const Color color = is_on ? _select_text_color : _default_text_color;
  if (const Ref<RichText> text = GetText()) text->SetColor(color);
  SwitchObject(_check_obj, is_on);
  SwitchObject(_check_off_obj, !is_on);
  // Runs even when GetText gives no label, as the graphics don't depend on it.
  ColorGraphics(color);
}

void ToggleLooks::ColorGraphics(Color color) {
  for (const auto& graphics : {_color_change_image_ary, _color_change_text_ary})
    for (const Ref<Graphic>& graphic : graphics)
      if (graphic) graphic->SetColor(color);
}

void ToggleLooks::SwitchObject(Ref<SceneObject> object, bool is_active) {
  if (object) object->SetActive(is_active);
}

}  // namespace tovrik
