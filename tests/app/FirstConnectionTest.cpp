/*
 * Runs the app's first connection against servers that the tests start themselves. It checks that
 * the connection isn't over until the settings could be read, and what then happens to content
 * already installed. A test must set the address before connecting; the task then runs while the
 * test waits, and its end has to agree with what VekApp reports.
 */
#include "server/Codec.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "tests/app/App.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class FirstConnection : public testing::Test {
 protected:
  FirstConnection() { _app.LoadScene("RecordingA"); }
  TaskHandle Connect() {
    return CoroutineHandler::StartStaticCoroutine(
        VekApp::Instance().StartApplicationFirstConnection_Enumerator());
  }
  void WaitForEnd(const TaskHandle& task) {
    WaitForServer(_app, "the settings", [&] { return !task.IsRunning(); });
    EXPECT_TRUE(VekApp::Instance().IsEndFirstConnection());
  }
  static void UseServer(const std::string& address) { BootSetting::Data().SetApiServerUrl(address); }

  App _app;
};

TEST_F(FirstConnection, AsksAgainUntilTheSettingsAreWhole) {
  using server::ToBase64;
  const std::string vector = ToBase64(std::string(16, 'v'));
  // One reply has no "res", one has a "res" that isn't Base64, and two hold objects that don't
  // yield settings.
  const std::string damaged[] = {
      R"({})",
      R"({"res":"%%%"})",
      serialize(boost::json::object{{"res", ToBase64(R"({"a":"","b":")" + vector + R"(","c":"AAAA"})")}}),
      serialize(boost::json::object{{"res", ToBase64(R"({"a":"AAAA","b":")" + vector + R"(","c":"AAAA"})")}}),
  };
  ScriptedServer broken;
  for (const std::string& reply : damaged) broken.Answer("app/setting", {.res = reply});
  UseServer(broken.Address());
  _app.ExpectError("ERROR end_point:app/setting");
  const TaskHandle task = Connect();
  server::Server whole({.port = 0});
  for (size_t tries = 1; tries <= std::size(damaged); ++tries) {
    WaitForServer(_app, "the error dialog", [&] { return _app.IsShown("ErrorDialogCanvas"); });
    // One request for each try: nothing is asked again until the button is tapped.
    EXPECT_EQ(broken.Count("app/setting"), tries);
    EXPECT_FALSE(VekApp::Instance().IsEndFirstConnection());
    // Changed before the last tap, so that only the final try reaches the server with whole
    // settings.
    if (tries == std::size(damaged)) UseServer(whole.Address() + "/api");
    _app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
    // Gives the old dialog time to go, lest the next wait take it for the new one.
    _app.Step(3);
  }
  WaitForEnd(task);
  EXPECT_EQ(VekApp::Instance().TermsVer, "1");
}

// Content of another version than the server's goes, to be fetched anew.
TEST_F(FirstConnection, ForgetsContentOfAnotherVersion) {
  const std::string installed = VekPath::GetInstallDataPath_SimpleNoHash("") + "/table";
  struct Case {
    const char* stamp;
    bool is_kept;
  };
  // The order matters, as each run leaves its stamp behind: the second finds "3" saved by the
  // first and keeps the file, and "4" then differs.
  for (const Case& example : {Case{"3", false}, Case{"3", true}, Case{"4", false}}) {
    // Written anew each time, since the run before may have removed it.
    platform::Storage::WriteFile(installed, "rows");
    server::Server server({.port = 0, .ccv = example.stamp});
    UseServer(server.Address() + "/api");
    WaitForEnd(Connect());
    EXPECT_EQ(VekPath::FileExists(installed), example.is_kept) << example.stamp;
    AppSettingData saved;
    saved.LoadSettingData();
    EXPECT_EQ(saved.ccv, example.stamp);
  }
}

}  // namespace
}  // namespace tovrik
