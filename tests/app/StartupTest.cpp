#include "server/Server.h"
#include "src/core/AppSettingData.h"
#include "src/core/BootSetting.h"
#include "src/core/VekApp.h"
#include "src/net/UserIcon.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

#include <thread>

namespace tovrik {
namespace {

TEST(Startup, LeadsToTheTitle) {
  App app({.draws = true});
  app.LoadScene("Splash");
  app.Step(10);
  app.TakePicture("splash");
  app.WaitFor("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  app.Wait(0.5f);
  app.TakePicture("title");
  EXPECT_EQ(app.TextOf("Root/Text"), "タップしてスタート");

  // The back key asks before the app ends.
  app.Back();
  app.Step();
  app.TakePicture("quit");
  app.Tap("AppEndConfirmationDialog/Dialog/Window/Buttons/CanselButton");
  app.Step(2);
  EXPECT_FALSE(app.IsShown("AppEndConfirmationDialog"));
  app.Back();
  app.Back();
  app.Step(2);
  EXPECT_FALSE(app.IsShown("AppEndConfirmationDialog"));
  EXPECT_FALSE(Engine::IsQuitting());
}

// From the title over the server to home, to another page and back.
TEST(Startup, LeadsHome) {
  server::Server server({.port = 0});
  App app({.draws = true});
  BootSettingData& addresses = BootSetting::Data();
  addresses.SetApiServerUrl(server.Address() + "/api");
  addresses.SetHtmlServerUrl(server.Address() + "/pages");
  const auto wait_for_page = [&](const std::string& name) {
    VekApp& vek = Singleton<VekApp>::Instance();
    app.WaitFor(
        name,
        [&] {
          std::this_thread::sleep_for(std::chrono::milliseconds(2));  // the server's turn
          return VekApp::GetActiveScene() == name && !vek.IsFade(-1);
        },
        2000);
  };
  app.LoadScene("Title");
  app.Tap("Root/Start");
  wait_for_page("download");
  app.TakePicture("connecting");
  wait_for_page("Home");
  app.TakePicture("home");

  VekApp& vek = Singleton<VekApp>::Instance();
  EXPECT_TRUE(VekApp::IsLoginGame());
  EXPECT_EQ(vek.TermsVer, "1");
  EXPECT_EQ(vek.GetCCV_Local(), "1");
  EXPECT_FALSE(UserIcon::IconURLPrefix.empty() || UserIcon::IconURLPrefix.ends_with('/'));

  vek.LoadScene("shop");
  wait_for_page("shop");
  app.TakePicture("missing-page");
  app.Back();
  wait_for_page("Home");
}

}  // namespace
}  // namespace tovrik
