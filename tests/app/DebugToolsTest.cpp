// The tools for developers. A build for users has none of them, so there only the way in is looked for.
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "engine/video/MovieWriter.h"
#include "engine/video/VideoPlayer.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/DebugData.h"
#include "src/core/ItemParam.h"
#include "src/core/VekDbg.h"
#include "src/core/util/TimeUtil.h"
#include "src/debug/menu/DebugCreateThumbnailCreate.h"
#include "src/debug/menu/DebugPageView.h"
#include "src/debug/menu/DummyPosts.h"
#include "src/debug/menu/GrantableItems.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"

namespace tovrik {
namespace {

// A plain pointer, so it has to become a std::string before a literal can be added to it.
constexpr const char* MENU = "DebugMenu/Safe/";

// Works the developers' menu page by page. Tap and Type find a control wherever it is scrolled to,
// and ExpectResult reads the line at the bottom in which the actions report.
class DebugMenuWalk : public InSampleWorld {
 protected:
  void SetUp() override {
    if (!HAS_DEBUG_TOOLS) GTEST_SKIP() << "a build for users";
  }
  // Takes the way a user would, through the app's menu. Tests that aren't about this way call
  // ShowDebugMenu with a page instead.
  void OpenMenu() {
    Journey::OpenMenu();
    app.Tap("Menu1/Debug");
    app.Wait(0.3f);
  }
  // The number of the picture is raised before use. As _page starts at 1 and the first page is
  // pictured by the test itself, the first call here writes "debug-2".
  void Next(const std::string& title) {
    app.Tap(MENU + std::string("Bar/Next"));
    app.Step(2);
    EXPECT_NE(app.TextOf(MENU + std::string("TitleBar")).find(title), std::string::npos) << title;
    app.TakePicture("debug-" + std::to_string(++_page));
  }
  // Scrolls it to the middle first.
  void Tap(const std::string& path) {
    // A tap during a request would land on the loading panel and not on the control.
    WaitFor("the panel to go", [] { return !VekApp::Instance().IsLoading(); });
    SceneObject& control = app.Object(path);
    if (const Ref<ScrollView> scroll = control.GetAbove<ScrollView>()) {
      const float middle = app.PixelsAt(*scroll).y;
      float best = 0, least = 1e9f;
      // Tries 21 places from the end of the list to its top, in steps of 0.05, and keeps the one
      // that brings the control nearest to the middle. This needs no knowledge of the layout, and
      // near the ends it settles for the closest there is.
      for (int i = 0; i <= 20; ++i) {
        const float position = static_cast<float>(i) / 20;
        scroll->SetNormalizedPosition(Axis::Vertical, position);
        const float distance = std::abs(app.PixelsAt(control).y - middle);
        if (distance < least) best = position, least = distance;
      }
      // The loop ends at the top, so the best place has to be set again. The step lets the layout
      // follow before the tap.
      scroll->SetNormalizedPosition(Axis::Vertical, best);
      app.Step();
    }
    app.Tap(control);
  }
  // The field is emptied first, so that the text replaces what was there. Enter ends the input,
  // which is when the field's value is taken over.
  void Type(const std::string& path, const std::string& text) {
    Tap(path);
    app.Get<InputField>(path).SetText("");
    app.Type(text);
    app.PressKey(Key::Enter);
  }
  // Actions report after the server has answered, so this waits for the words and doesn't read the
  // line just once. Part of the line is enough.
  void ExpectResult(const std::string& words) {
    const std::string result = MENU + std::string("Bar/Result");
    WaitFor(words, [&] { return app.TextOf(result).find(words) != std::string::npos; });
    app.Step(2);
  }
  // Asks the server past the menu and returns the body of its reply. The walk is handed in because
  // a static function has no fixture to wait with.
  static std::string Answer(const char* endpoint, const std::string& body, DebugMenuWalk& walk) {
    const auto request = VekWebApi::CreateAdd_Request(endpoint, body);
    walk.WaitFor(endpoint, [&] { return request->IsCmp(); });
    return request->GetResponse();
  }
  // Tells how many of an item the user has. Tests compare it before and after, since the sample
  // user may own some already.
  static int Count(int type, int id, int param1 = 0) {
    return UserData::Instance().IDataMgr().IItemMgr().inventory_item.GetHaveItemNum(type, id, param1, 0);
  }

  int _page = 1;
};

TEST_F(DebugMenuWalk, UsesEveryButton) {
  Open("Home");
  OpenMenu();
  app.TakePicture("debug-1");
  EXPECT_EQ(app.TextOf(MENU + std::string("Bar/Number")), "1/7");

  // ---- The server's clock
  Type("Page1/Scroll View/Viewport/Content/Hours/Field", "2");
  Tap("Content/Hours/Button");
  ExpectResult("時刻を変更しました。");
  // The offset is in seconds: two hours are 7200.
  EXPECT_EQ(TimeUtil::_timeOffset, 2 * 3600);
  Type("Content/Days/Field", "1");
  Tap("Content/Days/Button");
  // A day is added to the two hours and doesn't replace them: 24 + 2 = 26 hours.
  WaitFor("the day", [&] { return TimeUtil::_timeOffset == 26 * 3600; });
  // The app's time is 26 hours ahead by now, so taking off 25 leaves one hour from the real time.
  // The offset must then be about 3600; the margin of a minute is for whole seconds and the time
  // that the steps take.
  const DateTime in_an_hour = TimeUtil::GetNowDateTime() - std::chrono::hours(25);
  Type("Content/Date/Field", in_an_hour.ToStamp());
  Tap("Content/Date/Button");
  WaitFor("the date", [&] { return std::abs(TimeUtil::_timeOffset - 3600) < 60; });
  Tap("Content/Reset");
  WaitFor("the real time", [&] { return TimeUtil::_timeOffset == 0; });
  // The error has to be announced before the input that causes it.
  app.ExpectError("debug direct time input error");
  Type("Content/Date/Field", "tomorrow");
  Tap("Content/Date/Button");

  // ---- Things to check
  Next("検証用");
  // Kept to see the path change with the Lite switch and come back when it is switched again.
  const std::string usual = VekPath::GetABPath_Obj("A");
  for (const char* name : {"Fps", "Lite", "Figures"}) Tap(std::string("Content/") + name + "/Switch");
  EXPECT_TRUE(VekApp::Instance().ProfileObj()->IsActive());
  EXPECT_TRUE(VekApp::Instance().dbg_IsFpsDispMode() &&
              VekApp::Instance().dbg_IsFigureAdditionalUnlimitedMode());
  // This mode has a switch of its own, which wasn't touched: one switch must not set another.
  EXPECT_FALSE(VekApp::Instance().dbg_IsGalleryAdditionalUnlimitedMode());
  EXPECT_EQ(VekPath::GetABPath_Obj("A"), VekPath::GetABPath_LiteObj("A"));
  // Forgets the settings held in memory, so the next look shows whether the switch was stored.
  DebugData::DropForTest();  // as after a start
  EXPECT_NE(VekPath::GetABPath_Obj("A"), usual);
  Tap("Content/Lite/Switch");
  EXPECT_EQ(VekPath::GetABPath_Obj("A"), usual);
  // Without a date of birth the purchase stops and asks for it. The date is then given straight to
  // the server, and the second attempt reaches the sheet.
  Tap("Content/Purchase");
  ExpectResult("生年月日");
  Answer("user/birthday_change", R"({"birthday":19900101})", *this);
  Tap("Content/Purchase");
  WaitToSee("PurchaseSheet/Panel/Choices");
  app.TakePicture("debug-purchase");
  app.Tap("PurchaseSheet/Panel/Choices/Buy");
  ExpectResult("購入 1件、付与 1件");
  WaitFor("the sheet to go", [&] { return !app.IsShown("PurchaseSheet"); });
  EXPECT_EQ(UserData::Instance().IDataMgr().IUserCurrency().paid_currency, 10);
  Tap("Content/Write");
  WaitFor("the picture",
          [&] { return app.TextOf("Content/Written").find("Tovrik_test.png") != std::string::npos; });

  // ---- Items
  Next("アイテム追加");
  // Chooses by the text, so the test doesn't depend on the order of the options. A missing option
  // leaves just this lambda: the test goes on, but counts as failed.
  const auto choose = [&](const std::string& list, const std::string& option) {
    auto& dropdown = app.Get<Dropdown>(list);
    const auto found = std::ranges::find(dropdown.Options(), option, &DropdownOption::text);
    ASSERT_NE(found, dropdown.Options().end()) << option;
    dropdown.SetValue(static_cast<int>(found - dropdown.Options().begin()));
  };
  const int stamps = Count(ItemType::Stamp, 1);
  choose("Content/AllOfType/Type", "スタンプ");
  Tap("Content/AllOfType/Button");
  WaitFor("the stamps", [&] { return Count(ItemType::Stamp, 1) == stamps + 1; });
  choose("Content/Type/List", "フィギュアポーズ");
  // Letters aren't a number, so the field falls back to 1, which is also the count that is given
  // below.
  Type("Content/Count/Field", "abc");
  EXPECT_EQ(app.Get<InputField>("Content/Count/Field").GetText(), "1");
  app.TakePicture("debug-items");
  // A pose belongs to a figure, so it is counted by two ids: figure 1 and pose 1.
  const int poses = Count(ItemType::FigurePose, 1, 1);
  Tap("Content/Give");
  WaitFor("the pose", [&] { return Count(ItemType::FigurePose, 1, 1) == poses + 1; });
  Tap("Content/ById/Check");
  Type("Content/ById/Field", "99999");
  EXPECT_EQ(app.TextOf("Content/Name"), "該当なし");

  // ---- Tutorial, missions and level
  Next("チュートリアル");
  Type("Tutorial/Field", "99999");
  Tap("Tutorial/Button");
  EXPECT_EQ(app.TextOf("Tutorial/Result"), "該当なし");
  Next("ミッション");
  Type("Page5/Body/InputField", "3");
  Tap("Page5/Body/Button");
  ExpectResult("1種類");
  Tap("Page5/Body/AllClearButton");
  // Clearing the missions isn't seen in the menu but in the user's data, which then has a reward
  // to collect.
  WaitFor("a reward", [&] { return UserData::Instance().IDataMgr().IUserInfo().is_exist_mission_reward; });
  Type("Page5/Body/UserLevelInputField", "7");
  Tap("Page5/Body/UserLevelButton");
  ExpectResult("レベル : 7");

  app.Tap(MENU + std::string("Bar/Back"));
  app.Step();
  EXPECT_FALSE(app.IsShown("Tutorial/Result")) << "it told of another visit";
  // A tutorial that exists leaves the menu and starts on the home page, unlike the unknown number
  // before.
  Type("Tutorial/Field", "1");
  Tap("Tutorial/Button");
  WaitForPage("Home");
  EXPECT_TRUE(VekApp::Instance().IsTutorialMainPlaying());
}

TEST_F(DebugMenuWalk, LeadsElsewhere) {
  Open("Home");
  VekApp::Instance().ShowDebugMenu(1);
  Tap("Content/Twitter");
  ExpectResult("Twitter");
  Tap("Content/Ar");
  WaitForPage("AR_figure");
  VekApp::Instance().LoadScene("Home");
  WaitForPage("Home");
  VekApp::Instance().ShowDebugMenu(0);
  Tap("Content/Title");
  WaitForPage("Title");

  const std::string address = BootSetting::ApiServerUrl();
  // The first round applies another server, the second resets it to the one from before. The field
  // holds the other address both times, so the second round also shows that Reset takes no notice
  // of it.
  for (const std::string& other : {std::string("http://127.0.0.1:1/api"), address}) {
    VekApp::Instance().ShowDebugMenu(-1);
    app.Get<InputField>("Content/Api/Field").SetText("http://127.0.0.1:1/api");
    Tap(other == address ? "Apply/Reset" : "Apply/Apply");
    EXPECT_EQ(BootSetting::ApiServerUrl(), other);
    EXPECT_FALSE(app.IsShown("DebugMenu"));
    app.Wait(1);
    WaitForPage("Title");
  }
}

TEST_F(DebugMenuWalk, MakesUsersAndBecomesOneOfThem) {
  Open("Home");
  // Making users logs the app in as others for a while, so the device's own id is kept for
  // comparison.
  const int user_id = UserData::Instance()._user_data.user_id;
  VekApp::Instance().ShowDebugMenu(5);
  app.Wait(0.3f);
  Type("SelfPanel/Follow/Number", "0");
  Tap("SelfPanel/Follow/Do");
  ExpectResult(R"("follow_num":1,)");
  ExpectResult(R"("followed_num":1,)");
  app.TakePicture("debug-6");
  Tap("Content/Jobs/Trend");
  ExpectResult("Trend : いつも最新です");
  Type("SelfPanel/Post/Number", "2");
  Tap("SelfPanel/Post/Do");
  ExpectResult("投稿 : 2件");
  Tap("Content/Jobs/DeleteData");
  ExpectResult("DeleteData : 0件");  // they are newer than the date
  // Moves the two posts from above, hence two.
  Tap("Content/Jobs/PostDate");
  ExpectResult("PostDate : 2件");
  Tap("Content/Jobs/ContestReset");
  ExpectResult("ContestReset : ");
  Tap("Content/Who/Another");
  app.Step(2);
  app.TakePicture("debug-6-users");
  Tap("AnotherPanel/Like/Do");
  ExpectResult(R"("liked_num":1,)");
  Type("AnotherPanel/CreateUser/Number", "2");
  Tap("AnotherPanel/CreateUser/Do");
  // The button's work is over when nothing is loading and the device's user is back. The id alone
  // wouldn't do, as it is also right before the change begins.
  WaitFor("the device's user", [&] {
    return !VekApp::Instance().IsLoading() && UserData::Instance()._user_data.user_id == user_id;
  });
  EXPECT_TRUE(VekApp::IsLoginGame());
  // The copy of the device's user is for the time in between and has to be gone after the return.
  EXPECT_FALSE(UserData::DBG_ExistsBackupUserData());
  ExpectResult("作成したユーザー : ");
  const std::string made = app.TextOf(MENU + std::string("Bar/Result"));
  // The report ends in the new user's id, so what follows the last space is taken.
  const std::string id = made.substr(made.rfind(' ') + 1);
  const std::string dummy =
      Answer("debug/get_user_data", R"({"id_type_str":"user_id","id_val":")" + id + "\"}", *this);
  EXPECT_NE(dummy.find("DC_"), std::string::npos);

  Next("ユーザー、サーバー、言語変更");
  Tap("Content/Language");
  WaitToSee("LanguageSelectView/Window");
  app.TakePicture("debug-language");
  app.Back();
  app.Wait(0.5f);
  // Becoming someone else ends the login: the title comes up, and the next start is as the chosen
  // user.
  Type("Content/user_id/layout/InputField", id);
  Tap("Content/user_id/layout/Button");
  WaitForPage("Title");
  EXPECT_FALSE(app.IsShown("DebugMenu"));
  app.Tap("Root/Start");
  WaitForPage("Home");
  EXPECT_EQ(std::to_string(UserData::Instance()._user_data.user_id), id);
}

TEST_F(DebugMenuWalk, GivesTheDeviceItsUserBackAfterAFailure) {
  Open("Home");
  const int user_id = UserData::Instance()._user_data.user_id;
  VekApp::Instance().ShowDebugMenu(5);
  Tap("Content/Who/Another");
  // Makes the registration fail while the device's own user is set aside, the moment at which it
  // could be lost.
  server.GetFaults().Add({{"path", "/api/user/register"}, {"status", 500}, {"times", 0}});
  Tap("AnotherPanel/CreateUser/Do");
  WaitToSee("ErrorDialogCanvas/Window");
  // Lifted before the title starts again, so that the fault doesn't reach anything after the
  // dialog.
  server.GetFaults().Clear();
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");  // the title begins anew
  app.Wait(1);
  WaitForPage("Title");
  EXPECT_FALSE(VekApp::Instance().IsLoading() || app.IsShown("DebugMenu"));
  app.Tap("Root/Start");
  WaitForPage("Home");
  EXPECT_EQ(UserData::Instance()._user_data.user_id, user_id);
}

TEST_F(DebugMenuWalk, PostsWhatIsMadeUp) {
  Open("Home");
  DummyPosts posts;
  posts.LoadDummyImg();
  const DummySnsData dummy = posts.CreateDummySnsDataList(1).front();
  EXPECT_NE(dummy.CreateObjNameStr().find(" : "), std::string::npos);
  const TaskHandle post =
      CoroutineHandler::StartStaticCoroutine(DummyPosts::WebApiPost(posts.CreatePost(dummy)));
  // The report is read after the coroutine has ended, as the post is sent in the meantime.
  WaitFor("the post", [&] { return post.IsCompleted(); });
  EXPECT_NE(VekDbg::Instance().GetDebugReportMsg().find("ABC 成功"), std::string::npos);
}

TEST_F(DebugMenuWalk, HoldsAFilmAtItsFirstPicture) {
  Open("Home");
  SceneObject& movie =
      app.LoadDocument(R"({"name": "Movie", "rect": {}, "RawImage": {}, "VideoPlayer": {}})");
  auto& still = movie.Add<DebugCreateThumbnailCreate>();
  const Ref<VideoPlayer> player = movie.Get<VideoPlayer>();
  still.Init(movie.Get<RawImage>(), player);
  const std::string path = testing::TempDir() + "film.mp4";
  MovieWriter writer(path, {64, 64, 10});
  // The first picture is mostly blue and the second mostly red, so one value of one pixel tells
  // which is shown.
  writer.AddPicture(0, std::vector<Pixel>(64 * 64, Pixel{40, 80, 220}));
  writer.AddPicture(1, std::vector<Pixel>(64 * 64, Pixel{220, 80, 40}));
  writer.Finish();
  still.StartTask(player->Open(path));
  WaitFor("the picture", [&] { return !still._isWait; });
  // Left to run on, the film would show its second picture by now.
  app.Wait(2);
  // The first picture has a blue of 220 and the second of 40. The bound of 200 leaves room for
  // what the video's compression changes.
  EXPECT_GT(movie.Get<RawImage>()->GetTexture()->At(32, 32).b, 200);
}

// ---- What can be given ------------------------------------------------------------------------

TEST(GrantableItems, AreTheRowsOfTheirTables) {
  // Packages are sorted by zr_type: 0 makes figures, 1 parts of dioramas and 2 dioramas. Package 5
  // is released far in the future and must not turn up. The ticket of type 100 counts as a release
  // key.
  const Master master({
      {"m_zr_package", R"({"id":1,"zr_type":0},{"id":2,"zr_type":1},{"id":3,"zr_type":2},{"id":4,"zr_type":0},
                          {"id":5,"zr_type":0,"release_date":"2999/01/01 00:00:00"})"},
      {"m_zr_pose", R"({"zr_package_id":1,"zr_pose_id":7},{"zr_package_id":4,"zr_pose_id":8})"},
      {"m_zr_parts", R"({"zr_package_id":4,"zr_parts_idx":9})"},
      {"m_stamp", R"({"stamp_id":10})"},
      {"m_photo_effect", R"({"photo_effect_id":11})"},
      {"m_ticket", R"({"ticket_id":12,"ticket_type":1},{"ticket_id":13,"ticket_type":100})"},
      {"m_honor", R"({"honor_id":14})"},
      {"m_sound",
       R"({"sound_id":1,"sound_type":2},{"sound_id":1,"sound_type":1},{"sound_id":2,"sound_type":3})"},
      {"m_gallery_base", R"({"gallery_base_id":15})"},
      {"m_gallery_obj", R"({"gallery_obj_id":16})"},
      {"m_stone", R"({"stone_id":17})"},
      {"m_point", R"({"point_id":18})"},
  });
  // Package 4 has pose 8 and part 9, which gives "2-4-8" and "3-4-9". Sounds come out the same for
  // Bgm and Voice, since both take the whole table. DbgItemAll joins the other lists but leaves
  // out the stone.
  const struct {
    int type;
    const char* items;  // type-id-parameter
  } CASES[] = {
      {ItemType::None, ""},
      {ItemType::Figure, "1-1-0 1-4-0 "},
      {ItemType::FigurePose, "2-1-7 2-4-8 "},
      {ItemType::FigureParts, "3-4-9 "},
      {ItemType::ChangeParts, ""},
      {ItemType::Diorama, "11-3-0 "},
      {ItemType::DioramaParts, "12-2-0 "},
      {ItemType::Stamp, "21-10-0 "},
      {ItemType::PhotoEffect, "30-11-0 "},
      {ItemType::Ticket, "50-12-0 "},
      {ItemType::Honor, "60-14-0 "},
      {ItemType::Bgm, "201-1-0 200-1-0 202-2-0 "},
      {ItemType::Voice, "201-1-0 200-1-0 202-2-0 "},
      {ItemType::GalleryBase, "300-15-0 "},
      {ItemType::GalleryObj, "301-16-0 "},
      {ItemType::ReleaseKey, "400-13-0 "},
      {ItemType::Stone, "900-17-0 "},
      {ItemType::Point, "901-18-0 "},
      {ItemType::Pass, ""},
      {ItemType::DbgFigureAll, "1-1-0 1-4-0 2-1-7 2-4-8 3-4-9 "},
      {ItemType::DbgItemAll,
       "1-1-0 1-4-0 2-1-7 2-4-8 3-4-9 11-3-0 12-2-0 21-10-0 201-1-0 200-1-0 202-2-0 30-11-0 901-18-0 "
       "50-12-0 400-13-0 300-15-0 301-16-0 60-14-0 "},
  };
  for (const auto& [type, expected] : CASES) {
    std::string items;
    for (const ResponseItemData& item : GrantableItems::OfType(type))
      items += Util::Format("{0}-{1}-{2} ", item.item_type, item.item_id, item.item_id_param1);
    EXPECT_EQ(items, expected) << type;
  }
}

TEST(DummyPosts, ShowSomethingAndNoPropWithoutABackground) {
  // The pose asks for two parts by name, but the table has just "hat". The other name has to be
  // dropped without harm.
  const Master master(
      {{"m_zr_package", R"({"id":1,"zr_type":0},{"id":2,"zr_type":1},{"id":3,"zr_type":2})"},
       {"m_zr_pose", R"({"zr_package_id":1,"zr_pose_id":7,"use_ex_parts_name_str":"hat,gone"})"},
       {"m_zr_parts", R"({"zr_package_id":1,"zr_parts_idx":9,"parts_name":"hat"})"}});
  const DummyPosts posts;
  // The posts are made up by chance, so many are looked at, and what is checked are rules that
  // hold for whatever comes out.
  for (const DummySnsData& dummy : posts.CreateDummySnsDataList(200)) {
    EXPECT_FALSE(dummy.zr_list.empty() && dummy.bg_list.empty());
    // A background and props come together or not at all: one background with props, none without.
    EXPECT_EQ(dummy.bg_list.size(), dummy.obj_list.empty() ? 0 : 1);
    const auto groups = DummyPosts::CreateFilterData(dummy);
    // With a background its group comes first, as type 2; otherwise the figures do, as type 0.
    EXPECT_EQ(groups.front().zr_type, dummy.bg_list.empty() ? 0 : 2);
    for (const PhotographingFilterData& group : groups)
      EXPECT_EQ(group.zr_data_list.front().zr_parts_id_list,
                group.zr_type == 0 ? std::vector{9} : std::vector<int>());
  }
}

// ---- The panel on the title -------------------------------------------------------------------

class DebugTitlePanel : public Journey {
 protected:
  // Opens the panel and taps one of its rows. The question that follows is left open for the
  // caller to answer.
  void CleanUp(const std::string& button) {
    app.Tap("DebugTitleMenu/Open");
    app.Wait(0.3f);
    app.Tap("Dialog/Window/Rows/" + button);
    app.Wait(0.5f);
  }
};

TEST_F(DebugTitlePanel, IsThereForDevelopersOnly) {
  // A copy left behind means that the app ended while it was someone else. The start has to put it
  // back as the user's file, which a build for users doesn't do.
  platform::Storage::WriteFile(UserData::DBG_GetBackupUserFilePath(), "mine");  // killed among dummy users
  Start();
  EXPECT_EQ(UserData::IsExistsUserFile(), HAS_DEBUG_TOOLS);
  EXPECT_EQ(app.IsShown("DebugTitleMenu/Open"), HAS_DEBUG_TOOLS);
  // Has to be harmless in a build for users, where no menu appears and there is no page to get.
  VekApp::Instance().ShowDebugMenu(-1);
  app.Step();
  EXPECT_EQ(app.IsShown("DebugMenu"), HAS_DEBUG_TOOLS);
  EXPECT_EQ(static_cast<bool>(VekApp::Instance().GetDebugPage(1)), HAS_DEBUG_TOOLS);
  EXPECT_FALSE(VekApp::Instance().dbg_IsFpsDispMode());
  if (!HAS_DEBUG_TOOLS) return;
  app.TakePicture("debug-99");
  EXPECT_TRUE(app.IsShown("Page99"));
  app.Tap("DebugMenu/Safe/Bar/Next");
  // Before a login the other pages have no user to work on, so turning the page shows a message in
  // place of Page1.
  EXPECT_TRUE(app.IsShown("Pages/LogoutNotSupportMsg"));
  EXPECT_FALSE(app.IsShown("Page1"));
  app.Back();
  EXPECT_FALSE(app.IsShown("DebugMenu"));
}

TEST_F(DebugTitlePanel, DeletesWhatIsInTheFolderButNothingBehindLinks) {
  namespace fs = std::filesystem;
  if (!HAS_DEBUG_TOOLS) GTEST_SKIP() << "a build for users";
  Start();
  // The folder outside stands for things that aren't the app's. It is reached by links from the
  // data folder, once at the top and once a level down.
  const fs::path root = VekPath::GetDataDirPath(), outside = device.folder / "outside";
  for (const fs::path& file :
       {root / "loose", root / "WorkData/work", root / "app_data/download", outside / "own"})
    platform::Storage::WriteFile(file, "x");
  fs::create_directory_symlink(outside, root / "link");
  fs::create_directory_symlink(outside, root / "WorkData/link");

  app.Tap("DebugTitleMenu/Open");
  app.Wait(0.3f);
  app.TakePicture("debug-title");
  app.Tap("Dialog/Window/Rows/AllButDownloads");
  app.Wait(0.5f);
  app.Tap("Question/Window/Buttons/Cancel");
  app.Wait(0.5f);
  // Cancelling the question must leave the files as they were.
  EXPECT_TRUE(fs::exists(root / "loose"));
  app.Tap("Dialog/Window/Rows/AllButDownloads");
  app.Wait(0.5f);
  app.Tap("Question/Window/Buttons/OK");
  app.Wait(0.5f);
  app.TakePicture("debug-title-report");
  // The link itself goes, while the file it leads to stays, as the check of "own" shows.
  for (const char* gone : {"loose", "WorkData/work", "link"}) EXPECT_FALSE(fs::exists(root / gone)) << gone;
  EXPECT_TRUE(fs::exists(root / "app_data/download"));
  EXPECT_TRUE(fs::exists(outside / "own"));
  app.Tap("Report/Window/Buttons/Close");
  app.Wait(0.5f);
  WaitForPage("Title");

  // The first cleaning took the link away, so it is set again for the one that also deletes
  // downloads.
  fs::create_directory_symlink(outside, root / "link");
  CleanUp("All");
  app.Tap("Question/Window/Buttons/OK");
  app.Wait(0.5f);
  EXPECT_FALSE(fs::exists(root / "app_data/download"));
  EXPECT_TRUE(fs::is_directory(root / "app_data")) << "the app needs it";
  EXPECT_TRUE(fs::exists(outside / "own"));
}

}  // namespace
}  // namespace tovrik
