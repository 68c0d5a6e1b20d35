// Looking straight down on the selected object, to place it as on a plan.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditLens;

class EditSkyMode : EditPart {
 public:
  EditSkyMode(EditedWork& work, EditLens& lens) : EditPart(work), _lens(lens) {}

  // The action runs when it has begun and when it is over: other controls are to be shown.
  Task tmp_StartCamSkyMode_Coroutine(Action show_controls);
  bool IsSkyMode() const { return static_cast<bool>(_sky_mode_end_act); }
  void EndSkyMode();  // nothing when it is off
  // The same, until it has ended. The camera goes back beside the object, or stays above it.
  Task EndReqSkyMode(bool is_cam_pos_restore);

 private:
  EditLens& _lens;
  Action _sky_mode_end_act;
  bool _is_skymode_cam_pos_restor = true;
};

}  // namespace tovrik
