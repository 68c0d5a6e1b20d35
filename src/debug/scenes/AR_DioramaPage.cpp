/*
 * Hands the page's camera to the app before the start, then sets up the placement manager, fades
 * the scene in and passes each frame on to the manager while the edit mode is the search.
 */
#include "src/debug/scenes/AR_DioramaPage.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/debug/scenes/AR_ObjPutPlaceSearchManager.h"

namespace tovrik {

ENGINE_COMPONENT(AR_DioramaPage)

void AR_DioramaPage::OnPreStartFrame() {
  VekApp& app = VekApp::Instance();
  app.SetupSceneAppSystem(_app_system_camera);
  app.SetupFooterCamera(_app_system_camera);
}

void AR_DioramaPage::StartFrame() {
  VekApp::Instance().Footer()->_back_btn_act = [] { VekApp::Instance().LoadPrevScene(""); };
  _obj_put_place_search_manager->SetData();
  StartTask(StartupCoroutin());
}

Task AR_DioramaPage::StartupCoroutin() {
  VekApp::Instance().FadeInScene();
  // The page reports its completed start itself, as IsStartFrameCmpCustom announces.
  SetStartFrameCmp();
  co_await NextFrame{};
}

void AR_DioramaPage::UpdateFrame() {
  if (_edit_mode == AR_EditMode::ObjPutPlaceSearch) _obj_put_place_search_manager->UpdateFrame();
}

}  // namespace tovrik
