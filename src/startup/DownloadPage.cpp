#include "src/startup/DownloadPage.h"

#include "engine/text/Text.h"
#include "src/core/Localization.h"
#include "src/core/VekApp.h"
#include "src/ui/AndroidBackButtonMgr.h"

namespace tovrik {

ENGINE_COMPONENT(DownloadPage)

void DownloadPage::StartFrame() {
  PageBase::StartFrame();
  VekApp& app = Singleton<VekApp>::Instance();
  app.CrearPrevSceneData();
  app.AndroidBackBtnMgr().SetEnableByPage(false);
  if (app.FooterObj()) app.FooterObj()->SetActive(false);
  app.FadeInScene();
  StartTask(Connect());
}

// Whatever fails shows its own dialog, which leads back to the title.
Task DownloadPage::Connect() {
  VekApp& app = Singleton<VekApp>::Instance();
  ShowState("サーバーに接続しています");
  co_await app.StartApplicationFirstConnection_Enumerator();
  if (!app.IsEndFirstConnection()) co_return;
  ShowState("ログインしています");
  co_await app.LoginGame_AndEndWait();
  if (!VekApp::IsLoginGame()) co_return;
  app.OnEndCoreDataInstall();
  app.OnEndInstall();
  app.LoadScene("Home");
}

void DownloadPage::ShowState(const std::string& key) {
  Singleton<VekApp>::Instance().GetTextData(key)->Apply_ToUI(_state);
}

}  // namespace tovrik
