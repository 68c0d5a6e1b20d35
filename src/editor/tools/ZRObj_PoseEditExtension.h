// Poses a figure by hand: its bones, its parts, and the slots that poses are saved in.
#pragma once

#include "src/editor/tools/PoseCtrlPoints.h"

namespace tovrik {

class EditPage_Sub_DioramaEdit;
class PartsSelectDialog;

// The editor's; it is started anew each time that posing begins, for the figure that is set.
class ZRObj_PoseEditExtension : public PoseCtrlPoints {
 public:
  void Startup(EditPage_Sub_DioramaEdit& sub);
  void Update();

  void StartPartsSelectDlg();
  // Asks for a slot. True once the pose is in it.
  TaskOf<bool> SavePoseData(Ref<ZRObj> figure);

  bool _is_displaying_parts_selection_dialog = false;

 private:
  Task SelectParts(Ref<ZRObj> figure);

  EditPage_Sub_DioramaEdit* _sub = nullptr;  // has this
  Ref<PartsSelectDialog> _parts_select_dialog;
};

}  // namespace tovrik
