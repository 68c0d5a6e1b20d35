/*
 * Runs the app on a device whose storage fails it: a data folder that can't be used, a damaged
 * user file and a full disk. Each test brings about the fault in the real files, goes through the
 * screens as a user would, and then checks both what is shown and what is on the disk. The order
 * matters, since the fault has to be there before the step that reads or writes.
 */
#include "platform/Preferences.h"
#include "src/app/Acknowledgment.h"
#include "src/app/NewsReadData.h"
#include "src/core/AppSettingData.h"
#include "src/core/OneDateOnlySettingData.h"
#include "src/core/util/SavedRecord.h"
#include "src/net/UserData.h"
#include "src/net/UserProfile.h"
#include "src/works/DioramaSlotService.h"
#include "tests/app/Journey.h"

namespace tovrik {
namespace {

class BadDevice : public Journey {};

TEST_F(BadDevice, NamesTheFolderThatItCantUse) {
  const std::filesystem::path folder = platform::Storage::DataFolder();
  // An ordinary file takes the folder's place, so nothing can be created under that path.
  std::filesystem::remove_all(folder);
  std::ofstream(folder) << "in the way";
  app.ExpectError("can't be");
  app.LoadScene("Splash");
  WaitToSee("ErrorDialogCanvas/Window");
  app.TakePicture("bad-folder");
  EXPECT_NE(app.TextOf("ErrorDialogCanvas/Window/Text").find(folder.string() + "\n"), std::string::npos);
  EXPECT_EQ(app.TextOf("Popups"), "");

  // The obstacle is still there, so trying again must bring the same error back. Only the second
  // try, after the removal, may go on.
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Wait(0.3f);
  WaitToSee("ErrorDialogCanvas/Window");
  std::filesystem::remove(folder);
  const std::string settings = VekPath::GetDataPath("AppSetting.dat");
  platform::Storage::WriteFile(settings, "{}");  // the folder is back, with what was in it
  // Written after the app has started, so finding the value below proves that the preferences are
  // read anew on a retry.
  platform::Storage::WriteFile(folder / "preferences.json", R"([{"Key":"kept","Value":"yes"}])");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitToSee("Layer/Caution");
  EXPECT_FALSE(app.IsShown("ErrorDialogCanvas"));
  EXPECT_EQ(SavedText::Read(settings), "{}");
  EXPECT_EQ(platform::Preferences::GetText("kept"), "yes");
}

TEST_F(BadDevice, StartsAnewWhenItsUserIsDamaged) {
  Start();
  GoHomeAsNewUser();
  const int user_id = UserData::Instance()._user_data.user_id;
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  const std::string file = UserData::GetUserDataPath();
  // Keeps the first 100 bytes, so the file is there but its content breaks off.
  const std::string damaged = platform::Storage::ReadFile(file)->substr(0, 100);
  platform::Storage::WriteFile(file, damaged);
  // A backup already has this name. It must not be overwritten, so the damaged file has to go to
  // .old2.
  platform::Storage::WriteFile(file + ".old", "an earlier one");
  ZRDiorama::MODEL diorama;
  diorama.slot_num = 1;
  const std::string work = DioramaSlotService::GetZRDioramaDataPath(1);
  // A work in slot 1 from before the damage, which must outlive the change of user.
  WriteDocument(diorama, work);

  app.Tap("Root/Start");
  WaitToSee("ConfirmDialog/Window");
  app.TakePicture("bad-user");
  EXPECT_EQ(platform::Storage::ReadFile(file + ".old"), "an earlier one");
  EXPECT_EQ(platform::Storage::ReadFile(file + ".old2"), damaged);
  app.Tap("ConfirmDialog/Window/Buttons/Close");
  TapWhenSeen("AccountChoice/Window/Choices/New");
  EnterName("みどり");
  TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button1");  // the works come along
  WaitForPage("Home");
  // A greater id shows that a new user was made and the damaged one wasn't read back.
  EXPECT_GT(UserData::Instance()._user_data.user_id, user_id);
  EXPECT_TRUE(VekPath::FileExists(work));
}

TEST_F(BadDevice, KeepsWhatItCantWriteForThisRun) {
  Start();
  VekApp& device = VekApp::Instance();
  const auto have_lasted = [&] {
    device.LoadScene("Title");  // reads everything again
    app.Wait(1);
    WaitForPage("Title");
    // Drops what is held in memory, so the agreement checked below has to come from what was
    // saved.
    Acknowledgment::Instance().DeleteAcknowledgmentData();
    EXPECT_EQ(CurrentLanguage(), LocalizationType::De);
    EXPECT_FALSE(device.GetOneDateOnlySettingData().ShouldShowMissingPartsReleaseDialog());
    EXPECT_TRUE(device.GetNewsReadData().IsRead(5));
    EXPECT_TRUE(Acknowledgment::Instance().IsAgreed("7"));
    EXPECT_EQ(UserProfile::ReadUserProfile()._honorId, 12);
  };
  app.ExpectError("can't be written");
  {
    // Writes fail until the end of this block. The first have_lasted() runs inside it, so the
    // values must survive a reload without the disk; the second runs after it, when they can be
    // written.
    const FullDisk disk;
    app.Tap("Safe/Buttons/Language");
    app.Tap("LanguageSelectView/Window/Languages/De");
    app.Tap("LanguageSelectView/Window/Close");
    app.Wait(0.4f);
    EXPECT_TRUE(app.TextOf("Popups").starts_with("Kein Speicherplatz"));
    device.GetOneDateOnlySettingData().should_show_missing_parts_release_dialog = 1;
    device.GetOneDateOnlySettingData().Save();
    device.GetNewsReadData().AddReadId(5);
    device.GetNewsReadData().Save(false);
    Acknowledgment::Instance().Agree("7");
    UserProfile::SetHonorId(12);
    have_lasted();
  }
  app.TakePicture("full-disk");
  have_lasted();  // and is written by now
  // Reading back alone wouldn't show this, as the values could still come from memory.
  for (const char* name :
       {"AppSetting", "OneDateOnlySetting", "news_read_file", "acknowledgment", "user_profile"})
    EXPECT_TRUE(VekPath::FileExists(VekPath::GetDataPath(std::string(name) + ".dat"))) << name;
}

}  // namespace
}  // namespace tovrik
