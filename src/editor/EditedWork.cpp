/*
 * Holds the work being edited and answers what the editor's parts ask about it: what to log for
 * undoing, whether something is unsaved and whether another object can be afforded. Snapshots of
 * the diorama serve the log, the temporary save and the comparison with the saved slot alike. The
 * log is a list with an index to the entry on show; a change cuts off the entries after it. In
 * figure mode the pose of the first object is compared instead of the diorama.
 */
#include "src/editor/EditedWork.h"

#include "platform/DeviceInfo.h"
#include "src/core/util/UtilText.h"
#include "src/editor/EditControls.h"
#include "src/ui/UtilBinding.h"
#include "src/works/DioramaSlotService.h"

namespace tovrik {

// What a device can show grows with its memory.
EditedWork::EditedWork(EditPage& page)
    : _page(page),
      _params(page.GetParams<EditParams>()),
      _diorama_limit_figure_cost(platform::DeviceInfo::SystemMemoryMB() / 6 + 150) {}

bool EditedWork::IsResumed() const {
  return _params.SHOULD_RECOVER_WORK_DATA == true ||
         _params.ZR_DIORAMA_JSON_PATH == WorkingDataService::GetDioramaWorkDataPath();
}

bool EditedWork::IsZRObjOperatableStep() const {
  return _now_diorama_step == STEP_ITEMS::DIORAMA_FIGURE_SELECT ||
         _now_diorama_step == STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT ||
         _now_diorama_step == STEP_ITEMS::DIORAMA_OPTION_PARTS_SELECT;
}

// ---- The undo log -----------------------------------------------------------------------------

ZRDiorama::MODEL EditedWork::CreateSnapshot() const {
  return _zr_diorama->CreateModel(true, _page._cam_look_pos, _page.GetDOFParam(),
                                  _page.CreateCameraDataList());
}

void EditedWork::AddBackupZRDioramaLog() {
  // While a snapshot is being restored the scene is not yet what the user made, so nothing is
  // logged.
  if (!_zr_diorama || _is_restoring) return;
  for (const Ref<ZRObj>& obj : _zr_diorama->_zr_obj_list)
    if (obj) obj->FinishPoseMotion();  // nobody has chosen what is on the way
  _zr_diorama->_diorama_step = _now_diorama_step;
  auto& log = _zr_diorama_edit_log_list;
  ZRDiorama::MODEL now = CreateSnapshot();
  if (!log.empty() && log[_zr_diorama_edit_log_index]->IsValEqual(now, true, false)) {
    // The comparison leaves out locks, blur and views, so these may have changed even when it
    // finds the two equal. The entry is then brought up to date without adding an undo step or
    // losing what can be redone.
    RenewZRDioramaLog(std::move(now));
  } else {
    // With five entries at index 2, the index goes to 3, entries 3 and 4 are dropped and the new
    // one is added as entry 3. The first entry ever leaves the index at 0.
    if (!log.empty()) log.resize(++_zr_diorama_edit_log_index);
    log.push_back(std::make_shared<const ZRDiorama::MODEL>(std::move(now)));
  }
  UpdateDioramaUndoUI();
}

void EditedWork::RenewZRDioramaLog(ZRDiorama::MODEL now) {
  auto& shown = _zr_diorama_edit_log_list[_zr_diorama_edit_log_index];
  // The step stays that of the change the entry stands for, not the one the user happens to be in
  // now. The model itself is const and shared, so a new one takes its place and whoever still
  // holds the old one sees no change.
  now.diorama_step = shown->diorama_step;
  shown = std::make_shared<const ZRDiorama::MODEL>(std::move(now));
}

void EditedWork::UpdateDioramaUndoUI() {
  _page._header->_step_ui_header_undo_btn->SetInteractable(_zr_diorama_edit_log_index > 0);
  _page._header->_step_ui_header_redo_btn->SetInteractable(_zr_diorama_edit_log_index + 1 <
                                                           _zr_diorama_edit_log_list.size());
}

Task EditedWork::ReloadZRDiorama_fromZRDioramaModel_Coroutine(
    std::shared_ptr<const ZRDiorama::MODEL> snapshot) {
  // The old diorama is held here, since its name, file, slot and date are needed after the wait
  // and it must be unloaded only once the new one has replaced it.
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

// ---- What of it isn't saved -------------------------------------------------------------------

ZRDiorama::ModelPtr EditedWork::GetZRDioramaModelForTmpSave() {
  return _zr_diorama ? std::make_shared<ZRDiorama::MODEL>(CreateSnapshot()) : nullptr;
}

namespace {

// With blur off on both sides its other settings have no visible effect, so a difference in them
// is no change.
bool IsBlurredAlike(const DOFParam& a, const DOFParam& b) {
  return a == b || (!a.is_enable && !b.is_enable);
}

// The first view is where everybody looks around, which sets up none. Its zoom is set on purpose, and holds
// for the others, too: what they have of their own is never shown.
bool IsSetUpAlike(const CAMERA_DATA& a, const CAMERA_DATA& b, bool is_first) {
  if (!IsBlurredAlike(a.dof, b.dof)) return false;
  return is_first ? a.fov == b.fov : Near(a.position, b.position) && Near(a.look_at_pos, b.look_at_pos);
}

// What undoing leaves out, but not saving: locks, blur and views.
bool AreSetUpAlike(const ZRDiorama::MODEL& now, const ZRDiorama::MODEL& saved) {
  // Lists of different length are unequal, too, not only those whose locks differ at some place.
  if (!std::ranges::equal(now._zr_obj_snapshot_model_list, saved._zr_obj_snapshot_model_list, {},
                          &ZRObj::SNAPSHOT_MODEL::is_lock, &ZRObj::SNAPSHOT_MODEL::is_lock))
    return false;
  // Only views that both sides have are compared; with three now and two saved, the third is
  // passed over.
  for (size_t no = 0; no < std::min(now.cam_list.size(), saved.cam_list.size()); ++no)
    if (!IsSetUpAlike(now.cam_list[no], saved.cam_list[no], no == 0)) return false;
  return true;
}

}  // namespace

// True means nothing would be lost by leaving. A resumed work without a slot is never equal,
// because it was not saved in one, even if nothing has been touched since.
bool EditedWork::IsValEqual() const {
  if (_page.IsEditMode_Figure2()) return CreatePoseSnapshot().IsValEqual(_kept_pose);
  // A new one has what it began with.
  if (_diorama_slot_num == -1)
    return !IsResumed() && !_zr_diorama_edit_log_list.empty() &&
           CreateSnapshot().IsValEqual(*_zr_diorama_edit_log_list.front(), true, false);
  const auto saved = DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(_diorama_slot_num);
  if (!saved) return false;
  const ZRDiorama::MODEL now = CreateSnapshot();
  // The undo comparison alone would miss a changed lock or view, so both have to agree.
  return now.IsValEqual(*saved, true, false) && AreSetUpAlike(now, *saved);
}

// The list must hold at least one object, as its first entry is used without a check.
ZRPose::MODEL EditedWork::CreatePoseSnapshot() const {
  return _zr_diorama->_zr_obj_list.front()->CreateZRPose("", -1)->CreateModel();
}

// Makes the present pose the one that IsValEqual compares with, so the figure counts as unchanged
// from here on. Outside figure mode it does nothing.
void EditedWork::SetPoseKept() {
  if (_page.IsEditMode_Figure2()) _kept_pose = CreatePoseSnapshot();
}

// ---- Cost -------------------------------------------------------------------------------------

int EditedWork::GetNowCost() const {
  int total = 0;
  for (const Ref<ZRObj>& obj : _zr_diorama->GetAllZRObjList())
    if (obj) total += obj->GetCost();
  return total;
}

// Not a mere question: when the limit is passed, it also starts the dialog that tells the user.
// Reaching the limit exactly is fine. A device with 3000 MB has a limit of 3000 / 6 + 150 = 650,
// so 600 and 50 more pass, but 51 more don't.
bool EditedWork::IsCostFine(EditPage::COST_CHECK_TYPE type, int added_cost) const {
  const int cost = GetNowCost() + added_cost;
  if (cost <= _diorama_limit_figure_cost) return true;
  _page.StartTask(_page.StartCostOverDialogCoroutine(type, cost, _diorama_limit_figure_cost));
  return false;
}

// Only the difference counts: putting an object of 80 in place of one of 60 adds 20. An exchange
// that costs the same or less passes even when the diorama is already over the limit, and opens no
// dialog.
bool EditedWork::IsExchangeFine(EditPage::COST_CHECK_TYPE type, Ref<ZRObj> replaced, int cost) const {
  const int added_cost = cost - (replaced ? replaced->GetCost() : 0);
  return added_cost <= 0 || IsCostFine(type, added_cost);
}

void EditedWork::UpdateCostDisplay() {
  // Figure mode shows the bare number, while a diorama shows its share of the limit, both in the
  // header and in the step list.
  const int cost = GetNowCost();
  if (_page.IsEditMode_Figure2()) {
    Util::SetUIText(_page._header->_step_ui_header_figure_cost_obj, "Text", std::to_string(cost));
    return;
  }
  const int limit = _diorama_limit_figure_cost;
  for (const Ref<SceneObject>& bar :
       {_page._header->_step_ui_header_progressbar_obj, _page._step_menu->_step_menu_progressbar_obj}) {
    bar->Find("bar")->Get<Image>()->SetFillAmount(static_cast<float>(cost) / static_cast<float>(limit));
    Util::SetUIText(bar, "Text", Util::Format("{0}/{1}", cost, limit));
  }
  UpdateFigureAddButtonEnabled();
}

void EditedWork::UpdateFigureAddButtonEnabled() {
  // In steps without objects to handle, the add button is left as it was.
  if (!IsZRObjOperatableStep()) return;
  _page._layers->_step_ui_layers_add_btn->SetInteractable(
      _now_diorama_step != STEP_ITEMS::DIORAMA_FIGURE_SELECT ||
      _zr_diorama->GetZRObjCount_forZRType(ZRPackage::ZR_TYPE::ZR) < _diorama_limit_figure_cost);
}

}  // namespace tovrik
