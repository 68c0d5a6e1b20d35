// The device's camera: the figure on the user's own table, and the real background.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditFigureMode;
class EditPhotographing;
class ToggleText;

class EditAr : EditPart {
 public:
  EditAr(EditedWork& work, EditFigureMode& figure_mode, EditPhotographing& photographing);

  void BindArButtons();
  Task StartFigureAR();
  bool IsBackCamMode() const { return _is_back_cam_mode; }  // the camera's picture is the background

 private:
  void StartAR();
  void ChangeBackCam(bool is_on);
  void SetBackCam(bool is_on);

  EditFigureMode& _figure_mode;
  EditPhotographing& _photographing;
  const Ref<ToggleText> _background_toggle;
  bool _is_back_cam_mode = false;
};

}  // namespace tovrik
