/*
 * Reads and writes the main camera's depth of field as a DOFParam, and remembers for three views
 * whether it is on.
 */
#include "src/editor/EditLens.h"

#include "engine/graphics/CameraEffect.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/tools/DOFPanel.h"

namespace tovrik {

DOFParam EditLens::GetDofParam() const {
  DOFParam param = DOFParam::Non;
  if (const Ref<DepthOfField> effect = _page.MainCamera().Get<DepthOfField>())
    param.SetData_formDepthOfField(*effect);
  return param;
}

void EditLens::SetDOFParam(const DOFParam& param) {
  param.Apply(_page.MainCamera().Get<DepthOfField>());
  if (_page._dof_panel->IsOpen()) _page._dof_panel->UpdateUI();
}

void EditLens::SetEnableDepthOfField(bool is_enable) {
  // Reading the whole setting first keeps its other values when only the switch changes.
  DOFParam param = GetDofParam();
  param.is_enable = is_enable;
  SetDOFParam(param);
}

bool EditLens::IsTargetCameraDOFEnabled(int camera_index) const {
  if (camera_index < 0) return false;
  // NONE means nothing was kept for this view, so the current camera's data decides. The index
  // must be below 3.
  const CAM_DOF_STATE state = _dof_enable_ary[static_cast<size_t>(camera_index)];
  return state == CAM_DOF_STATE::NONE ? _page._multi_camera_base->GetNowCameraData().dof.is_enable
                                      : state == CAM_DOF_STATE::ACTIVE;
}

void EditLens::KeepCameraDOFEnable() {
  const int view = _page._multi_camera_base->GetSelectCameraNo();
  if (!_work.IsPhotographingStep() || view < 0) return;
  _dof_enable_ary[static_cast<size_t>(view)] =
      GetEnableDepthOfField() ? CAM_DOF_STATE::ACTIVE : CAM_DOF_STATE::NOT_ACTIVE;
}

void EditLens::SetCameraDOFEnable(const std::vector<CAMERA_DATA>& cameras) {
  // The shorter list sets the end: of five cameras three count, and with one the other two states
  // stay.
  for (size_t i = 0; i < std::min(cameras.size(), _dof_enable_ary.size()); ++i)
    _dof_enable_ary[i] = cameras[i].dof.is_enable ? CAM_DOF_STATE::ACTIVE : CAM_DOF_STATE::NOT_ACTIVE;
}

}  // namespace tovrik
