// One figure to look at from all sides.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditFigureMode : EditPart {
 public:
  explicit EditFigureMode(EditedWork& work);

  void init_FigureMode(Ref<ZRObj> figure);
  void ResetCam_FigureMode(float seconds = 0.2f);
  void SetTurntable(EditPage::TURNTABLE_MODE mode);

 private:
  const Ref<EditFigureView> _panel = _page._figure_view;
  TaskHandle _zoom_to_figure;
};

}  // namespace tovrik
