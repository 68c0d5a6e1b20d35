// The home page: its tabs, users and posts, and what opens by itself.
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "src/app/Footer.h"
#include "src/app/NewsReadData.h"
#include "src/core/AppSettingData.h"
#include "src/home/HomeWithSNS.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "tests/app/SocialStage.h"

#include <httplib.h>

namespace tovrik {
namespace {

const std::string TOP = "Layer/Safe/Content/Top/List/Viewport/Content";
const std::string PANEL = "Layer/HomeSNSView/Safe";

class HomeWalk : public InSampleWorld {
 protected:
  // Looked up anew at each call, because loading a scene replaces the page and a reference kept
  // across it would mean the one before.
  HomeWithSNS& Page() const { return app.Get<HomeWithSNS>("Page"); }
  void OpenHome(const std::string& params = "") {
    Open("Home", params);
    app.Wait(4);  // until the missions have been praised
  }
  void TakePicture(const std::string& name) {
    // Pictures arrive after the page, so this waits until the app has done its loading, and then
    // another second for what still moves.
    WaitFor("the pictures", [&] { return !VekApp::Instance().IsLoading(); });
    app.Wait(1);
    app.TakePicture("home-" + name);
  }
  // Returns when the change of tabs is over. The toggles are closed to taps meanwhile, so Top is
  // watched whichever tab was asked for. The two steps let the tap take effect first, or the wait
  // could end at once.
  void OpenTab(const std::string& tab) {
    app.Tap("Layer/Safe/Tabs/" + tab);
    app.Step(2);
    WaitFor("the tab " + tab,
            [&] { return app.Object("Layer/Safe/Tabs/Top").Get<Toggle>()->IsInteractable(); });
  }
};

TEST_F(HomeWalk, HasEverythingInItsTabs) {
  OpenHome();
  EXPECT_TRUE(Page()._headerAnimationObject->IsActive());
  TakePicture("top");
  app.Get<ScrollView>("Content/Top/List").SetNormalizedPosition(Axis::Vertical, 0.5f);
  TakePicture("top-middle");
  app.Get<ScrollView>("Content/Top/List").SetNormalizedPosition(Axis::Vertical, 0);
  TakePicture("top-end");
  for (const char* tab : {"New", "Ranking", "Pickup", "Contest"}) {
    OpenTab(tab);
    TakePicture(std::string("tab-") + tab);
  }
}

// From a tile to the post, to its user, and back the same way.
TEST_F(HomeWalk, LeadsFromAPostToItsUserAndBack) {
  OpenHome();
  app.Get<ScrollView>("Content/Top/List").SetNormalizedPosition(Axis::Vertical, 0);
  app.Step(2);
  // Searches again at each call, as following a user adds a tile and the list may be built anew.
  // The loop ends with the last tile.
  const auto best_post = [&]() -> SceneObject& {
    Ref<SceneObject> ranking;  // the last tile
    for (SceneObject& tile : app.Object(TOP).Children()) ranking = tile;
    return *ranking->Find("Large/Post1");
  };
  SceneObject& post = best_post();
  app.Tap(*post.Find("action"));
  WaitFor("the nice", [&] { return post.Find("action/On")->IsActive(); });
  app.Tap(post);
  WaitToSee("Layer/AppSNSDialogView2/Safe/List");
  TakePicture("post");
  app.Tap("Layer/AppSNSDialogView2/Safe/List/Viewport/Content/Post/Icon/Reach");
  WaitToSee(PANEL + "/Body/Header/User");
  TakePicture("user");
  // The post gives way to the user's page but isn't forgotten: after going back it is shown again.
  EXPECT_FALSE(app.IsShown("Layer/AppSNSDialogView2"));
  EXPECT_TRUE(app.IsShown(PANEL + "/TitleBar/Menu"));
  EXPECT_FALSE(app.IsShown(PANEL + "/TitleBar/Delete"));
  const std::string followees = PANEL + "/Body/Header/User/Counts/Followees/Number";
  // Both numbers are taken before the tap, since following has to raise each by one: the count on
  // this page and the tiles on the top page.
  const int count = std::stoi(app.TextOf(followees)), tiles = app.Object(TOP).ChildCount();
  app.Tap(PANEL + "/Body/Header/User/Buttons/Follow");
  WaitFor("the follower", [&] { return std::stoi(app.TextOf(followees)) == count + 1; });
  app.Back();
  WaitFor("the post", [&] { return !app.IsShown("Layer/HomeSNSView"); });
  EXPECT_TRUE(app.IsShown("Layer/AppSNSDialogView2"));
  WaitFor("the tile of who is followed", [&] { return app.Object(TOP).ChildCount() == tiles + 1; });
  app.Get<ScrollView>("Content/Top/List").SetNormalizedPosition(Axis::Vertical, 0);
  app.Back();
  app.Step(2);
  // The post before is still on its way out. Its end must not take the new one along, so the test
  // looks again after a second.
  app.Tap(best_post());  // while it still closes
  app.Wait(1);
  WaitToSee("Layer/AppSNSDialogView2/Safe/List");
  app.Back();
  WaitFor("the top", [&] { return !app.IsShown("Layer/AppSNSDialogView2"); });
  EXPECT_LT(app.Get<ScrollView>("Content/Top/List").NormalizedPosition().y, 0.1f) << "where one was";

  app.Tap("Layer/Safe/User");
  WaitToSee(PANEL + "/Body/Header/User/Limits");
  TakePicture("own");
  EXPECT_TRUE(app.IsShown(PANEL + "/TitleBar/Delete"));
  EXPECT_FALSE(app.IsShown(PANEL + "/Body/Header/User/Buttons/Follow"));
  // The user's own page is open already. Opened twice it would need another Back, and the two
  // below, one for the withdrawing and one for the page, would not reach the top.
  tovrik::Run(VekApp::Instance().Footer()->_profile_btn_act);  // it doesn't open on top of itself
  app.Tap(PANEL + "/TitleBar/Delete");
  TakePicture("withdraw");
  app.Back();
  app.Back();
  WaitFor("the top", [&] { return !app.IsShown("Layer/HomeSNSView"); });
}

TEST_F(HomeWalk, OpensWithWhatItsParametersSay) {
  // A row holds the parameters, the tab whose toggle must be on and an object that must be seen.
  // In the third, SHOW_USER is no number and the tab is still opened. The last names no tab, which
  // means Top.
  const struct {
    const char* params;
    HomeMode tab;
    const char* seen;
  } cases[] = {{"DEFUALT_MODE1=1,DEFUALT_MODE2=3", HomeMode::Contest, "Content/Contest/Main/Contest"},
               {"DEFUALT_MODE1=2,PRESENT_BOX=1", HomeMode::Top, "PresentBoxManager/Window"},
               {"SHOW_USER=x,DEFUALT_MODE1=4", HomeMode::ActionRanking, "Content/Feed/Subs"},
               {"SHOW_USER=1,DEFUALT_MODE1=3", HomeMode::New, "HomeSNSView/Safe/Body/Header/User"},
               {"SHOW_PROFILE=1", HomeMode::Top, "MyProfile/Window"}};
  // Home is open before the first case, so its parameters have to win over the tab that was left.
  OpenHome();
  for (const auto& [params, tab, seen] : cases) {
    VekApp::Instance().LoadScene("Home", params);
    WaitForPage("Home");
    WaitToSee(seen);
    EXPECT_TRUE(Page()._toggles[static_cast<size_t>(tab)]->isOn()) << params;
  }
  EXPECT_FALSE(Page()._headerAnimationObject->IsActive()) << "the profile lies over it";
}

// The test gives no parameters on the way back, so New has to come from what was kept when the
// shop was loaded.
TEST_F(HomeWalk, IsFoundAgainAtTheTabThatWasLeft) {
  OpenHome();
  OpenTab("New");
  VekApp::Instance().LoadScene("shop");
  WaitForPage("shop");
  VekApp::Instance().LoadPrevScene();
  WaitForPage("Home");
  WaitToSee("Content/Feed/Subs");
  EXPECT_TRUE(Page()._toggles[static_cast<size_t>(HomeMode::New)]->isOn());
}

TEST_F(HomeWalk, TellsNewsAndFitsGermanOnATablet) {
  // The news count as unread from here, so their dialog opens by itself on Home. Starting in the
  // shop lets language and screen size be set before Home is built.
  NewsReadData().Save(false);
  Open("shop");
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  Renderer::SetScreenSize(1536, 2048);
  VekApp::Instance().LoadScene("Home");
  WaitForPage("Home");
  WaitToSee("NewsDialog");
  app.Back();
  app.Wait(4);
  EXPECT_FALSE(app.IsShown("NewsDialog"));
  TakePicture("german");
  OpenTab("New");
  TakePicture("german-new");
  // Counts the different x places of the cells that are on: six cells in two rows of three give
  // three. Cells that are off are left out, as their places may be old.
  const auto columns = [&] {
    std::set<float> places;
    for (const SceneObject& cell :
         app.Object("Content/Feed/List/AppSNSView/List/Viewport/Content").Children())
      if (cell.IsActiveSelf()) places.insert(cell.LocalPosition().x);
    return places.size();
  };
  EXPECT_EQ(columns(), 3u);
  // The columns must follow a new screen size without the page being loaded again.
  Renderer::SetScreenSize(1080, 1920);
  app.Step(3);
  EXPECT_EQ(columns(), 2u);
  Renderer::SetScreenSize(1536, 2048);
  app.Step(3);
  app.Tap("Layer/Safe/User");
  WaitToSee(PANEL + "/Body/Header/User/Limits");
  TakePicture("german-own");
}

TEST_F(HomeWalk, SpeaksAnotherLanguageOnceItIsChosen) {
  OpenHome();
  VekApp::Instance().Footer()->OpenAppSettingDialog();
  app.Wait(0.5f);
  app.Get<ScrollView>("AppSettingManager/Window/Rows").SetNormalizedPosition(Axis::Vertical, 0);
  app.Step(2);
  app.Tap("AppSettingManager/Window/Rows/Viewport/Content/Language");
  app.Step();
  app.Tap("Languages/De");
  app.Back();
  app.Step();
  // This reference becomes empty when the page is destroyed. Waiting for that comes first, because
  // WaitForPage could be content with the old page, which is called Home too.
  const Ref<HomeWithSNS> last_page = Page();
  app.Back();
  WaitFor("the last page to go", [&] { return !last_page; });
  WaitForPage("Home");
  TakePicture("now-german");
  EXPECT_NE(app.TextOf(TOP).find("Wettbewerbsergebnisse"), std::string::npos);
  EXPECT_NE(app.TextOf(TOP).find("Neu"), std::string::npos);
}

TEST_F(HomeWalk, FitsASmallPhoneInEveryLanguage) {
  Renderer::SetScreenSize(480, 800);
  for (int language = 1; language <= 7; ++language) {
    // The first round keeps the language the app starts with.
    if (language > 1) VekApp::Instance().GetAppSettingData().localization_type = language;
    OpenHome();
    TakePicture("small-" + std::to_string(language));
    OpenTab("Ranking");  // the last one can be reached
  }
}

// With a server that says what a test wants.
class HomeTopTest : public SocialStage {
 protected:
  // Starts in the shop, so that the server's address, the prefixes and the answer are in place
  // before Home sends its first request.
  void OpenTop(const boost::json::object& top) {
    Open("shop");
    BootSetting::Data().SetApiServerUrl(game.Address());
    AppSNSConstant::UrlPrefix = UserIcon::IconURLPrefix = "";
    game.Answer("home/top2", {.res = serialize(top)});
    VekApp::Instance().LoadScene("Home");
    WaitForPage("Home");
    app.Wait(1);
  }
  // Compared before and after a step, this tells a new request from data that was used again.
  int Requests() const {
    return static_cast<int>(
        std::ranges::count(game.Requests(), "home/top2", &ScriptedServer::Request::end_point));
  }
};

TEST_F(HomeTopTest, HidesWhoIsBlockedAndReusesWhatItHas) {
  // Posts 1 and 3 are by user 1000 and post 2 is by 1001, so blocking 1001 must take away the
  // middle one alone.
  OpenTop({{"sns_data_list_new", {Post(1, 1000), Post(2, 1001), Post(3, 1000)}}});
  const std::string row = TOP + "/Theme(Clone)/Large/";
  EXPECT_TRUE(app.IsShown(row + "Post2"));
  EXPECT_FALSE(app.IsShown(TOP + "/Theme(Clone)/Small")) << "an empty row";
  UserData::Instance().IDataMgr().IAppSNSBlockMgr().SetBlockStatus({.user_id = 1001}, true);
  HomeTopView& top = app.Get<HomeTopView>("Layer/Safe/Content/Top");
  top.UpdateObject();
  EXPECT_FALSE(app.IsShown(row + "Post2"));
  EXPECT_TRUE(app.IsShown(row + "Post3"));

  const int requests = Requests();
  top.Hide();
  top.Show();
  app.Wait(1);
  EXPECT_EQ(Requests(), requests) << "within a minute";
  Answer("get_data", PageOf({}, true));
  for (const std::string tab : {"New", "Top"}) {
    TapWhenSeen("Layer/Safe/Tabs/" + tab);
    app.Wait(1);
  }
  EXPECT_EQ(Requests(), requests) << "after another tab";
  // Unlike Show, Refresh has to ask the server even though the data is still young.
  top.Refresh();
  WaitFor("what is new", [&] { return Requests() == requests + 1; });
}

// A search, a post of it, its user, and back.
TEST_F(HomeTopTest, WhatIsDoneToAPostIsSeenWhereverItStands) {
  // Post 5 stands second in the search and alone in its user's list, so the same post is obj2 in
  // the one and obj1 in the other.
  const std::string cells = PANEL + "/Body/List/AppSNSView/List/Viewport/Content/";
  const std::string dialog = "Layer/AppSNSDialogView2/Safe";
  const boost::json::object liked = With(With(Post(5), "action", 1), "action_num", 6);
  // The lists in the order they are asked for: the search, the user's posts, and the search again
  // after going back, now with the nice on post 5.
  Answer("get_data", PageOf({Post(6, 1001), Post(5)}, true));
  Answer("get_data", PageOf({Post(5)}, true));
  Answer("get_data", PageOf({Post(6, 1001), liked}, true));
  Answer("action", {{"is_success", true}});
  Answer("block", {{"is_success", true}});
  OpenTop({{"sns_data_list_new", boost::json::array{Post(5)}}});
  app.Tap("Layer/Safe/Search");
  app.Wait(0.5f);
  app.Tap("Search/Keyword/Field");
  app.Type("a");
  app.Tap("Search/Keyword/Search");
  TapWhenSeen(cells + "obj2");
  TapWhenSeen(dialog + "/List/Viewport/Content/Post/Icon/Reach");
  WaitToSee(PANEL + "/Body/Header/User");
  TapWhenSeen(cells + "obj1/action");
  WaitToSee(cells + "obj1/action/On");
  app.Back();
  WaitToSee(dialog + "/List/Viewport/Content/Post/Nice/On");
  WaitToSee(PANEL + "/Body/Header/Keyword");
  app.Back();
  app.Wait(1);
  EXPECT_TRUE(app.IsShown(cells + "obj2/action/On"));

  // Back in the search, obj1 is post 6 of user 1001. Blocking that user removes its cell, while
  // post 5 stays in obj2 with its nice.
  app.Tap(cells + "obj1");
  TapWhenSeen(dialog + "/TitleBar/Menu");
  app.Wait(0.5f);
  app.Tap("AppSNSMenu/Window/Block");
  app.Wait(0.5f);
  app.Tap("SimpleDialog/Window/Buttons/OK");
  WaitFor("the end of that post", [&] { return !app.IsShown(cells + "obj1"); });
  EXPECT_TRUE(app.IsShown(cells + "obj2/action/On")) << "the other one is left";
  app.Back();
  WaitFor("the top", [&] { return !app.IsShown("Layer/HomeSNSView"); });
  EXPECT_TRUE(app.IsShown(TOP + "/Theme(Clone)/Large/Post1/action/On"));
  // The nice was seen in the user's list, the post, the search and the top, but it may be sent
  // just once.
  EXPECT_EQ(game.Count("app_sns/action"), 1u);
}

TEST_F(HomeTopTest, APictureThatHangsKeepsNobodyFromItsPost) {
  OpenTop({{"sns_data_list_new", boost::json::array{Post(5)}}});
  httplib::Server silent;  // takes connections and says nothing
  // The socket is bound to a free port but the server is never told to serve, so a request for the
  // picture gets no reply. The prefix is set after OpenTop, which puts its own.
  AppSNSConstant::UrlPrefix = "http://127.0.0.1:" + std::to_string(silent.bind_to_any_port("127.0.0.1"));
  app.Tap(TOP + "/Theme(Clone)/Large/Post1");
  app.Wait(4);
  EXPECT_TRUE(app.IsShown("Layer/AppSNSDialogView2/Safe/List"));
  app.Back();
  app.Wait(1);
  EXPECT_FALSE(app.IsShown("Layer/AppSNSDialogView2"));
}

// On a phone and on a tablet; only what is on the screen has an object.
TEST_F(HomeTopTest, ListsHundredsOfPosts) {
  boost::json::array posts;
  // The numbers fall from 10000 to 9701, and the posts are spread over seven users, 1000 to 1006.
  for (int i = 0; i < 300; ++i) posts.push_back(Post(10'000 - i, 1000 + i % 7));
  const boost::json::array first(posts.begin(), posts.begin() + 10);
  OpenStage("shop");
  Answer("get_data", PageOf(posts, true));
  game.Answer("home/top2", {.res = serialize(boost::json::object{{"sns_data_list_new", first}})});
  const std::string list = "Layer/Safe/Content/Feed/List/AppSNSView/List";
  for (const bool is_tablet : {false, true}) {
    if (is_tablet) Renderer::SetScreenSize(1536, 2048);
    VekApp::Instance().LoadScene("Home", "DEFUALT_MODE1=3");
    WaitForPage("Home");
    WaitFor("the posts", [&] { return app.Object(list).GetAllBelow<Image>().size() > 10; });
    // In the middle there are posts above and below the screen. If each of the 300 had a cell with
    // two images there would be 600, more than the limit below allows.
    app.Get<ScrollView>(list).SetNormalizedPosition(Axis::Vertical, 0.5f);
    app.Wait(3);
    app.TakePicture(is_tablet ? "home-hundreds-tablet" : "home-hundreds");
    EXPECT_LT(app.Object(list).GetAllBelow<Image>().size(), 400u);
  }
}

// Its free texts may hold what separates parameters.
TEST_F(HomeTopTest, ANoticeLeadsToAPageOnce) {
  // Commas and equal signs also separate the parameters of a scene. NAME has to arrive unbroken as
  // a,b=c and COUNT as the number 2, while desc, a text for the window, is not handed on.
  const boost::json::object param = {{"title", "A, B"},    {"desc", "x=1,x=2"}, {"button", "Go"},
                                     {"scene", "mission"}, {"NAME", "a,b=c"},   {"COUNT", 2}};
  const auto notice = [](int id, const std::string& text) {
    return boost::json::object{{"notice_id", id}, {"notice_type_id", 999999}, {"param", text}};
  };
  // The first notice can't be read as JSON. It has to be passed over, or the second would not be
  // shown.
  OpenTop({{"notice_list", {notice(4, "{ damaged"), notice(5, serialize(param))}}});
  WaitToSee("Window/Words");
  app.TakePicture("home-notice");
  app.Tap("Window/Action");
  WaitForPage("mission");
  EXPECT_EQ(PageBase::GetActivePageBase()->GetParam_String("NAME"), "a,b=c");
  EXPECT_EQ(PageBase::GetActivePageBase()->GetParam_Int("COUNT"), 2);
  EXPECT_FALSE(PageBase::GetActivePageBase()->IsParamKey("desc"));
  VekApp::Instance().LoadScene("Home");
  WaitForPage("Home");
  app.Wait(1);
  EXPECT_FALSE(app.IsShown("Window/Words"));
}

TEST_F(HomeTopTest, ANoticeForAnUnknownPageLeadsNowhere) {
  const boost::json::object param = {{"title", "New"}, {"desc", "!"}, {"button", "Go"}, {"scene", "arcade"}};
  const boost::json::value notice = {
      {"notice_id", 4}, {"notice_type_id", 999999}, {"param", serialize(param)}};
  OpenTop({{"notice_list", boost::json::array{notice}}});
  TapWhenSeen("Window/Action");
  app.Wait(2);
  // A change to a page that doesn't exist must not leave the screen faded, or nobody could go on.
  EXPECT_FALSE(VekApp::Instance().IsFade(-1));
}

}  // namespace
}  // namespace tovrik
