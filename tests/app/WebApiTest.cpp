/*
 * Checks how the app's requests reach a server, what the user sees when they fail, and what
 * becomes of the queue, the loading panels and the data meanwhile. The fixture points the app at a
 * scripted server; a test scripts replies, sends, waits until a condition holds and compares what
 * the server got with what the app shows. Add goes through the queue, which logs in first for end
 * points such as home/top2 but not for notice/list; Call goes past the queue and notes its outcome
 * in _log. Hold(true) keeps replies back, so that a test can act while a request is under way.
 * Scripted replies are used in their order, and the last one serves all later requests to its end
 * point.
 */
#include "src/app/VekApp.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"
#include "src/economy/ShopApi.h"
#include "src/net/AnalysisLogData.h"
#include "src/net/AuthInfo.h"
#include "src/net/GZipEntity.h"
#include "src/net/IDataMgr.h"
#include "src/net/IndividualNoticeUtil.h"
#include "src/net/OpenPayment.h"
#include "src/net/SendMessage.h"
#include "src/net/ServerUrlMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "src/net/WebApi_LocalResDbgMap.h"
#include "src/net/WebApi_Mission.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/uncalled/VekWebApi_Old.h"

#include "platform/Desktop.h"
#include "platform/DeviceClock.h"
#include "server/Codec.h"
#include "shared/Secrets.h"
#include "tests/app/FreshDevice.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using Strings = std::vector<std::string>;
using Reply = ScriptedServer::Reply;
using DialogType = VekHttp::HttpErrorDialogType;
using IndividualNotice::IndividualNoticeUtil;

constexpr const char* ERROR_DIALOG = "ErrorDialogCanvas/Window";
// What the buttons do depends on the refusal. Where a retry is offered, Button1 leads to the title
// and Button2 sends again; for code 9006 Button1 first restores the account and Button2 leads to
// the title.
constexpr const char* BUTTON1 = "ErrorDialogCanvas/Window/Buttons/Button1";
constexpr const char* BUTTON2 = "ErrorDialogCanvas/Window/Buttons/Button2";

// The result may be dropped, the request is sent all the same. Keep it to read the reply or to
// wait for the end.
std::shared_ptr<VekWebApi_ReqData> Add(const std::string& end_point, const std::string& body = "") {
  return VekWebApi::CreateAdd_Request(end_point, body);
}

class WebApiTest : public testing::Test {
 protected:
  // Members are built before this body runs, so the server already has an address to give. It has
  // to be set before a test sends anything.
  WebApiTest() {
    VekApp::Instance().Startup();
    BootSetting::Data().SetApiServerUrl(_server.Address());
  }

  void Wait(const std::string& what, const std::function<bool()>& holds) { WaitForServer(_app, what, holds); }
  // Only for requests that are to succeed. One that the user gave up by going to the title never
  // reports IsCmp, and the wait would be in vain.
  void WaitFor(const std::shared_ptr<VekWebApi_ReqData>& request) {
    Wait("a reply", [&] { return request->IsCmp(); });
  }
  void WaitForDialog() {
    Wait("the error dialog", [&] { return _app.IsShown(ERROR_DIALOG); });
  }
  // The two steps let the app react, so that a WaitForDialog right afterwards doesn't take the
  // dialog just answered for the next one.
  void Press(const char* button) {
    _app.Tap(button);
    _app.Step(2);
  }
  // Starts a call outside of the queue; notes "ok:" and the reply, or "failed ".
  void Call(const std::string& end_point, DialogType dialog) {
    // Outcomes are appended, so two failed calls leave "failed failed ". Tests that compare the
    // whole text clear _log between their parts.
    VekHttp::RequestHttpCoroutine(
        end_point, "", [this](const std::string& reply) { _log += "ok:" + reply; }, {},
        [this] { _log += "failed "; }, VekHttp::LoadingPanelMode::MODE_LIGHT, dialog);
  }

  // Declared first and so destroyed last: the server is still there while the driver and the
  // device go.
  ScriptedServer _server;
  FreshDevice _device;
  TestDriver _app;
  std::string _log;
};

TEST_F(WebApiTest, RequestsSayWhoSendsThem) {
  // 210 minutes west of UTC are expected as "-03:30:00". The half hour shows that sign and minutes
  // both survive.
  platform::DeviceClock::Set(platform::DeviceClock::TimePoint(std::chrono::seconds(1'000'000)),
                             -std::chrono::minutes(210));
  IndividualNoticeUtil::_displayedNoticeTypeIdList = {5, 3};
  _server.Answer("notice/list",
                 {.value = {{"token", "T1"}, {"ver", "V"}, {"ut", "1000100"}, {"time_offset", "7"}}});
  _server.Answer("notice/list", {.value = {{"ver", "W"}}});
  // The three requests differ in what they tell of dismissed notices. The first has no unique_str
  // yet and sends null, the second goes out as "me" and sends 5 and 3, the third has nothing left
  // to tell because the successful reply emptied the list.
  for (int i = 0; i < 3; ++i) {
    WaitFor(Add("notice/list", R"({"a":"b"})"));
    UserData::Instance()._user_data.unique_str = "me";
  }

  const auto requests = _server.Requests();
  ASSERT_EQ(requests.size(), 3);
  const auto& first = requests[0].header;
  Strings keys;
  for (const auto& [key, value] : first) keys.push_back(key);
  // Compares names and order, so a new header field has to be entered here too.
  EXPECT_EQ(keys, (Strings{"user_id", "unique_str", "token", "counter", "ver", "data_ver", "rom_ver",
                           "timezone", "language_code", "os", "device_unique_id", "platform", "is_gzip",
                           "backsize_data_json"}));
  EXPECT_EQ(requests[0].body, R"({"a":"b"})");
  EXPECT_EQ(first.at("user_id"), -1);
  EXPECT_EQ(first.at("token"), "");
  EXPECT_EQ(first.at("timezone"), "-03:30:00");
  EXPECT_TRUE(first.at("backsize_data_json").is_null()) << "nobody has dismissed them";
  EXPECT_EQ(requests[1].header.at("backsize_data_json"), R"({"individual_notice_type_id_list":[5,3]})");

  const auto& last = requests[2].header;
  // A reply changes only what it contains: the second one brings no token, so T1 stays, while its
  // W replaces the V of the first.
  EXPECT_EQ(last.at("token"), "T1");
  EXPECT_EQ(last.at("ver"), "W");
  EXPECT_EQ(last.at("counter").as_int64(), first.at("counter").as_int64() + 2);
  EXPECT_TRUE(last.at("backsize_data_json").is_null());
  EXPECT_EQ(TimeUtil::_serverUnixTime, 1000100);
  EXPECT_EQ(TimeUtil::_timeOffset, 7);
}

TEST_F(WebApiTest, ServesOneRequestAfterTheOther) {
  // Held before anything is added, so that all three requests are in the queue before the first
  // can end.
  _server.Hold(true);
  Strings done;
  std::vector<std::shared_ptr<VekWebApi_ReqData>> requests;
  for (const std::string name : {"a", "b", "c"}) {
    _server.Answer(name, {.res = "reply " + name});
    requests.push_back(Add(name));
    // The name is captured by value because the loop variable is gone when the callback runs.
    requests.back()->SetCmpActOR([&done, name] { done.push_back(name); });
  }
  Wait("the login", [&] { return _server.Count("user/register") == 1; });
  _server.Hold(false);
  Wait("the first", [&] { return !done.empty(); });
  // The callback of "a" has only just run. Had "b" been sent while "a" was still open, it would be
  // counted here.
  EXPECT_EQ(_server.Count("b"), 0);
  EXPECT_EQ(requests[1]->GetResponse(), "");
  WaitFor(requests[2]);
  // One login goes ahead of the whole queue and isn't repeated for the later requests.
  EXPECT_EQ(_server.EndPoints(), (Strings{"user/register", "a", "b", "c"}));
  EXPECT_EQ(done, (Strings{"a", "b", "c"}));
  EXPECT_EQ(requests[1]->GetResponse(), "reply b");
  EXPECT_FALSE(VekApp::Instance().IsDisplayingLightLoadingPanel());
}

TEST_F(WebApiTest, AWaitingRequestKeepsFingersOff) {
  WaitFor(Add("mission/list"));  // with the login
  // Takes a step before it looks, so that the panel can follow a change just made.
  const auto is_covered = [this] {
    _app.Step();
    return VekApp::Instance().IsDisplayingLightLoadingPanel();
  };
  _server.Hold(true);
  // The mode is set before the next step of the app, hence before the request goes out.
  Add("home/top2")->SetLoadinPanelMode(VekHttp::LoadingPanelMode::MODE_NONE);
  Wait("the page's own request", [&] { return _server.Count("home/top2") == 1; });
  EXPECT_FALSE(is_covered());
  // This request is still behind the held one in the queue, yet its default mode covers the screen
  // from the moment it waits.
  const auto nice = Add("app_sns/action");
  EXPECT_TRUE(is_covered());
  _server.Hold(false);
  WaitFor(nice);
  EXPECT_FALSE(is_covered());
}

TEST_F(WebApiTest, AFailedRequestCanBeSentAgainFourTimes) {
  _server.Answer("notice/list", {.status = 500});
  UserData::Instance()._user_data.unique_str = "me";
  IndividualNoticeUtil::_displayedNoticeTypeIdList = {5};
  VekApp::Instance().ShowLightLoadingPanel();  // of another caller
  const auto request = Add("notice/list");
  // Each round makes four attempts, so the server has counted 4, 8, 12 and 16 at the four dialogs.
  // The fourth retry makes it 20, and the dialog after that offers no further one.
  for (size_t sent = 1; sent <= 4; ++sent) {
    WaitForDialog();
    EXPECT_EQ(_server.Count("notice/list"), sent * 4);
    EXPECT_TRUE(_app.IsShown(BUTTON2));
    // The list may be emptied only by a success; otherwise the server would never learn of these
    // notices.
    EXPECT_EQ(IndividualNoticeUtil::_displayedNoticeTypeIdList, std::vector{5});
    Press(BUTTON2);
  }
  WaitForDialog();
  EXPECT_FALSE(_app.IsShown(BUTTON2));
  // Panels are counted. The request has taken back its own but not the other caller's, and a
  // single Hide then has to uncover the screen.
  EXPECT_TRUE(VekApp::Instance().IsDisplayingLightLoadingPanel());
  VekApp::Instance().HideLightLoadingPanel();
  EXPECT_FALSE(VekApp::Instance().IsDisplayingLightLoadingPanel());

  Press(BUTTON1);
  Wait("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  // Going to the title gives the request up, it doesn't complete it.
  EXPECT_FALSE(request->IsCmp());
  WaitFor(Add("notice/content"));  // the queue has started anew
}

TEST_F(WebApiTest, ARetryGoesOnWithTheSameRequest) {
  _server.Answer("notice/list", {.code = 9005, .vek_error_code = "E-17"});
  _server.Answer("notice/list", {.res = "late"});
  const auto request = Add("notice/list");
  WaitForDialog();
  EXPECT_NE(_app.TextOf(ERROR_DIALOG).find("通信エラーが発生しました。\nE-17"), std::string::npos);
  // Dropped by a restart of the queue, it still completes for whoever waits.
  VekWebApi::Instance().ReStart();
  // The new queue serves this one while the dialog of the dropped request is still open.
  WaitFor(Add("notice/content"));
  EXPECT_FALSE(request->IsCmp());
  Press(BUTTON2);
  WaitFor(request);
  EXPECT_EQ(request->GetResponse(), "late");
}

TEST_F(WebApiTest, AReplyMayComeWhenNobodyWaitsAnyMore) {
  WaitFor(Add("mission/list"));  // with the login
  _server.Hold(true);
  const TaskHandle asking = CoroutineHandler::instance().StartTask(SendMessage<WebApi_MissionList>({}, true));
  Wait("the request", [&] { return _server.Count(WebApi_MissionList::END_POINT) == 1; });
  // This stops the one who waits, not the request. The panel must still go when the reply comes,
  // or the screen would stay covered for good.
  asking.Stop();
  _server.Hold(false);
  const auto is_uncovered = [] { return !VekApp::Instance().IsDisplayingLightLoadingPanel(); };
  Wait("the reply", is_uncovered);

  // Or never.
  _server.Hold(true);
  const TaskHandle vain = CoroutineHandler::instance().StartTask(SendMessage<WebApi_MissionList>({}, true));
  Wait("the request", [&] { return _server.Count(WebApi_MissionList::END_POINT) == 2; });
  vain.Stop();
  // No reply comes this time, so only the end of the patience can take the panel away. One second
  // keeps the test short.
  VekHttp::_patience = std::chrono::seconds(1);
  Wait("its end", is_uncovered);
  _server.Hold(false);
}

TEST_F(WebApiTest, TellsOfAMissingConnection) {
  // Nothing is expected to listen on this port, so the connection itself fails and no reply of any
  // kind is involved.
  BootSetting::Data().SetApiServerUrl("http://127.0.0.1:1");
  Call("notice/list", DialogType::TOP);
  WaitForDialog();
  EXPECT_TRUE(_app.TextOf(ERROR_DIALOG).starts_with("サーバーに接続できません。"));
}

TEST_F(WebApiTest, WhoLosesTheServerWhileSavingReadsThatTheWorkIsKept) {
  // For these end points the dialog has an additional sentence, which says that the work is still
  // on the device.
  for (const char* saving : {"diorama/save", "pose/save", "gallery/save"}) {
    _server.Answer(saving, {.status = 500});
    Call(saving, DialogType::TOP_RETRY);
    WaitForDialog();
    EXPECT_TRUE(_app.TextOf(ERROR_DIALOG).find("作品はこの端末に残っています。") != std::string::npos)
        << saving;
    // A reply without contents is a success and reaches the caller as "{}".
    _server.Answer(saving, {});
    Press(BUTTON2);
    // Only the end is compared, because a failure may have been noted before the user tried again.
    Wait("the reply", [&] { return _log.ends_with("ok:{}"); });
    _log.clear();
  }
}

TEST_F(WebApiTest, NobodyHasToWaitForASilentServer) {
  VekHttp::_patience = std::chrono::seconds(1);
  _server.Hold(true);
  Call("notice/list", DialogType::TOP_RETRY);
  WaitForDialog();
  Press(BUTTON2);  // goes on waiting
  // Silence is no failure as long as the user can choose to wait, so neither callback has run.
  EXPECT_EQ(_log, "");
  WaitForDialog();
  // The reply now comes while the second dialog is open. The call succeeds and the dialog goes
  // away without an answer.
  _server.Hold(false);
  Wait("the reply", [&] { return _log == "ok:{}"; });
  EXPECT_FALSE(_app.IsShown(ERROR_DIALOG));

  _server.Hold(true);
  _log.clear();
  Call("notice/list", DialogType::NONE);  // for what can wait
  Wait("its end", [&] { return _log == "failed "; });
  Call("notice/list", DialogType::TOP_RETRY);
  WaitForDialog();
  Press(BUTTON1);
  Wait("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  _server.Hold(false);
  // Gives the released reply time to arrive, so that the check below would notice if it were still
  // delivered.
  _app.Wait(1);
  EXPECT_EQ(_log, "failed failed ") << "a late reply is of no interest";
}

TEST_F(WebApiTest, EveryRefusalHasItsDialog) {
  struct Case {
    Reply reply;
    DialogType dialog;
    const char* text;  // a key; none: no dialog
    int buttons;
  };
  // The code of a refusal can outweigh the dialog the caller asked for: 9002 shows one even with
  // NONE, whereas 9005 with NONE stays silent. Code 77 with TOP_RETRY is the one case here that
  // offers a second button.
  const Case cases[] = {
      {{.code = 9001}, DialogType::TOP, "ユーザーの認証に失敗しました", 1},
      {{.code = 9002}, DialogType::NONE, "新しい更新があるため、タイトルへ戻ります。", 1},
      {{.code = 9004}, DialogType::TOP, "日付が変わった為タイトルに戻ります", 1},
      {{.code = 9005}, DialogType::NONE, nullptr, 0},
      {{.code = 9007}, DialogType::TOP, "新しい更新があるため、タイトルへ戻ります。", 1},
      {{.code = 9009}, DialogType::TOP, "あなたはBANされました", 1},
      {{.code = 77}, DialogType::TOP_RETRY, "通信エラーが発生しました。", 2},
      {{.status = 404}, DialogType::TOP, "エラーが発生しました", 1},
      {{.status = 507}, DialogType::TOP, "サーバーの空き容量が不足しています。", 1},
      {{.status = 300}, DialogType::TOP, "サーバーの応答がありませんでした", 1},
  };
  for (const Case& example : cases) {
    SCOPED_TRACE(example.reply.code + example.reply.status);
    const std::string end_point = "notice/list";
    // Each case has a server of its own, since the last reply of an earlier case would otherwise
    // come first for the same end point.
    ScriptedServer server;
    BootSetting::Data().SetApiServerUrl(server.Address());
    server.Answer(end_point, example.reply);
    _log.clear();
    Call(end_point, example.dialog);
    // Nothing has been pressed yet: a refusal is noted at once, even where the dialog offers a
    // retry.
    Wait("the failure", [&] { return !_log.empty(); });
    EXPECT_EQ(_log, "failed ");
    // A dialog that must not come can't be waited for, so it is given two steps to show up.
    _app.Step(2);
    EXPECT_EQ(_app.IsShown(ERROR_DIALOG), example.text != nullptr);
    if (example.text == nullptr) continue;
    const auto text = GetTextData(example.text)->text;
    EXPECT_NE(_app.TextOf(ERROR_DIALOG).find(text), std::string::npos) << _app.TextOf(ERROR_DIALOG);
    EXPECT_EQ(_app.IsShown(BUTTON2), example.buttons == 2);
    Press(BUTTON1);
    Wait("the title", [] { return VekApp::GetActiveScene() == "Title"; });
    _app.Wait(2);
  }
}

TEST_F(WebApiTest, UnreadableRepliesAreNotAskedForAgain) {
  _app.ExpectError("VekHttp : onSend");
  _app.ExpectError("ERROR end_point:notice/content\nno good");
  // Given as raw, the text goes out as it stands and can't be decoded by the client.
  _server.Answer("notice/list", {.raw = "%%%"});
  Call("notice/list", DialogType::NONE);
  Wait("the failure", [&] { return _log == "failed "; });
  // Sent once only, unlike a status of 500, which is tried four times before the caller hears of
  // it.
  EXPECT_EQ(_server.Count("notice/list"), 1);

  // What the caller can't use counts as a failure, too.
  VekHttp::RequestHttpCoroutine(
      "notice/content", "", [](const std::string&) { throw std::runtime_error("no good"); }, {},
      [this] { _log += "again"; }, VekHttp::LoadingPanelMode::MODE_DARK, DialogType::TOP);
  // The app hasn't taken a step since the call, so the panel goes up within the call itself.
  EXPECT_TRUE(VekApp::Instance().IsDisplayingDarkLoadingPanel());
  WaitForDialog();
  EXPECT_EQ(_log, "failed again");
  // The exception from the callback must not get in the way of hiding the panel.
  EXPECT_FALSE(VekApp::Instance().IsDisplayingDarkLoadingPanel());
}

TEST_F(WebApiTest, RunsOnLocalDataHaveATransportOfTheirOwn) {
  ReadValue(BootSetting::Data(), ParseJson(R"({"_use_local_data_path":"/data"})"));
  _server.Answer("notice/list", {.status = 500});
  _server.Answer("notice/list", {.res = "at last"});
  const auto request = Add("notice/list", "body");
  WaitFor(request);
  EXPECT_EQ(request->GetResponse(), "at last");
  // The 500 was followed by a second attempt without a dialog, and that one has to carry the same
  // body as the first.
  EXPECT_EQ(_server.Count("notice/list"), 2);
  EXPECT_EQ(_server.Requests()[1].body, "body");
}

// Takes its arguments by value, so that the coroutine keeps the client, the end point and the
// callback alive until the sending has ended.
Task Exchange(std::shared_ptr<VekHttp> http, std::string end_point, VekHttp::ResultCallback callback) {
  auto sending = http->Send(end_point, "", callback);
  co_await std::move(sending);
}

TEST_F(WebApiTest, ARunOnLocalDataCanGiveUpItsRequest) {
  ReadValue(BootSetting::Data(), ParseJson(R"({"_use_local_data_path":"/data"})"));
  _server.Hold(true);
  const auto http = std::make_shared<VekHttp>();
  CoroutineHandler::StartStaticCoroutine(Exchange(http, "notice/list", [&](const VekHttp::Result& result) {
    _log += result.isSucceeded ? "succeeded" : "failed";
  }));
  Wait("the request", [&] { return _server.Count("notice/list") == 1; });
  // Ends the request while the server still holds it; the callback then gets a result that isn't
  // succeeded.
  http->avoid();
  Wait("its end", [&] { return _log == "failed"; });
  _server.Hold(false);
  _app.Wait(1);
  // After a second with the server free again there is still one request: giving up must not count
  // as a fault that calls for another attempt.
  EXPECT_EQ(_server.Count("notice/list"), 1);
}

TEST_F(WebApiTest, ASlowReplyTellsNothingOfTheNextUser) {
  UserData& user = UserData::Instance();
  _server.Answer("notice/list", {.state = {{"user", R"({"user_id":1,"name":"first"})"}}});
  _server.Hold(true);
  user._user_data.unique_str = "first";
  Call("notice/list", DialogType::NONE);
  Wait("the request", [&] { return _server.Count("notice/list") == 1; });
  user._user_data.unique_str = "second";  // the device has got another account
  _server.Hold(false);
  Wait("the reply", [&] { return _log == "ok:{}"; });
  // The call itself succeeds, but the user data in its reply belongs to "first" and must not be
  // written over the account that is now in use.
  EXPECT_EQ(user.IDataMgr().IUser().name, "");
}

TEST_F(WebApiTest, WhatCantBeReadHoldsUpTheQueueUntilTheUserAnswers) {
  _app.ExpectError("ERROR end_point:notice/list\nno good");
  int reads = 0;
  const auto request = Add("notice/list");
  // Throws on the first reading only: reads is 1 when the dialog comes, and the reading after
  // Button2 goes through.
  request->SetCmpActOR([&reads] {
    if (++reads == 1) throw std::runtime_error("no good");
  });
  const auto next = Add("notice/content");
  WaitForDialog();
  // Leaves the queue a second in which it could wrongly go on to the next request.
  _app.Wait(1);
  EXPECT_FALSE(request->IsCmp());
  EXPECT_EQ(_server.Count("notice/content"), 0);
  Press(BUTTON2);
  WaitFor(next);
  EXPECT_TRUE(request->IsCmp());
}

TEST_F(WebApiTest, WhatWasPaidStaysOpenUntilThereIsAReply) {
  _app.ExpectError("ERROR end_point:shop/buy\nthe reply is empty");
  // The login is done beforehand, so the first dialog can only come from the purchase.
  WaitFor(Add("home/top2"));  // logs in
  // The first two texts count as an empty reply and each bring up a dialog, hence the two rounds
  // below. The third is an object, if an empty one, and completes the purchase.
  for (const char* const text : {"", "null", "{}"}) _server.Answer("shop/buy", {.res = text});
  auto& purchase = ApiManager::Instance().GetTypeApiMgr<ApiPurchasesMgr>();
  bool is_bought = false;
  purchase.SendApi([&is_bought] { is_bought = true; });
  for (int i = 0; i < 2; ++i) {
    WaitForDialog();
    _app.Wait(0.5f);
    EXPECT_FALSE(is_bought || purchase.IsLoadEnd());
    // The record of the payment may go only with a usable reply. If it went earlier, nothing would
    // be left to show that the purchase is still to be settled.
    EXPECT_TRUE(OpenPayment::IsAny());
    Press(BUTTON2);
  }
  Wait("the purchase", [&] { return is_bought; });
  EXPECT_FALSE(OpenPayment::IsAny());
}

TEST_F(WebApiTest, TheOlderClientTellsItsEndAlsoAfterAFailure) {
  // An end point in this map is answered from it without the server, which is why home/top is
  // missing from the end points at the bottom.
  WebApi_LocalResDbgMap::Instance()._api_res_map["home/top"] = "canned";
  const auto queued = Add("home/top");
  WaitFor(queued);
  EXPECT_EQ(queued->GetResponse(), "canned");

  const auto client = std::make_shared<VekWebApi_Old>();
  const auto note = [this](const VekWebApi_Old& done) { _log += done.GetResponse() + ";"; };
  client->StartRequest_CB("home/top", "", note);
  // Checked without a step in between: a canned reply reaches the callback before the call
  // returns.
  EXPECT_EQ(_log, "canned;");
  _server.Answer("notice/list", {.code = 77});
  _server.Answer("notice/list", {.res = "late"});
  client->StartRequest_CB("notice/list", "", note);
  WaitForDialog();
  // The failure ran the callback as well, with an empty response, which adds just ";". After the
  // retry it runs once more for the same call, so a callback must cope with that.
  EXPECT_EQ(_log, "canned;;");
  Press(BUTTON2);
  Wait("the reply", [&] { return _log == "canned;;late;"; });

  const TaskHandle task = CoroutineHandler::StartStaticCoroutine(client->StartRequest("notice/content", ""));
  Wait("its end", [&] { return !task.IsRunning(); });
  // Started as a coroutine there is no callback; the reply is read from the client once the task
  // has ended.
  EXPECT_EQ(client->GetResponse(), "{}");
  EXPECT_EQ(_server.EndPoints(), (Strings{"notice/list", "notice/list", "notice/content"}));
}

// As at the change of days: whatever runs is refused.
TEST_F(WebApiTest, CallsThatFailTogetherLeadToTheTitleOnce) {
  struct Case {
    const char* end_point;
    int code;
    const char* button;
  };
  // Both codes bring up their dialog although the calls ask for NONE, and each names the button
  // that leads straight to the title.
  const Case cases[] = {{"notice/list", 9004, "Button1"}, {"notice/content", 9006, "Button2"}};
  for (const Case& example : cases) {
    _server.Answer(example.end_point, {.code = example.code});
    _log.clear();
    VekApp::ShowErrorDialog(GetTextData("別のエラー"), ErrorDialog::DialogType::TYPE_BUTTON_ONE,
                            ErrorDialog::FadeType::TYPE_LIGHT);  // as a failed download does
    for (int i = 0; i < 3; ++i) Call(example.end_point, DialogType::NONE);
    Wait("the failures", [&] { return _log == "failed failed failed "; });
    // The index starts at zero: one dialog from above and three from the calls make four, so [3]
    // is the last.
    const std::string last = "ErrorDialogCanvas[3]";
    Wait("the dialogs", [&] { return _app.IsShown(last); });
    _app.Tap(last + "/Window/Buttons/" + example.button);
    Wait("the title", [] { return VekApp::GetActiveScene() == "Title"; });
    _app.Wait(2);
    // One answer has to clear all four dialogs. Any left over could send the user to the title
    // again.
    EXPECT_FALSE(_app.IsShown(ERROR_DIALOG)) << example.code;
  }
}

TEST_F(WebApiTest, MaintenanceOfAShopLeadsHomeAndFreesTheQueue) {
  _server.Answer(
      "notice/list",
      {.code = 9003,
       .info = {{"mainte_type", 2}, {"override_str", "Closed"}, {"override_time_str", "until noon"}}});
  const auto refused = Add("notice/list");
  const auto next = Add("notice/content");
  const char* const dialog = "MaintenanceDialogCanvas";
  Wait("the notice", [&] { return _app.IsShown(dialog); });
  EXPECT_NE(_app.TextOf(dialog).find("Closed"), std::string::npos);
  EXPECT_NE(_app.TextOf(dialog).find("until noon"), std::string::npos);
  // The queue stands still as long as the notice is open.
  EXPECT_FALSE(next->IsCmp());
  _app.Tap("MaintenanceDialogCanvas/Window/Button");
  WaitFor(next);
  // The refused request is dropped, not completed, and yet the one behind it has been served.
  EXPECT_FALSE(refused->IsCmp());
  Wait("the home page", [] { return VekApp::GetActiveScene() == "Home"; });
}

TEST_F(WebApiTest, TheUsageLogLosesOnlyWhatHasArrived) {
  AnalysisLogData& log = AnalysisLogData::Instance();
  // The byte 0xFF can't occur in UTF-8. It is to arrive as the replacement character U+FFFD
  // instead of spoiling the whole log.
  log.AddLog("c_before", boost::json::object{{"name", "x\xff"}});  // as other programs may have given it
  const auto send = [&] { return CoroutineHandler::StartStaticCoroutine(log.SendAnalysisLog()); };
  EXPECT_FALSE(send().IsRunning());  // nobody is logged in
  WaitFor(Add("home/top2"));
  // The attempt without a login has ended at once and kept the entry.
  EXPECT_EQ(log.List().size(), 1);

  _server.Hold(true);
  const TaskHandle page_end = send();
  Wait("the log", [&] { return _server.Count("analysis_log/set") == 1; });
  // Added after the request went out, so it isn't part of what the server is about to confirm.
  log.AddLog("c_meanwhile");
  // Stops the sender while its request is under way. The arrival must still take the sent entry
  // off the list, or it would be sent twice.
  CoroutineHandler::StopStaticCoroutine(page_end);  // another change of screens
  _server.Hold(false);
  // Of the two entries only the sent one goes; clearing the whole list would lose "c_meanwhile".
  Wait("its arrival", [&] { return log.List().size() == 1; });
  EXPECT_EQ(log.List()[0].log_name, "c_meanwhile");
  const auto sent = ParseJson(_server.Requests().back().body).at("analysis_log_list").as_array();
  ASSERT_EQ(sent.size(), 1);
  EXPECT_EQ(sent[0].at("log_name"), "c_before");
  EXPECT_EQ(sent[0].at("other_data").at("name"), "x\uFFFD");
}

TEST_F(WebApiTest, AnAccountThatIsToBeDeletedCanBeRestored) {
  _server.Answer("notice/list", {.code = 9006});
  Add("notice/list");
  // Waits behind the first and is dropped with it, so the server sees notice/list only once.
  Add("notice/list");
  WaitForDialog();
  EXPECT_TRUE(_app.IsShown(BUTTON2));
  Press(BUTTON1);
  Wait("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  // Button1 has the deletion cancelled before it leads to the title.
  EXPECT_EQ(_server.EndPoints(), (Strings{"notice/list", "user/delete_cancel"}));
}

TEST_F(WebApiTest, ANewVersionIsFetchedFromTheStore) {
  std::string opened;
  // Stands in for the system's way of opening a page, so the test only notes the address.
  platform::Desktop::SetOpener([&](const std::string& url) {
    opened = url;
    return true;
  });
  _server.Answer("notice/list", {.code = 9008, .info = {{"url", "https://store.example/app"}}});
  Add("notice/list");
  WaitForDialog();
  // The app quits within this tap, so Tap is used without the steps that Press adds.
  _app.Tap(BUTTON1);
  EXPECT_EQ(opened, "https://store.example/app");
  EXPECT_TRUE(Engine::IsQuitting());
}

TEST_F(WebApiTest, TheSwitchServerTellsTheAddresses) {
  ServerUrlMgr& addresses = ServerUrlMgr::Instance();
  // Clears the mark of an earlier success first, so that each call really asks again, and returns
  // whether the addresses are now known.
  const auto ask = [&] {
    addresses._is_server_url = false;
    const TaskHandle task = CoroutineHandler::StartStaticCoroutine(addresses.Setup_Enumerator());
    Wait("the addresses", [&] { return !task.IsRunning(); });
    return addresses.IsServerUrlOK();
  };
  // Without a switch server the configured addresses count as good and no request is made.
  EXPECT_TRUE(ask());  // none is configured
  EXPECT_TRUE(_server.Requests().empty());

  BootSetting::Data().SetSwitchServerUrl(_server.Address());
  BootSetting::Data().SetHtmlServerUrl("http://pages");
  const std::string end_point = "switch_server/get_url.php";
  const std::string reply = R"({"DataServerUrl":"","ApiServerUrl":"http://api","HtmlServerUrl":""})";
  // Three replies to be refused, then a good one: a wrong status with readable contents, contents
  // wrapped with another password, and a list where an object is expected. Each ask uses up one,
  // so their order has to match the loop below.
  _server.Answer(end_point, {.status = 404, .raw = server::WrapText(reply, TOVRIK_SHARED_PASSWORD)});
  _server.Answer(end_point, {.raw = server::WrapText(reply, "Other1")});
  _server.Answer(end_point, {.raw = server::WrapText("[]", TOVRIK_SHARED_PASSWORD)});
  _server.Answer(end_point, {.raw = server::WrapText(reply, TOVRIK_SHARED_PASSWORD)});
  _app.ExpectError("the switch server's reply is damaged");
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(ask()) << i;
  // The refused replies must leave the address as it was.
  EXPECT_EQ(BootSetting::ApiServerUrl(), _server.Address());
  EXPECT_TRUE(ask());
  EXPECT_EQ(BootSetting::ApiServerUrl(), "http://api");
  // An empty address in the reply means no change, so the configured one stays.
  EXPECT_EQ(BootSetting::HtmlServerUrl(), "http://pages");
  EXPECT_EQ(_server.Requests().back().raw, "v=" + VekApp::GetVerStr() + "&p=a");
}

TEST(GZip, PacksAndUnpacks) {
  const GZipEntity& gzip = GZipEntity::Instance();
  for (const std::string& text : {std::string(), std::string("写真"), std::string(100'000, 'x')}) {
    // The two directions aren't mirror images: compressing gives Base64 text, while decompressing
    // takes the plain bytes. Hence the decoding in between.
    const std::string packed = *server::FromBase64(gzip.compressGZip(text));
    EXPECT_EQ(server::Gunzip(packed), text);
    EXPECT_EQ(gzip.decompressGZip(packed), text);
    // A gzip stream ends with 8 bytes of checksum and length, so cutting off 9 also takes a byte
    // of the packed data.
    EXPECT_THROW(gzip.decompressGZip(packed.substr(0, packed.size() - 9)), std::invalid_argument);
  }
  // 130 << 20 is 136,314,880 bytes. So uniform a text packs into very little, so the limit has to
  // apply to the unpacked size.
  EXPECT_THROW(gzip.decompressGZip(server::Gzip(std::string(130 << 20, 'x'))), std::invalid_argument);
}

}  // namespace
}  // namespace tovrik
