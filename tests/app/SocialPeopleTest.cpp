// Users of the social network among themselves: they post, find, follow and block each other.
#include "engine/core/Work.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UiDrawing.h"
#include "engine/video/MovieWriter.h"
#include "platform/DeviceClock.h"
#include "src/core/AppSettingData.h"
#include "src/social/AppSNSPostConfirmDialogView.h"
#include "src/social/BlockUserListDialogView.h"
#include "src/social/FollowerListDialogView.h"
#include "src/social/SearchConditionView.h"
#include "src/social/TrendDataUtil.h"
#include "src/social/uncalled/AbominableDialogView.h"
#include "src/ui/MoviePlayerManager.h"
#include "tests/app/SampleAlbum.h"
#include "tests/app/SocialStage.h"
#include "tests/server/Device.h"

namespace tovrik {

namespace {

using namespace AppSNS;

// What the windows tell those who opened them.
struct Hosts : AppSNSPostConfirmDialogView::IAppSNSPostConfirmDialogView,
               BlockUserListDialogView::IBlockUserListDialogView,
               FollowerListDialogView::IFollowerListDialogView,
               AbominableDialogView::IAbominableDialogView,
               AppSNSMenu::IAppSNSMenu {
  // Each entry ends with a space, so a test can compare the whole log or just its end with
  // ends_with.
  void OnChangeImage() override { log += "change "; }
  void AfterPostCallback(const PhotographingData&) override { log += "posted "; }
  void OnCancel() override { log += "cancel "; }
  void OnBlockCallback(const AppSNSUser& user, bool is_start_block) override {
    log += (is_start_block ? "block " : "unblock ") + user.name + " ";
  }
  void SelectUser(const AppSNSUser& user) override { log += "user " + user.name + " "; }
  void OnClose() override { log += "close "; }
  void ChangeFollowState(const AppSNSUser& user, bool is_follower, bool is_follow_start) override {
    // A follow of someone who follows back reads "follow a (follows) ", one of anybody else
    // "follow a ".
    log += (is_follow_start ? "follow " : "unfollow ") + user.name + (is_follower ? " (follows) " : " ");
  }
  void ReportUser(const AppSNSUser& user) override { log += "report " + user.name + " "; }
  void BlockUser(const AppSNSUser& user) override { log += "block " + user.name + " "; }
  void Report(bool is_user) override { log += is_user ? "report user " : "report post "; }
  // The extra word keeps this apart from BlockUser, which logs plain "block a ".
  void Block(const AppSNSUser& user) override { log += "menu block " + user.name + " "; }

  // Nothing empties it during a test, so an exact comparison also proves that no other callback
  // came before. Later checks in a long test use ends_with instead.
  std::string log;
};

const std::string OK = "SimpleDialog/Window/Buttons/OK";

class SocialPeople : public SocialStage {
 protected:
  // The two frames let the effects of the previous action reach the screen before the tap. The
  // half second afterwards gives windows time to open or close, so that the next path can be
  // found.
  void TapAndWait(const std::string& path) {
    app.Step(2);
    app.Tap(path);
    app.Wait(0.5f);
  }
  // Waits and finishes work first, so that the picture doesn't show a window in mid-change.
  // Callers can take a picture right after a tap or Show.
  void TakePicture(const std::string& name) {
    app.Wait(0.5f);
    FinishWork();
    app.Step(3);
    app.TakePicture(name);
  }
  // What a list shows, from above.
  std::vector<Ref<SceneObject>> Rows(const std::string& list) const {
    std::vector<Ref<SceneObject>> rows;
    // Inactive children are left out, so the count and the order are those of the rows in use.
    for (SceneObject& row : app.Object(list + "/Viewport/Content").Children())
      if (row.IsActive()) rows.emplace_back(row);
    // A greater y lies higher on the screen, so descending order puts the top row at index 0. The
    // order of the children isn't relied on.
    std::ranges::sort(rows, std::greater(), [](const auto& row) { return row->Rect().AnchoredPosition().y; });
    return rows;
  }
  // Every name is followed by a space: rows "a" and "b" give "a b ", and an empty list gives "".
  // Rows need a nameText child with a Text.
  std::string Names(const std::string& list) const {
    std::string names;
    for (const auto& row : Rows(list)) names += row->Find("nameText")->Get<Text>()->GetText() + " ";
    return names;
  }
  // The index counts active rows from the top. With fewer rows at() throws, so tests wait for the
  // list to fill, or check its names, before they use a row that has to be loaded.
  SceneObject& Row(const std::string& list, size_t index, const std::string& child) const {
    return *Rows(list).at(index)->Find(child);
  }

  // One object listens to all the windows of a test, so its log also keeps the order of callbacks
  // across windows.
  Hosts hosts;
};

// Rows adds "/Viewport/Content" to these paths, while drags use them as they are.
constexpr const char* FOLLOWS = "FollowerList/Window/List";
constexpr const char* BLOCKED = "BlockUserList/Window/List";

// ---- Two users --------------------------------------------------------------------------------

TEST_F(SocialPeople, MeetThroughTheirPosts) {
  const auto photo = Screenshot::ReadPhotographingData(SampleAlbum::Add({2024, 5, 3, 12}));
  Open("app_sns");
  // Hanako has no app of her own. She calls the same server directly, so each of her steps is
  // complete on the server before the app goes on.
  server::Device hanako;
  hanako._address = server.Address();
  // The changed device string lets her log in as somebody other than a plain Device would.
  hanako._device += "hanako";
  hanako.Login();
  hanako.Call("user/name_change", {{"name", "hanako"}});
  // Searches as Hanako, so it shows what the server lets her see. For "Tovrik" it finds 1 post
  // after posting, 0 during the block, 1 after the block ends and 0 once the post is revoked.
  const auto find = [&](const std::string& keyword) {
    return hanako
        .Call("app_sns/get_data", {{"is_request_trend", false},
                                   {"is_up_scroll", false},
                                   {"head_man_id", -1},
                                   {"last_man_id", -1},
                                   {"search_type", 1},
                                   {"search_user_id", 0},
                                   {"keyword", keyword},
                                   {"action_ranking_type", 0},
                                   {"contest_id", 0},
                                   {"search_param", ""}})
        .res.at("sns_data_list")
        .as_array();
  };
  app.Wait(4);  // until the notice of a mission has gone

  AppSNSPostConfirmDialogView::Create(hosts, *photo).Show();
  WaitToSee("Preview/Window/Media/Photo");
  TakePicture("sns-people-preview");
  app.Tap("Preview/Window/Post");
  // The exact comparison works because this is the first callback of the test. Later waits look at
  // the end of the log only.
  WaitFor("the post", [&] { return hosts.log == "posted "; });
  // Read again by file name, because the question is what was stored for the photo, not what the
  // object in hand says.
  EXPECT_TRUE(Screenshot::ReadPhotographingData(photo->file_name)->is_uploaded_sns);

  // Hanako finds it, answers, follows its user, and posts something herself.
  const boost::json::array found = find("Tovrik");
  // A failure has to end the test here, since the next line takes the first element.
  ASSERT_EQ(found.size(), 1u);
  // Refers into the found array, which must live until the reaction has been sent.
  const boost::json::value& post = found.at(0).at("man_id");
  hanako.Call(
      "app_sns/reaction",
      {{"data_man_id", post}, {"is_delete", false}, {"reaction_text_id", 1}, {"reaction_icon_id", 1}});
  // This puts her into the list of followers that the app opens below.
  hanako.Call("app_sns/follow", {{"follow_user_id", OwnId()}, {"is_start_follow", true}});
  const std::string picture = server::ToBase64(*platform::Storage::ReadFile("server/posts/kit_close.jpg"));
  // The same picture serves as thumbnail and as full image. Her post is what the app later finds,
  // reports and blocks her by.
  hanako.Call("app_sns/post", {{"meta_json", "{}"},
                               {"original_file_name", "a"},
                               {"thumnail_img_base64", picture},
                               {"img_base64", picture},
                               {"is_movie", false},
                               {"movie_base64", ""},
                               {"contest_id", -1}});

  auto& list = FollowerListDialogView::CreateFollowerListDialogView(hosts);
  // false opens the list on the followers, true on those whom the user follows. It is set before
  // Show, so that the window opens with the right list.
  list.SetData(OwnId(), false);
  list.Show();
  WaitFor("the follower", [&] { return Names(FOLLOWS) == "hanako "; });
  TakePicture("sns-people-followers");
  app.Tap(Row(FOLLOWS, 0, "FollowButton"));
  WaitFor("the follow", [&] { return hosts.log.ends_with("follow hanako "); });
  // Hanako follows the user and is now followed back, so both tabs hold the same single name.
  TapAndWait("FollowerList/Window/Tabs/Follows");
  EXPECT_EQ(Names(FOLLOWS), "hanako ");
  TakePicture("sns-people-follows");
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("FollowerList"));

  // The user finds her post by her name.
  auto& search = SearchConditionView::Create([this](const std::string& keyword) {
    Page()._feed->Search({.SearchType = SearchType::Keyword, .Keyword = keyword});
  });
  search.Show();
  TapAndWait("Search/Keyword/Field");
  app.Type("hanako");
  TakePicture("sns-people-search");
  app.Tap("Search/Keyword/Search");
  // The page counter runs on through the whole test. This search is the first, so it waits for 1,
  // and the later steps wait for 2 and 3.
  WaitForPages(1);
  TapAndWait("AppSNSView/List/Viewport/Content/obj1");
  // The page shows the post only when its picture and icon have loaded, which can take longer than
  // the wait after the tap.
  WaitToSee("AppSNSDialogView2");
  TapAndWait("AppSNSDialogView2/Safe/TitleBar/Menu");
  TapAndWait("AppSNSMenu/Window/Report");
  app.Tap(OK);
  // The menu stays open until the report is done, so its closing is the sign to go on.
  WaitFor("the report", [&] { return !app.IsShown("AppSNSMenu"); });
  // Opened afresh to see that the report is remembered: the menu now has Reported in place of
  // Report.
  TapAndWait("AppSNSDialogView2/Safe/TitleBar/Menu");
  EXPECT_TRUE(app.IsShown("AppSNSMenu/Window/Reported") && !app.IsShown("AppSNSMenu/Window/Report"));
  TakePicture("sns-people-reported");
  TapAndWait("AppSNSMenu/Window/Block");
  app.Tap(OK);
  // A block from the menu closes the post as well, not just the menu.
  WaitFor("the block", [&] { return !app.IsShown("AppSNSDialogView2"); });
  EXPECT_EQ(find("Tovrik").size(), 0u) << "neither meets the other any more";

  BlockUserListDialogView::CreateBlockUserListDialogView(hosts).Show();
  // The names can be read right after Show, with no wait for an answer.
  EXPECT_EQ(Names(BLOCKED), "hanako ");
  TakePicture("sns-people-blocked");
  app.Tap(Row(BLOCKED, 0, "Button"));
  WaitFor("the end of the block", [&] { return hosts.log.ends_with("unblock hanako "); });
  EXPECT_EQ(Names(BLOCKED), "hanako ") << "it can be taken back";
  // With the block lifted, Hanako finds the post again, so blocking had only hidden it.
  EXPECT_EQ(find("Tovrik").size(), 1u);
  TapAndWait("BlockUserList/Window/Close");

  // Only the user's own posts are listed now, so obj1 is surely the one to revoke.
  Page()._feed->Search({.SearchType = SearchType::UserId, .SearchUserId = OwnId()});
  WaitForPages(2);
  // Has to be on before the tap. In this mode the tap selects the post, and the page doesn't open
  // it.
  Page()._feed->EnableRevokeMode(true);
  app.Tap("AppSNSView/List/Viewport/Content/obj1");
  // A question comes first, and the post goes only after OK. The feed then loads again, which is
  // the third page.
  Page()._feed->RevokeSelectedData();
  app.Wait(0.5f);
  app.Tap(OK);
  WaitForPages(3);
  EXPECT_EQ(find("Tovrik").size(), 0u);
  // Revoking also takes back the mark on the stored photo, which was set when it was posted.
  EXPECT_FALSE(Screenshot::ReadPhotographingData(photo->file_name)->is_uploaded_sns);
}

// ---- The preview ------------------------------------------------------------------------------

TEST_F(SocialPeople, PostOnceAndMayTryAgain) {
  const auto photo = Screenshot::ReadPhotographingData(SampleAlbum::Add({2024, 5, 3, 12}));
  const auto broken = Screenshot::ReadPhotographingData(SampleAlbum::Add({2024, 5, 3, 13}));
  const std::string broken_file = Screenshot::GetFilePath(broken->GetFileName());
  // Text in place of the image, so that the file exists but can't be decoded.
  platform::Storage::WriteFile(broken_file, "no picture");
  OpenStage();
  // Each call makes a new preview, because the buttons and Back close the one before.
  const auto show = [&](const PhotographingData& data) {
    AppSNSPostConfirmDialogView::Create(hosts, data).Show();
    app.Wait(0.5f);
  };
  // A picture that can't be read still gets a preview, only without a photo, so the user can
  // choose another or cancel. The file itself must stay.
  show(*broken);
  EXPECT_FALSE(app.IsShown("Preview/Window/Media/Photo"));
  EXPECT_TRUE(VekPath::ExistFile(broken_file)) << "it's the user's own";
  TapAndWait("Preview/Window/Change");
  show(*photo);
  app.Back();
  app.Wait(0.5f);
  show(*photo);
  TapAndWait("Preview/Window/Cancel");
  // Change logs "change ", while Back and the Cancel button both log "cancel ". Back thus counts
  // as cancelling, and each way of closing reports exactly once.
  EXPECT_EQ(hosts.log, "change cancel cancel ");

  // Answers are used in the order in which they are given: the first post fails, the second
  // succeeds.
  Answer("post", {{"is_success", false}, {"error_msg", "エラーが発生しました"}});
  Answer("post", {{"is_success", true}});
  show(*photo);
  const Spot post = app.Object("Preview/Window/Post");
  // Taken before the first tap, because the button may be covered or gone afterwards. The second
  // tap goes to the place, not to the button.
  const Vec2 place = app.PixelsAt(post);
  app.Tap(post);
  app.Tap(Spot::Pixels(place.x, place.y));  // whatever lies there by now
  WaitToSee("ErrorDialogCanvas/Window/Buttons/Button1");
  // Two quick taps sent one request. A second one would have used up the good answer as well.
  EXPECT_EQ(game.Count("app_sns/post"), 1u);
  TapAndWait("ErrorDialogCanvas/Window/Buttons/Button1");
  // The preview has stayed open behind the error, and its button works again, so the user can
  // retry without choosing the photo anew.
  app.Tap(post);
  WaitFor("the post", [&] { return hosts.log.ends_with("posted "); });
  // The callback comes before the window has gone, so one more frame has to pass.
  app.Step();
  EXPECT_FALSE(app.IsShown("Preview"));
}

TEST_F(SocialPeople, ReadGermanOnATablet) {
  const std::string film = SampleAlbum::Add({2024, 5, 3, 12}, {.extension = ".mp4"});
  MovieWriter writer(Screenshot::GetFilePath(film + ".mp4"), {480, 600, 10});
  // About two seconds of film in one colour, with a picture every tenth of a second.
  for (double time = 0; time < 2; time += 0.1)
    writer.AddPicture(time, std::vector<Pixel>(480 * 600, Pixel{40, 80, 220}));
  // The file has to be complete before the preview opens it.
  writer.Finish();
  // Set before the scene opens, so that the page is laid out for the tall screen from the start.
  Renderer::SetScreenSize(1536, 2048);
  OpenStage();
  // Set before any of the windows below is created, so that they all take their texts in German.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  app.Wait(4);  // until the notice of a mission has gone

  AppSNSPostConfirmDialogView::Create(hosts, *Screenshot::ReadPhotographingData(film)).Show();
  // At an alpha of 1 the player is fully visible. A picture taken earlier could lack the film.
  WaitFor("the movie", [&] { return app.Get<MoviePlayerManager>("MoviePlayer")._group->_alpha == 1; });
  TakePicture("sns-german-preview");
  TapAndWait("Preview/Window/Cancel");

  // The follow and the block are put straight into the user's data, so neither list needs an
  // answer from the scripted server. The long name shows how the rows cope with width.
  IDataMgr& own = UserData::Instance().IDataMgr();
  own.IAppSNSFollowMgr().SetFollowStatus({.user_id = 7, .name = "Maximiliane"}, true);
  own.IAppSNSBlockMgr().SetBlockStatus({.user_id = 8, .name = "Maximiliane"}, true);
  auto& list = FollowerListDialogView::CreateFollowerListDialogView(hosts);
  list.SetData(OwnId(), true);
  list.Show();
  TakePicture("sns-german-follows");
  app.Back();
  BlockUserListDialogView::CreateBlockUserListDialogView(hosts).Show();
  app.Wait(0.5f);
  TakePicture("sns-german-blocked");
  TapAndWait("BlockUserList/Window/Close");
  // No search is started here, so the callback has nothing to do.
  auto& search = SearchConditionView::Create([](const std::string&) {});
  search.Show();
  TakePicture("sns-german-search");
  TapAndWait("Search/Keyword/ShowTrends");
  TakePicture("sns-german-trends");
}

// ---- Follows ----------------------------------------------------------------------------------

boost::json::object User(int id, const std::string& name, const std::string& hour) {
  // The hour needs two digits. "09" gives "2025/06/18 09:00:00", and such dates are what the app
  // sends back to ask for the next page.
  return {{"user_id", id},
          {"name", name},
          {"icon_set_date", "2025/01/01 00:00:00"},
          {"follow_date", "2025/06/18 " + hour + ":00:00"}};
}

TEST_F(SocialPeople, SeeFollowersPageByPage) {
  OpenStage();
  // Has to be known before the list loads, since the first answer consists of this user alone.
  UserData::Instance().IDataMgr().IAppSNSBlockMgr().SetBlockStatus({.user_id = 66}, true);
  const auto answer = [&](boost::json::array users, bool is_end) {
    Answer("follow_list", {{"user_list", std::move(users)}, {"is_list_end", is_end}});
  };
  // Four answers in a row. The first leaves no row to show, so the app must ask for the second by
  // itself. The third comes after a drag, and the empty one belongs to the other tab.
  answer({User(66, "blocked", "12")}, false);
  answer({User(8, "b", "11"), User(7, "a", "11"), User(OwnId(), "me", "10")}, false);
  // The name looks like text markup and must be shown as it is. The media server has no icon for
  // this user.
  answer({User(404, "<size=200>", "09")}, true);
  answer({}, true);
  const auto now = platform::DeviceClock::Now();
  // The clock stands still from here, so that the pause between two requests depends on the test
  // and not on how fast it runs.
  platform::DeviceClock::Set(now);
  auto& list = FollowerListDialogView::CreateFollowerListDialogView(hosts);
  // Somebody else's list, which comes from the server.
  list.SetData(1000, false);
  list.Show();
  // The answer had b before a, both with the same date, yet a stands on top.
  WaitFor("the followers", [&] { return Names(FOLLOWS) == "a b me "; });
  // The date of the hidden user, the last one received, marks where to go on. It is sent with
  // dashes, though it came with slashes.
  EXPECT_EQ(Asked("follow_list")["last_data_create_at"], "2025-06-18 12:00:00") << "beyond whom is blocked";
  // Row 2 is the user's own, and nobody can follow himself.
  EXPECT_FALSE(Row(FOLLOWS, 2, "FollowButton").IsActive());

  app.Drag(FOLLOWS, {0, 200});
  app.Wait(0.5f);
  // The two requests are those made on opening. The clock hasn't moved since, so this drag asks
  // for nothing.
  EXPECT_EQ(game.Count("app_sns/follow_list"), 2u) << "not so soon";
  platform::DeviceClock::Set(now + std::chrono::seconds(2));
  app.Drag(FOLLOWS, {0, 200});
  // Three rows from before and the user of the last page make four.
  WaitFor("the next page", [&] { return Rows(FOLLOWS).size() == 4; });
  // The last record of the second page was that of 10:00.
  EXPECT_EQ(Asked("follow_list")["last_data_create_at"], "2025-06-18 10:00:00");
  TakePicture("sns-follow-long-names");
  TapAndWait("FollowerList/Window/Tabs/Follows");
  // The tab makes its own request, and the flag tells it from those for followers.
  WaitFor("the other list", [&] { return Asked("follow_list")["is_follow"].as_bool(); });
  app.Wait(0.5f);
  EXPECT_TRUE(app.IsShown("None"));
  TakePicture("sns-follow-none");

  TapAndWait("FollowerList/Window/Tabs/Followers");
  app.Tap(Row(FOLLOWS, 0, "UserIcon/_userIcon"));
  app.Wait(0.5f);
  // Choosing a user closes the list too, and the choice is reported before the closing.
  EXPECT_EQ(hosts.log, "user a close ");
}

TEST_F(SocialPeople, StopFollowingOnlyWhenSure) {
  OpenStage();
  UserData::Instance().IDataMgr().IAppSNSFollowMgr().SetFollowStatus({.user_id = 7, .name = "a"}, true);
  Answer("follow", {{"is_success", true}});
  auto& list = FollowerListDialogView::CreateFollowerListDialogView(hosts);
  list.SetData(OwnId(), true);
  list.Show();
  app.Step(2);
  EXPECT_EQ(Names(FOLLOWS), "a ");
  // The user's own follows come from data the app already holds, so the list opens without a
  // request.
  EXPECT_EQ(game.Count("app_sns/follow_list"), 0u);
  app.Tap(Row(FOLLOWS, 0, "FollowButton"));
  TakePicture("sns-unfollow-question");
  TapAndWait("SimpleDialog/Window/Buttons/Cancel");
  // Cancelling leaves the button as it was.
  EXPECT_TRUE(Row(FOLLOWS, 0, "FollowButton/Followed").IsActive());
  app.Tap(Row(FOLLOWS, 0, "FollowButton"));
  app.Wait(0.5f);
  app.Tap(OK);
  // The whole log is compared, so the cancelled try can't have reported anything.
  WaitFor("the answer", [&] { return hosts.log == "unfollow a (follows) "; });
  EXPECT_FALSE(Asked("follow")["is_start_follow"].as_bool());
  EXPECT_TRUE(Row(FOLLOWS, 0, "FollowButton/Follow").IsActive()) << "it can be taken back";
}

TEST_F(SocialPeople, SeeThatAFollowWasRefused) {
  OpenStage();
  Answer("follow_list", {{"user_list", {User(8, "b", "11"), User(7, "a", "11")}}, {"is_list_end", true}});
  // Answer passes on only a reply. This one also needs a state, an empty list of follows, so that
  // the reply and the user's data agree that nobody is followed.
  game.Answer("app_sns/follow", {.res = R"({"is_success":false,"error_msg":"現在利用できません"})",
                                 .state = {{"app_sns_follow", "[]"}}});
  auto& list = FollowerListDialogView::CreateFollowerListDialogView(hosts);
  list.SetData(1000, false);
  list.Show();
  WaitFor("the followers", [&] { return Names(FOLLOWS) == "a b "; });
  app.Tap(Row(FOLLOWS, 0, "FollowButton"));
  WaitToSee("ErrorDialogCanvas/Window/Buttons/Button1");
  // After the refusal the button still offers to follow, and the line below checks the data behind
  // it.
  EXPECT_TRUE(Row(FOLLOWS, 0, "FollowButton/Follow").IsActive());
  EXPECT_FALSE(UserData::Instance().IDataMgr().IAppSNSFollowMgr().IsFollow(7));
}

// ---- Search, and what one can do about others -------------------------------------------------

TEST_F(SocialPeople, SearchWordsThatAreInFashion) {
  // Not OpenStage: this test keeps to the server of the sample world and its trends.
  Open("app_sns");
  Page()._feed->Search({.SearchType = SearchType::None});
  // The trends are read only once the page has come.
  WaitForPages(1);
  std::vector<TrendData> trends = TrendDataUtil::GetTrendDataList();
  trends.push_back({.text_id = 1, .category = 4, .count = 9});
  // A value that no search here yields, so that "not called" differs from "called with an empty
  // word".
  std::string keyword = "-";
  auto& search = SearchConditionView::Create([&](const std::string& text) { keyword = text; });
  search.SetTrendDataList(trends);
  search.Show();
  TapAndWait("Search/Keyword/ShowTrends");
  TakePicture("sns-trends");
  TapAndWait("Search/Trends/Tabs/Package");
  TakePicture("sns-trends-figures");
  // Read before the tap, since choosing the row leaves the list.
  const std::string first = Row("Search/Trends/List", 0, "text").Get<Text>()->GetText();
  app.Tap(Row("Search/Trends/List", 0, "button"));
  app.Step(2);
  EXPECT_FALSE(first.empty());
  EXPECT_EQ(app.Get<InputField>("Search/Keyword/Field").GetText(), first);
  // A chosen trend only fills the field. The search starts with its own button.
  EXPECT_EQ(keyword, "-");
  TapAndWait("Search/Keyword/ShowTrends");
  // Back leads from the trends to the keyword page and doesn't close the whole window.
  app.Back();
  EXPECT_TRUE(app.IsShown("Search/Keyword"));
  search.SetDefaultText("");
  app.Tap("Search/Keyword/Search");
  // An empty field is a valid search, and the callback gets "" in place of the "-".
  EXPECT_EQ(keyword, "");
}

TEST_F(SocialPeople, AreAskedBeforeTheyBlockOrReport) {
  OpenStage();
  const AppSNSUser user{.user_id = 7, .name = "a"};
  AbominableDialogView::Create(hosts, user).Show();
  TapAndWait("Dialog/Window/Report");
  TapAndWait(OK);
  TapAndWait("Dialog/Window/Block");
  TapAndWait("SimpleDialog/Window/Buttons/Cancel");
  TapAndWait("Dialog/Window/Block");
  TakePicture("sns-block-question");
  TapAndWait(OK);
  // Each OK led to one callback, and the block that was cancelled in between left no trace.
  EXPECT_EQ(hosts.log, "report a block a ");
  app.Back();
  app.Wait(0.5f);

  Answer("report", {{"is_success", true}});
  auto& menu = AppSNSMenu::Create(hosts);
  // Only a user is given and no post, so the report is about the user.
  menu.SetUser(user.user_id, user.name, false);
  menu.Show();
  TapAndWait("AppSNSMenu/Window/Report");
  app.Tap(OK);
  // The word "user" shows that Report was called with true.
  WaitFor("the report", [&] { return hosts.log.ends_with("report user "); });
  EXPECT_EQ(Asked("report")["report_type"], 1);
  // For a report on a user, this field carries the user's id, here 7, and not that of a post.
  EXPECT_EQ(Asked("report")["man_id"], 7);
}

}  // namespace

}  // namespace tovrik
