// A sheet that comes from below, so that what is edited stays in sight.
#pragma once

#include "src/core/util/ObjActiveBackup.h"

namespace engine {
class GroupAlpha;
}

namespace tovrik {

class DialogScalingAnimator;

// Stands on a UI layer with the children "Panel", "Panel/Grabber" and "Panel/CloseButton".
//
//   co_await sheet->Open();
//   co_await Until{[&] { return sheet->IsEnd(); }};  // the user has closed it, or a choice has called End
//   co_await sheet->Close();
//
// The page hosts the task, for the sheet is switched off in the end.
class HalfSheet : public Component {
 public:
  // The footer goes meanwhile.
  Task Open();
  void End();  // nothing on it takes touches from now on
  bool IsEnd() const { return _is_end; }
  Task Close();

 private:
  Ref<GroupAlpha> _group;
  Ref<DialogScalingAnimator> _dialog_scaling_animator;
  bool _is_end = true;
  bool _is_dragged_away = false;
  ObjActiveBackup _obj_active_backup;

  ENGINE_DESCRIBE(HalfSheet, Component)
};

}  // namespace tovrik
