// What the toggles of the app look like when they are on, off or disabled.
#pragma once

#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

// All parts may be missing.
class ToggleLooks : public Component {
 public:
  virtual Ref<RichText> GetText() const = 0;

  Color _default_text_color{0, 0, 0, 1};
  Color _select_text_color{1, 0, 0, 1};
  Ref<SceneObject> _check_obj;                        // seen while it is on
  Ref<SceneObject> _check_off_obj;                    // seen while it is off
  Ref<SceneObject> _disable_obj;                      // seen while it can't be used
  std::vector<Ref<Graphic>> _color_change_image_ary;  // take the label's colours
  std::vector<Ref<Graphic>> _color_change_text_ary;

 protected:
  void ShowLooks(bool is_on);
  void ColorGraphics(Color color);
  static void SwitchObject(Ref<SceneObject> object, bool is_active);

 private:
  ENGINE_DESCRIBE(ToggleLooks, Component, _default_text_color, _select_text_color, _check_obj, _check_off_obj,
                  _disable_obj, _color_change_image_ary, _color_change_text_ary)
};

}  // namespace tovrik
