/*
 * Runs the editing of stamps on a photo by keeping two views of them in step: the stamps on the
 * canvas and the row of entries, matched by man_id. A choice in the stamp list arrives in
 * OnAddStamp, which places the stamp in both views and selects it; the buttons then act on
 * _select_stamp. Adding, deleting and reordering run the backup log action before they alter
 * either view. Startup has to come first, then CreateStampList and StartEditView; closing empties
 * the list, so the next round begins with CreateStampList again.
 */
#include "src/photo/Stamp2EditManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiLayer.h"
#include "src/app/VekApp.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekDbg.h"
#include "src/net/InventoryItem.h"
#include "src/photo/Stamp2CreateManager.h"
#include "src/photo/Stamp2ListView.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(Stamp2EditManager)

// ---- For the panel ----------------------------------------------------------------------------

void Stamp2EditManager::Startup() {
  VekDbg::Log("Stamp2EditManager.Startup()");
  _stamp_create_manager->EntryDeleteCall([this] { OnDeleteButton(); });
  // AddList copies this action into each entry as it is added, so it has to be registered before
  // the first stamp is placed.
  _stamp2_create_list_view->EntryDeleteCall([this] { OnDeleteButton(); });
  Util::SetButtonAct(_list_open_button, [this] { _stamp2_list_view->Show(); });
  Util::SetButtonAct(_decision_button, [this] { OnCloseButton(); });
  Util::SetButtonAct(_priority_up_button, [this] {
    if (_select_stamp) OnPriorityUpButton(_select_stamp->man_id);
  });
  Util::SetButtonAct(_priority_down_button, [this] {
    if (_select_stamp) OnPriorityDownButton(_select_stamp->man_id);
  });
  Util::SetButtonAct(_delete_button, [this] { OnDeleteButton(); });
  Util::SetButtonAct(_copy_button, [this] { OnStampCopy(); });
  _stamp_edit_obj->Owner().SetActive(false);
  Select(nullptr);
}

void Stamp2EditManager::SetAddBackupLogAct(std::function<void(bool)> action) {
  _add_backup_log_act = action;
  _stamp_create_manager->SetAddBackupLogAct(std::move(action));
}

void Stamp2EditManager::CreateStampList(const std::vector<IStampModel>* stamps, std::vector<int> world_ids,
                                        Action callback) {
  VekDbg::Log("Stamp2EditManager.StartStampView()");
  _stamp2_list_view->SetData(MDataMgr::Instance().GetMStampModelMgr(), std::move(world_ids),
                             [this](const auto& row) { OnAddStamp(row); });
  // A null pointer leaves the stamps alone, while an empty list removes them, since RestoreStamp
  // clears first.
  if (stamps != nullptr) RestoreStamp(*stamps);
  UpdateStampNum();
  _stamp_create_manager->SetActiveEditMode(false);
  ShowStampCanvas();
  Run(callback);
}

void Stamp2EditManager::StartEditView(Action end_action) {
  VekDbg::Log("Stamp2EditManager.StartEditView()");
  _edit_end_callback = std::move(end_action);
  SceneObject& controls = _stamp_edit_obj->Owner();
  constexpr int ABOVE_FRAMES = 2;
  _stamp_edit_obj->_order = UiLayer::Of(*controls.Parent())->_order + ABOVE_FRAMES;
  controls.SetActive(true);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([this] { OnCloseButton(); }, controls);
  _stamp_create_manager->SetActiveEditMode(true);
  if (GetStampNum() > 0)
    _stamp2_list_view->Hide();
  else
    _stamp2_list_view->Show();
}

void Stamp2EditManager::RestartEditView(bool is_edit_mode) {
  Select(nullptr);
  _stamp_create_manager->SetActiveEditMode(is_edit_mode);
}

void Stamp2EditManager::ShowStampCanvas() {
  _stamp_create_manager->Owner().SetActive(true);
}

void Stamp2EditManager::HideStampCanvas() {
  _stamp_create_manager->Owner().SetActive(false);
}

void Stamp2EditManager::DeleteAllStamp() {
  if (_add_backup_log_act) _add_backup_log_act(false);
  ClearAllStamp();
  UpdateStampNum();
}

int Stamp2EditManager::GetStampNum() const {
  return _stamp_create_manager->GetStampNum();
}

std::vector<IStampModel> Stamp2EditManager::CreateIStampList() const {
  return _stamp_create_manager->CreateIStampList();
}

// ---- Stamps come and go -----------------------------------------------------------------------

void Stamp2EditManager::RestoreStamp(const std::vector<IStampModel>& stamps) {
  ClearAllStamp();
  for (const IStampModel& saved : stamps) {
    const auto row = MDataMgr::Instance().GetMStampModelMgr().Find(saved.stamp_id);
    // Skipped stamps leave no gap, and the rest keep their order. The limit is not applied here:
    // with 12 restored and a limit of 10, OnAddStamp refuses new ones until three are deleted.
    if (!row || !InventoryItem::OfUser().IsHaveItem(ItemType::Stamp, saved.stamp_id, 0, 0)) continue;
    _stamp_create_manager->FindItem(PlaceStamp(row)->man_id)->RestoreStamp(saved);
  }
}

void Stamp2EditManager::ClearAllStamp() {
  Select(nullptr);
  _stamp_create_manager->ClearAllStamp();
  _stamp2_create_list_view->ClearAllStamp();
  // StampItems::Delete only moves an entry below this holder, so the objects gather there until
  // they are destroyed here.
  for (SceneObject& deleted : _delete_cashe_parent->Children()) deleted.Destroy();
}

Stamp2EditManager::StampModel Stamp2EditManager::PlaceStamp(const std::shared_ptr<const MStampModel>& row) {
  const auto select = [this](const StampModel& stamp) { OnSelectStamp(stamp); };
  // The model is made here and then shared with the entry, so both views know the stamp by the
  // same man_id, and a tap on either ends in OnSelectStamp.
  const StampModel stamp = _stamp_create_manager->CreateStamp(row, select);
  _stamp2_create_list_view->AddList(stamp, [this, stamp] { OnSelectStamp(stamp); });
  return stamp;
}

void Stamp2EditManager::OnAddStamp(const std::shared_ptr<const MStampModel>& row) {
  if (GetStampNum() >= _stamp_max_num) return;
  if (_add_backup_log_act) _add_backup_log_act(false);
  _stamp2_list_view->Hide();
  Select(PlaceStamp(row));
  UpdateStampNum();
}

void Stamp2EditManager::OnDeleteButton() {
  if (!_select_stamp) return;
  if (_add_backup_log_act) _add_backup_log_act(false);
  // The id is kept because Select(nullptr) empties _select_stamp before the two deletions need it.
  const int man_id = _select_stamp->man_id;
  Select(nullptr);
  _stamp2_create_list_view->DeleteStamp(man_id, *_delete_cashe_parent);
  _stamp_create_manager->DeleteStamp(man_id, *_delete_cashe_parent);
  UpdateStampNum();
}

void Stamp2EditManager::OnStampCopy() {
  if (!_select_stamp || GetStampNum() >= _stamp_max_num) return;
  // Taken before the copy is added: CopySelectItem leads to OnAddStamp, which selects the new
  // stamp, so from then on _select_stamp is the copy and the state read here is laid over it. The
  // limit is checked above because a refusal in OnAddStamp would leave the original selected.
  const IStampModel source = _stamp_create_manager->FindItem(_select_stamp->man_id)->CretaeIStampModel();
  _stamp2_list_view->CopySelectItem(_select_stamp->i_stamp->_m_stamp_model);
  _stamp_create_manager->FindItem(_select_stamp->man_id)->RestoreStamp(source);
}

void Stamp2EditManager::UpdateStampNum() {
  _stamp2_list_view->UpdateStampNumText(GetStampNum(), _stamp_max_num);
  _stamp2_create_list_view->Owner().SetActive(GetStampNum() > 0);
}

// ---- The chosen one ---------------------------------------------------------------------------

// The end of a drag is a tap too: what was dragged stays chosen.
void Stamp2EditManager::OnSelectStamp(const StampModel& stamp) {
  if (_stamp_create_manager->IsDraged()) return;
  Select(_stamp_create_manager->IsSelect(stamp->man_id) ? nullptr : stamp);
}

void Stamp2EditManager::Select(const StampModel& stamp) {
  _select_stamp = stamp;
  // With -1 StampItems::SelectOnly matches no entry and so takes the mark off all of them.
  const int man_id = stamp ? stamp->man_id : -1;
  _stamp_create_manager->SetSelect(man_id);
  _stamp2_create_list_view->SetSelect(man_id);
  for (const Ref<Button>& button : {_priority_up_button, _priority_down_button, _delete_button, _copy_button})
    button->SetInteractable(stamp != nullptr);
}

void Stamp2EditManager::OnPriorityUpButton(int man_id) {
  if (_add_backup_log_act) _add_backup_log_act(false);
  // Both views have to move the stamp, as their orders must agree. In the row, a step beyond
  // either end is ignored.
  _stamp2_create_list_view->ChangePriorityUp(man_id);
  _stamp_create_manager->ChangePriorityUp(man_id);
}

void Stamp2EditManager::OnPriorityDownButton(int man_id) {
  if (_add_backup_log_act) _add_backup_log_act(false);
  _stamp2_create_list_view->ChangePriorityDown(man_id);
  _stamp_create_manager->ChangePriorityDown(man_id);
}

void Stamp2EditManager::OnCloseButton() {
  _stamp2_list_view->Hide();
  // Without this the next SetData would return at once and keep the old worlds and rows.
  _stamp2_list_view->Destory();
  _stamp_edit_obj->Owner().SetActive(false);
  RestartEditView(false);
  // The member is emptied before the action runs, so an action that starts a new edit can store
  // its own callback without losing it, and a second close does not repeat this one.
  Run(std::exchange(_edit_end_callback, {}));
}

}  // namespace tovrik
