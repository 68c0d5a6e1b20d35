// Contests among users, on the home page: from the entry to the prize, and what comes between.
#include "engine/input/Input.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "server/Clock.h"
#include "src/core/ItemParam.h"
#include "src/core/VekPath.h"
#include "src/home/HomeWithSNS.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/AppSNSCache.h"
#include "tests/Noon.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/SampleAlbum.h"
#include "tests/server/Device.h"

namespace tovrik {
namespace {

namespace json = boost::json;
using namespace std::chrono_literals;

// These paths are built from one another. Constants like these are initialised from top to bottom
// within a file, so TAB must stay above CONTEST, and CONTEST above TOP.
const std::string TAB = "Layer/Safe/Content/Contest/";
const std::string CONTEST = TAB + "Main/Contest/";
const std::string TOP = CONTEST + "Top/Viewport/Content/";
const std::string ENTRY = "Layer/ContestDetailView/Safe/";
const std::string VOTE = "Layer/ContestDetailView/VoteDialog/Window/";

// Plays one user through the pages of the app, and others through plain calls to the same server.
// The tests move the server's clock to bring a contest from one period to the next.
class HomeContest : public InSampleWorld {
 protected:
  static constexpr int OPEN = 3, WITH_TICKETS = 2;  // on the first day: for entries, and for votes

  void OpenList() {
    app.Wait(4);  // until the missions have been praised
    app.Tap("Layer/Safe/Tabs/Contest");
    WaitToSee(TAB + "List/List/Viewport/Content/obj1");
  }
  void OpenContest(const std::string& group) {
    const std::string list = TAB + "List/List", rows = list + "/Viewport/Content";
    // The list is scrolled to its middle, and two frames are given to its rows to follow. The
    // first active row whose text begins with the group is opened, so the group is matched by what
    // the user reads and not by a contest's id.
    app.Get<ScrollView>(list).SetNormalizedPosition(Axis::Vertical, 0.5f);
    app.Step(2);
    for (SceneObject& row : app.Object(rows).Children())
      if (row.IsActive() && app.TextOf(rows + "/" + row.Name()).starts_with(group)) {
        app.Tap(*row.Find("_bannerPart/_bannerImage"));
        return WaitToSee(CONTEST + "Top");
      }
    throw std::runtime_error("no such contest");
  }
  void OpenEntries(const char* tab) {
    app.Tap(CONTEST + "Tabs/" + tab);
    // That the tab Top can be used again is taken as the sign that the entries have been loaded.
    WaitFor("the entries", [&] { return app.Object(CONTEST + "Tabs/Top").Get<Toggle>()->IsInteractable(); });
    app.Wait(0.5f);
  }
  // The first one, which is somebody else's.
  void OpenEntry() {
    app.Tap(CONTEST + "List/AppSNSView/List/Viewport/Content/obj1");
    WaitToSee(ENTRY + "About/Vote");
  }
  void Tap(const std::string& path) {
    // What lies in the contest's own page is scrolled to first; other paths are tapped where they
    // are.
    if (path.starts_with(TOP)) app.Get<ScrollView>(CONTEST + "Top").SetNormalizedPosition(Axis::Vertical, 0);
    app.Step(2);
    app.Tap(path);
    app.Wait(0.6f);
  }
  void Enter() {
    Tap(TOP + "About/Join");
    Ref<SceneObject> photo;  // behind the date
    // The loop keeps the last active cell, since the date comes before the photo. A picture must
    // have been put into the album beforehand.
    for (SceneObject& cell : app.Object("AlbumDialog/Window/Body/List/Viewport/Content").Children())
      if (cell.IsActive()) photo = cell;
    app.Tap(*photo);
    TapWhenSeen("Preview/Window/Post");
  }
  void LogInOnDay(int day) {
    // The offset is in seconds and worked out from today's noon each time. LogInOnDay(50) after
    // LogInOnDay(20) therefore means day 50, not day 70.
    server::Clock::SetAhead(UntilNoon().count() + day * 24 * 3600);
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
    app.Tap("Root/Start");
    WaitForPage("Home");
    app.Wait(1);
    // More than one bonus may follow another, so Back is pressed once a second until none is
    // shown.
    for (; app.IsShown("LoginBonusManager"); app.Wait(1)) app.Back();
  }
  static int Tickets() {
    return UserData::Instance().IDataMgr().IItemMgr().inventory_item.GetHaveItemNum(ItemType::Ticket, 201, 0,
                                                                                    0);
  }

  // ---- Another user ----
  server::Device Meet(const std::string& name) const {
    server::Device other;
    other._address = server.Address();
    // The name makes the device differ from those of other users, so each name stands for a user
    // of its own.
    other._device += name;
    other.Login();
    return other;
  }
  static json::array Entries(server::Device& user, int contest_id) {
    const json::object query = {
        {"is_request_trend", false}, {"is_up_scroll", false}, {"head_man_id", -1}, {"last_man_id", -1},
        {"search_type", 50},         {"search_user_id", 0},   {"keyword", ""},     {"action_ranking_type", 0},
        {"contest_id", contest_id},  {"search_param", ""}};
    return user.Call("app_sns/get_data", query).res.at("contest_data_list").as_array();
  }
};

TEST_F(HomeContest, GivesTheWinnerAPrize) {
  SampleAlbum::Add({2025, 6, 18, 9});
  Open("Home");
  const int user_id = UserData::Instance().IDataMgr().IUser().user_id;
  OpenList();
  OpenContest("募集中");
  Enter();
  TapWhenSeen("DoneDialog/Window/Close");
  WaitToSee(TOP + "About/Entry/Entered");
  // The entry is withdrawn and made again, to show that revoking really opens the way for a new
  // one.
  Tap(TOP + "About/Revoke");
  Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/OK");
  WaitToSee(TOP + "About/Join");
  Enter();
  TapWhenSeen("DoneDialog/Window/Close");
  WaitToSee(TOP + "About/Entry/Entered");
  app.TakePicture("contest-home-entered");
  app.Back();
  WaitFor("the mark in the list",
          [&] { return app.TextOf(TAB + "List/List").find("応募済み") != std::string::npos; });

  server::Device voters[] = {Meet("hanako"), Meet("taro")};  // before the votes begin
  LogInOnDay(20);
  // Two voters with five calls each make ten votes for this user's entry, which is found by its
  // user_id.
  for (server::Device& voter : voters) {
    voter.Login();
    for (const json::value& entry : Entries(voter, OPEN))
      if (entry.at("user_id") == user_id)
        for (int i = 0; i < 5; ++i)
          voter.Call("app_sns/contest_vote",
                     {{"contest_id", OPEN}, {"man_id", entry.at("man_id")}, {"vote_num", 0}});
  }

  LogInOnDay(50);
  // The arguments lead straight to the contest, without a tap on the tab or on a row.
  VekApp::Instance().LoadScene("Home", "DEFUALT_MODE1=1,DEFUALT_MODE2=" + std::to_string(OPEN));
  WaitForPage("Home");
  WaitToSee(CONTEST + "Top");
  app.Wait(1);
  app.TakePicture("contest-home-won");
  EXPECT_EQ(app.TextOf(TOP + "About/Rank/Rank/Number"), "1位");

  const int stones = UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency();
  app.Tap("Layer/Safe/Present");
  WaitToSee("PresentBoxManager/Window");
  app.Wait(1);
  app.TakePicture("contest-home-presents");
  const std::string present = "Lists/Presents/Rows/Viewport/Content/Present[2]";
  // The prize is found by its place among the presents. Checking its name before it is taken makes
  // a changed order fail here, and not in the sum of the stones.
  EXPECT_EQ(app.TextOf(present + "/Texts/Name"), "ヴェルモアストーン");
  Tap(present + "/Get");
  app.Tap("SimpleDialog/Window/Buttons/OK");
  WaitToSee("PresentGetDialog/Window");
  EXPECT_EQ(UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency(), stones + 100);
}

TEST_F(HomeContest, CountsEachVoteOnce) {
  server::Clock::SetAhead((UntilNoon() - std::chrono::days(20)).count());  // before the votes begin
  Open("Home");
  const auto last_day = UntilNoon() + std::chrono::days(12);
  LogInOnDay(12);
  server::Device hanako = Meet("hanako");
  OpenList();
  OpenContest("投票期間中");

  // Away while the entries load, and back.
  server.GetFaults().Add({{"path", "/api/app_sns/get_data"}, {"delay_ms", 500}});
  app.Tap(CONTEST + "Tabs/All");
  // Three frames are far less than the delay of 500 ms, so the user leaves before the answer is
  // there. The wait of two seconds lets it arrive while the tab is hidden, and on return the
  // contest must still open with its Top page.
  app.Step(3);
  app.Tap("Layer/Safe/Tabs/Top");
  app.Wait(2);
  EXPECT_FALSE(app.IsShown(CONTEST));
  app.Tap("Layer/Safe/Tabs/Contest");
  WaitToSee(TAB + "List/List/Viewport/Content/obj1");
  OpenContest("投票期間中");
  EXPECT_TRUE(app.IsShown(CONTEST + "Top"));
  OpenEntries("All");
  app.TakePicture("contest-home-entries");
  for (const json::value& entry : Entries(hanako, WITH_TICKETS)) {
    // The entries are listed by hanako's call, but the files are looked for in the cache of the
    // app, which has just shown the same contest.
    const auto is_there = [&](const char* medium) {
      return VekPath::ExistFile(AppSNS::AppSNSCache::GetCacheFilePath(
          entry.at("man_id").as_int64(),
          entry.at("file_path_prefix").as_string().c_str() + std::string(medium)));
    };
    EXPECT_TRUE(is_there("9"));
    EXPECT_FALSE(is_there("1")) << "a tile needs no whole picture";
  }

  // Sums the points of all entries as the server has them, so a second vote would be noticed
  // whichever entry it went to.
  const auto votes = [&] {
    int64_t count = 0;
    for (const json::value& entry : Entries(hanako, WITH_TICKETS))
      count += entry.at("ranking_point").as_int64();
    return count;
  };
  const int64_t votes_before = votes();
  const int tickets = Tickets();
  OpenEntry();
  const std::string points = ENTRY + "About/Result/Points";
  const int points_before = std::stoi(app.TextOf(points));
  Tap(ENTRY + "About/Vote");
  // The server carries out the vote, but its answer is lost. The app has to ask again to reach the
  // closing dialog, and the repeated request must not count twice.
  server.GetFaults().Add({{"path", "/api/app_sns/contest_vote"}, {"handled", true}, {"cut", -1}});
  // Two fingers, lifted in the same frame.
  const std::string button = VOTE + "Buttons/Vote";
  app.Press(button);
  Input::TouchDown(1, app.PixelsAt(button));
  app.Step();
  Input::TouchUp(1, app.PixelsAt(button));
  // No frame passes between the two releases, so both fingers let go of the button within one
  // frame and could each set off a vote.
  app.Release();
  TapWhenSeen("DoneDialog/Window/Close");
  app.Wait(1);
  app.TakePicture("contest-home-voted");
  EXPECT_EQ(votes(), votes_before + 1);
  EXPECT_EQ(Tickets(), tickets - 1);
  EXPECT_EQ(app.TextOf(ENTRY + "About/Votes/Number"), "1");
  EXPECT_EQ(std::stoi(app.TextOf(points)), points_before + 1);

  Own(ItemType::Ticket, 201, 0, 0);
  Tap(ENTRY + "About/Vote");
  app.TakePicture("contest-home-no-tickets");
  EXPECT_TRUE(app.IsShown(VOTE + "Tickets/NoTickets"));
  app.Back();
  app.Wait(0.6f);
  // Gives back what was left after the first vote, which the check after the late vote relies on.
  Own(ItemType::Ticket, 201, 0, tickets - 1);

  // The votes end while the user thinks about it.
  Tap(ENTRY + "About/Vote");
  // Thirteen hours after noon is one o'clock on the next day, when the votes are over although the
  // dialog is still open.
  server::Clock::SetAhead((last_day + 13h).count());
  app.Tap(VOTE + "Buttons/Vote");
  WaitToSee("ErrorDialogCanvas/Window/Buttons/Button1");
  app.TakePicture("contest-home-late-vote");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Wait(0.6f);
  // A vote that was refused must not cost a ticket.
  EXPECT_EQ(Tickets(), tickets - 1);
  app.Back();
  app.Wait(0.6f);
  app.Back();
  app.Wait(0.6f);
  EXPECT_FALSE(app.IsShown("Layer/ContestDetailView"));
  const std::string first_entry = CONTEST + "List/AppSNSView/List/Viewport/Content/obj1/";
  // The tile shows the vote that counted, and nothing of the one that came too late.
  EXPECT_EQ(std::stoi(app.TextOf(first_entry + "Contest/_rankingPointText")), points_before + 1);
  app.Tap(CONTEST + "Tabs/Top");
  WaitToSee(TOP + "About/Waiting");
  app.Back();
  WaitToSee(TAB + "List/List/Viewport/Content/obj1");
  EXPECT_FALSE(app.IsShown(CONTEST));
}

TEST_F(HomeContest, BlockingSomebodyLeadsBackToTheEntries) {
  const std::string user_page = "Layer/HomeSNSView";
  Open("Home");
  OpenList();
  OpenContest("投票期間中");
  // The menu is reached in two ways, from the entry and from its author's page. The second round
  // starts from the entries, where the first must have ended.
  for (const bool from_user_page : {false, true}) {
    OpenEntries(from_user_page ? "Ranking" : "All");
    OpenEntry();
    std::string menu = ENTRY + "TitleBar/Menu";
    if (from_user_page) {
      app.Tap(ENTRY + "About/Icon/Reach");
      menu = user_page + "/Safe/TitleBar/Menu";
      WaitToSee(menu);
      app.Wait(1);
    }
    Tap(menu);
    Tap("AppSNSMenu/Window/Block");
    app.Tap("SimpleDialog/Window/Buttons/OK");
    WaitFor("the entries", [&] { return !app.IsShown(ENTRY) && !app.IsShown(user_page); });
    app.Wait(0.5f);
    app.TakePicture(from_user_page ? "contest-home-user-blocked" : "contest-home-blocked");
    EXPECT_TRUE(app.IsShown(CONTEST + "List"));
  }
}

}  // namespace
}  // namespace tovrik
