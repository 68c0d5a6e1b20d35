#include "src/home/HomePage.h"

#include "src/core/VekApp.h"
#include "src/ui/Footer.h"

namespace tovrik {

ENGINE_COMPONENT(HomePage)
ENGINE_COMPONENT(MissingPage)

void HomePage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = Singleton<VekApp>::Instance();
  app.CrearPrevSceneData();
  if (const Ref<Footer> footer = app.Footer()) {
    footer->ShowHomeMenu();
    footer->_back_btn_act = app.ActionToConfirmAppEnd();
  }
  app.FadeInScene();
}

void MissingPage::StartFrame() {
  PageBase::StartFrame();
  Singleton<VekApp>::Instance().FadeInScene();
}

}  // namespace tovrik
