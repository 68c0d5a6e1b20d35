// The figure stands: how high, how large, in what light, and its photo.
#pragma once

#include "src/browse/AR_FigureView.h"
#include "src/core/util/ObjActiveBackup.h"

namespace engine {
class Button;
class Light;
class RichText;
class Toggle;
}  // namespace engine

namespace tovrik {

class AspectMaskManager;
class ButtonToggle;
class ToggleText;

namespace AR_Figure {

class AR_ObjItem;
class LightSliderView;
class ObjSliderView;

class AR_ObjPutedEditManager : public Component {
 public:
  // Must run before SetData and the light's slider callback, which need the started sliders and
  // the stored yaw.
  void Startup(AR_FigureView& ar_figure_view, ShutterFunc shutter_func);
  // Takes an item that already stands in its place, since its height becomes the ground level.
  void SetData(Ref<AR_ObjItem> ar_obj_item);
  void Show();
  void Hide();
  // Resets both slider panels, turns the scene light on and hides the aspect mask; Hide and EndAR
  // both use it.
  void ResetParam();
  void EndAR();

  Ref<SceneObject> _ui_group_obj;  // its parent is hidden while a photo is taken
  Ref<ButtonToggle> _ui_figure_control_button;
  Ref<ButtonToggle> _ui_light_control_button;
  Ref<ObjSliderView> _ui_obj_slider_view;
  Ref<LightSliderView> _ui_light_slider_view;
  Ref<Button> _shutter_button;
  Ref<ToggleText> _circle_disp_toggle;
  Ref<ToggleText> _shadow_disp_toggle;
  Ref<ToggleText> _aspect_mask_toggle;
  Ref<Button> _obj_put_release_button;
  Ref<ButtonToggle> _scene_light_button;
  Ref<RichText> _scene_light_button_text;
  // Turned and dimmed by the light sliders.
  Ref<Light> _ar_light;
  // Switched on and off as a whole by its button, apart from the light above.
  Ref<SceneObject> _scene_light;
  Ref<AspectMaskManager> _aspect_mask_manager;

 private:
  void BindPanels();
  void ClosePanels();
  void UpdateARObjPos();
  void OnChangeScaleSlider(float scale);
  void OnChangeRotateSlider(float degrees);
  void OnChangeLightRotateSlider(float degrees);
  void OnChangeLightPowerSlider(float power);
  void SetSceneLight(bool is_on);
  void Shoot();

  Ref<AR_FigureView> _ar_figure_view;
  // Gets the action that brings the UI back, and has to run it when the photo is done. May be
  // empty.
  ShutterFunc _shutter_func;
  // Null before SetData and after EndAR.
  Ref<AR_ObjItem> _ar_obj_item;
  // Local height of the ground under the figure; the height slider's offset is added to it.
  float _ar_obj_default_pos_y = 0;
  std::optional<float> _base_light_yaw;  // as the scene says

  ENGINE_DESCRIBE(AR_ObjPutedEditManager, Component, _ui_group_obj, _ui_figure_control_button,
                  _ui_light_control_button, _ui_obj_slider_view, _ui_light_slider_view, _shutter_button,
                  _circle_disp_toggle, _shadow_disp_toggle, _aspect_mask_toggle, _obj_put_release_button,
                  _scene_light_button, _scene_light_button_text, _ar_light, _scene_light,
                  _aspect_mask_manager)
};

}  // namespace AR_Figure

}  // namespace tovrik
