/*
 * Drives the settings dialog by touch, as a user would, and compares it with what is stored. The
 * fixture starts the app in a plain scene and opens the dialog from the footer; Row() then scrolls
 * a row into view and gives its path for taps and drags. Saved() reads the stored settings into a
 * new object, so a value that only changed in memory doesn't pass. Opening and closing take a
 * moment, hence the short waits.
 */
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "platform/Storage.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/ui/SoundManager.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class AppSettingDialogTest : public testing::Test {
 protected:
  AppSettingDialogTest() {
    app.LoadScene("RecordingA");
    app.Wait(0.5f);
    VekApp::Instance().Footer()->OpenAppSettingDialog();
    app.Wait(0.4f);
  }
  // Brings a row into view.
  std::string Row(const std::string& name) {
    auto& view = app.Get<ScrollView>("AppSettingManager/Window/Rows");
    const std::string path = "AppSettingManager/Window/Rows/Viewport/Content/" + name;
    // The distance the list can scroll; it divides below, so the rows must be taller than the
    // window that shows them.
    const float height = view._content->Rect().Height() - view._viewport->Rect().Height();
    const SceneObject& row = app.Object(path);
    const float above = view._content->ToLocal(row.Position()).y + 200;
    // Position 1 is the top and 0 the end. The row is put 200 below the upper edge where the list
    // allows it: with 1000 to scroll, a row at -700 gives above = -500 and position 0.5. Rows near
    // either end are clamped.
    view.SetNormalizedPosition(Vec2(0, std::clamp(1 + above / height, 0.0f, 1.0f)));
    app.Step(2);
    return path;
  }
  static AppSettingData Saved() {
    AppSettingData saved;
    saved.LoadSettingData();
    return saved;
  }
  void Close() {
    app.Tap("AppSettingManager/Window/Close");
    app.Wait(0.4f);
  }

  App app{{.width = 720, .height = 1280, .draws = true}};
};

TEST_F(AppSettingDialogTest, KeepsEverySettingOverARestart) {
  app.TakePicture("Settings.top");
  const std::pair<const char*, float AppSettingData::*> sliders[] = {
      {"MasterVolume", &AppSettingData::master_volume},
      {"BgmVolume", &AppSettingData::bgm_volume},
      {"SeVolume", &AppSettingData::se_volume},
      {"VoiceVolume", &AppSettingData::voice_volume},
      {"DioramaSpeed", &AppSettingData::diorama_camera_speed},
      {"FigureSpeed", &AppSettingData::figure_camera_speed}};
  const std::pair<const char*, int AppSettingData::*> switches[] = {
      {"DioramaX", &AppSettingData::is_diorama_camera_vector_x},
      {"DioramaY", &AppSettingData::is_diorama_camera_vector_y},
      {"FigureX", &AppSettingData::is_figure_camera_vector_x},
      {"FigureY", &AppSettingData::is_figure_camera_vector_y}};
  std::vector<float> chosen;
  for (const auto& [name, value] : sliders) {
    // Each handle is dragged 15 further than the one before, by 20, 35, 50 and so on, so that the
    // values differ. If two settings were mixed up in the file, equal values would hide it; the
    // count below makes sure there are none.
    app.Drag(Row(name) + "/Slider/Handles/Handle", {20 + 15 * static_cast<float>(chosen.size()), 0});
    chosen.push_back(app.Get<Slider>(Row(name) + "/Slider").Value());
    EXPECT_EQ(std::count(chosen.begin(), chosen.end(), chosen.back()), 1) << name;
  }
  for (const auto& [name, value] : switches) {
    app.Tap(Row(name) + "/Switch");
    app.TakePicture(std::string("Settings.") + name);
  }
  Row("Reset");
  app.TakePicture("Settings.end");
  Close();

  // Read after closing, and compared exactly: a float must come back from the file as it went in.
  const AppSettingData saved = Saved();
  for (size_t i = 0; i < chosen.size(); ++i)
    EXPECT_EQ(saved.*sliders[i].second, chosen[i]) << sliders[i].first;
  for (const auto& [name, value] : switches) EXPECT_EQ(saved.*value, 1) << name;

  VekApp::Instance().Footer()->OpenAppSettingDialog();
  app.Wait(0.4f);
  app.Tap(Row("Reset"));
  Close();
  // A new object that has loaded nothing holds the defaults, which saves repeating them here.
  const AppSettingData defaults;
  for (const auto& [name, value] : sliders) EXPECT_EQ(Saved().*value, defaults.*value) << name;
  for (const auto& [name, value] : switches) EXPECT_EQ(Saved().*value, 0) << name;
}

TEST_F(AppSettingDialogTest, LetsHearHowLoudEffectsAndVoicesAre) {
  // The music has to be silent, or the tap would hear it and take it for the sample sound.
  VekApp::Instance().GetAppSettingData().bgm_volume = 0;
  VekApp::Instance().Sound()->ChangeVolumeBGM(-1);
  AudioTap tap;
  const auto is_heard = [&] {
    app.Wait(0.2f);
    // One sample above the threshold is enough, looked for in the first channel only.
    return std::ranges::any_of(tap.Read(), [](const auto& sample) { return sample[0] > 0.01f; });
  };
  for (const char* name : {"SeVolume", "VoiceVolume"}) {
    app.Press(Row(name) + "/Slider/Handles/Handle");
    app.Wait(0.2f);
    // Throws away what was heard up to now, so that the next reading covers only the move.
    tap.Read();
    app.Move({60, 0});
    // The sample sound comes when the handle is let go, not while it moves.
    EXPECT_FALSE(is_heard()) << name;
    app.Release();
    EXPECT_TRUE(is_heard()) << name;
    // Lets the sound die away, or the next slider would seem to play one while it is moved.
    app.Wait(1.5f);
  }
}

TEST_F(AppSettingDialogTest, ScrollsFromAnywhereWithoutChangingASetting) {
  const AppSettingData& setting = VekApp::Instance().GetAppSettingData();
  const float volume = setting.se_volume;
  const auto& rows = app.Get<ScrollView>("AppSettingManager/Window/Rows");
  // The drag starts on the slider but beside its handle, so it has to move the list and leave the
  // volume alone.
  app.Drag("Content/SeVolume/Slider/Handles", {0, 200});
  EXPECT_EQ(setting.se_volume, volume);
  EXPECT_LT(rows.NormalizedPosition().y, 0.9f);
}

TEST_F(AppSettingDialogTest, SpeaksAnotherLanguageAtOnce) {
  app.Tap(Row("Language"));
  VekApp::Instance().Footer()->Logout();  // as after an error
  app.Wait(0.4f);
  VekApp::Instance().Footer()->OpenAppSettingDialog();
  app.Wait(0.4f);
  // The logout closed the dialog with the language list open above it; the list must not come back
  // with the new dialog.
  EXPECT_FALSE(app.IsShown("LanguageSelectView"));
  app.Tap(Row("Language"));
  app.Step();
  app.TakePicture("Settings.language");
  app.Tap("Languages/De");
  app.Back();
  app.Step();
  app.TakePicture("Settings.german");
  // The title has changed without the dialog being opened again.
  EXPECT_EQ(app.TextOf("AppSettingManager/Window/Title"), "App-Einstellungen");
  EXPECT_EQ(Saved().GetLocalizationType(), LocalizationType::De);
}

TEST_F(AppSettingDialogTest, DeletesTheContentWhenItIsToArriveInAnotherWay) {
  // Any file in the install folder will do to show whether the content was deleted.
  const std::string installed = VekPath::GetInstallDataPath_SimpleNoHash("") + "/table";
  platform::Storage::WriteFile(installed, "rows");
  app.Tap(Row("DownloadAll") + "/Switch");
  app.Wait(0.4f);
  app.TakePicture("Settings.download");
  // Going back from the question refuses it: the switch returns to its old place and the file
  // stays.
  app.Back();
  app.Wait(0.4f);
  EXPECT_FALSE(app.Get<Toggle>(Row("DownloadAll") + "/Switch").Value());
  EXPECT_TRUE(VekPath::FileExists(installed));

  app.Tap(Row("DownloadAll") + "/Switch");
  app.Wait(0.4f);
  app.Tap("Other/ConfirmDialog/Window/Buttons/OK");
  // Agreeing leads to the title scene, and only there is the file expected to be gone.
  app.WaitFor("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  EXPECT_FALSE(VekPath::FileExists(installed));
  EXPECT_EQ(Saved().GetDataDownloadMode(), AppSettingData::DATA_DOWNLOAD_MODE::FULL);
}

}  // namespace
}  // namespace tovrik
