// Dioramas go into slots, and get names.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditSelection;
class ZRObj_PoseEditExtension;

class EditSaving : EditPart {
 public:
  struct SaveResult {
    bool is_save = false;
    bool is_successful = true;
  };

  EditSaving(EditedWork& work, EditSelection& selection, ZRObj_PoseEditExtension& poses);

  TaskOf<SaveResult> SaveDioramaData();
  static std::string CreateTemplateDioramaName();
  // For what is edited, a diorama or a pose: runs the action once the user has saved it, or doesn't want to.
  void ShowDioramaSaveCheckDialog(Action next_act);
  void SetStepFileName(const std::string& name);
  // As it was cut off, for when not all of it can be resumed: in a free slot, unless its own has the same.
  // False when that can't be.
  static bool KeepCutOffWork(const ZRDiorama::MODEL& work);

  // ---- No screen calls these ----
  static Task StartAutoSaveFailureDialog();  // tells until it is closed

 private:
  Task SaveCheck(Action next_act);
  ZRDiorama::ModelPtr WriteSlot(int slot_num);
  Task StartDioramaNameChange();

  EditSelection& _selection;
  ZRObj_PoseEditExtension& _poses;
};

}  // namespace tovrik
