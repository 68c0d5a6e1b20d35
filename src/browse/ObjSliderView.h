// The sliders of the AR view.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class RichText;
class Slider;
}  // namespace engine

namespace tovrik::AR_Figure {

// A slider with its value in words, and a way back to where it was when the view opened.
class ObjSliderGroup : public Component {
 public:
  void Startup();
  void SetValue(float min_value, float max_value, float default_value);
  // The function gets each new value; with `is_value_square` its square, with its sign.
  void SetData(std::function<void(float)> onChangeValueFunc, bool is_value_square);
  void ResetValue();
  float GetSliderValue() const;
  float GetSliderMaxValue() const;

  Ref<Slider> _obj_height_slider;
  Ref<RichText> _obj_height_value_text;
  Ref<Button> _reset_value_button;

 private:
  float _default_value = 0;

  ENGINE_DESCRIBE(ObjSliderGroup, Component, _obj_height_slider, _obj_height_value_text, _reset_value_button)
};

// Some rows in a panel.
class SliderView : public Component {
 public:
  void Startup();
  void ResetParam();
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

 protected:
  virtual std::vector<Ref<ObjSliderGroup>> Groups() const = 0;

  ENGINE_DESCRIBE(SliderView, Component)
};

class ObjSliderView : public SliderView {
 public:
  using OnChange = std::function<void(float)>;
  void SetData(OnChange onChangeHeightSlider, OnChange onChangeScaleSlider, OnChange onChangeRotateSlider);
  float GetHeightSliderValue() const { return _ui_obj_height_group->GetSliderValue(); }
  float GetScaleSliderMaxValue() const { return _ui_obj_scale_group->GetSliderMaxValue(); }

  Ref<ObjSliderGroup> _ui_obj_height_group;
  Ref<ObjSliderGroup> _ui_obj_scale_group;
  Ref<ObjSliderGroup> _ui_obj_rotate_group;

 private:
  std::vector<Ref<ObjSliderGroup>> Groups() const override {
    return {_ui_obj_height_group, _ui_obj_scale_group, _ui_obj_rotate_group};
  }

  ENGINE_DESCRIBE(ObjSliderView, SliderView, _ui_obj_height_group, _ui_obj_scale_group, _ui_obj_rotate_group)
};

class LightSliderView : public SliderView {
 public:
  using OnChange = std::function<void(float)>;
  void SetData(OnChange onChangeLightRotateSlider, OnChange onChangeLightPoerSlider);

  Ref<ObjSliderGroup> _ui_light_rotate_group;
  Ref<ObjSliderGroup> _ui_light_power_group;

 private:
  std::vector<Ref<ObjSliderGroup>> Groups() const override {
    return {_ui_light_rotate_group, _ui_light_power_group};
  }

  ENGINE_DESCRIBE(LightSliderView, SliderView, _ui_light_rotate_group, _ui_light_power_group)
};

}  // namespace tovrik::AR_Figure
