// Poses a figure by hand: its bones, its parts, and the slots that poses are saved in.
#pragma once

#include "src/editor/EditedWork.h"
#include "src/editor/tools/PoseCtrlPoints.h"

namespace tovrik {

class PartsSelectDialog;

// The editor's; it is started anew each time that posing begins, for the figure that is set.
class ZRObj_PoseEditExtension : public PoseCtrlPoints, EditPart {
 public:
  explicit ZRObj_PoseEditExtension(EditedWork& work);
  void Update();

  void StartPartsSelectDlg();
  // Asks for a slot. True once the pose is in it.
  TaskOf<bool> SavePoseData(Ref<ZRObj> figure);
  // Without a question, into the first that is free. False when it can't be.
  TaskOf<bool> SaveInFreeSlot(Ref<ZRObj> figure);

  bool _is_displaying_parts_selection_dialog = false;

 private:
  Task SelectParts(Ref<ZRObj> figure);
  TaskOf<bool> SaveInSlot(Ref<ZRObj> figure, int slot_num);

  Ref<PartsSelectDialog> _parts_select_dialog;
};

}  // namespace tovrik
