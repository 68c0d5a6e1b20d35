/*
 * Tests how the loader builds resource names, judges web replies, downloads pictures with a retry
 * question, reports errors in the dialog and sets item icons. The download tests talk to a server
 * in the same process that serves a folder of the fresh device. Each test sets its faults or files
 * before the load that meets them, then steps the app until the dialog, the callback or the task
 * handle shows the outcome.
 */
#include "src/content/UtilLoader.h"

#include "engine/graphics/Texture.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Image.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/net/curl/CurlConnection.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

#include <thread>

namespace tovrik {
namespace {

using ProjectDefine::SoundType;

// Numbers are padded to a least width, not cut: 123 becomes 000123, while 1234567 keeps its seven
// digits. Left-out numbers are written as 000, a sound type of None still leaves the underscore,
// and world -1 becomes 999.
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
  // The 304 row passes like 200, while the last row fails in spite of its 200, because a lost
  // connection outweighs the status.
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
    // The condition is tested before the first step and once more in the assertion, so it must
    // bear repeated calls. The 2000 rounds sleep for at least four seconds in total before the
    // wait fails.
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

class PictureDownloads : public AppLoaderTest {
 protected:
  PictureDownloads() {
    for (const char* name : {"a.png", "b.png"}) Put(name, Texture::White()->EncodePng());
  }
  void Put(const std::string& name, const std::string& bytes) {
    platform::Storage::WriteFile(device.folder / "content" / name, bytes);
  }
  // The fault is taken by value so that the path can be added to it. The server knows the file
  // content/a.png as /data/a.png.
  void Fail(const std::string& name, boost::json::object fault) {
    fault["path"] = "/data/" + name;
    server.GetFaults().Add(fault);
  }
  TaskHandle Load(const std::string& name) {
    return CoroutineHandler::StartStaticCoroutine(
        Util::DownloadResourceImage(name.empty() ? "" : server.Address() + "/data/" + name,
                                    [&](const std::string& bytes) { loaded.push_back(bytes); }));
  }
  void WaitForQuestion() {
    WaitFor([&] { return app.IsShown(DIALOG); });
    app.Wait(1);
  }
  void Press() { app.Tap(std::string(DIALOG) + "/Buttons/Button1"); }

  // Being a member of the derived class, the server starts after the device whose folder it serves
  // and stops before that is gone. Port 0 lets the system pick a free port, so addresses must come
  // from Address().
  server::Server server{{.port = 0, .content = device.folder / "content"}};
  std::vector<std::string> loaded;
};

TEST_F(PictureDownloads, OnePressRetriesAllThatFailed) {
  Fail("a.png", {{"status", 500}});
  Fail("b.png", {{"text", "<html>Log in to the network"}});
  for (const char* name : {"a.png", "b.png", ""}) Load(name);
  // Both failures have to be in before the press, or one of them could miss the shared retry.
  WaitFor([] { return VekApp::Instance().GetCurlConnection().GetLeft() == 0; });
  WaitForQuestion();
  EXPECT_TRUE(loaded.empty());
  EXPECT_EQ(app.TextOf(std::string(DIALOG) + "/Buttons/Button1/Text"), "リトライ");
  Press();
  WaitFor([&] { return loaded.size() == 2; });
}

TEST_F(PictureDownloads, AskAgainWhenAnotherFailureTookTheDialog) {
  Fail("a.png", {{"status", 500}, {"times", 2}});
  Load("a.png");
  WaitForQuestion();
  VekApp& application = VekApp::Instance();
  application
      .ShowErrorDialog(GetTextData("閉じる"), ErrorDialog::DialogType::TYPE_BUTTON_ONE,
                       ErrorDialog::FadeType::TYPE_LIGHT)
      .SetButton1(GetTextData("閉じる"), [] {});
  // The other dialog has put an empty action on the button, so this press only closes it and
  // cannot count as a retry.
  app.Step();
  Press();
  // Without this wait the next one could take the dialog that is still open for the new question.
  WaitFor([&] { return !app.IsShown(DIALOG); });
  WaitForQuestion();
  Press();
  WaitFor([&] { return loaded.size() == 1; });
}

// Nobody could ever answer the question.
TEST_F(PictureDownloads, GoOnWithoutWhatIsGoneForGood) {
  // A missing file ends the task without a press. The damaged one arrives but is no picture, so it
  // asks once, and the task ends after the retry has fetched the same bytes. Neither reaches the
  // callback, so the handles are watched instead.
  const TaskHandle gone = Load("nothing.png");
  WaitFor([&] { return gone.IsCompleted(); });
  Put("damaged.png", "no picture");
  const TaskHandle damaged = Load("damaged.png");
  WaitForQuestion();
  Press();
  WaitFor([&] { return damaged.IsCompleted(); });
  EXPECT_TRUE(loaded.empty());
}

TEST_F(AppLoaderTest, ErrorReportNamesThePlaceAndLeavesAnOpenDialog) {
  VekDbg::ErrorReportDlg(GetTextData("データの読み込みに失敗しました"), "no data", "/some/where/File.cpp", 7);
  const std::string code = VekApp::Instance().GetErrorDialog().GetVekErrorCode();
  EXPECT_TRUE(code.starts_with("8000-")) << code;
  // The second report comes while the first is open, so code and text must stay those of the
  // first.
  VekDbg::ErrorReportDlg(GetTextData("リトライ"), "no answer", "Other.cpp", 8);
  EXPECT_EQ(VekApp::Instance().GetErrorDialog().GetVekErrorCode(), code);
  app.Wait(1);
  EXPECT_TRUE(app.TextOf(std::string(DIALOG) + "/Text").starts_with("データの読み込みに失敗しました"));
}

TEST_F(AppLoaderTest, LargeIconsClearTheOldPictureAtOnce) {
  Image& image = SceneObject::Create("Icon").Add<Image>();
  const auto old_picture = VekApp::NullSprite();
  image.SetSprite(old_picture);
  // Neither check lets the app step after the call, so the large variant has to clear the sprite
  // within the call itself, while the small one leaves it.
  const Task unused = Util::SetItemIconImageAssetBundle(image, 1, 2);
  EXPECT_EQ(image.GetSprite(), old_picture);
  const Task unused_too = Util::SetItemLargeIconImageAssetBundle(image, 1, 2);
  EXPECT_EQ(image.GetSprite(), nullptr);
}

}  // namespace
}  // namespace tovrik
