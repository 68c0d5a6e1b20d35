/*
 * Connects sliders to the functions that move, scale, turn or light things in the AR view. Each
 * group ties one slider to a value text and a reset button, and the panels hand their groups a
 * function each. Startup must run before SetData, because SetData ends by resetting to the value
 * that Startup remembered.
 */
#include "src/browse/ObjSliderView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

#include <cstdio>

namespace tovrik::AR_Figure {

ENGINE_COMPONENT(ObjSliderGroup)
ENGINE_COMPONENT_BASE(SliderView)
ENGINE_COMPONENT(ObjSliderView)
ENGINE_COMPONENT(LightSliderView)

void ObjSliderGroup::Startup() {
  // ResetValue leads back to this value, whatever SetValue puts on the slider later.
  _default_value = _obj_height_slider->Value();
}

void ObjSliderGroup::SetValue(float min_value, float max_value, float default_value) {
  // The range goes first, so that the new value is set within the new limits; the quiet setter
  // doesn't tell the listener.
  _obj_height_slider->SetRange(min_value, max_value);
  _obj_height_slider->SetValueQuietly(default_value);
}

void ObjSliderGroup::SetData(std::function<void(float)> onChangeValueFunc, bool is_value_square) {
  const auto told = [is_value_square](float value) {
    // Multiplying by the absolute value squares the number but keeps its sign: 3 gives 9 and -3
    // gives -9.
    return is_value_square ? value * std::abs(value) : value;
  };
  const auto show = [this](float value) {
    char text[32];
    // The text shows the number that the function is told, not the slider's own: at 0.32 squared
    // it reads 0.10.
    std::snprintf(text, sizeof text, "%.2f", static_cast<double>(value));
    _obj_height_value_text->SetText(Util::WithDecimalSign(text));
  };
  _obj_height_slider->Changed().Set([=](float value) {
    onChangeValueFunc(told(value));
    show(told(value));
  });
  // Written directly, so the text doesn't depend on the reset below raising a change.
  show(told(_obj_height_slider->Value()));
  Util::SetButtonAct(
      _reset_value_button, [this] { ResetValue(); }, DEFAULT_SE::CANCEL);
  // Comes after the listener is set, so that the starting value can reach the function as well.
  ResetValue();
}

void ObjSliderGroup::ResetValue() {
  _obj_height_slider->SetValue(_default_value);
}

float ObjSliderGroup::GetSliderValue() const {
  // This is the slider's own position, without the squaring that the function's value may have
  // had.
  return _obj_height_slider->Value();
}
float ObjSliderGroup::GetSliderMaxValue() const {
  return _obj_height_slider->Max();
}

void SliderView::Startup() {
  for (const Ref<ObjSliderGroup>& group : Groups()) group->Startup();
}
void SliderView::ResetParam() {
  for (const Ref<ObjSliderGroup>& group : Groups()) group->ResetValue();
}

void ObjSliderView::SetData(OnChange onChangeHeightSlider, OnChange onChangeScaleSlider,
                            OnChange onChangeRotateSlider) {
  // The limits are in slider units and are squared on the way out: height runs from -100 to 2500,
  // scale from 0.1024 to 100.
  _ui_obj_height_group->SetValue(-10, 50, 0);
  _ui_obj_scale_group->SetValue(0.32f, 10, 1);
  _ui_obj_height_group->SetData(std::move(onChangeHeightSlider), true);
  _ui_obj_scale_group->SetData(std::move(onChangeScaleSlider), true);
  // Rotation keeps the range set on the slider itself, and its value is passed on unsquared.
  _ui_obj_rotate_group->SetData(std::move(onChangeRotateSlider), false);
}

void LightSliderView::SetData(OnChange onChangeLightRotateSlider, OnChange onChangeLightPoerSlider) {
  _ui_light_rotate_group->SetData(std::move(onChangeLightRotateSlider), false);
  _ui_light_power_group->SetData(std::move(onChangeLightPoerSlider), false);
}

}  // namespace tovrik::AR_Figure
