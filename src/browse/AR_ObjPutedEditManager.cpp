/*
 * Lets the user adjust the placed figure and its light, and take a photo. Startup connects the
 * controls once the view is known, SetData takes over a placed item and applies the sliders to it,
 * and Show opens the screen. The slider callbacks write straight to the item, its figure or the
 * light, and changes of height or scale both end in UpdateARObjPos. EndAR lets go of the item,
 * after which the callbacks that need it return early.
 */
#include "src/browse/AR_ObjPutedEditManager.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Light.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/AR_ObjItem.h"
#include "src/browse/ObjSliderView.h"
#include "src/core/Localization.h"
#include "src/figure/ZRObj.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/ButtonToggle.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik::AR_Figure {

ENGINE_COMPONENT(AR_ObjPutedEditManager)

void AR_ObjPutedEditManager::Startup(AR_FigureView& ar_figure_view, ShutterFunc shutter_func) {
  _ar_figure_view = ar_figure_view;
  _shutter_func = std::move(shutter_func);
  // Read once, because the rotation slider overwrites this angle. With a base of 30 and the slider
  // at 20 the light stands at 50; taking 50 as the base on a second Startup would turn it to 70.
  if (!_base_light_yaw) _base_light_yaw = _ar_light->Owner().LocalEuler().y;
  _ui_obj_slider_view->Startup();
  _ui_light_slider_view->Startup();
  BindPanels();
  _circle_disp_toggle->SetValueChangedFunc([this](bool is_on) { _ar_obj_item->SetActiveCircle(is_on); });
  _shadow_disp_toggle->SetValueChangedFunc([this](bool is_on) { _ar_obj_item->SetActiveShadow(is_on); });
  _aspect_mask_toggle->SetValueChangedFunc(
      [this](bool is_on) { is_on ? _aspect_mask_manager->Show() : _aspect_mask_manager->Hide(); });
  Util::SetButtonAct(
      _obj_put_release_button, [this] { _ar_figure_view->BackMode(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(
      _shutter_button, [this] { Shoot(); }, DEFAULT_SE::SHUTTER);
  _scene_light_button->SetButtonAct([this] { SetSceneLight(_scene_light_button->isOn()); });
  // Comes last, since hiding also resets the sliders that were started above.
  Hide();
}

// At most one of them is open.
void AR_ObjPutedEditManager::BindPanels() {
  // Opening goes through ClosePanels, which also deselects this button, so it has to be selected
  // again before its panel is shown.
  _ui_figure_control_button->SetButtonAct([this] {
    if (!_ui_figure_control_button->isOn()) return _ui_obj_slider_view->Hide();
    ClosePanels();
    _ui_figure_control_button->Select(true);
    _ui_obj_slider_view->Show();
  });
  _ui_light_control_button->SetButtonAct([this] {
    if (!_ui_light_control_button->isOn()) return _ui_light_slider_view->Hide();
    ClosePanels();
    _ui_light_control_button->Select(true);
    _ui_light_slider_view->Show();
  });
}

void AR_ObjPutedEditManager::ClosePanels() {
  _ui_figure_control_button->Select(false);
  _ui_light_control_button->Select(false);
  _ui_obj_slider_view->Hide();
  _ui_light_slider_view->Hide();
}

void AR_ObjPutedEditManager::SetData(Ref<AR_ObjItem> ar_obj_item) {
  _ar_obj_item = ar_obj_item;
  // The height at which the tap put the item, kept before the sliders move it. Later offsets count
  // from here, so SetData must follow the placing.
  _ar_obj_default_pos_y = ar_obj_item->Owner().LocalPosition().y;
  ClosePanels();
  _ui_obj_slider_view->SetData([this](float) { UpdateARObjPos(); },
                               [this](float scale) { OnChangeScaleSlider(scale); },
                               [this](float degrees) { OnChangeRotateSlider(degrees); });
  _ui_light_slider_view->SetData([this](float degrees) { OnChangeLightRotateSlider(degrees); },
                                 [this](float power) { OnChangeLightPowerSlider(power); });
  // As the sliders stand now; they only tell of changes.
  OnChangeScaleSlider(1);
  OnChangeRotateSlider(_ui_obj_slider_view->_ui_obj_rotate_group->GetSliderValue());
  OnChangeLightRotateSlider(_ui_light_slider_view->_ui_light_rotate_group->GetSliderValue());
  OnChangeLightPowerSlider(_ui_light_slider_view->_ui_light_power_group->GetSliderValue());
}

void AR_ObjPutedEditManager::Show() {
  Owner().SetActive(true);
  _ui_group_obj->SetActive(true);
  _ar_obj_item->Show();
  for (const Ref<ToggleText>& toggle : {_circle_disp_toggle, _shadow_disp_toggle, _aspect_mask_toggle})
    toggle->SetEnableToggle(true, true);
  // The button's look and the light itself are set separately, and both have to agree.
  _scene_light_button->Select(true);
  SetSceneLight(true);
  _aspect_mask_manager->Show();
}

void AR_ObjPutedEditManager::Hide() {
  Owner().SetActive(false);
  _ui_group_obj->SetActive(false);
  ResetParam();
}

void AR_ObjPutedEditManager::ResetParam() {
  _ui_obj_slider_view->ResetParam();
  _ui_light_slider_view->ResetParam();
  SetSceneLight(true);
  _aspect_mask_manager->Hide();
}

// The sliders are reset while the item is still held; after that their callbacks find null and
// leave it alone.
void AR_ObjPutedEditManager::EndAR() {
  ResetParam();
  _ar_obj_item = nullptr;
}

// ---- What the sliders do ------------------------------------------------------------------------

void AR_ObjPutedEditManager::UpdateARObjPos() {
  if (!_ar_obj_item) return;
  const float value = _ui_obj_slider_view->GetHeightSliderValue();
  // Squares the value but keeps its sign, which makes small moves finer. With a maximum scale of
  // 2, a value of 5 gives 5 * 5 * 2 * 0.01 = 0.5, a value of 2.5 gives 0.125, and -5 gives -0.5.
  const float offset = value * std::abs(value) * _ui_obj_slider_view->GetScaleSliderMaxValue() * 0.01f;
  const Vec3 place = _ar_obj_item->Owner().LocalPosition();
  // Built from the stored height and not the present one, or each call would add its offset to the
  // last.
  const Vec3 ground(place.x, _ar_obj_default_pos_y, place.z);
  _ar_obj_item->Owner().SetLocalPosition(ground + Vec3(0, offset, 0));
  // The feet are corrected after the new position is set; shadow and circle then go to the ground,
  // so they don't follow the offset.
  _ar_obj_item->AdjustmentFootPos();
  _ar_obj_item->GetShadowObj()->SetLocalPosition(ground);
  _ar_obj_item->GetCircleObj()->SetLocalPosition(ground);
}

void AR_ObjPutedEditManager::OnChangeScaleSlider(float scale) {
  if (!_ar_obj_item) return;
  // Scales the figure and not the item; the shadow gets the same factor on its own default size.
  // The position is worked out again because the lowest point of the figure moves with its scale.
  _ar_obj_item->GetZRObj()->Owner().SetLocalScale(Vec3(scale));
  _ar_obj_item->SetShadowScale(scale);
  UpdateARObjPos();
}

void AR_ObjPutedEditManager::OnChangeRotateSlider(float degrees) {
  if (!_ar_obj_item) return;
  SceneObject& figure = _ar_obj_item->GetZRObj()->Owner();
  const Vec3 angles = figure.LocalEuler();
  figure.SetLocalEuler({angles.x, degrees, angles.z});
}

void AR_ObjPutedEditManager::OnChangeLightRotateSlider(float degrees) {
  const Vec3 angles = _ar_light->Owner().LocalEuler();
  _ar_light->Owner().SetLocalEuler({angles.x, *_base_light_yaw + degrees, angles.z});
}

void AR_ObjPutedEditManager::OnChangeLightPowerSlider(float power) {
  // A slider value of 10 gives an intensity of 1.
  _ar_light->_intensity = power * 0.1f;
}

void AR_ObjPutedEditManager::SetSceneLight(bool is_on) {
  _scene_light->SetActive(is_on);
  GetTextData(is_on ? "環境光ON" : "環境光OFF")->Apply_ToUI(_scene_light_button_text);
}

// ---- Photos -------------------------------------------------------------------------------------

void AR_ObjPutedEditManager::Shoot() {
  ClosePanels();
  const Footer& footer = *VekApp::Instance().Footer();
  // Shared, because the restore action is copied and may run after this method has returned.
  const auto hidden = std::make_shared<ObjActiveBackup>();
  for (const Ref<SceneObject>& obj :
       {footer.GetBackBtnObj(), footer.GetMenuOpneBtnObj(), _ui_group_obj->Parent()})
    hidden->AddBackupAndSetActive(obj, false);
  // The circle stands in the room and not in the hidden UI, so it is switched off by itself.
  _ar_obj_item->SetActiveCircle(false);
  const Action restore = [this, hidden] {
    hidden->Restore();
    // Goes back to what the toggle says, not simply to on. The item may be gone by the time the
    // photo is done.
    if (_ar_obj_item) _ar_obj_item->SetActiveCircle(_circle_disp_toggle->isOn());
  };
  // With no shutter function the UI comes back at once, or it would stay hidden.
  if (_shutter_func)
    _shutter_func(restore);
  else
    restore();
}

}  // namespace tovrik::AR_Figure
