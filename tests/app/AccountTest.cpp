/*
 * Plays the moving, linking, losing and deleting of an account through the app's own interface,
 * against a real server that runs beside it. A second device is imitated by pointing storage at a
 * neighbouring data folder, while the process and its singletons live on. Tests either walk in
 * from the title as a new user or open a plain page and log in directly. They then tap through
 * dialogs and compare what the screen, the user's file and the server's faults and counts show.
 * Whatever depends on a reply is waited for before the next tap, since the app and the server run
 * side by side.
 */
#include "engine/input/Clipboard.h"
#include "engine/ui/Text.h"
#include "platform/Desktop.h"
#include "server/Clock.h"
#include "src/app/Footer.h"
#include "src/app/UserLogin.h"
#include "src/content/MDataMgr.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/net/IndividualNoticeUtil.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/UserProfile.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/UserApi.h"
#include "src/startup/AccountTransfer.h"
#include "src/works/DioramaSlotService.h"
#include "tests/Client.h"
#include "tests/Noon.h"
#include "tests/app/BrowserPage.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/Journey.h"
#include "tests/app/ScriptedServer.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

// Between the server and the data folders of two devices.
class AccountTest : public Journey {
 protected:
  // The opener is static state and would outlive the test, together with a lambda that refers to
  // locals of the test.
  ~AccountTest() override { platform::Desktop::SetOpener(nullptr); }

  // The name replaces the last part of the current data folder, so calls can follow each other:
  // "second" leads to the neighbour and "data" back to the first device. Both share one cache
  // folder.
  static void UseDevice(const std::string& name) {
    const std::filesystem::path devices = platform::Storage::DataFolder().parent_path();
    platform::Storage::SetFolders(devices / name, devices / "cache");
    VekPath::Init();
    // The login belongs to a singleton and not to the folder, so it would otherwise carry over
    // from the former device.
    UserLogin::Instance().Logout();
  }
  // Logging out first makes a repeated call ask the server again instead of finding the old login.
  // The answer is read once the coroutine has ended, so false means that the login ran to its end
  // without success; an error dialog may then be open.
  bool LogIn() {
    UserLogin::Instance().Logout();
    const TaskHandle login = CoroutineHandler::StartStaticCoroutine(ConnectAndLogIn());
    WaitForServer(app, "the login", [&] { return !login.IsRunning(); });
    return UserLogin::Instance().IsLogin();
  }
  // After the condition holds, the app runs on for another 0.4 seconds, so that the next tap
  // doesn't fall into the very frame in which the answer came.
  void Answered(const std::string& what, const std::function<bool()>& holds) {
    WaitForServer(app, what, holds);
    app.Wait(0.4f);
  }
  // Skips the title and thus any login: tests that start here call LogIn() themselves.
  void OpenPage() {
    app.LoadScene("RecordingA");
    app.Wait(0.5f);
  }
  // The row is the last part of the path below Menu3/Rows, such as "Transfer" or "Delete".
  void OpenSettings(const char* row) {
    OpenMenu();
    app.Tap("sub_buttons/Settings");
    app.Step();
    app.Tap(std::string("Menu3/Rows/") + row);
    app.Wait(0.4f);
  }
  // The user's part in the browser, as far as the address that leads back to the app.
  void LogInWithBrowser(const std::string& button) {
    std::string page;
    // Returning true tells the app that a browser has opened. With false it shows the address in a
    // dialog instead, which another test below relies on.
    platform::Desktop::SetOpener([&](const std::string& file) {
      page = PageBehind(file);
      return true;
    });
    app.Tap(button);
    app.Wait(0.4f);
    // The client is bound to the server's address, so that part is cut off the page's address and
    // the path with its query remains.
    Client group(server.Address());
    // The account's name has markup and a space at its end on purpose: later checks want the
    // markup shown as plain text and the space gone.
    const auto reply = group.Post(
        page.substr(server.Address().size()),
        httplib::MultipartFormDataItems{{"account", "<b>midori ", "", ""}, {"password", "secret", "", ""}});
    // The client doesn't follow redirects by itself, so the way back to the app can be read from
    // the header and taken by hand below.
    const std::string back = reply->get_header_value("Location");
    const size_t path = back.find('/', 7);
    // These calls block until they are answered, so they run on a thread of their own while this
    // one keeps the app going. The forged call comes first: the login succeeds only if the app
    // still takes the genuine one after it.
    std::thread browser([&] {
      Client client(back.substr(0, path));
      client.Get("/?code=stolen&state=forged");  // another page's try
      client.Get(back.substr(path));
    });
    WaitForServer(app, "the way back", [&] { return !app.IsShown("SimpleDialogWithCanvas"); });
    // A thread that is still joinable when it is destroyed ends the process. This one also reads
    // locals of this function by reference.
    browser.join();
  }

  static Task ConnectAndLogIn() {
    co_await VekApp::Instance().StartApplicationFirstConnection_Enumerator();
    co_await UserLogin::Instance().Login();
  }
  // The result stays empty while the transfer runs, so has_value() tells that it has ended and the
  // value how. The caller's variable must outlive the coroutine.
  static Task Transfer(std::optional<bool>* result) { *result = co_await AccountTransfer(); }
};

// The code is made on the first device and used on the second, which still holds traces of an
// earlier user. At the end the first device finds that its account has gone.
TEST_F(AccountTest, MovesToAnotherDeviceByCodeAndPassword) {
  Start();
  GoHomeAsNewUser();
  const int user_id = UserData::Instance()._user_data.user_id;
  OpenSettings("Transfer");
  app.TakePicture("Account.setting-empty");
  app.Tap("Window/Password");
  app.Type("himitsu");
  app.Tap("Window/Password/Eye");
  app.Step();
  app.TakePicture("Account.setting-password");
  EXPECT_EQ(app.Get<Text>("Window/Password/Area/Text").GetText(), "himitsu");
  app.Tap("Window/Make");
  Answered("the code", [&] { return app.IsShown("AccountTransferSetting/Window/Copy"); });
  app.TakePicture("Account.setting");
  const std::string code = app.TextOf("AccountTransferSetting/Window/Code");
  EXPECT_EQ(code.size(), 12u);
  app.Tap("AccountTransferSetting/Window/Close");
  app.Wait(0.4f);

  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  UseDevice("second");
  app.Tap("Root/Start");
  TapWhenSeen("AccountChoice/Window/Choices/Transfer");
  TapWhenSeen("Terms/Bar/Agree");
  WaitToSee("Window/Choice/Code");
  app.TakePicture("Account.choice");
  app.Tap("Window/Choice/Code");
  app.Step();
  app.Tap("Window/Input/Code");
  // The code is typed as people may write it, with a space before it and a hyphen in the middle:
  // "abcdefghijkl" becomes " abcdef-ghijkl". It stays in the field for the later searches, so the
  // one that succeeds proves that both are ignored.
  app.Type(" " + code.substr(0, 6) + "-" + code.substr(6));
  app.Tap("Window/Input/Password");
  app.Type("wrong1");
  app.Tap("Window/Input/Search");
  Answered("the refusal", [&] { return !app.TextOf("Window/Problem").empty(); });
  app.TakePicture("Account.refused");
  EXPECT_FALSE(UserData::IsExistsUserFile());
  for (int tries = 2; tries <= 6; ++tries) {
    // Emptied by hand, as the old message would satisfy the wait at once. With the first try
    // above, the loop makes six wrong tries, after which the message names a pause of 10 seconds.
    app.Get<RichText>("Window/Problem").SetText("");
    app.Tap("Window/Input/Search");
    Answered("another refusal", [&] { return !app.TextOf("Window/Problem").empty(); });
  }
  app.TakePicture("Account.paused");
  EXPECT_NE(app.TextOf("Window/Problem").find("10秒"), std::string::npos);
  // UntilNoon() is measured anew, so the server's clock now stands at one in the afternoon of the
  // test's day, far beyond the pause. Nothing has to wait in real time.
  server::Clock::SetAhead(UntilNoon().count() + 3600);

  app.Tap("Window/Input/Password");
  // One for each of the six characters of "wrong1".
  for (int i = 0; i < 6; ++i) app.PressKey(Key::Backspace);
  app.Type("himitsu");
  app.Tap("Window/Input/Search");
  Answered("the account", [&] { return app.IsShown("Window/Confirm"); });
  app.TakePicture("Account.confirm");
  EXPECT_EQ(app.TextOf("Window/Confirm/Name"), "みどり");
  EXPECT_FALSE(UserData::IsExistsUserFile()) << "the user hasn't agreed yet";
  // From here to the written file below, the device gets what a former user could leave: a picture
  // marked as changed, a dismissed notice and a user file. None of it may pass to the account that
  // moves in.
  UserIcon::SaveUserIcon("of this device's former user");
  UserProfile::SetUserIconChangeFlag();
  std::vector<int>& dismissed = IndividualNotice::IndividualNoticeUtil::_displayedNoticeTypeIdList;
  dismissed = {3};
  const std::string file = UserData::GetUserDataPath();
  platform::Storage::WriteFile(file, "an earlier user's");
  {
    // The disk is full until this block ends. Taking the account over must then show a problem and
    // leave the file that was there untouched, so that the same button can be tapped again
    // afterwards.
    app.ExpectError("can't be written");
    const FullDisk disk;
    app.Tap("Window/Confirm/Take");
    app.Step();
  }
  EXPECT_FALSE(app.TextOf("Window/Problem").empty());
  EXPECT_EQ(platform::Storage::ReadFile(file), "an earlier user's");
  // Now the file can be written, but registering fails. The takeover is thus cut off halfway: the
  // former file has been set aside as ".old", and the next start has to finish the rest.
  server.GetFaults().Add({{"path", "/api/user/register"}, {"status", 500}, {"times", 4}});
  app.Tap("Window/Confirm/Take");
  TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button1");  // it ends here, and the next start goes on
  WaitForPage("Title");
  EXPECT_EQ(platform::Storage::ReadFile(file + ".old"), "an earlier user's");
  EXPECT_TRUE(dismissed.empty()) << "the former user has dismissed it";
  server.GetFaults().Forget();
  app.Tap("Root/Start");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitForPage("Home");
  EXPECT_EQ(UserData::Instance()._user_data.user_id, user_id);
  EXPECT_FALSE(VekPath::FileExists(UserIcon::GetUserIconPath()));
  // No such request was made, so the former user's mark of a changed picture sent nothing for this
  // account.
  EXPECT_FALSE(server.GetFaults().Counts().contains("/api/user/profile_change"));

  // The first device still has its own user file, but the server no longer accepts it. The picture
  // is put there to see that a new account doesn't inherit it.
  UseDevice("data");
  UserIcon::SaveUserIcon("a picture");
  EXPECT_FALSE(LogIn()) << "the account has left this device";
  WaitToSee("ErrorDialogCanvas/Window");
  app.TakePicture("Account.moved");
  EXPECT_NE(app.TextOf("ErrorDialogCanvas/Window").find("ほかの端末へ引き継がれました"), std::string::npos);
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
  WaitForPage("Title");
  TapWhenSeen("AccountChoice/Window/Choices/New");
  WaitForPage("download");
  Answered("a new account", [] { return UserData::IsExistsUserFile(); });
  EXPECT_NE(UserData::GetLoadUserId_fromUserDataFile(), user_id);
  EXPECT_FALSE(VekPath::FileExists(UserIcon::GetUserIconPath())) << "it was the other user's";
}

// Its files were lost, or older ones took their place.
TEST_F(AccountTest, KeepsItsUserInformedWhenTheServerHasForgottenIt) {
  Start();
  GoHomeAsNewUser();
  const std::string missing = GetTextData("サーバーにこのアカウントがありません。")->text;
  // It has the same content but none of the accounts. Its port is chosen when it starts, which is
  // why the address is asked of the server itself.
  server::Server renewed({.port = 0, .content = content.Path(), .tutorial = 0, .first_bonus = 0});
  EmptyWorld::UseServer(renewed.Address());
  const std::string window = "ErrorDialogCanvas/Window";
  app.Tap("Layer/Safe/Present");
  WaitToSee(window);
  EXPECT_NE(app.TextOf(window).find(missing), std::string::npos) << app.TextOf(window);
  app.TakePicture("Account.forgotten-on-a-page");
  app.Tap(window + "/Buttons/Button1");
  WaitForPage("Title");

  // It may have been for a moment only.
  EmptyWorld::UseServer(server.Address());
  // Reaching the home page without any questions shows that the device kept its user file despite
  // the refusal.
  app.Tap("Root/Start");
  WaitForPage("Home");
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");

  // A work that exists on this device alone. Starting anew must set it aside rather than lose it:
  // it vanishes from its slot for the new user and returns there through the LeftWorks row.
  const std::string work = DioramaSlotService::GetZRDioramaDataPath(1);
  ZRDiorama::MODEL diorama;
  diorama.slot_num = 1;
  WriteSlotFile(diorama, work, "");
  EmptyWorld::UseServer(renewed.Address());
  app.Tap("Root/Start");
  WaitToSee(window);
  EXPECT_NE(app.TextOf(window).find(missing), std::string::npos) << app.TextOf(window);
  app.TakePicture("Account.forgotten");
  app.Tap(window + "/Buttons/Button2");
  TapWhenSeen("AccountChoice/Window/Choices/New");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  EnterName("もみじ");
  TapWhenSeen(window + "/Buttons/Button2");  // the works can come along later
  WaitForPage("Home");
  EXPECT_FALSE(VekPath::FileExists(work));
  WaitToSee("NewsDialog/Window");  // it's new to this user
  app.Back();
  app.Wait(0.5f);
  OpenSettings("LeftWorks");
  app.TakePicture("Account.left-works");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitForPage("Title");
  app.Tap("Root/Start");
  WaitForPage("Home");
  EXPECT_TRUE(VekPath::FileExists(work));
  app.Tap("HomeMenu/Tabs/Menu");
  app.Tap("sub_buttons/Settings");
  app.Step();
  EXPECT_FALSE(app.IsShown("Menu3/Rows/LeftWorks")) << "there are none";
}

// Whoever sits at a machine without a browser may have one elsewhere.
TEST_F(AccountTest, ShowsTheAddressWhereNoBrowserOpens) {
  OpenPage();
  ASSERT_TRUE(LogIn());
  std::string page;
  // False means that no browser could be opened; the address is kept to compare it with what the
  // dialog copies.
  platform::Desktop::SetOpener([&](const std::string& file) {
    page = PageBehind(file);
    return false;
  });
  OpenSettings("Transfer");
  app.Tap("AccountTransferSetting/Window/Link");
  app.Wait(0.4f);
  app.TakePicture("Account.no-browser");
  app.Tap("BrowserDialog/Window/Copy");
  EXPECT_EQ(Clipboard::Text(), page);
  EXPECT_TRUE(page.starts_with(server.Address() + "/api/group/login?language=ja&state=")) << page;
  app.Back();
  app.Wait(0.4f);
  EXPECT_FALSE(app.IsShown("BrowserDialog"));
  EXPECT_TRUE(app.IsShown("SimpleDialogWithCanvas")) << "the login still waits";
  // The first Back closed just the dialog with the address, and this second one gives up the login
  // that was waiting beneath it.
  app.Back();
  app.Wait(0.4f);
  EXPECT_FALSE(app.IsShown("SimpleDialogWithCanvas"));
}

TEST_F(AccountTest, StaysWhereItIsWhenTheUserSaysNo) {
  OpenPage();
  ASSERT_TRUE(LogIn());
  OpenSettings("Transfer");
  // The first round refuses and the second agrees. In the second round, the check that Unlink
  // isn't shown also proves that the refusal linked nothing.
  for (const char* answer : {"Cancel", "OK"}) {
    LogInWithBrowser("AccountTransferSetting/Window/Link");
    WaitToSee("SimpleDialogWithCanvas");
    app.TakePicture("Account.link");
    EXPECT_NE(app.TextOf("SimpleDialogWithCanvas").find("<b>midori"), std::string::npos);
    EXPECT_FALSE(app.IsShown("AccountTransferSetting/Window/Unlink"));
    app.Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/" + std::string(answer));
    app.Wait(0.5f);
  }
  Answered("the link", [&] { return app.IsShown("AccountTransferSetting/Window/Unlink"); });
  EXPECT_EQ(app.TextOf("AccountTransferSetting/Window/GroupAccount"), "<b>midori");
  app.TakePicture("Account.linked");
  app.Tap("AccountTransferSetting/Window/Close");
  app.Wait(0.4f);

  UseDevice("second");
  // The transfer is started directly, without the title around it, so that its result can be read.
  // Finding the account and then going back must give false, write no user file and leave the
  // first device able to log in.
  std::optional<bool> result;
  CoroutineHandler::StartStaticCoroutine(Transfer(&result));
  app.Wait(0.4f);
  LogInWithBrowser("Window/Choice/Group");
  Answered("the account", [&] { return app.IsShown("Window/Confirm"); });
  app.Tap("Window/Confirm/Back");
  app.Tap("Window/Choice/Cancel");
  Answered("the end", [&] { return result.has_value(); });
  EXPECT_FALSE(*result);
  EXPECT_FALSE(UserData::IsExistsUserFile());
  UseDevice("data");
  EXPECT_TRUE(LogIn());
}

TEST_F(AccountTest, IsDeletedOnceTheUserIsSureAndCanComeBack) {
  OpenPage();
  ASSERT_TRUE(LogIn());
  const int user_id = UserData::Instance()._user_data.user_id;
  const std::string window = "AccountDeletionDialog/Window/";
  OpenSettings("Delete");
  app.TakePicture("Account.delete");
  // Tapped before the agreement is ticked, so it must do nothing: the dialog stays, and the login
  // below still succeeds.
  app.Tap(window + "Delete");
  app.Wait(0.4f);
  EXPECT_TRUE(app.IsShown(window + "Delete")) << "the user hasn't agreed";
  app.Tap(window + "Close");
  app.Wait(0.4f);
  EXPECT_TRUE(LogIn());
  app.Tap("Menu3/Rows/Delete");
  app.Wait(0.4f);
  app.Tap(window + "Agreement");
  app.Step();
  app.TakePicture("Account.delete-sure");
  app.Tap(window + "Delete");
  Answered("the receipt", [&] { return app.IsShown("DoneDialog"); });
  app.TakePicture("Account.deleted");
  app.Tap("DoneDialog/Window/Close");
  Answered("the title", [&] { return VekApp::GetActiveScene() == "Title"; });

  EXPECT_FALSE(LogIn());
  app.Wait(0.4f);
  app.TakePicture("Account.restore");
  // The scene has the same name before and after, so the name can't tell when it was loaded anew.
  // The reference turns empty when the old root is destroyed, and that marks the change.
  const Ref<SceneObject> old_title = app.Object("Root");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  Answered("a new title", [&] { return !old_title; });
  EXPECT_TRUE(LogIn());
  EXPECT_EQ(UserData::Instance()._user_data.user_id, user_id);
}

TEST_F(AccountTest, LeavesItsDeviceToOthersOnceItIsToBeDeleted) {
  Start();
  GoHomeAsNewUser();
  const int user_id = UserData::Instance()._user_data.user_id;
  // Asks for the deletion directly, as the dialogs before it have a test of their own.
  ApiManager::Instance().SendApi<ApiUserDeleteRegisterMgr>([] { VekApp::Instance().LoadScene("Title"); });
  // Starts from the title and declines to restore the account. It is used twice: the first time
  // the user then backs out of a transfer, which must keep the old user file, and the second time
  // a new account takes its place.
  const auto refuse_to_restore = [this] {
    WaitForPage("Title");
    app.Tap("Root/Start");
    TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button2");
  };
  refuse_to_restore();
  TapWhenSeen("AccountChoice/Window/Choices/Transfer");
  TapWhenSeen("Window/Choice/Cancel");
  WaitFor("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  EXPECT_EQ(UserData::GetLoadUserId_fromUserDataFile(), user_id) << "it can still be restored";

  refuse_to_restore();
  TapWhenSeen("AccountChoice/Window/Choices/New");
  WaitToSee("ConfirmDialog/Window/Buttons/OK");
  app.TakePicture("Account.given-up");
  app.Tap("ConfirmDialog/Window/Buttons/OK");
  WaitFor("a new account", [&] {
    const int id = UserData::GetLoadUserId_fromUserDataFile();
    // Both parts are needed: an id that isn't positive would differ from the old one too, without
    // there being a new account.
    return id > 0 && id != user_id;
  });
}

}  // namespace
}  // namespace tovrik
