#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "platform/ActivityBridge.h"
#include "platform/Permissions.h"
#include "src/app/VekApp.h"
#include "src/ui/GotoSettingDialogView.h"
#include "src/ui/NameChangeDialogView.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class NameDialogTest : public testing::Test, public NameChangeDialogView::INameChangeDialogView {
 protected:
  NameDialogTest() {
    app.LoadScene("RecordingA");
    Open();
  }
  void Open() {
    NameChangeDialogView& dialog = NameChangeDialogView::Create(this);
    dialog.SetData("みどり");
    dialog.Show();
    // Gives the dialog time to open before a test taps on it.
    app.Wait(0.4f);
  }
  void OnDecide(const std::string& new_name) override { names.push_back(new_name); }
  void EnterName(const std::string& text) {
    app.Tap("Window/Input/Field");
    app.Type(text);
  }
  std::string Name() { return app.Get<InputField>("Window/Input/Field").GetText(); }
  bool IsOpen() { return app.IsShown("NameChangeDialogView"); }

  App app{{.width = 720, .height = 1280, .draws = true}};
  std::vector<std::string> names;
};

// The blank in front of the typed name is there on purpose: it must come through both steps
// untrimmed, up to the listener.
TEST_F(NameDialogTest, AsksForTheNameAndThenWhetherItIsRight) {
  app.TakePicture("NameDialog.empty");
  EnterName(" そら");
  app.TakePicture("NameDialog.input");
  app.Tap("Window/Input/Decide");
  app.Step();
  app.TakePicture("NameDialog.confirm");
  EXPECT_EQ(app.TextOf("Window/Confirm/Before"), "みどり");
  EXPECT_EQ(app.TextOf("Window/Confirm/After"), " そら");
  app.Tap("Window/Confirm/Cancel");
  EXPECT_EQ(Name(), " そら") << "going back keeps what was typed";
  app.Tap("Window/Input/Decide");
  app.Tap("Window/Confirm/Decide");
  EXPECT_EQ(names, std::vector<std::string>{" そら"});
  // The name is handed over within the tap, but the dialog is gone only after a further step.
  app.Step();
  EXPECT_FALSE(IsOpen());
}

TEST_F(NameDialogTest, TakesOnlyWhatMayStandInAName) {
  EXPECT_FALSE(app.IsShown("Window/Input/Decide"));
  // An ordinary blank and the wide one of Japanese text, U+3000. Together they still count as
  // empty, so the button stays hidden.
  EnterName(" \u3000");
  EXPECT_FALSE(app.IsShown("Window/Input/Decide")) << "blanks are no name";
  // Typing adds to what is in the field, so the blanks have to be taken out first.
  app.Get<InputField>("Window/Input/Field").SetText("");
  // The emoji, the star and the zero-width space are dropped one by one, and the letters around
  // them stay.
  EnterName("a😀b☆\u200Bc");
  EXPECT_EQ(Name(), "abc");
  EXPECT_TRUE(app.IsShown("Window/Input/Decide"));
  // abc and nine digits would be 12 characters. The field keeps the first 10, so 8 and 9 are lost,
  // and a message names the limit.
  EnterName("123456789");
  EXPECT_EQ(Name(), "abc1234567");
  app.TakePicture("NameDialog.long");
  EXPECT_EQ(app.TextOf("Window/Input/Problem"), "名前は10文字までです。");
}

TEST_F(NameDialogTest, KeepsTheNameWhenItIsClosedOrTheSame) {
  EnterName("みどり");
  app.Tap("Window/Input/Decide");
  // Confirming the name that is already set closes the dialog like any other, but the listener
  // isn't called; the empty list at the end proves it for both halves of the test.
  app.Tap("Window/Confirm/Decide");
  app.Step();
  EXPECT_FALSE(IsOpen());

  Open();
  EnterName("そら");
  app.Tap("Window/Input/Decide");
  // Pressed in the confirming step, where Cancel would only go back to the typing.
  app.Back();
  app.Wait(0.4f);
  EXPECT_FALSE(IsOpen()) << "the back key closes the whole dialog";
  EXPECT_TRUE(names.empty());
}

// ---- Missing permissions ----------------------------------------------------------------------

struct Device : platform::ProjectZRActivity {
  void OpenSetting() override { ++opened; }
  // Static, because the instance is handed over to the activity's owner and the test keeps no
  // pointer to it. The count outlives the instance and has to be set back to 0 before use.
  inline static int opened = 0;
};

// Both dialogs have the same buttons and the same course, so one walk serves for either class.
template <class Dialog>
void GoThroughSettingDialog(App& app, const std::string& picture) {
  Dialog dialog;
  int closed = 0;
  dialog.ShowDialog([&] { ++closed; });
  app.Wait(0.4f);
  app.TakePicture(picture);
  Device::opened = 0;
  app.Tap("Buttons/Goto");
  EXPECT_EQ(Device::opened, 1);
  EXPECT_FALSE(dialog.IsEnd) << "it waits until the user is back";
  app.Tap("Buttons/Cancel");
  // IsEnd turns true within the tap, while the callback waits until the dialog has closed, 0.4
  // seconds later. Code that polls IsEnd therefore goes on earlier than code that waits for the
  // callback.
  EXPECT_TRUE(dialog.IsEnd);
  EXPECT_EQ(closed, 0);
  app.Wait(0.4f);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(app.IsShown("Buttons/Goto"));

  // The temporary is destroyed at the end of this statement, and its dialog has to vanish with it.
  Dialog().ShowDialog();
  EXPECT_FALSE(app.IsShown("Buttons/Goto")) << "nobody is left to hear its buttons";
}

TEST(GotoSettingDialog, LeadsToTheSettingsOfTheDevice) {
  App app{{.width = 720, .height = 1280, .draws = true}};
  platform::ProjectZRActivity::SetInstance(std::make_unique<Device>());
  app.LoadScene("RecordingA");
  GoThroughSettingDialog<GotoSettingDialogView::GotoSettingDialogViewClass>(app, "GotoSetting.photos");
  GoThroughSettingDialog<GotoSettingDialogView::GotoCameraSettingDialogViewClass>(app, "GotoSetting.camera");
  // Takes the counting activity out again, since the instance is shared by the whole process and
  // would reach into later tests.
  platform::ProjectZRActivity::SetInstance(nullptr);
}

TEST(DeviceSettings, SwitchWhatTheAppMayUse) {
  using platform::Permissions;
  App app{{.width = 720, .height = 1280, .draws = true}};
  app.LoadScene("RecordingA");
  GotoSettingDialogView::GotoAppSetting();
  app.Wait(0.4f);
  app.TakePicture("DeviceSettings");
  // The permissions start as granted, so the first tap takes one away and the second gives it
  // back, which leaves the device as it was.
  for (const auto& [row, permission] : {std::pair("Camera", Permissions::CAMERA),
                                        {"Photos", Permissions::WRITE_GALLERY},
                                        {"Notifications", Permissions::NOTIFICATIONS}}) {
    const std::string path = std::string("DeviceSettings/Window/Rows/") + row + "/Switch";
    app.Tap(path);
    EXPECT_EQ(Permissions::Check(permission), platform::Permission::Denied) << row;
    app.Tap(path);
    EXPECT_EQ(Permissions::Check(permission), platform::Permission::Granted) << row;
  }
  app.Back();
  app.Wait(0.4f);
  EXPECT_FALSE(app.IsShown("DeviceSettings"));
}

}  // namespace
}  // namespace tovrik
