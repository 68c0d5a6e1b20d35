#include "src/editor/tools/DOFPanel.h"

#include "engine/core/ComponentType.h"
#include "engine/physics/Physics.h"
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
  _edit_page->Sub()._lens.SetDOFParam(param);
  UpdateUI();
}

void DOFPanel::StartDlg() {
  constexpr DOFParam UNTOUCHED{.is_enable = false, .focusDistance = 5, .focalLength = 60, .aperture = 5};
  DOFParam param = _edit_page->GetDOFParam();
  if (param.focalLength <= 0) param = UNTOUCHED;  // a view that never had any blur has no lens yet
  if (param == UNTOUCHED) param.focusDistance = FindFigureDistance().value_or(param.focusDistance);
  _edit_page->Sub()._lens.SetDOFParam(param);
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

std::optional<Vec3> DOFPanel::FindSeen(const Camera& camera, Vec2 position) {
  const std::vector<RayHit> hits = Physics::RayCastAll(camera.ScreenToRay(position), camera._far);
  if (hits.empty()) return std::nullopt;
  const auto seen = std::ranges::find_if_not(hits, IsPickBox);
  return seen != hits.end() ? seen->point : hits.front().point;
}

void DOFPanel::DoubleTapAction(Vec2 position) {
  const Camera& camera = _edit_page->MainCamera();
  const std::optional<Vec3> seen = FindSeen(camera, position);
  if (!seen) return;
  Change([&](DOFParam& param) {
    param.focusDistance = camera.WorldToScreen(*seen).z;
    param.is_enable = true;
  });
}

// Of the face that is nearest to the middle of the picture.
std::optional<float> DOFPanel::FindFigureDistance() const {
  const Camera& camera = _edit_page->MainCamera();
  const Vec2 middle = camera.PixelSize() / 2.0f;
  std::optional<float> distance;
  float least = std::numeric_limits<float>::max();
  for (const Ref<ZRObj>& figure : _edit_page->Sub()._zr_diorama->GetZRObjList(ZRPackage::ZR_TYPE::ZR)) {
    const Ref<ZRBoneObj> head = figure->GetZRBoneObj("Head");
    const Vec3 place = camera.WorldToScreen((head ? head->Owner() : *figure->_top_obj).Position());
    const float way = glm::distance(Vec2(place), middle);
    if (place.z <= camera._near || way >= least) continue;
    least = way;
    const std::optional<Vec3> seen = FindSeen(camera, Vec2(place));
    distance = std::min(place.z, seen ? camera.WorldToScreen(*seen).z : place.z);
  }
  return distance;
}

void DOFPanel::OnHideCallback() {
  Run(std::exchange(_dof_end_action, nullptr));
}

}  // namespace tovrik
