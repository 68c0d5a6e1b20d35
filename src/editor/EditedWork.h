// What is edited, with its undo log and its cost.
#pragma once

#include "src/editor/EditPage.h"
#include "src/figure/ZRDiorama.h"
#include "src/works/WorkingDataService.h"

namespace tovrik {

// A diorama or a single figure, with what all parts of the editor have to know of it.
class EditedWork : public WorkingDataService::IEdit {
 public:
  using STEP_ITEMS = tovrik::STEP_ITEMS;

  explicit EditedWork(EditPage& page);
  EditPage& GetEditPage() const { return _page; }

  bool IsPhotographingStep() const { return _now_diorama_step == STEP_ITEMS::DIORAMA_PHOTOGRAPHING; }
  bool IsZRObjOperatableStep() const;  // placed objects can be moved
  bool IsResumed() const;              // it goes on with work that was cut off
  bool IsPoseEditing() const { return static_cast<bool>(_pose_edit_end_act); }
  Ref<ZRObj> GetSelectZRObj() override { return _select_zr_obj; }

  // Keeps the present state, if it is a new one. Called before each change; after it, saving the work does
  // so.
  void AddBackupZRDioramaLog();
  // For what is no change of its own, such as a lock: else undoing the next one would take it back, too.
  void RenewZRDioramaLog(ZRDiorama::MODEL now);
  void OnSaveTmpData() override { AddBackupZRDioramaLog(); }
  bool IsWorkChanged() const override { return _zr_diorama_edit_log_list.size() > 1 || !IsValEqual(); }
  void UpdateDioramaUndoUI();

  ZRDiorama::MODEL CreateSnapshot() const;
  ZRDiorama::ModelPtr GetZRDioramaModelForTmpSave() override;
  // To its saved slot, or to its beginning: nothing would be lost. A single figure has a pose that is in its
  // lists.
  bool IsValEqual() const;
  void SetPoseKept();  // the single figure's present one is in them

  int GetNowCost() const;
  // False, and the user is told, when that would be more than the work may cost.
  bool IsCostFine(EditPage::COST_CHECK_TYPE type, int added_cost) const;
  // The same for what takes an object's place, which may be none. What costs no more is fine on each device.
  bool IsExchangeFine(EditPage::COST_CHECK_TYPE type, Ref<ZRObj> replaced, int cost) const;
  void UpdateCostDisplay();  // with the button that adds
  void UpdateFigureAddButtonEnabled();

  ZRDiorama::Ptr _zr_diorama;
  int _diorama_slot_num = -1;
  Ref<ZRObj> _select_zr_obj;
  STEP_ITEMS _now_diorama_step = STEP_ITEMS::NONE;
  ZRPackage::ZR_TYPE _diorama_step_target_zr_type = ZRPackage::ZR_TYPE::NONE;  // what this step adds
  Action _pose_edit_end_act;                                                   // set while a figure is posed

 protected:
  ~EditedWork() = default;

  Task ReloadZRDiorama_fromZRDioramaModel_Coroutine(std::shared_ptr<const ZRDiorama::MODEL> snapshot);

  EditPage& _page;
  const EditParams _params;
  std::vector<std::shared_ptr<const ZRDiorama::MODEL>> _zr_diorama_edit_log_list;  // the oldest first
  size_t _zr_diorama_edit_log_index = 0;                                           // the entry that is shown
  bool _is_restoring = false;                                                      // it, and nothing is kept

 private:
  ZRPose::MODEL CreatePoseSnapshot() const;

  const int _diorama_limit_figure_cost;
  ZRPose::MODEL _kept_pose;  // of the single figure, as it was last in its lists
};

// What each part of the editor has at hand. Other parts that it needs are its constructor's further
// arguments.
class EditPart {
 public:
  explicit EditPart(EditedWork& work) : _page(work.GetEditPage()), _work(work) {}

 protected:
  EditPage& _page;
  EditedWork& _work;
};

}  // namespace tovrik
