// The editor's parts, and what concerns them all: beginning and end, the steps, undoing.
#pragma once

#include "src/editor/EditAdding.h"
#include "src/editor/EditAr.h"
#include "src/editor/EditAutoCamera.h"
#include "src/editor/EditBaseSelect.h"
#include "src/editor/EditFigureMode.h"
#include "src/editor/EditIcons.h"
#include "src/editor/EditLens.h"
#include "src/editor/EditPhotographing.h"
#include "src/editor/EditPoseMode.h"
#include "src/editor/EditSaving.h"
#include "src/editor/EditSelection.h"
#include "src/editor/EditSkyMode.h"
#include "src/editor/EditSteps.h"
#include "src/editor/EditedWork.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"

namespace tovrik {

// One for each editor. It is what is edited, too; controls and cameras are the page's.
class EditPage_Sub_DioramaEdit final : public EditedWork {
 public:
  using EditedWork::EditedWork;

  TaskOf<bool> Start_coroutine();  // false when there is nothing to edit: the page is left then
  void Update();
  void EndFrame();
  void Destory();

  void ChangeDioramaStep(STEP_ITEMS next, bool is_new_edit = false);
  void NextStep() { ChangeDioramaStep(_steps.GetNextStepItem(true)); }
  void Undo();
  void Redo();
  void DoubleTapAction(Vec2 screen_position);

  // Each knows the work, and of the others those above it that it is handed.
  EditLens _lens{*this};
  EditIcons _icons{*this};
  EditSkyMode _sky_mode{*this, _lens};
  ZRObj_PoseEditExtension _zr_obj_pose_edit_extension{*this};
  EditSelection _selection{*this, _icons, _sky_mode, _zr_obj_pose_edit_extension};
  EditPoseMode _pose_mode{*this, _sky_mode, _selection, _zr_obj_pose_edit_extension};
  EditAdding _adding{*this, _icons, _selection};
  EditBaseSelect _base_select{*this};
  EditAutoCamera _auto_camera{*this, _lens, _selection};
  EditPhotographing _photographing{*this, _selection, _auto_camera};
  EditFigureMode _figure_mode{*this};
  EditAr _ar{*this, _figure_mode, _photographing};
  EditSaving _saving{*this, _selection, _zr_obj_pose_edit_extension};
  EditSteps _steps{*this, [this](STEP_ITEMS step) { ChangeDioramaStep(step); }};

  // ---- No screen calls these ----
  void PrevStep() { ChangeDioramaStep(_steps.GetNextStepItem(false)); }

 private:
  TaskOf<bool> LoadContent();  // true for a new edit
  Task LoadDiorama(ZRDiorama::ModelPtr model);
  void TellOfMissing(bool is_kept);  // in a slot, which still has all of it
  void BindControls();
  void SetupStepHeader();
  void SetupStepMenu(bool is_new_edit, STEP_ITEMS start_step);
  void OpenMenu();  // it leads to other pages: whoever hasn't saved is asked first
  void Leave();
  void LeaveWork(const Action& leave);  // whoever hasn't saved is asked first
  void ShowStep(STEP_ITEMS step, bool is_new_edit);
  void ShowPlacing(ZRPackage::ZR_TYPE type, bool is_new_edit);
  void ShowPhotographing();
  void ShowZRDioramaLog(size_t index);
  void LeaveSlot();
  Task RestoreZRDioramaLog(std::shared_ptr<const ZRDiorama::MODEL> snapshot, STEP_ITEMS step);
  void ShowRestoredStep(STEP_ITEMS step);

  bool _is_new_diorama = false;     // and the list of steps wasn't open yet
  bool _is_work_kept = true;        // or its only copy must not be written over
  bool _are_stamps_placed = false;  // those that the diorama brought with it
};

}  // namespace tovrik
