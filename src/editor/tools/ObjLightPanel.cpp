/*
 * Lets sliders edit a prop's light. StartDlg splits the light's colour into hue, saturation and
 * value and fills the sliders; each later change goes through Apply, which builds the whole light
 * anew from all four and gives it to the prop. The panel hides itself once the prop is gone.
 */
#include "src/editor/tools/ObjLightPanel.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Graphic.h"
#include "src/editor/EditPage.h"
#include "src/ui/UtilBinding.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(ObjLightPanel)

namespace {

// Gives the colour at full value. Hue 0.5 with saturation 1 makes the parts 0, 1 and 1, which is
// cyan; saturation 0 makes white.
Color FromHue(float hue, float saturation) {
  const auto part = [&](float shift) {
    const float way = std::abs(std::fmod(hue * 6 + shift, 6.0f) - 3) - 1;
    return 1 - saturation * (1 - std::clamp(way, 0.0f, 1.0f));
  };
  return {part(0), part(4), part(2), 1};
}

struct Hsv {
  float hue = 0;
  float saturation = 0;
  float value = 0;
};

Hsv ToHsv(Color color) {
  const float largest = std::max({color.r, color.g, color.b});
  const float range = largest - std::min({color.r, color.g, color.b});
  // Grey has no hue, and the divisions below would be by zero.
  if (range <= 0) return {.value = largest};
  // The 6 keeps the sum positive, since fmod keeps the sign: (1, 0, 0.5) gives 5.5, not -0.5.
  const float sixth = largest == color.r   ? (color.g - color.b) / range + 6
                      : largest == color.g ? (color.b - color.r) / range + 2
                                           : (color.r - color.g) / range + 4;
  return {std::fmod(sixth, 6.0f) / 6, range / largest, largest};
}

}  // namespace

void ObjLightPanel::StartDlg(EditPage& page, ZRObj& obj, Action close_action) {
  _edit_page = page;
  _zr_obj = obj;
  _close_action = std::move(close_action);
  const ObjLightParam light = obj.CreateObjListParam();
  const Hsv color = ToHsv(light._color);
  const auto bind = [this](const Ref<Slider>& slider, float value) {
    slider->SetValueQuietly(value);
    slider->Changed().Set([this](float) { Apply(); });
  };
  bind(_hue_slider, color.hue);
  bind(_saturation_slider, color.saturation);
  // Value 0.5 at power 2 becomes full value at power 1, so the product stays the same when Apply
  // writes it.
  bind(_pow_slider, light._pow * color.value);  // a dark colour is a weaker light
  bind(_range_slider, light._range);
  _color_image->SetColor(FromHue(color.hue, color.saturation));
  Util::SetButtonAct(_ok_btn, [this] { Hide(); });
  Show();
}

void ObjLightPanel::Apply() {
  if (!_zr_obj) return;
  const Color color = FromHue(_hue_slider->Value(), _saturation_slider->Value());
  _color_image->SetColor(color);
  _zr_obj->SetApplyObjLight(
      {._color = color, ._pow = _pow_slider->Value(), ._range = _range_slider->Value()});
}

void ObjLightPanel::OnFrame() {
  if (!_zr_obj) Hide();
}

}  // namespace tovrik
