#include "src/editor/tools/DOFPanel.h"

#include "engine/core/ComponentType.h"
#include "engine/physics/Physics.h"
#include "src/editor/EditPage.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/ui/UtilBinding.h"

#include <cmath>
#include <cstdio>

namespace tovrik {

ENGINE_COMPONENT(DOFPanel)

namespace {

// A slider's way means as often so much more: near the camera every hand's breadth counts.
struct Scale {
  float min;
  float max;
  float ToValue(float position) const { return min * std::pow(max / min, position); }
  float ToPosition(float value) const {
    return std::log(std::clamp(value, min, max) / min) / std::log(max / min);
  }
};
constexpr Scale FOCUS_DISTANCE{0.1f, 50}, FOCAL_LENGTH{1, 300}, APERTURE{0.1f, 32};

std::string Text(const char* format, float value) {
  char text[16];
  std::snprintf(text, sizeof text, format, value);
  return text;
}

// Boxes for picking a whole object are larger than what is seen of it.
bool IsPickBox(const RayHit& hit) {
  const Ref<ZRObj> obj = hit.object->GetAbove<ZRObj>();
  return obj && !obj->_mhd_list.empty() &&
         (hit.collider == obj->_select_col || hit.collider == obj->_bounds_box_col);
}

}  // namespace

void DOFPanel::Setup(EditPage& page) {
  _edit_page = page;
  Util::SetToggleAct(_enable_tgl,
                     [this](bool is_on) { Change([is_on](DOFParam& param) { param.is_enable = is_on; }); });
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
  DOFParam param = _edit_page->GetDOFParam();
  change(param);
  _edit_page->Sub().SetDOFParam(param);
  UpdateUI();
}

void DOFPanel::StartDlg() {
  // A view that never had any blur has no lens yet.
  if (_edit_page->GetDOFParam().focalLength <= 0)
    _edit_page->Sub().SetDOFParam({.focusDistance = 5, .focalLength = 60, .aperture = 5});
  UpdateUI();
  Show();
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

void DOFPanel::DoubleTapAction(Vec2 position) {
  const Camera& camera = _edit_page->MainCamera();
  const std::vector<RayHit> hits = Physics::RayCastAll(camera.ScreenToRay(position), camera._far);
  if (hits.empty()) return;
  const auto seen = std::ranges::find_if_not(hits, IsPickBox);
  const Vec3 point = seen != hits.end() ? seen->point : hits.front().point;
  Change([&](DOFParam& param) {
    param.focusDistance = camera.WorldToScreen(point).z;
    param.is_enable = true;
  });
}

void DOFPanel::OnHideCallback() {
  Run(std::exchange(_dof_end_action, nullptr));
}

}  // namespace tovrik
