#include "src/core/util/UtilLoader.h"

#include "engine/testing/TestDriver.h"
#include "engine/ui/Image.h"
#include "server/Server.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekApp.h"
#include "src/core/VekDbg.h"
#include "src/net/curl/CurlConnection.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

#include <thread>

namespace tovrik {
namespace {

using ProjectDefine::SoundType;

TEST(LoaderTest, NamesAreMadeOfNumbers) {
  EXPECT_EQ(Util::CreateItemIconName(21, 123), "item_icon_021_000123_000_000");
  EXPECT_EQ(Util::CreateItemSmallIconName(21, 1234567, 2, 3), "item_icon_small_021_1234567_002_003");
  EXPECT_EQ(Util::GetSoundName(SoundType::Se, 2), "se_0002");
  EXPECT_EQ(Util::GetSoundName(SoundType::None, 2), "_0002");
  EXPECT_EQ(Util::GetZRDioramaDataWorldPath(-1), "ZR_Diorama_Data/World000999");
  EXPECT_EQ(Util::GetZRDioramaDataWorldPath(5), "ZR_Diorama_Data/World000005");
}

TEST(LoaderTest, OnlyRefusalsAndLostConnectionsAreErrors) {
  EXPECT_TRUE(Util::IsError_WebRequest(nullptr));
  for (const auto& [is_connected, status, is_error] : {std::tuple(true, 200, false),
                                                       {true, 304, false},
                                                       {true, 404, true},
                                                       {true, 599, true},
                                                       {false, 200, true}}) {
    const Util::WebReply reply{is_connected, status, ""};
    EXPECT_EQ(Util::IsError_WebRequest(&reply), is_error) << status;
  }
}

class AppLoaderTest : public testing::Test {
 protected:
  AppLoaderTest() { VekApp::Instance().CreateLocalizationTable(); }

  // Replies come in real time.
  void WaitFor(const std::function<bool()>& holds) {
    for (int i = 0; i < 2000 && !holds(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      app.Step();
    }
    ASSERT_TRUE(holds());
  }

  FreshDevice device;
  TestDriver app;
};

constexpr const char* DIALOG = "ErrorDialogCanvas/Window";

TEST_F(AppLoaderTest, OnePressRetriesAllFailedDownloads) {
  server::Settings settings;
  settings.port = 0;
  settings.content = device.folder / "content";
  server::Server server(settings);
  std::vector<std::string> loaded;
  for (const char* name : {"a.png", "b.png", ""})
    CoroutineHandler::StartStaticCoroutine(
        Util::DownloadResourceImage(*name ? server.Address() + "/data/" + name : "",
                                    [&](const std::string& bytes) { loaded.push_back(bytes); }));
  WaitFor([] { return VekApp::Instance().GetCurlConnection().GetLeft() == 0; });
  WaitFor([&] { return app.IsShown(DIALOG); });
  app.Wait(1);
  EXPECT_TRUE(loaded.empty());

  for (const char* name : {"a.png", "b.png"})
    platform::Storage::WriteFile(device.folder / "content" / name, name);
  EXPECT_EQ(app.TextOf(std::string(DIALOG) + "/Buttons/Button1/Text"), "リトライ");
  app.Tap(std::string(DIALOG) + "/Buttons/Button1");
  WaitFor([&] { return loaded.size() == 2; });
  EXPECT_NE(loaded[0], loaded[1]);
}

TEST_F(AppLoaderTest, ErrorReportNamesThePlaceAndLeavesAnOpenDialog) {
  VekDbg::ErrorReportDlg("データの読み込みに失敗しました", "/some/where/File.cpp", 7);
  const std::string code = VekApp::Instance().GetErrorDialog().GetVekErrorCode();
  EXPECT_TRUE(code.starts_with("8000-")) << code;
  VekDbg::ErrorReportDlg("リトライ", "Other.cpp", 8);
  EXPECT_EQ(VekApp::Instance().GetErrorDialog().GetVekErrorCode(), code);
  app.Wait(1);
  EXPECT_TRUE(app.TextOf(std::string(DIALOG) + "/Text").starts_with("データの読み込みに失敗しました"));
}

TEST_F(AppLoaderTest, LargeIconsClearTheOldPictureAtOnce) {
  Image& image = SceneObject::Create("Icon").Add<Image>();
  const auto old_picture = VekApp::NullSprite();
  image.SetSprite(old_picture);
  const Task unused = Util::SetItemIconImageAssetBundle(image, 1, 2);
  EXPECT_EQ(image.GetSprite(), old_picture);
  const Task unused_too = Util::SetItemLargeIconImageAssetBundle(image, 1, 2);
  EXPECT_EQ(image.GetSprite(), nullptr);
}

}  // namespace
}  // namespace tovrik
