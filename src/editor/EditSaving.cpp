/*
 * Writes the edited diorama into slots, names it, and asks about saving before the user leaves.
 * SaveDioramaData asks for a slot, has WriteSlot write a snapshot there, then uploads it and tells
 * the result. The live diorama takes over name and slot number only after the files are written,
 * so a failure leaves it as it was. SaveCheck builds on this for leaving, and KeepCutOffWork
 * rescues work that can't be resumed in full.
 */
#include "src/editor/EditSaving.h"

#include "platform/DeviceClock.h"
#include "src/browse/AR_FigureMode.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditSelection.h"
#include "src/editor/tools/DioramaSaveCheckDialog.h"
#include "src/editor/tools/DioramaSaveSlotDialog.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "src/ui/CreateDataNameChangeDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/SlotFiles.h"
#include "src/works/ZRDioramaService.h"

#include <regex>

namespace tovrik {

namespace {

// A copy in another slot keeps its name with a number behind it, so that the two are told apart.
std::string FreeName(const std::string& name, int slot_num) {
  // The slot that is written to doesn't count, since its old content is replaced.
  const auto is_taken = [slot_num](const std::string& other) {
    return std::ranges::any_of(
        DioramaSlotService::Instance().GetZRDioramaModelList(),
        [&](const auto& saved) { return saved->slot_num != slot_num && saved->name == other; });
  };
  static const std::regex NUMBER(R"( \(\d+\)$)");
  // With "Room (2)" the base is "Room". If the name is taken, "Room" is tried, then "Room (2)",
  // "Room (3)" and so on, so numbers don't pile up as in "Room (2) (2)".
  const std::string base = std::regex_replace(name, NUMBER, "");
  std::string free = name;
  for (int number = 1; is_taken(free); ++number)
    free = number == 1 ? base : base + " (" + std::to_string(number) + ")";
  return free;
}

}  // namespace

EditSaving::EditSaving(EditedWork& work, EditSelection& selection, ZRObj_PoseEditExtension& poses)
    : EditPart(work), _selection(selection), _poses(poses) {
  Util::SetButtonAct(_page._header->_step_ui_diorama_save_btn,
                     [this] { _page.StartTask(SaveDioramaData()); });
  Util::SetButtonAct(_page._step_menu->_step_menu_input_field_btn, [this] {
    // The name is changed in the slot's file, so a diorama without a slot, which has -1, can't be
    // renamed here.
    if (_work._diorama_slot_num != -1) _page.StartTask(StartDioramaNameChange());
  });
}

std::string EditSaving::CreateTemplateDioramaName() {
  // The pattern for date and time comes from the text table, not from the code.
  const std::string pattern = GetTextData("diorama_init_name_date_time_format_string_text")->text;
  const std::string name = DateTime(platform::DeviceClock::LocalNow()).Format(pattern);
  VekDbg::Log("template name : " + name);
  return name;
}

TaskOf<EditSaving::SaveResult> EditSaving::SaveDioramaData() {
  // Neither an open dialog nor a cancelled one is a failure, so is_save is false while
  // is_successful stays true. Callers who need the work saved must look at both.
  if (_page._diorama_save_slot_dialog->IsActive()) co_return {.is_save = false, .is_successful = true};
  const int slot_num = co_await _page._diorama_save_slot_dialog->StartSaveDialog(_work._diorama_slot_num);
  if (slot_num == -1) co_return {.is_save = false, .is_successful = true};
  const ZRDiorama::ModelPtr model = WriteSlot(slot_num);
  if (model) {
    SetStepFileName(model->name);
    // The loading panel lives until the end of this block, which is as long as the upload takes.
    const LightLoadingPanel panel;
    co_await ZRDioramaService::Instance().Upload(model);
  }
  // Success means that the slot was written; the upload doesn't change it.
  const bool is_successful = static_cast<bool>(model);
  co_await DioramaSaveSlotDialog::StartConfirmatioDialog(is_successful);
  co_return {.is_save = true, .is_successful = is_successful};
}

// None when it can't be written: then the slot has what it had, and the diorama is still in its own.
ZRDiorama::ModelPtr EditSaving::WriteSlot(int slot_num) {
  const std::string path = DioramaSlotService::GetZRDioramaDataPath(slot_num);
  ZRDiorama& diorama = *_work._zr_diorama;
  // Name, picture and slot number are set on this copy, so nothing has to be undone in the diorama
  // if writing fails.
  const auto model = std::make_shared<ZRDiorama::MODEL>(_work.CreateSnapshot());
  if (model->name.empty()) model->name = CreateTemplateDioramaName();
  // Saving into its own slot keeps the name. For another slot a free one is found, and that comes
  // after the template name, which may be taken too.
  if (slot_num != _work._diorama_slot_num) model->name = FreeName(model->name, slot_num);
  model->img_file = VekPath::GetFileName(SlotFiles::GetImagePath(path));
  model->slot_num = slot_num;
  model->UpdateLastEditDate();
  // The picture shows the diorama without the mark of what is selected.
  _selection.SetEnableSelectZRObj_Effect(false);
  const bool is_written = SlotFiles::Save(
      path, [this](const std::string& picture) { return _page.SaveThumbnail(picture); },
      [&model](const std::string& document) { return WriteDocument(*model, document); });
  // While posing, the outline was off already and stays off. This stands before the check for
  // failure, so the outline returns in either case.
  if (!_work.IsPoseEditing()) _selection.SetEnableSelectZRObj_Effect(true);
  if (!is_written) return nullptr;

  DioramaSlotService::Instance().UpdateZRDioramaData(model);
  diorama._name = model->name;
  diorama._img_file = model->img_file;
  diorama.UpdateLastEditDate();
  // The work and the diorama each hold the slot number, and the two must stay equal.
  diorama._slot_num = _work._diorama_slot_num = slot_num;
  WorkingDataService::Instance().SaveTmpData();  // resumed, it must know its slot
  return model;
}

// Nothing needs keeping when the work's own slot already has the same content. Otherwise the work
// goes into an unused slot, or is set aside when there is none.
bool EditSaving::KeepCutOffWork(const ZRDiorama::MODEL& work) {
  DioramaSlotService& slots = DioramaSlotService::Instance();
  const auto saved = slots.GetZRDioramaModel_bySlotNum(work.slot_num);
  if (saved && saved->IsValEqual(work, true, false)) return true;
  const auto kept = std::make_shared<ZRDiorama::MODEL>(work);
  kept->slot_num = slots.GetSlotUnusedNum();
  if (kept->slot_num == -1) {  // its only copy is about to be written over, so it waits for a slot elsewhere
    const std::string copy = WorkingDataService::GetDioramaWorkDataPath() + ".kept";
    // SetAside is tried only if the copy could be written. When either fails, the copy is deleted
    // and false tells the caller that the work isn't kept.
    if (WriteDocument(work, copy) && ZRDioramaService::Instance().SetAside({.slot_num = 0}, copy))
      return true;
    SavedText::Delete(copy);
    return false;
  }
  const std::string path = DioramaSlotService::GetZRDioramaDataPath(kept->slot_num);
  // The picture's file name belongs to the slot, so it changes with the new number.
  kept->img_file = VekPath::GetFileName(SlotFiles::GetImagePath(path));
  kept->UpdateLastEditDate();
  return slots.Save(kept);
}

void EditSaving::ShowDioramaSaveCheckDialog(Action next_act) {
  // While the dialog is up, a further call is dropped together with its action.
  if (_page._diorama_save_check_dialog->IsActive()) return;
  _page.StartTask(SaveCheck(std::move(next_act)));
}

Task EditSaving::SaveCheck(Action next_act) {
  using enum DioramaSaveCheckDialog::ANSWER;
  // Asks again after a save that failed or was broken off. CANCEL ends the task without running
  // the action, while NOT_SAVE and a finished save go on to it.
  while (true) {
    const auto answer = co_await _page._diorama_save_check_dialog->StartDialog();
    if (answer == CANCEL) co_return;
    if (answer == NOT_SAVE) break;
    // Whoever wanted to save doesn't lose it by leaving.
    bool is_saved = false;
    if (_page.IsEditMode_Figure2()) {
      if (_page.IsArMode()) _page._ar_figure_mode->EndAR();  // a pose's picture shows the figure
      is_saved = co_await _poses.SavePoseData(_work._select_zr_obj);
    } else {
      const SaveResult result = co_await SaveDioramaData();
      // Closing the slot dialog gives is_successful without is_save, so both are needed to know
      // that the work is in a slot.
      is_saved = result.is_save && result.is_successful;
    }
    if (is_saved) break;
  }
  Run(next_act);
}

Task EditSaving::StartDioramaNameChange() {
  const Ref<CreateDataNameChangeDialog> dialog = _page._create_data_name_change_dialog;
  if (dialog->IsActive()) co_return;
  const std::string name =
      co_await dialog->StartDialog(GetTextData("ジオラマ名を変更しますか？"), _work._zr_diorama->_name);
  // A blank answer leaves the name as it is.
  if (Util::IsBlank(name)) co_return;
  // Only that: whatever else the user has changed since, he may only be trying out.
  const int slot_num = _work._diorama_slot_num;
  // The slot's own file is loaded and only its name changed, so unsaved edits don't get into the
  // slot along with it.
  const auto model = ZRDiorama::MODEL::CreateLoad(DioramaSlotService::GetZRDioramaDataPath(slot_num));
  if (model) {
    model->name = name;
    model->slot_num = slot_num;
  }
  // A file that couldn't be loaded gives no model; that is told as a failure, and the name on the
  // screen stays.
  const bool is_successful = model && DioramaSlotService::Instance().Save(model);
  if (is_successful) {
    _work._zr_diorama->_name = name;
    SetStepFileName(name);
    WorkingDataService::Instance().SaveTmpData();
  }
  co_await CreateDataNameChangeDialog::StartConfirmationDailog(is_successful);
  if (!is_successful) co_return;
  const LightLoadingPanel panel;
  co_await ZRDioramaService::Instance().Upload(model);
}

void EditSaving::SetStepFileName(const std::string& name) {
  SceneObject& field = _page._step_menu->_step_menu_input_field_btn->Owner();
  Util::SetUIText(field, "Name/Text", Util::PlainText(name));
  // The hint takes the place of an empty name.
  Util::SetActive_ObjPath(field, "Hint", name.empty());
}

}  // namespace tovrik
