/*
 * Edits the blur of the page's camera by sliders, a toggle and double taps. Each of these goes
 * through Change, which alters a copy of the current DOFParam, hands it to the lens, keeps the
 * view and refreshes the controls. As long as the user has set nothing, FitUntouched focuses on a
 * figure instead, found by projecting heads onto the screen and sending a ray at the models. Setup
 * has to run before the panel is used.
 */
#include "src/editor/tools/DOFPanel.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/core/util/UtilText.h"
#include "src/editor/EditPage.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/figure/ZRBoneObj.h"
#include "src/ui/UtilBinding.h"

#include <cmath>
#include <cstdio>
#include <limits>

namespace tovrik {

ENGINE_COMPONENT(DOFPanel)

namespace {

// A slider's way means as often so much more: near the camera every hand's breadth counts.
struct Scale {
  // The values at positions 0 and 1. Both must be above 0 and differ, as their ratio goes through
  // a logarithm; left may be the larger one, as for the aperture.
  float left;
  float right;
  // Halfway along the focus slider this gives 0.1 * sqrt(500), about 2.2, not the 25 of an even
  // scale.
  float ToValue(float position) const { return left * std::pow(right / left, position); }
  float ToPosition(float value) const {
    // The inverse of ToValue. Values outside the scale stop at its ends; a focal length of 0 gives
    // minus infinity and so position 0.
    return std::clamp(std::log(value / left) / std::log(right / left), 0.0f, 1.0f);
  }
};
// To the right, lens and aperture blur more.
constexpr Scale FOCUS_DISTANCE{0.1f, 50}, FOCAL_LENGTH{1, 300}, APERTURE{32, 0.1f};

std::string Text(const char* format, float value) {
  char text[16];
  std::snprintf(text, sizeof text, format, value);
  return Util::WithDecimalSign(text);
}

}  // namespace

void DOFPanel::Setup(EditPage& page) {
  _edit_page = page;
  Util::SetToggleAct(_enable_tgl, [this](bool is_on) {
    // Has to come before the switch: once enabled, the settings no longer count as untouched.
    FitUntouched();  // the camera may have moved since the panel was opened
    Change([is_on](DOFParam& param) { param.is_enable = is_on; });
  });
  // The inner action copies scale and member pointer, so it outlives this helper. Moving a slider
  // also switches the blur on.
  const auto bind = [this](const Ref<Slider>& slider, Scale scale, float DOFParam::*value) {
    slider->Changed().Set([this, scale, value](float position) {
      Change([&](DOFParam& param) {
        param.*value = scale.ToValue(position);
        param.is_enable = true;
      });
    });
  };
  bind(_focus_distance_slider, FOCUS_DISTANCE, &DOFParam::focusDistance);
  bind(_focal_length_slider, FOCAL_LENGTH, &DOFParam::focalLength);
  bind(_aperture_slider, APERTURE, &DOFParam::aperture);
}

void DOFPanel::Change(const std::function<void(DOFParam&)>& change) {
  // Starts from the present settings, so a change to one value leaves the others alone.
  DOFParam param = _edit_page->GetDOFParam();
  change(param);
  _edit_page->Sub()._lens.SetDOFParam(param);
  _edit_page->KeepView();
  UpdateUI();
}

void DOFPanel::StartDlg() {
  // Fits first, so that the sliders open on the fitted values.
  FitUntouched();
  UpdateUI();
  Show();
}

// While the user hasn't set anything, the figure is sharp, and what stands behind it is seen to be soft.
void DOFPanel::FitUntouched() {
  constexpr DOFParam UNTOUCHED{.is_enable = false,
                               .focusDistance = ProjectDefine::dof_focus_distance,
                               .focalLength = ProjectDefine::dof_focal_length,
                               .aperture = ProjectDefine::dof_aperture};
  constexpr float BEHIND = 1, SOFTNESS = 0.008f;
  const Ref<DepthOfField> effect = _edit_page->MainCamera().Get<DepthOfField>();
  DOFParam param = _edit_page->GetDOFParam();
  const bool has_lens = param.focalLength > 0;  // a view that never had any blur has none yet
  // Settings count as untouched if they have no lens yet, equal the defaults or equal the last
  // fit. The last case lets the focus follow a camera that has moved since.
  if (!effect || (has_lens && param != UNTOUCHED && param != _fitted)) return;
  param = UNTOUCHED;
  param.focusDistance = FindFigureDistance().value_or(param.focusDistance);
  // The effect needs the new focus before it can tell the softness behind it.
  param.Apply(effect);
  // A larger aperture number blurs less, so the number grows by as much as the blur is too strong:
  // softness 0.016 against 0.008 doubles it. The scale's right end is the smaller number and hence
  // the lower bound.
  param.aperture = std::clamp(param.aperture * effect->SoftnessAt(param.focusDistance + BEHIND) / SOFTNESS,
                              APERTURE.right, APERTURE.left);
  // Remembered so that the next call can tell this fit from the user's own settings.
  _fitted = param;
  _edit_page->Sub()._lens.SetDOFParam(param);
}

void DOFPanel::UpdateUI() {
  if (!_edit_page) return;
  const DOFParam param = _edit_page->GetDOFParam();
  _enable_tgl->SetValueQuietly(param.is_enable);
  _focus_distance_slider->SetValueQuietly(FOCUS_DISTANCE.ToPosition(param.focusDistance));
  _focal_length_slider->SetValueQuietly(FOCAL_LENGTH.ToPosition(param.focalLength));
  _aperture_slider->SetValueQuietly(APERTURE.ToPosition(param.aperture));
  _focus_distance_text->SetText(Text("%.1f m", param.focusDistance));
  _focal_length_text->SetText(Text("%.0f mm", param.focalLength));
  _aperture_text->SetText(Text("f/%.1f", param.aperture));
}

std::optional<float> DOFPanel::FindDistance(Vec2 position) const {
  const Camera& camera = _edit_page->MainCamera();
  const Ray ray = camera.ScreenToRay(position);
  const ZRDiorama& diorama = *_edit_page->Sub()._zr_diorama;
  std::vector<Ref<ZRObj>> objects = diorama._zr_obj_list;
  // The background counts as well, so a tap beside the figures can focus on it.
  objects.push_back(diorama._zr_bg);
  std::optional<float> nearest;
  for (const Ref<ZRObj>& obj : objects) {
    if (!obj) continue;
    for (const ModelRenderer* model : obj->Owner().GetAllBelow<ModelRenderer>())
      if (const auto way = model->SeenAlong(ray)) nearest = std::min(*way, nearest.value_or(*way));
  }
  if (!nearest) return std::nullopt;
  // Gives the depth as the camera measures it, not the length along the ray, so that it compares
  // with the head's z in FindFigureDistance.
  return camera.WorldToScreen(ray.At(*nearest)).z;
}

void DOFPanel::DoubleTapAction(Vec2 position) {
  const std::optional<float> distance = FindDistance(position);
  // A double tap that meets no model leaves the settings as they are.
  if (!distance) return;
  Change([&](DOFParam& param) {
    param.focusDistance = *distance;
    param.is_enable = true;
  });
}

// Of the face that is nearest to the middle of the picture.
std::optional<float> DOFPanel::FindFigureDistance() const {
  const Camera& camera = _edit_page->MainCamera();
  const Vec2 middle = camera.PixelSize() / 2.0f;
  std::optional<Vec3> face;
  float least = std::numeric_limits<float>::max();
  for (const Ref<ZRObj>& figure : _edit_page->Sub()._zr_diorama->GetZRObjList(ZRPackage::ZR_TYPE::ZR)) {
    const Ref<ZRBoneObj> head = figure->GetZRBoneObj("Head");
    // A figure without a "Head" bone is judged by its top object.
    const Vec3 place = camera.WorldToScreen((head ? head->Owner() : *figure->_top_obj).Position());
    const float way = glm::distance(Vec2(place), middle);
    // Heads nearer than the near plane or behind the camera are passed over, even if they project
    // close to the middle.
    if (place.z <= camera._near || way >= least) continue;
    least = way;
    face = place;
  }
  if (!face) return std::nullopt;
  // The bone sits inside the head, so a surface seen in front of it wins: bone at 2.0 and surface
  // at 1.9 give 1.9. If the ray slips past to something at 8, the bone's 2.0 stays.
  return std::min(face->z, FindDistance(Vec2(*face)).value_or(face->z));
}

void DOFPanel::OnHideCallback() {
  // The member is emptied before the action runs, so the action runs once and may set a new one.
  Run(std::exchange(_dof_end_action, nullptr));
}

}  // namespace tovrik
