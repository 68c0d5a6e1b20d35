#include "src/browse/AR_FigureMode.h"

#include "engine/core/ComponentType.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"

namespace tovrik {

ENGINE_COMPONENT(AR_FigureMode)

void AR_FigureMode::StartAR(Ref<ZRObj> zr_obj, Action end_callback, AR_Figure::ShutterFunc shutter_func) {
  GetViewObj()->SetActive(true);
  _ar_figure_view->Startup(zr_obj, std::move(shutter_func));
  TakeBackButton(std::move(end_callback));
}

void AR_FigureMode::StartAR(const std::string& zr_name, const std::string& pose_name, Action end_callback,
                            AR_Figure::ShutterFunc shutter_func) {
  GetViewObj()->SetActive(true);
  _ar_figure_view->Startup(zr_name, pose_name, std::move(shutter_func));
  TakeBackButton(std::move(end_callback));
}

void AR_FigureMode::TakeBackButton(Action end_callback) {
  IsPrayingAR = true;
  Footer& footer = *VekApp::Instance().Footer();
  footer._back_btn_act = [this, former = footer._back_btn_act, end_callback = std::move(end_callback)] {
    IsPrayingAR = false;
    VekApp::Instance().Footer()->_back_btn_act = former;
    // First, as it may hide the view, whose tasks and callbacks would be gone then.
    _ar_figure_view->EndAR();
    Run(end_callback);
  };
}

}  // namespace tovrik
