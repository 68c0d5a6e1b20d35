/*
 * Keeps a camera record for each view and moves the live camera between them. SetActiveCamera
 * stores the camera under the selected view, then brings back the record of the one that is
 * entered; the toggles call it, and it sets them quietly in turn. Init relies on its order: the
 * records are filled while no view is selected, so views without one take the camera as it is
 * then, and only afterwards view 0 is entered.
 */
#include "src/editor/MultiCameraBase.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/ui/Toggle.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(MultiCameraBase)

void MultiCameraBase::Init(EditPage& page) {
  _edit_page = page;
  CreateButton();
  CreateCameraDataList();
  SetActiveCamera(0);
}

void MultiCameraBase::CreateButton() {
  // The member is emptied before the old toggles go, so a second call rebuilds them instead of
  // adding three more.
  for (const Ref<Toggle>& toggle : std::exchange(_toggle_list, {})) toggle->Owner().Destroy();
  for (int no = 0; no < MULTI_CAMERA_NUM; ++no) {
    SceneObject& button = Resources::Load<Template>("EditPage/ViewToggle")->Instantiate(_toggle_parent);
    for (const char* text : {"Text", "Selected/Text"}) Util::SetUIText(button, text, std::to_string(no + 1));
    const Ref<Toggle> toggle = button.Get<Toggle>();
    toggle->SetGroup(_toggle_parent->Get<ToggleGroup>());
    toggle->SetValueQuietly(no == _select_camera_no);
    Util::SetToggleAct(toggle, [this, no](bool is_on) {
      if (is_on) SetActiveCamera(no);
    });
    _toggle_list.push_back(toggle);
  }
}

CAMERA_DATA MultiCameraBase::TakeCamera() const {
  const Camera& camera = *Camera::Main();
  CAMERA_DATA data{.position = camera.Owner().Position(),
                   .rotation = camera.Owner().Rotation(),
                   .fov = camera._field_of_view};
  if (const Ref<CameraFreeMove> free_move = camera.Get<CameraFreeMove>())
    data.look_at_pos = free_move->_to_look_at_pos;
  if (const Ref<DepthOfField> effect = camera.Get<DepthOfField>()) data.dof.SetData_formDepthOfField(*effect);
  return data;
}

void MultiCameraBase::SaveSelectCam() {
  CAMERA_DATA data = TakeCamera();
  if (_keep_act) _keep_act(data);
  // Only photos are soft: in other steps the effect is off, whatever the view has.
  if (_edit_page && _select_camera_no >= 0 && !_edit_page->Sub().IsPhotographingStep())
    data.dof.is_enable = _edit_page->Sub()._lens.IsTargetCameraDOFEnabled(_select_camera_no);
  _cam_data_dict[_select_camera_no] = data;
}

void MultiCameraBase::SaveInitSelectCam() {
  if (!_cam_data_dict.contains(_select_camera_no)) _cam_data_dict[_select_camera_no] = TakeCamera();
}

std::vector<CAMERA_DATA> MultiCameraBase::CreateCameraDataList() {
  SaveInitSelectCam();
  if (_select_camera_no >= 0) SaveSelectCam();
  // Map nodes don't move, so this reference outlives the insertions below. With view 0 stored at a
  // fov of 60 and view 1 selected at 40, the list says 40 three times, while view 0's own record
  // keeps its 60.
  const CAMERA_DATA& now = _cam_data_dict.at(_select_camera_no);
  std::vector<CAMERA_DATA> list;
  for (int no = 0; no < MULTI_CAMERA_NUM; ++no) {
    list.push_back(_cam_data_dict.try_emplace(no, now).first->second);
    list.back().fov = now.fov;
  }
  return list;
}

void MultiCameraBase::SetCameraDataList(const std::vector<CAMERA_DATA>& list) {
  _cam_data_dict.clear();
  for (int no = 0; no < static_cast<int>(list.size()); ++no)
    _cam_data_dict[no] = list[static_cast<size_t>(no)];
}

// Gives the stored record, which may be older than the live camera: that one is taken only when
// the view has no record yet.
CAMERA_DATA MultiCameraBase::GetNowCameraData() {
  SaveInitSelectCam();
  return _cam_data_dict.at(_select_camera_no);
}

void MultiCameraBase::SetActiveCamera(int no) {
  if (no == _select_camera_no) return;
  EditLens& lens = _edit_page->Sub()._lens;
  // This writes under _select_camera_no, so it has to come before the new number is set.
  SaveSelectCam();
  Run(_leave_act);
  lens.KeepCameraDOFEnable();
  _select_camera_no = no;
  if (no < static_cast<int>(_toggle_list.size()))
    _toggle_list[static_cast<size_t>(no)]->SetValueQuietly(true);

  if (const auto found = _cam_data_dict.find(no); found != _cam_data_dict.end()) {
    const CAMERA_DATA view = found->second;
    _edit_page->_cam->ResetVal(view.position, view.look_at_pos);
    _edit_page->SetLookPos(view.look_at_pos, false);
    lens.SetDOFParam(view.dof);
  } else {
    // Reached, for example, when a list of one entry was loaded after Init: views 1 and 2 then
    // have no record. The lens parameters stay those of the view before.
    _edit_page->_cam->ResetVal({2, 2.31f, 3.8f}, Vec3(0));
    _edit_page->SetLookPos(Vec3(0), false);
  }
  lens.SetEnableDepthOfField(_edit_page->Sub().IsPhotographingStep() && lens.GetEnableDepthOfField());
}

}  // namespace tovrik
