// The undo log, and what a diorama may cost.
#include "src/core/util/UtilText.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"
#include "src/works/DioramaSlotService.h"

namespace tovrik {

ZRDiorama::MODEL EditPage_Sub_DioramaEdit::CreateSnapshot() const {
  return _zr_diorama->CreateModel(true, _page._cam_look_pos, GetDofParam(), _page.CreateCameraDataList());
}

bool EditPage_Sub_DioramaEdit::AddBackupZRDioramaLog(bool is_force, bool is_pose_check) {
  if (!_zr_diorama) return false;
  auto& log = _zr_diorama_edit_log_list;
  if (_zr_diorama_edit_log_index < log.size()) log.resize(_zr_diorama_edit_log_index);
  _zr_diorama->_diorama_step = _now_diorama_step;
  const auto snapshot = std::make_shared<const ZRDiorama::MODEL>(CreateSnapshot());
  const bool is_new = is_force || log.empty() || !log.back()->IsValEqual(*snapshot, is_pose_check, true);
  if (is_new) {
    log.push_back(snapshot);
    _zr_diorama_edit_log_index = log.size();
  }
  UpdateDioramaUndoUI();
  return is_new;
}

void EditPage_Sub_DioramaEdit::UpdateDioramaUndoUI() {
  _page._header->_step_ui_header_undo_btn->SetInteractable(_zr_diorama_edit_log_index > 0);
  _page._header->_step_ui_header_redo_btn->SetInteractable(_zr_diorama_edit_log_index + 1 <
                                                           _zr_diorama_edit_log_list.size());
}

void EditPage_Sub_DioramaEdit::Undo() {
  if (_zr_diorama_edit_log_index == 0 || _is_restoring) return;
  EndSkyMode();
  if (!IsPoseEditing()) CancelSelectZRObj();
  CloseToggleMenu();
  if (_zr_diorama_edit_log_index == _zr_diorama_edit_log_list.size()) {
    // What is seen now isn't in the log yet: redoing leads back to it. It may equal the last entry.
    const size_t shown = _zr_diorama_edit_log_index - 1;
    AddBackupZRDioramaLog(true, false);
    const bool is_changed =
        !_zr_diorama_edit_log_list[shown]->IsValEqual(*_zr_diorama_edit_log_list.back(), true, false);
    _zr_diorama_edit_log_index = is_changed || shown == 0 ? shown : shown - 1;
  } else {
    --_zr_diorama_edit_log_index;
  }
  _page.StartTask(RestoreZRDioramaLog(_zr_diorama_edit_log_list[_zr_diorama_edit_log_index]));
}

void EditPage_Sub_DioramaEdit::Redo() {
  if (_zr_diorama_edit_log_index + 1 >= _zr_diorama_edit_log_list.size() || _is_restoring) return;
  EndSkyMode();
  if (!IsPoseEditing()) CancelSelectZRObj();
  CloseToggleMenu();
  ++_zr_diorama_edit_log_index;
  _page.StartTask(RestoreZRDioramaLog(_zr_diorama_edit_log_list[_zr_diorama_edit_log_index]));
}

Task EditPage_Sub_DioramaEdit::RestoreZRDioramaLog(std::shared_ptr<const ZRDiorama::MODEL> snapshot) {
  const LightLoadingPanel panel;
  _is_restoring = true;
  _zr_obj_pose_edit_extension->EndFunnelEdit();
  if (snapshot->IsCoverResoce(*_zr_diorama))
    _zr_diorama->SetData_Recycle_fromModel(*snapshot);
  else
    co_await ReloadZRDiorama(snapshot);
  _is_restoring = false;

  if (IsPoseEditing() && _now_diorama_step == snapshot->diorama_step) {
    // The figure that is posed may have been taken away, or made anew.
    const auto& objs = _zr_diorama->_zr_obj_list;
    if (std::ranges::count(objs, _pose_edit_zr_obj) > 0)
      _zr_obj_pose_edit_extension->RecreateCtrlPointAll(true, true);
    else
      EndPoseEdit();
  } else if (IsPoseEditing()) {
    EndPoseEdit([this, step = snapshot->diorama_step] { ChangeDioramaStep(step); });
  } else {
    ResetDeployObjIconSelectionDisplay();
    ChangeDioramaStep(snapshot->diorama_step);
  }
  CheckDeployObjIcon();
  if (_zr_diorama->_zr_bg) UpdateDioramaBaseSelectIcon(_zr_diorama->_zr_bg->GetZRPackageName());
  UpdateFigureAddButtonEnabled();
  UpdateDioramaUndoUI();
  UpdateCostDisplay();
  WorkingDataService::Instance().SaveTmpData();
}

Task EditPage_Sub_DioramaEdit::ReloadZRDiorama(std::shared_ptr<const ZRDiorama::MODEL> snapshot) {
  const ZRDiorama::Ptr old = _zr_diorama;
  // It stays where it is until the new one is there.
  const ZRDiorama::LoadOptions options{.base = _page._zr_base, .is_use_check = true};
  const ZRDiorama::Ptr diorama = co_await ZRDiorama::toZRDiorama_Coroutine(snapshot, _page, options);
  diorama->InitBoundsBoxCollider();
  // Undoing concerns what stands in the scene: saving goes on as before.
  diorama->_name = old->_name;
  diorama->_img_file = old->_img_file;
  diorama->_slot_num = old->_slot_num;
  diorama->_last_edit_date = old->_last_edit_date;
  _zr_diorama = diorama;
  old->UnloadAll();
}

bool EditPage_Sub_DioramaEdit::IsValEqual() const {
  if (_page.IsEditMode_Figure2()) return CreatePoseSnapshot().IsValEqual(_kept_pose);
  const auto saved = _diorama_slot_num == -1
                         ? nullptr
                         : DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(_diorama_slot_num);
  return saved && CreateSnapshot().IsValEqual(*saved, true, false);
}

ZRDiorama::ModelPtr EditPage_Sub_DioramaEdit::GetZRDioramaModelForTmpSave() {
  return _zr_diorama ? std::make_shared<ZRDiorama::MODEL>(CreateSnapshot()) : nullptr;
}

// ---- Cost -------------------------------------------------------------------------------------

int EditPage_Sub_DioramaEdit::GetNowCost() const {
  int total = 0;
  for (const Ref<ZRObj>& obj : _zr_diorama->GetAllZRObjList())
    if (obj) total += obj->GetCost();
  return total;
}

void EditPage_Sub_DioramaEdit::UpdateCostDisplay() {
  if (_page.IsEditMode_Figure2()) {
    Util::SetUIText(_page._header->_step_ui_header_figure_cost_obj, "Text", std::to_string(GetNowCost()));
    return;
  }
  ShowCost(_page._header->_step_ui_header_progressbar_obj);
  ShowCost(_page._step_menu->_step_menu_progressbar_obj);
}

void EditPage_Sub_DioramaEdit::ShowCost(Ref<SceneObject> bar) {
  const int cost = GetNowCost();
  bar->Find("bar")->Get<Image>()->SetFillAmount(static_cast<float>(cost) /
                                                static_cast<float>(_diorama_limit_figure_cost));
  Util::SetUIText(bar, "Text", Util::Format("{0}/{1}", cost, _diorama_limit_figure_cost));
}

}  // namespace tovrik
