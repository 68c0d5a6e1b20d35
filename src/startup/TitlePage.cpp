#include "src/startup/TitlePage.h"

#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "src/core/LanguageSelectView.h"
#include "src/core/VekApp.h"
#include "src/core/util/UtilBinding.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/Footer.h"

namespace tovrik {

ENGINE_COMPONENT(TitlePage)

void TitlePage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = Singleton<VekApp>::Instance();
  app.Reset();
  app.CrearPrevSceneData();
  app.AndroidBackBtnMgr().Reset();
  if (app.FooterObj()) {
    app.FooterObj()->SetActive(false);
    app.Footer()->_back_btn_act = app.ActionToConfirmAppEnd();
  }
  _version->SetText("Ver. " + VekApp::GetVerStr());
  Util::SetButtonAct(_start_button, [&app] { app.LoadScene("download"); });
  _language_manager->Initialize();
  Util::SetButtonAct(_language_button, [this] { _language_manager->ShowFirst(); });
  app.FadeInScene();
}

}  // namespace tovrik
