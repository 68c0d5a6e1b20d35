/*
 * Runs the account's life on one device against a scripted server: registering, coming back,
 * logging out, and sending changes of the profile. Answers are queued for each end point
 * beforehand, the app's coroutines run while WaitForServer polls a condition, and then the
 * recorded requests, the dialogs and the files on the device are compared. The user's file is the
 * state that links the steps, since a later login takes its identity from there. Several cases
 * break that file, the disk or the answer, and check that no second user and no half-made one
 * results.
 */
#include "engine/graphics/Texture.h"
#include "platform/Storage.h"
#include "src/app/UserLogin.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/TextUtil.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/UserProfile.h"
#include "src/net/VekHttp.h"
#include "tests/app/FreshDevice.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// The server, the device and the driver are members, so they exist before the constructor's body
// starts the app. _user refers to the singleton's data and shows each change at once, a logout
// included.
class LoginTest : public testing::Test {
 protected:
  LoginTest() {
    VekApp::Instance().Startup();
    BootSetting::Data().SetApiServerUrl(_server.Address());
  }

  // Logs out first, so that a real login has to follow, then starts two at once. Both must end,
  // yet together they may send one request. The result is the state afterwards and not that of
  // either coroutine.
  bool Login() {
    UserLogin::Instance().Logout();
    const TaskHandle first = CoroutineHandler::StartStaticCoroutine(UserLogin::Instance().Login());
    const TaskHandle second = CoroutineHandler::StartStaticCoroutine(UserLogin::Instance().Login());
    WaitForServer(_app, "the login", [&] { return !first.IsRunning() && !second.IsRunning(); });
    return UserLogin::Instance().IsLogin();
  }
  // Gives an empty text when there is no file, so a missing file and an empty one look the same
  // here.
  static std::string File() { return platform::Storage::ReadFile(UserData::GetUserDataPath()).value_or(""); }

  ScriptedServer _server;
  FreshDevice _device;
  TestDriver _app;
  const LocalUserData& _user = UserData::Instance()._user_data;
};

TEST_F(LoginTest, RegistersOnceAndComesBackAsTheSameUser) {
  ASSERT_TRUE(Login());
  const std::string identity = _user.unique_str;
  EXPECT_EQ(identity.size(), 36);
  EXPECT_EQ(_user.user_id, 7);
  EXPECT_EQ(UserData::Instance().IDataMgr().IUser().name, "Mika");
  EXPECT_EQ(ABMgr::AssetBundlePassword, "key");
  EXPECT_EQ(Util::Md5AddKeyword, "key");
  EXPECT_EQ(UserData::GetLoadUserId_fromUserDataFile(), 7);

  // Leaving for another scene keeps the login; leaving for the title ends it. The name is in
  // capitals here, though the scene is called Title elsewhere.
  UserLogin::Instance().LogoutChangeScene("Home");
  EXPECT_TRUE(UserLogin::Instance().IsLogin());
  UserLogin::Instance().LogoutChangeScene("TITLE");
  EXPECT_FALSE(UserLogin::Instance().IsLogin());
  // No user is -1 in the device's data but 0 in the server's, so the two can't be compared with
  // one value.
  EXPECT_EQ(_user.user_id, -1);
  EXPECT_EQ(UserData::Instance().IDataMgr().IUser().user_id, 0);

  // The logout cleared the memory, not the file: the same identity has to come back from there.
  ASSERT_TRUE(Login());
  EXPECT_EQ(_user.unique_str, identity);
  const auto requests = _server.Requests();
  ASSERT_EQ(requests.size(), 2);  // one for each login, though two callers wanted each
  // The first request registers and carries the identity as it is. From the second on, the user's
  // id goes with a hash of it.
  EXPECT_EQ(requests[0].header.at("unique_str").as_string(), identity);
  // Compared as text, so the order of the fields and the explicit nulls count as well.
  EXPECT_EQ(requests[0].body,
            R"({"push_id":null,"adid":null,"country_code":")" + VekApp::GetCountryCode() + "\"}");
  EXPECT_EQ(requests[1].header.at("user_id"), 7);
  EXPECT_EQ(requests[1].header.at("unique_str").as_string(), VekHttp::encSha256Base64(identity));
  // SHA-256 gives 32 bytes, and Base64 turns each started group of 3 into 4 characters: 11 groups,
  // 44 characters.
  EXPECT_EQ(VekHttp::encSha256Base64(identity).size(), 44);
}

// Somebody goes back to the title and starts again while the first login still waits for its answer.
TEST_F(LoginTest, WhoeverWaitsForAnOvertakenLoginLogsInHimself) {
  // Answers are held back so that the logout surely falls between the first request and its
  // answer.
  _server.Hold(true);
  const TaskHandle first = CoroutineHandler::StartStaticCoroutine(UserLogin::Instance().Login());
  UserLogin::Instance().Logout();
  const TaskHandle second = CoroutineHandler::StartStaticCoroutine(UserLogin::Instance().Login());
  _server.Hold(false);
  // The overtaken login must end too. If it hung, whoever waited for it would wait for good.
  WaitForServer(_app, "the login", [&] { return !first.IsRunning() && !second.IsRunning(); });
  EXPECT_TRUE(UserLogin::Instance().IsLogin());
  EXPECT_EQ(UserData::GetLoadUserId_fromUserDataFile(), 7);
}

TEST_F(LoginTest, ADamagedFileIsKeptAndNobodyRegistersAnew) {
  ASSERT_TRUE(Login());
  // One character in front is enough to make the file unreadable, while everything needed to
  // rescue it is still there.
  const std::string damaged = "x" + File();
  platform::Storage::WriteFile(UserData::GetUserDataPath(), damaged);
  EXPECT_FALSE(Login());
  EXPECT_TRUE(_app.IsShown("ErrorDialogCanvas/Window"));
  // Registering anew would write over the file and cost the user the old account. So the file
  // stays as it is, and the count of registrations stays at 1.
  EXPECT_EQ(File(), damaged);
  EXPECT_EQ(_server.Count("user/register"), 1);
  EXPECT_EQ(UserData::GetLoadUserId_fromUserDataFile(), -1);
}

TEST_F(LoginTest, NobodyRegistersWhereNothingCanBeKept) {
  _app.ExpectError("can't be written");
  {
    // The disk is full for this block alone. Login fails before a user exists whose identity
    // couldn't be stored.
    const FullDisk disk;
    EXPECT_FALSE(Login());
  }
  EXPECT_EQ(_app.TextOf("ErrorDialogCanvas/Window/Text"), "ストレージの空き容量が不足しています。");
  EXPECT_FALSE(UserData::IsExistsUserFile());
}

TEST_F(LoginTest, AFailedRegistrationLeavesNothingAndEndsTheCallThatNeededIt) {
  _app.ExpectError("ERROR end_point:user/register");
  // Four faulty answers, one for each round of the loop below.
  _server.Answer("user/register", {.code = 1});
  _server.Answer("user/register", {.res = "{}"});                                  // no user comes with it
  _server.Answer("user/register", {.state = {{"user", R"({"user_id":7})"}}});      // no key to the content
  _server.Answer("user/register", {.res = R"({"sports":"a2V5","fruits":"AAAA"})",  // nor a hash of the user
                                   .state = {{"user", R"({"user_id":7})"}}});
  for (int i = 0; i < 4; ++i) {
    bool has_failed = false;
    // The call needs a login, and the login a registration. When that fails, the call's own
    // failure callback must still run, or its caller would wait on.
    VekHttp::RequestHttpCoroutine(
        "home/top2", "", {}, {}, [&] { has_failed = true; }, VekHttp::LoadingPanelMode::MODE_LIGHT,
        VekHttp::HttpErrorDialogType::TOP_RETRY);
    WaitForServer(_app, "the failure", [&] { return has_failed; });
    EXPECT_FALSE(UserData::IsExistsUserFile());
    EXPECT_FALSE(VekApp::Instance().IsDisplayingLightLoadingPanel());
    EXPECT_FALSE(_app.IsShown("ErrorDialogCanvas/Window/Buttons/Button2"));  // the login's dialog alone
    _app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
    // Each round has to end at the title, so that the next one starts without a login or an open
    // dialog.
    WaitForServer(_app, "the title", [] { return VekApp::GetActiveScene() == "Title"; });
    _app.Wait(2);
  }
  // The call itself was not sent even once, as no user existed to send it for.
  EXPECT_EQ(_server.Count("home/top2"), 0);
}

TEST_F(LoginTest, ChangesOfTheProfileWaitUntilTheServerTakesThem) {
  UserIcon::IconURLPrefix = "http://media";
  EXPECT_EQ(UserIcon::GetUserIconURL(123), "http://media/123");
  // The loop below uses both in this order: a refusal first, then consent.
  _server.Answer("user/profile_change", {.res = R"({"is_success":false,"error_msg":"no"})"});
  _server.Answer("user/profile_change", {.res = R"({"is_success":true,"error_msg":""})"});
  UserProfile profile;
  profile.StartUserProfileUpdate();
  EXPECT_TRUE(profile.IsUpdateEnd());  // nothing to send

  UserProfile::SetHonorId(12);
  // A 32 by 32 piece is cut out of the photo at (8, 8); that is why the picture sent is 32 wide.
  // The flag is set on its own in the next line.
  UserIcon::SaveUserIconImage(Texture(64, 64, {200, 100, 50, 10}), 8, 8, 32, 32);
  UserProfile::SetUserIconChangeFlag();
  // After the refusal the file with the changes is still there for another try. After consent it
  // is gone.
  for (const bool stays : {true, false}) {
    profile.StartUserProfileUpdate();
    EXPECT_FALSE(profile.IsUpdateEnd());
    WaitForServer(_app, "the reply", [&] { return profile.IsUpdateEnd(); });
    EXPECT_EQ(std::filesystem::exists(UserProfile::GetProfileDataFilePath()), stays);
  }
  const auto body = boost::json::parse(_server.Requests().back().body).as_object();
  EXPECT_EQ(body.at("honor_id"), 12);
  EXPECT_TRUE(body.at("is_honor_change").as_bool());
  EXPECT_EQ(Texture::Decode(Util::FromBase64(std::string(body.at("img_base64").as_string())))->Width(), 32);

  // A reset is a change as well: the flag is true while the picture is empty. That is how it
  // differs from an icon that couldn't be read.
  UserIcon::ResetUserIcon();
  profile.StartUserProfileUpdate();
  WaitForServer(_app, "the reply", [&] { return profile.IsUpdateEnd(); });
  EXPECT_NE(
      _server.Requests().back().body.find(R"("is_icon_change":true,"is_honor_change":false,"img_base64":"")"),
      std::string::npos);

  _server.Answer("user/profile_change", {.status = 500});  // after the next one
  UserProfile::SetUserIconChangeFlag();                    // the new icon couldn't be written
  profile.StartUserProfileUpdate();
  WaitForServer(_app, "the reply", [&] { return profile.IsUpdateEnd(); });
  EXPECT_NE(_server.Requests().back().body.find(R"("is_icon_change":false)"), std::string::npos)
      << "the server's icon stays";

  UserProfile::SetHonorId(4);
  // With true, a failure ends quietly. The change must stay in the file all the same, as the next
  // lines check.
  profile.StartUserProfileUpdate(true);
  WaitForServer(_app, "the failure", [&] { return profile.IsUpdateEnd(); });
  EXPECT_FALSE(_app.IsShown("ErrorDialogCanvas/Window")) << "at the start it keeps nobody from home";
  EXPECT_EQ(UserProfile::ReadUserProfile()._honorId, 4);
}

TEST_F(LoginTest, IconsAreCutOutRound) {
  // The photo is nearly transparent, with alpha 10, to show that the icon's alpha comes from the
  // circle and not from the photo.
  Texture photo(64, 64, {200, 100, 50, 10});
  UserIcon::SaveUserIconImage(photo, 8, 8, 32, 32);
  const auto icon = Texture::FromFile(UserIcon::GetUserIconPath());
  ASSERT_TRUE(icon);
  // The circle's radius is 16. The corner lies about 22.6 from the middle and is cleared; (16, 16)
  // is inside and fully opaque.
  EXPECT_EQ(icon->At(0, 0), (Pixel{0, 0, 0, 0}));
  EXPECT_EQ(icon->At(16, 16), (Pixel{200, 100, 50, 255}));

  EXPECT_FALSE(UserIcon::GetDefaultUserIconSprite());
  UserIcon::CreateDefaultUserIcon();
  ASSERT_TRUE(UserIcon::GetDefaultUserIconSprite());
  // Asked twice, it must be the same sprite and not a second one.
  EXPECT_EQ(UserIcon::GetDefaultUserIconSprite(), UserIcon::GetDefaultUserIconSprite());
  UserIcon::ReleaseDefaultUserIconSprite();
  // Releasing drops the sprite but not what it is made from, so the next request brings one again.
  EXPECT_TRUE(UserIcon::GetDefaultUserIconSprite());
}

}  // namespace
}  // namespace tovrik
