/*
 * Runs the AR view as a page: sets up the cameras, starts the view with the page's parameters,
 * fades in a frame later and ends the view on leaving.
 */
#include "src/browse/AR_FigurePage.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"

namespace tovrik::AR_Figure {

ENGINE_COMPONENT(AR_FigurePage)

void AR_FigurePage::OnPreStartFrame() {
  VekApp& app = VekApp::Instance();
  app.SetupSceneAppSystem(_app_system_camera);
  app.SetupFooterCamera(_app_system_camera);
}

void AR_FigurePage::StartFrame() {
  VekApp::Instance().Footer()->_back_btn_act = [] { VekApp::Instance().LoadPrevScene(""); };
  const auto params = GetParams<Params>();
  // Missing names become empty strings, for which the view takes its defaults. No shutter function
  // is passed.
  _ar_figure_view->Startup(params.ZR_NAME.value_or(""), params.POSE_NAME.value_or(""), nullptr);
  StartTask(StartupCoroutin());
}

Task AR_FigurePage::StartupCoroutin() {
  co_await NextFrame{};
  VekApp::Instance().FadeInScene();
  SetStartFrameCmp();
}

void AR_FigurePage::DestroyFrame() {
  _ar_figure_view->EndAR();
}

}  // namespace tovrik::AR_Figure
