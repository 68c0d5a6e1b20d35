// Posing a figure by hand, with all else put away.
#pragma once

#include "src/editor/EditSelection.h"

namespace tovrik {

class ZRObj_PoseEditExtension;

class EditPoseMode : EditPart {
 public:
  EditPoseMode(EditedWork& work, EditSkyMode& sky_mode, EditSelection& selection,
               ZRObj_PoseEditExtension& tool);

  Task StartPoseEditCroutine(Ref<ZRObj> figure);
  // By force; the action runs when all is put away.
  void EndPoseEdit(Action next_action = {});

 private:
  void PutBackAfterPoseEdit(EditSelection::ZR_OBJ_CTRL_UI_DISP_MODE gizmo);
  void ShowPointControls(bool is_shown);
  void SetLevel(int level);  // the more, the more points

  // ---- The camera ----
  struct Sight {
    Vec3 eye;
    Vec3 look;
  };
  Sight GetSight() const;
  void MoveTo(const Sight& sight);
  void BringIntoReach(ZRObj& figure);
  bool IsBroughtIntoReach() const;  // and the user hasn't moved the camera since
  void ReturnToComposedView();
  void KeepComposedView(CAMERA_DATA& view) const;
  void LeaveView();
  void ZoomToPoint(bool is_on);

  EditSkyMode& _sky_mode;
  EditSelection& _selection;
  ZRObj_PoseEditExtension& _tool;
  const Ref<EditPosing> _panel = _page._posing;
  int _level = 0;
  Action _after_pose_edit_act;
  bool _is_pose_edit_forced_end = false;
  std::optional<Sight> _composed;  // what the camera saw before it went to the figure by itself
  Vec3 _posing_eye{0};             // where it has gone then
  TaskHandle _reach_task;          // on its way there, or back
  TaskHandle _zoom_task;           // set while it is near a point
  Sight _zoomed_from{};
};

}  // namespace tovrik
