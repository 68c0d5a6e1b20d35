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

// Does nothing while a snapshot is being restored, as the half-built scene would otherwise be
// logged as a change of the user.
void EditPage_Sub_DioramaEdit::AddBackupZRDioramaLog() {
  if (!_zr_diorama || _is_restoring) return;
  _zr_diorama->_diorama_step = _now_diorama_step;
  auto& log = _zr_diorama_edit_log_list;
  const auto now = std::make_shared<const ZRDiorama::MODEL>(CreateSnapshot());
  if (log.empty() || !log[_zr_diorama_edit_log_index]->IsValEqual(*now, true, false)) {
    // A new change cuts off what could have been redone. With five entries and index 2, the index
    // becomes 3, the list shrinks to three and the new entry is the fourth. For an empty log the
    // index stays 0, which is where the first entry lands.
    if (!log.empty()) log.resize(++_zr_diorama_edit_log_index);
    log.push_back(now);
  }
  UpdateDioramaUndoUI();
}

void EditPage_Sub_DioramaEdit::UpdateDioramaUndoUI() {
  // Adding 1 to the index, rather than taking 1 from the size, keeps an empty log from wrapping
  // around to a huge number.
  _page._header->_step_ui_header_undo_btn->SetInteractable(_zr_diorama_edit_log_index > 0);
  _page._header->_step_ui_header_redo_btn->SetInteractable(_zr_diorama_edit_log_index + 1 <
                                                           _zr_diorama_edit_log_list.size());
}

void EditPage_Sub_DioramaEdit::Undo() {
  if (_is_restoring) return;
  AddBackupZRDioramaLog();  // a figure may still be moving into its pose
  if (_zr_diorama_edit_log_index > 0) ShowZRDioramaLog(_zr_diorama_edit_log_index - 1);
}

// A change not yet logged is added first, and that drops the entries ahead, so there is then
// nothing left to redo.
void EditPage_Sub_DioramaEdit::Redo() {
  if (_is_restoring) return;
  AddBackupZRDioramaLog();
  if (_zr_diorama_edit_log_index + 1 < _zr_diorama_edit_log_list.size())
    ShowZRDioramaLog(_zr_diorama_edit_log_index + 1);
}

void EditPage_Sub_DioramaEdit::ShowZRDioramaLog(size_t index) {
  EndSkyMode();
  CloseToggleMenu();
  // The user sees the step in which the change was made.
  const size_t later = std::max(index, std::exchange(_zr_diorama_edit_log_index, index));
  // The later of the two entries tells the step: going from 4 back to 3 and from 3 on to 4 both
  // show the step of entry 4, whose change is taken back or made again.
  _page.StartTask(
      RestoreZRDioramaLog(_zr_diorama_edit_log_list[index], _zr_diorama_edit_log_list[later]->diorama_step));
}

Task EditPage_Sub_DioramaEdit::RestoreZRDioramaLog(std::shared_ptr<const ZRDiorama::MODEL> snapshot,
                                                   STEP_ITEMS step) {
  const LightLoadingPanel panel;
  // Loading may take many frames. Until this is cleared, undo, redo and new log entries are
  // refused, so the index can't move under the restore.
  _is_restoring = true;
  const Ref<ZRObj> selected = IsPoseEditing() ? nullptr : _select_zr_obj;
  const bool was_turning = _zr_obj_ctrl_ui_disp_mode == ZR_OBJ_CTRL_UI_DISP_MODE::ROT;
  const int axis = _diorama_zr_obj_axis;
  const STEP_ITEMS last_step = _now_diorama_step;
  if (selected) CancelSelectZRObj();
  _zr_obj_pose_edit_extension->EndFunnelEdit();
  // When the objects already there cover what the snapshot needs, they are reused and keep their
  // identity. Otherwise the whole diorama is loaded again and its objects are new ones, so that
  // the former selection is no longer found in the list further down.
  if (snapshot->IsCoverResoce(*_zr_diorama))
    _zr_diorama->SetData_Recycle_fromModel(*snapshot);
  else
    co_await ReloadZRDiorama_fromZRDioramaModel_Coroutine(snapshot);
  _is_restoring = false;
  // What couldn't be loaded again is no new change.
  const auto now = std::make_shared<ZRDiorama::MODEL>(CreateSnapshot());
  // The entry is replaced by what the scene now holds, but keeps its own step, because a later
  // undo or redo asks the entry where its change was made.
  now->diorama_step = snapshot->diorama_step;
  _zr_diorama_edit_log_list[_zr_diorama_edit_log_index] = now;

  if (IsPoseEditing() && _now_diorama_step == step) {
    // The figure that is posed may have been taken away, or made anew.
    const auto& objs = _zr_diorama->_zr_obj_list;
    if (std::ranges::count(objs, _pose_edit_zr_obj) > 0)
      _zr_obj_pose_edit_extension->RecreateCtrlPointAll(true, true);
    else
      EndPoseEdit();
  } else if (IsPoseEditing()) {
    // The step is changed in the action given to EndPoseEdit, so that posing is left before
    // another step takes over.
    EndPoseEdit([this, step] { ChangeDioramaStep(step); });
  } else {
    ResetDeployObjIconSelectionDisplay();
    ChangeDioramaStep(step);
  }
  CheckDeployObjIcon();
  // The hand goes on with what it had.
  if (_now_diorama_step == last_step && std::ranges::count(_zr_diorama->_zr_obj_list, selected) > 0) {
    // The selection comes before the turning mode and its axis, which belong to the selected
    // object. A locked object is selected again but not put back into turning.
    SetSelectZRObj(selected);
    if (was_turning && !selected->_is_lock) {
      SetZRRotPosMode(true);
      SetRotAxisTarget_ForDioramaZRObj(axis);
    }
  }
  if (_zr_diorama->_zr_bg) UpdateDioramaBaseSelectIcon(_zr_diorama->_zr_bg->GetZRPackageName());
  UpdateFigureAddButtonEnabled();
  UpdateDioramaUndoUI();
  UpdateCostDisplay();
  WorkingDataService::Instance().SaveTmpData();
}

Task EditPage_Sub_DioramaEdit::ReloadZRDiorama_fromZRDioramaModel_Coroutine(
    std::shared_ptr<const ZRDiorama::MODEL> snapshot) {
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
  // The new diorama takes its place before the old one is unloaded, so the member never points to
  // an unloaded one. Up to here the old one stays valid, also across the wait above.
  _zr_diorama = diorama;
  old->UnloadAll();
}

bool EditPage_Sub_DioramaEdit::IsValEqual() const {
  if (_page.IsEditMode_Figure2()) return CreatePoseSnapshot().IsValEqual(_kept_pose);
  // A new one has what it began with.
  if (_diorama_slot_num == -1)
    return !IsResumed() && !_zr_diorama_edit_log_list.empty() &&
           CreateSnapshot().IsValEqual(*_zr_diorama_edit_log_list.front(), true, false);
  // If the slot yields no model, the answer is false, and the work counts as changed.
  const auto saved = DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(_diorama_slot_num);
  return saved && CreateSnapshot().IsValEqual(*saved, true, false);
}

ZRDiorama::ModelPtr EditPage_Sub_DioramaEdit::GetZRDioramaModelForTmpSave() {
  return _zr_diorama ? std::make_shared<ZRDiorama::MODEL>(CreateSnapshot()) : nullptr;
}

// ---- Cost -------------------------------------------------------------------------------------

int EditPage_Sub_DioramaEdit::GetNowCost() const {
  int total = 0;
  // The list may hold empty entries, which cost nothing.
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

// At a cost of 150 and a limit of 600 the bar is filled to 0.25 and the text reads 150/600. The
// cast comes before the division, which would otherwise give 0 for whole numbers below the limit.
void EditPage_Sub_DioramaEdit::ShowCost(Ref<SceneObject> bar) {
  const int cost = GetNowCost();
  bar->Find("bar")->Get<Image>()->SetFillAmount(static_cast<float>(cost) /
                                                static_cast<float>(_diorama_limit_figure_cost));
  Util::SetUIText(bar, "Text", Util::Format("{0}/{1}", cost, _diorama_limit_figure_cost));
}

}  // namespace tovrik
