// Photo contests: their list, the page of one in each of its phases, entries, votes and rewards.
#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "platform/DeviceClock.h"
#include "server/Clock.h"
#include "src/core/AppSettingData.h"
#include "src/core/ItemParam.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/InventoryItem.h"
#include "src/social/contest/ContestApiHandlers.h"
#include "src/social/contest/ContestRewardListDialogView.h"
#include "tests/Noon.h"
#include "tests/app/ContestsPage.h"
#include "tests/app/Master.h"
#include "tests/app/SampleAlbum.h"

namespace tovrik {

ENGINE_COMPONENT(ContestsPage)

namespace {

namespace json = boost::json;
using namespace AppSNS;
using namespace std::chrono_literals;

// Both strings are built before main in the order they stand here, and TOP reads CONTEST, so
// CONTEST has to stay above it.
const std::string CONTEST = "Layer/Safe/Content/Contest/Contest/";
const std::string TOP = CONTEST + "Top/Viewport/Content/";

// The tests written straight on this fixture prepare the game's replies themselves. OpenContests
// comes first, because it opens the stage and fills the contest table; then the replies are queued
// with Answer, and OpenContest follows, which already uses one up.
class ContestTest : public SocialStage {
 protected:
  ContestsPage& Page() const { return app.Get<ContestsPage>("Page"); }

  // Contests as numbers from 1 on, at all times open for votes, which take tickets.
  void OpenContests(int count) {
    // The stage is opened before the table is written, which is why the master data is loaded
    // again at the end.
    OpenStage("contests");
    app.Wait(4);  // the day's first notice lies over the page
    json::array rows;
    for (int id = 1; id <= count; ++id) {
      json::object row = {{"contest_id", id},
                          {"title_id", 16004},
                          {"thema_id", 16005},
                          {"sub_thema_id", 16006},
                          {"join_mission_cnt_id", "CONTEST_JOIN_2"},
                          {"vote_mission_cnt_id", "CONTEST_VOTE_2"},
                          {"last_reward_json", REWARDS},
                          {"limit_type", 3},
                          {"limit_count", 0},
                          {"top_image", ""},
                          {"ticket_id", 201},
                          {"sort", 100 - id}};
      // The starts share one moment and the ends another, so these dates don't tell the phases
      // apart: the phase comes from contest_status in the reply. TakesVotes tries the start to the
      // minute, and the contest list prints the end.
      for (const char* start : {"yokoku_start_time", "join_start_time", "second_period_start_time"})
        row[start] = "2025/06/10 12:00:00";
      for (const char* end :
           {"join_end_time", "second_period_end_time", "result_start_time", "result_end_time"})
        row[end] = "2025/07/01 18:30:00";
      rows.push_back(row);
    }
    Master::Write("m_contest", serialize(json::object{{"record_data", rows}}));
    MDataMgr::Instance().StartupLoad();
  }
  // The status goes out as text, the other numbers as numbers. The ranking of 3 comes back as "3位"
  // in ShowsEachPhase, and man_id 5 is what a withdrawal has to name.
  static json::object JoinInfo(int status, bool is_join) {
    return {{"is_join", is_join}, {"man_id", 5},         {"img_url", "5/m"},
            {"comment", ""},      {"meta_json", ""},     {"original_file_name", ""},
            {"ranking", 3},       {"ranking_point", 12}, {"contest_status", std::to_string(status)}};
  }
  // Builds on a post and adds what a contest needs. The points fall as the number rises, 99 for
  // entry 1 and 97 for entry 3, so that OpenEntry can tell the cells apart by them.
  static json::object Entry(int man_id) {
    json::object entry = Post(man_id);
    entry["rank"] = man_id;
    entry["ranking_point"] = 100 - man_id;
    entry["vote"] = 0;
    return entry;
  }
  // Waits until the page's OnFrame has put _opening back to 0, which it does once the contest is
  // set up. The id must not be 0, as that means that nothing is being opened.
  void OpenContest(int contest_id) {
    Page().OpenContest(contest_id);
    WaitFor("the contest", [&] { return Page()._opening == 0; });
    app.Wait(0.3f);
  }
  // What of the top page there is to see; "-" behind what doesn't work.
  std::string Shown() const {
    // Parts are told in the order of this list, not by their place on the screen. Contest 4 of
    // ShowsEachPhase, for instance, has Join and Revoke on view but out of use, which gives "Open
    // Entry Entry/Picture/None Join- Revoke- ".
    std::string shown;
    for (const char* name : {"Announced", "Open", "Vote", "Waiting", "Results", "Rank", "Entry",
                             "Entry/Entered", "Entry/Picture/None", "Join", "Edit", "Revoke"}) {
      if (!app.IsShown(TOP + "About/" + name)) continue;
      // A part without a button yields an empty reference and gets a plain space, so labels and
      // pictures don't count as out of use.
      const Ref<Button> button = app.Object(TOP + "About/" + name).Get<Button>();
      shown += std::string(name) + (button && !button->IsInteractable() ? "- " : " ");
    }
    // Tabs are looked up outside the scrolled content and follow the last space with a bar before
    // each name. A phase without tabs thus ends in the space.
    for (const char* tab : {"Top", "All", "Follow", "Vote", "Ranking", "Result1", "Result2"})
      if (app.IsShown(CONTEST + "Tabs/" + tab)) shown += std::string("|") + tab;
    return shown;
  }

  // Queues the replies so that the first request gets the first of them, as when a refusal is to
  // be followed by a success.
  void AnswerInTurn(const std::string& end_point, const std::vector<json::object>& replies) {
    for (const json::object& reply : replies) Answer(end_point, reply);
  }
  // Parts of the top page may lie outside the viewport, where a tap would miss them, so they are
  // brought to its middle first. The wait afterwards lets dialogs finish opening or closing.
  void Tap(const std::string& path) {
    if (path.starts_with(TOP)) ScrollTo(app.Object(path));
    app.Tap(path);
    app.Wait(0.6f);
  }
  // Puts the middle of a part into the middle of the viewport, as far as the content's ends allow.
  // The content has to be taller than the viewport, since their difference is the divisor.
  void ScrollTo(const SceneObject& part) {
    auto& page = app.Get<ScrollView>(CONTEST + "Top");
    const auto content = page._content->Rect().WorldCorners(), at = part.Rect().WorldCorners();
    const float height = page._content->Rect().Height(), room = page._viewport->Rect().Height();
    // Corner 1 is the upper one and corner 0 the lower. The part's distance from the content's top
    // is taken as a share of the world height and turned into the content's own units, so the
    // scale of the canvas cancels out.
    const float middle = height * (content[1].y - (at[0].y + at[1].y) / 2) / (content[1].y - content[0].y);
    // Position 1 is the top and 0 the end. With content 2000 high, a viewport of 800 and a part
    // 1000 down, this gives 1 - (1000 - 400) / 1200 = 0.5. A part 300 down would give more than 1
    // and is held at 1.
    page.SetNormalizedPosition(Axis::Vertical,
                               std::clamp(1 - (middle - room / 2) / (height - room), 0.0f, 1.0f));
    app.Wait(0.2f);
  }
  // Needs the album dialog open with a photo in it, so SampleAlbum::Add has to come earlier in the
  // test. The last active cell is taken, and inactive ones are passed over.
  void ChoosePhoto() {
    Ref<SceneObject> last;  // behind the date
    for (SceneObject& cell : app.Object("AlbumDialog/Window/Body/List/Viewport/Content").Children())
      if (cell.IsActive()) last = cell;
    app.Tap(*last);
    WaitFor("the preview", [&] { return app.IsShown("Preview/Window/Media/Photo"); });
    app.Wait(0.3f);
  }
  // Looks for the entry by its points, since its place in the list depends on the sorting: rank 3
  // is the cell that shows 97. If no cell has them the exception ends the test, which would
  // otherwise go on without a detail view.
  void OpenEntry(int rank) {
    for (SceneObject& cell : app.Object(CONTEST + "List/AppSNSView/List/Viewport/Content").Children())
      if (cell.IsActive() && cell.Find("Contest/_rankingPointText/Text")
                                     ->Get<Text>()
                                     ->GetText()
                                     .find(std::to_string(100 - rank)) != std::string::npos)
        return TapAndSee(cell);
    throw std::runtime_error("no such entry");
  }
  // The detail view doesn't come up with the tap itself: the page first waits for the entry's
  // picture and the user's icon.
  void TapAndSee(SceneObject& cell) {
    app.Tap(cell);
    WaitToSee("Layer/Detail");
  }
  // The tickets that are to be used, held and left, and the buttons that work.
  std::string Numbers() const {
    // With three tickets held and two chosen this reads "2 3>1 -+": two to be used, three before,
    // one after, and both buttons at work.
    const std::string part = "Layer/Detail/VoteDialog/Window/Tickets/";
    std::string numbers = app.TextOf(part + "Number/Value") + " " + app.TextOf(part + "Have/Before") + ">" +
                          app.TextOf(part + "Have/After") + " ";
    for (const auto& [button, sign] : {std::pair("Minus", "-"), {"Plus", "+"}})
      if (app.Object(part + "Number/" + button).Get<Button>()->IsInteractable()) numbers += sign;
    return numbers;
  }
  // The contest list, line by line.
  std::string Rows() {
    // The rows are kept by their distance from the top, so they come out in reading order, and a
    // row met in both passes is stored once.
    std::map<float, std::string> rows;
    AddRows(rows);
    // The second pass, at the list's end, adds rows that weren't active at the start. The list
    // stays scrolled there.
    app.Get<ScrollView>(LIST).SetNormalizedPosition(Axis::Vertical, 0);
    app.Step(2);
    AddRows(rows);
    std::string text;
    for (const auto& [place, row] : rows) text += row + "\n";
    return text;
  }
  void AddRows(std::map<float, std::string>& rows) const {
    const std::string content = std::string(LIST) + "/Viewport/Content";
    for (SceneObject& row : app.Object(content).Children()) {
      if (!row.IsActive()) continue;
      std::string text = app.TextOf(content + "/" + row.Name());
      std::ranges::replace(text, '\n', ' ');
      // Places run downwards from 0 into the negative, so the sign is turned to make lower rows
      // sort later. They are relative to the content and don't change with scrolling.
      rows[-row.Rect().AnchoredPosition().y] = text;
    }
  }

  static constexpr const char* LIST = "Layer/Safe/Content/List/List";
  // The ranks are spans from first to last: "1-1" becomes "1位" in the rewards dialog and "2-10"
  // becomes "2位〜10位".
  static constexpr const char* REWARDS =
      R"([{"list_title_id":16007,"rank":"1-1","reward_list":[{"item_type":900,"item_id":1,"num":100},{"item_type":60,"item_id":4,"num":1}]},
          {"list_title_id":16008,"rank":"2-10","reward_list":[{"item_type":900,"item_id":1,"num":50}]}])";
};

TEST_F(ContestTest, ShowsEachPhase) {
  struct Case {
    int status;
    bool is_join;
    std::string shown;
  };
  // The place in this table makes the contest's number, so the first case is contest 1. Status 3
  // differs from 2 in that Join and Edit stop working, while an entry made before can still be
  // withdrawn.
  const Case cases[] = {
      {1, false, "Announced "},
      {2, false, "Open Entry Entry/Picture/None Join Revoke- "},
      {2, true, "Open Entry Entry/Entered Edit Revoke "},
      {3, false, "Open Entry Entry/Picture/None Join- Revoke- "},
      {3, true, "Open Entry Entry/Entered Edit- Revoke "},
      {4, false, "Vote Rank |Top|All|Follow|Vote|Ranking"},
      {4, true, "Vote Rank Entry |Top|All|Follow|Vote|Ranking"},
      {5, true, "Waiting Entry "},
      {6, true, "Results Rank Entry |Top|Result1|Result2"},
      {7, false, "Results Rank |Top|Result1|Result2"},
  };
  OpenContests(std::size(cases));
  // The replies are queued for the whole table in advance, so the loop below must open the
  // contests in the same order.
  for (const Case& test : cases) Answer("get_contest_join_info", JoinInfo(test.status, test.is_join));
  int contest_id = 0;
  for (const Case& test : cases) {
    OpenContest(++contest_id);
    EXPECT_EQ(Shown(), test.shown) << test.status;
    app.TakePicture("contest-phase-" + std::to_string(test.status) + (test.is_join ? "-entered" : ""));
  }
  // The last case is still open here, and its rank is the 3 from JoinInfo.
  EXPECT_EQ(app.TextOf(TOP + "About/Rank/Rank/Number"), "3位");

  // Known contests are shown at once.
  const size_t asked = game.Count("app_sns/get_contest_join_info");
  // Contest 2 is the second case, hence cases[1]. The count of requests has to stay as it was.
  OpenContest(2);
  EXPECT_EQ(Shown(), cases[1].shown);
  EXPECT_EQ(game.Count("app_sns/get_contest_join_info"), asked);

  // No contest 99 is in the table. The setup must end all the same, as the page waits for
  // IsSetupEnd before it shows anything. Going straight to the view leaves the page's _opening
  // alone.
  Page()._contest->SetupContest(99);
  EXPECT_TRUE(Page()._contest->IsSetupEnd(99));
  EXPECT_TRUE(app.IsShown("NoContest"));
}

TEST_F(ContestTest, TakesReplacesAndWithdrawsAnEntry) {
  const std::string photo = SampleAlbum::Add({2025, 6, 18, 9});
  OpenContests(1);
  // The first reply is for opening the contest, the second for the look at it after the accepted
  // entry, which turns the page to "Entered".
  AnswerInTurn("get_contest_join_info", {JoinInfo(2, false), JoinInfo(2, true)});
  // The first attempt is refused with a message, the second goes through.
  AnswerInTurn("post", {{{"is_success", false}, {"error_msg", "コンテストの受付期間ではありません。"}},
                        {{"is_success", true}, {"error_msg", ""}}});
  Answer("revoke", {{"is_success", true}, {"error_msg", ""}, {"revoke_list", json::array()}});
  OpenContest(1);
  Tap(TOP + "About/Join");
  ChoosePhoto();
  app.TakePicture("contest-entry-preview");

  // Another photo, an entry that is refused, and giving up.
  Tap("Preview/Window/Change");
  // Changing the photo leads back into the album, so a photo has to be chosen again before
  // posting.
  EXPECT_TRUE(app.IsShown("AlbumDialog"));
  ChoosePhoto();
  Tap("Preview/Window/Post");
  TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Wait(0.6f);
  // After the refusal the preview is still there. Going back from it must close the album behind
  // it as well.
  app.Back();
  app.Wait(0.6f);
  EXPECT_FALSE(app.IsShown("Preview"));
  EXPECT_FALSE(app.IsShown("AlbumDialog"));

  Tap(TOP + "About/Join");
  ChoosePhoto();
  app.Tap("Preview/Window/Post");
  TapWhenSeen("DoneDialog/Window/Close");
  EXPECT_EQ(Asked("post")["contest_id"], 1);
  EXPECT_EQ(Asked("post")["original_file_name"], json::string(photo));
  EXPECT_FALSE(app.IsShown("AlbumDialog"));
  // The right parts can be on view while the loading panel still lies over them, so both are
  // waited for before Revoke is tapped.
  WaitFor("the entry", [&] {
    return Shown() == "Open Entry Entry/Entered Edit Revoke " && !VekApp::Instance().IsLoading();
  });
  EXPECT_FALSE(Screenshot::ReadPhotographingData(photo)->is_uploaded_sns) << "it isn't in the feed";

  Tap(TOP + "About/Revoke");
  Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/OK");
  WaitFor("the way out", [&] { return Shown() == "Open Entry Entry/Picture/None Join Revoke- "; });
  // The withdrawal names the entry by the man_id that the join info gave, which is 5.
  EXPECT_EQ(Asked("revoke")["data_man_id_list"], json::array{5});
}

TEST_F(ContestTest, TakesVotes) {
  OpenContests(1);
  Answer("get_contest_join_info", JoinInfo(4, false));
  AnswerInTurn("contest_vote", {{{"is_success", false}, {"error_msg", "投票チケットが足りません。"}},
                                {{"is_success", true}, {"error_msg", ""}}});
  // Carrying the user's own id is what makes this entry theirs, and so one that they can't vote
  // for.
  json::object own = Entry(3);
  own["user_id"] = OwnId();
  Answer("get_data", {{"contest_data_list", {Entry(2), Entry(1), own}}, {"is_list_end", true}});
  OpenContest(1);
  // Holding the replies back keeps the search under way, so that the locked tabs can be looked at
  // before it ends.
  game.Hold(true);
  app.Tap(CONTEST + "Tabs/Ranking");
  app.Step();
  // Another tab than the tapped one serves as the sign: it can't be used during the fetch and can
  // again once the entries are there.
  const auto can_change = [&] { return app.Object(CONTEST + "Tabs/All").Get<Toggle>()->IsInteractable(); };
  EXPECT_FALSE(can_change()) << "it is fetched";
  game.Hold(false);
  WaitFor("the entries", can_change);
  WaitFor("the pictures", [&] { return Page()._media.IsEndLoadResource(); });
  app.Wait(0.3f);
  app.TakePicture("contest-ranking");
  EXPECT_EQ(Asked("get_data")["search_type"], 53);
  EXPECT_EQ(Asked("get_data")["contest_id"], 1);

  OpenEntry(3);
  EXPECT_FALSE(app.IsShown("Layer/Detail/Safe/About/Vote")) << "it is the user's own";
  EXPECT_FALSE(app.IsShown("Layer/Detail/Safe/TitleBar/Menu"));
  app.TakePicture("contest-own-entry");
  Answer("revoke", {{"is_success", true}, {"error_msg", ""}, {"revoke_list", json::array()}});
  // Counted before the withdrawal, because usable tabs alone don't show that the list was searched
  // again: they are usable before the new search, too.
  const size_t searches = game.Count("app_sns/get_data");
  // Called directly, since the menu in the title bar isn't shown for this entry.
  Page()._detail->OnRevoke();
  app.Wait(0.6f);
  Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/OK");
  WaitFor("the list anew", [&] { return game.Count("app_sns/get_data") > searches && can_change(); });
  EXPECT_FALSE(app.IsShown("Layer/Detail"));

  // The item id matches the ticket_id that OpenContests gives its contests, so the dialog counts
  // these three.
  const RewardItemData tickets{{.item_type = ItemType::Ticket, .item_id = 201, .num = 3}};
  UserData::Instance().IDataMgr().IItemMgr().inventory_item.UpdateInventoryItem(std::vector{tickets}, false);
  OpenEntry(1);
  Tap("Layer/Detail/Safe/About/Vote");
  app.Wait(1);
  const std::string dialog = "Layer/Detail/VoteDialog/Window/";
  // The dialog starts at one ticket, where Minus has nothing left to take away.
  EXPECT_EQ(Numbers(), "1 3>2 +");
  Tap(dialog + "Tickets/Number/Plus");
  EXPECT_EQ(Numbers(), "2 3>1 -+");
  app.TakePicture("contest-vote");
  Tap(dialog + "Tickets/Number/Max");
  // Max takes the three that are held, so none are left and Plus stops working.
  EXPECT_EQ(Numbers(), "3 3>0 -");

  // The first vote is refused. The count on the entry must stay at 0, and the dialog stays open
  // with three tickets chosen, so the second tap sends them again.
  Tap(dialog + "Buttons/Vote");
  TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Wait(0.6f);
  EXPECT_EQ(app.TextOf("Layer/Detail/Safe/About/Votes/Number"), "0");
  Tap(dialog + "Buttons/Vote");
  TapWhenSeen("DoneDialog/Window/Close");
  EXPECT_EQ(app.TextOf("Layer/Detail/Safe/About/Votes/Number"), "3");
  EXPECT_EQ(Asked("contest_vote")["vote_num"], 3);
  app.Wait(0.6f);
  app.TakePicture("contest-entry-voted");
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("Layer/Detail"));

  // From noon in Japan on, wherever the device is.
  for (const auto ahead : {9h, 2h, -7h})
    for (const auto passed : {-1min, 1min}) {
      // Three hours after midnight UTC is noon in Japan, when the contests start; passed moves a
      // minute to either side of it. The device's own offset must not matter: at -7 hours its
      // clock shows the evening of 9 June.
      platform::DeviceClock::Set(std::chrono::sys_days(2025y / 6 / 10) + 3h + passed, ahead);
      Page()._detail->SetData(1, std::make_shared<ContestData>(), nullptr, nullptr);
      // The button's own state is asked for, because the detail view around it is closed by now
      // and IsShown would be false either way.
      EXPECT_EQ(Page()._detail->_voteButton->Owner().IsActiveSelf(), passed > 0min) << ahead.count();
    }
  platform::DeviceClock::Set({});
}

TEST_F(ContestTest, ListsContestsByTheirPhase) {
  OpenContests(8);
  json::array contests;
  // The number is one above the status, so status 7 is contest 8. Odd statuses count as entered.
  const auto add = [&](int status, int rank) {
    contests.push_back(json::object{
        {"contest_id", status + 1}, {"status", status}, {"is_join", status % 2 == 1}, {"rank", rank}});
  };
  // Out of order on purpose, as the list has to sort them itself. Status 4 is left out to see the
  // voting heading without a contest. Ranks 20 and 21 lie on either side of the last one that is
  // told as a number; 0 gives "-位".
  for (const auto& [status, rank] : {std::pair(7, 0), {0, 0}, {6, 21}, {3, 0}, {2, 0}, {1, 0}, {5, 20}})
    add(status, rank);
  Answer("get_contest_list", {{"contest_status_list", contests}});
  // Contest 3 was last looked at when it started, so its row lacks the NEW that contest 4 has.
  Page()._show_times[3] = {2025, 6, 10, 12};
  Page()._list->Show();
  WaitFor("the list", [&] { return app.IsShown(std::string(LIST) + "/Viewport/Content/obj1"); });
  app.Wait(1);
  app.TakePicture("contest-list");
  // Contest 1 with status 0 is in no row. Under one heading contest 4 stands before contest 3, and
  // 8 before 7 and 6: the higher number, which has the lower sort, comes first.
  EXPECT_EQ(Rows(),
            "予告 灯りのある風景 写真コンテスト 応募済み\n"
            "募集中 灯りのある風景 写真コンテスト · 2025/7/1 18:30まで NEW 応募済み\n"
            "灯りのある風景 写真コンテスト · 2025/7/1 18:30まで\n"
            "投票期間中 いまはありません。\n"
            "結果発表 灯りのある風景 写真コンテスト -位\n"
            "灯りのある風景 写真コンテスト ランキング外\n"
            "灯りのある風景 写真コンテスト 20位\n");
  // Rows has left the list at its end, so this picture shows the other half.
  app.Wait(1);
  app.TakePicture("contest-list-end");
}

TEST_F(ContestTest, TellsItsRewards) {
  OpenContests(1);
  Answer("get_contest_join_info", JoinInfo(2, false));
  OpenContest(1);
  // One vote is counted for the mission id that OpenContests gave the contest. It fulfils the
  // mission for a single vote, but not the one for five, hence "-x-" below.
  MissionNoticeManager::OfApp()->UpdateMissionCnt("CONTEST_VOTE_2", 1, true, false);
  Tap(TOP + "More/Rewards");
  app.Wait(1);
  app.TakePicture("contest-rewards-missions");
  const std::string blocks = "Rewards/Window/List";
  EXPECT_EQ(app.TextOf(blocks),
            "コンテストに参加しよう\n投票チケット×3\n好きな作品に投票しよう\nZRポイント×100\n"
            "5つの作品に投票しよう\nヴェルモアストーン×5");
  std::string cleared;
  for (SceneObject& block : app.Object(blocks + "/Viewport/Content").Children())
    cleared += block.Find("_missionAchievedIcon")->IsActive() ? "x" : "-";
  EXPECT_EQ(cleared, "-x-");
  Tap("Rewards/Window/Tabs/Ranking");
  app.Wait(1);
  app.TakePicture("contest-rewards-ranking");
  EXPECT_EQ(app.TextOf(blocks), "1位\nヴェルモアストーン×100\n箱庭職人×1\n2位〜10位\nヴェルモアストーン×50");
  EXPECT_FALSE(app.IsShown("Rewards/Window/Buttons/ToMissions"));
  app.Back();
  app.Wait(0.6f);
  EXPECT_FALSE(app.IsShown("Rewards/Window"));
}

TEST_F(ContestTest, TakesEntriesWithAComment) {
  const std::string photo = SampleAlbum::Add({2025, 6, 18, 9});
  OpenContests(1);
  // This one reply serves both posts, which is why the replies end up as the same picture twice.
  game.Answer("contest/join", {.res = R"({"is_success":true,"is_change_img":true,"img_url":"7/m"})"});
  std::string replies;
  const auto post = [&](bool is_change_image) {
    tovrik::Contest::ContestPostApiHandler::StartPost(
        {._metaData = "{}", ._comment = "月", ._originalFileName = photo, ._isChangeImage = is_change_image},
        [&](const auto& reply) { replies += reply.img_url + " "; });
  };
  // The second post starts after the first is answered, so the two bodies are sure to be the last
  // requests, in this order.
  post(true);
  WaitFor("the entry", [&] { return replies == "7/m "; });
  post(false);
  WaitFor("the comment", [&] { return replies == "7/m 7/m "; });
  const json::object with_photo = json::parse(game.Requests().end()[-2].body).as_object();
  const json::object comment = json::parse(game.Requests().back().body).as_object();
  EXPECT_EQ(with_photo.at("contest_id"), 1);
  EXPECT_TRUE(with_photo.at("img_base64").as_string().starts_with("iVBOR")) << "a PNG";
  EXPECT_EQ(comment.at("comment"), "月");
  // A changed comment alone leaves the picture empty.
  EXPECT_EQ(comment.at("img_base64"), "");
}

// Has no expectations of its own: it fails when a part it waits for or taps isn't there, and its
// pictures are for looking at.
TEST_F(ContestTest, FitsGermanOnATablet) {
  Renderer::SetScreenSize(1536, 2048);
  OpenContests(2);
  // Set before the list and the contests are shown, so that their texts are made in German.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  AnswerInTurn("get_contest_join_info", {JoinInfo(2, true), JoinInfo(4, true)});
  json::array contests;
  for (int status = 2; status <= 6; status += 2)
    contests.push_back(
        json::object{{"contest_id", status / 2}, {"status", status}, {"is_join", true}, {"rank", 30}});
  Answer("get_contest_list", {{"contest_status_list", contests}});
  Answer("get_data", {{"contest_data_list", {Entry(2), Entry(1)}}, {"is_list_end", true}});
  Page()._list->Show();
  WaitFor("the list", [&] { return app.IsShown(std::string(LIST) + "/Viewport/Content/obj1"); });
  app.Wait(1.5f);
  app.TakePicture("contest-german-list");
  OpenContest(1);
  app.TakePicture("contest-german-entered");
  ScrollTo(app.Object(TOP + "About/Revoke"));
  app.TakePicture("contest-german-buttons");
  OpenContest(2);
  app.TakePicture("contest-german-vote");
  Tap(TOP + "More/Rewards");
  app.Wait(1);
  app.TakePicture("contest-german-rewards");
  app.Back();
  app.Wait(0.6f);
  app.Tap(CONTEST + "Tabs/All");
  WaitFor("the entries", [&] { return app.Object(CONTEST + "Tabs/Top").Get<Toggle>()->IsInteractable(); });
  OpenEntry(1);
  app.TakePicture("contest-german-entry");
  Tap("Layer/Detail/Safe/About/Vote");
  app.TakePicture("contest-german-vote-dialog");
}

// With the real server, from the entry to the reward.
class ContestWalk : public ContestTest {
 protected:
  // Moves the server to noon of a later day, 30 * 86,400 seconds further for day 30. The login
  // from the title follows, so that the app takes part in the new day.
  void LogInOnDay(int day) {
    server::Clock::SetAhead(UntilNoon().count() + day * 24 * 3600);
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
    app.Tap("Root/Start");
    WaitForPage("Home");
    app.Wait(1);
    // Login bonuses may lie over one another, so they are closed one at a time until none is left.
    for (; app.IsShown("LoginBonusManager"); app.Wait(1)) app.Back();
  }
  void OpenList() {
    VekApp::Instance().LoadScene("contests");
    WaitForPage("contests");
    Page()._list->Show();
    WaitFor("the list", [&] { return app.IsShown(std::string(LIST) + "/Viewport/Content/obj1"); });
    app.Wait(4);
  }
  void OpenTab(const char* tab) {
    Tap(CONTEST + "Tabs/" + tab);
    WaitFor("the entries", [&] { return app.Object(CONTEST + "Tabs/Top").Get<Toggle>()->IsInteractable(); });
    WaitFor("the pictures", [&] { return Page()._media.IsEndLoadResource(); });
    app.Wait(0.5f);
  }
};

// Contest 3 runs through its phases by the server's days alone: open for entries on the first, for
// votes after 30 and with results after 50.
TEST_F(ContestWalk, EndsWithRanksAndRewards) {
  SampleAlbum::Add({2025, 6, 18, 9});
  Open("Home");
  OpenList();
  app.TakePicture("contest-walk-list");

  OpenContest(3);
  Tap(TOP + "About/Join");
  ChoosePhoto();
  app.Tap("Preview/Window/Post");
  TapWhenSeen("DoneDialog/Window/Close");
  WaitFor("the entry", [&] { return Shown() == "Open Entry Entry/Entered Edit Revoke "; });
  app.Wait(1);
  app.TakePicture("contest-walk-entered");
  Tap(TOP + "More/Notes");
  WaitForWebPage();
  app.TakePicture("contest-notes");
  app.Back();
  app.Wait(0.6f);
  // This goes through OnShowContestList of the page, which swaps the contest for the list.
  Tap(TOP + "More/Others");
  EXPECT_TRUE(Page()._list->IsShow());

  LogInOnDay(30);
  OpenList();
  OpenContest(3);
  OpenTab("All");
  app.TakePicture("contest-walk-vote");
  const std::string entries = CONTEST + "List/AppSNSView/List/Viewport/Content";
  // Opens one entry after another until one offers a vote. From then on the condition is false, so
  // the rest is passed over and that entry stays open.
  for (SceneObject& cell : app.Object(entries).Children())
    if (cell.IsActive() && !app.IsShown("Layer/Detail/Safe/About/Vote")) {
      if (app.IsShown("Layer/Detail")) Tap("Layer/Detail/Safe/TitleBar/Back");  // the own one
      TapAndSee(cell);
    }
  Tap("Layer/Detail/Safe/About/Vote");
  app.TakePicture("contest-walk-vote-dialog");
  Tap("Layer/Detail/VoteDialog/Window/Buttons/Vote");
  TapWhenSeen("DoneDialog/Window/Close");
  // The dialog is left at its first number, so one ticket gives one vote.
  EXPECT_EQ(app.TextOf("Layer/Detail/Safe/About/Votes/Number"), "1");

  LogInOnDay(50);
  OpenList();
  app.TakePicture("contest-walk-list-end");
  OpenContest(3);
  app.Wait(0.5f);
  app.TakePicture("contest-walk-results");
  EXPECT_EQ(Shown(), "Results Rank Entry |Top|Result1|Result2");
  // "-位" would mean that no rank was worked out for the entry.
  EXPECT_NE(app.TextOf(TOP + "About/Rank/Rank/Number"), "-位");
  OpenTab("Result1");
  app.TakePicture("contest-walk-winners");

  VekApp::Instance().LoadScene("Home", "PRESENT_BOX=1");
  WaitForPage("Home");
  WaitToSee("PresentBoxManager/Window");
  app.Wait(1);
  app.TakePicture("contest-walk-presents");
  // The prize comes as a present from the server, which the box names by its reason.
  EXPECT_NE(app.TextOf("Lists/Presents").find("コンテストの賞品"), std::string::npos);
}

}  // namespace
}  // namespace tovrik
