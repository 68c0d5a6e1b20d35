/*
 * Opens the AR view for a figure or a named package and hands control back through a callback when
 * it ends. Both ways in switch the view on, start it and then register EndAR for the back button.
 */
#include "src/browse/AR_FigureMode.h"

#include "engine/core/ComponentType.h"
#include "src/ui/AndroidBackButtonMgr.h"

namespace tovrik {

ENGINE_COMPONENT(AR_FigureMode)

void AR_FigureMode::StartAR(Ref<ZRObj> zr_obj, Action end_callback, AR_Figure::ShutterFunc shutter_func) {
  GetViewObj()->SetActive(true);
  _ar_figure_view->Startup(zr_obj, std::move(shutter_func));
  SetWayBack(std::move(end_callback));
}

void AR_FigureMode::StartAR(const std::string& zr_name, const std::string& pose_name, Action end_callback,
                            AR_Figure::ShutterFunc shutter_func) {
  GetViewObj()->SetActive(true);
  _ar_figure_view->Startup(zr_name, pose_name, std::move(shutter_func));
  SetWayBack(std::move(end_callback));
}

void AR_FigureMode::SetWayBack(Action end_callback) {
  IsPrayingAR = true;
  _end_callback = std::move(end_callback);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { EndAR(); }, GetViewObj());
}

void AR_FigureMode::EndAR() {
  IsPrayingAR = false;
  AndroidBackButtonMgr::Instance().RemoveBackBtnAct(*GetViewObj());
  // First, as the callback may hide the view, whose tasks and callbacks would be gone then.
  _ar_figure_view->EndAR();
  // The field is emptied before the callback runs, so a callback that starts AR anew keeps the
  // action it has just set.
  Run(std::exchange(_end_callback, {}));
}

}  // namespace tovrik
