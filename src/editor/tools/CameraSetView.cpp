/*
 * Ties the slider and buttons to the page's camera and reads the result back every frame, so the
 * view follows changes made elsewhere. Slider and reset change the angle through _cam and then
 * have the page keep the view; near and far go through MoveZoom with opposite signs.
 */
#include "src/editor/tools/CameraSetView.h"

#include "engine/core/ComponentType.h"
#include "src/editor/EditPage.h"
#include "src/ui/UtilBinding.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(CameraSetView)

void CameraSetView::Setup(EditPage& page) {
  constexpr float STEP = ProjectDefine::cam_move_btn_distance;
  _edit_page = page;
  CameraFreeMove& camera = *page._cam;
  _fov_slider->SetRange(static_cast<float>(camera._min_fov), static_cast<float>(camera._max_fov));
  _fov_slider->Changed().Set([this](float value) {
    // The camera takes whole degrees: 45.6 becomes 46.
    _edit_page->_cam->UpdateFOV(static_cast<int>(std::lround(value)));
    _edit_page->KeepView();
  });
  Util::SetLongPressButtonAct(_near_btn, [this](int) { _edit_page->MoveZoom(STEP); });
  Util::SetLongPressButtonAct(_far_btn, [this](int) { _edit_page->MoveZoom(-STEP); });
  Util::SetButtonAct(_reset_btn, [this] {
    _edit_page->_cam->ResetFOV();
    _edit_page->KeepView();
  });
}

void CameraSetView::OpenDialog() {
  Show();
  // Fills in the present values at once, before the next frame comes round.
  OnFrame();
}

void CameraSetView::OnFrame() {
  if (!_edit_page) return;
  // Set quietly, since this is a reading and mustn't come back as a change by the user.
  _fov_slider->SetValueQuietly(static_cast<float>(_edit_page->_cam->CalcSliderValFromFOV()));
  _fov_text->SetText(std::to_string(std::lround(_edit_page->MainCamera()._field_of_view)) + "°");
}

void CameraSetView::OnBackKey() {
  _edit_page->CloseToggleMenu();  // with the button that shows it as open
}

}  // namespace tovrik
