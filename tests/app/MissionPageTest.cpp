// The missions' page, in the sample world.
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "server/Clock.h"
#include "src/content/MDataMgr.h"
#include "src/core/AppSettingData.h"
#include "src/core/Localization.h"
#include "src/economy/presents/PresentGetDialog.h"
#include "src/economy/shop/DeferredPurchaseWarningDialogView.h"
#include "src/missions/MissionLevelUp.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionPointRewardView.h"
#include "src/missions/MissionRewardAcquiredDialog.h"
#include "src/missions/MissionService.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/ControlSound.h"
#include "src/ui/SoundManager.h"
#include "tests/Noon.h"
#include "tests/app/App.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"
#include "tests/app/SoundOf.h"

namespace tovrik {
namespace {

// Paths of objects on the page. ROWS and TABS end in a slash and take a name directly; DAILY is a
// C string, so it needs std::string around it before a path is added.
constexpr const char* DAILY = "Safe/Content/DailyPoints";
const std::string ROWS = "Content/List/Missions/Viewport/Content/";
const std::string TABS = "Safe/Content/Tabs/";

// Opens the page with a chosen history and holds the steps the tests repeat. The waits after taps
// let windows and tabs settle, since the next tap or check would otherwise meet them half open.
class MissionWalk : public InSampleWorld {
 protected:
  // With what the user has done before.
  void OpenAfter(const std::map<std::string, int>& deeds) {
    // Home comes first so that there is a user whose deeds can be counted. They are added before
    // the page loads, which then shows them from the start.
    Open("Home");
    for (const auto& [counter, cnt] : deeds) MissionService::Instance().AddMissionCnt(counter, cnt);
    VekApp::Instance().LoadScene("mission");
    WaitForPage("mission");
  }
  // Icons come from bundles.
  void TakePicture(const std::string& name) {
    app.Wait(1);
    app.TakePicture("missions-" + name);
  }
  void Choose(const std::string& tab) {
    app.Tap(TABS + tab);
    app.Wait(0.5f);
  }
  void CloseRewards() {
    app.Tap("RewardDialog/Window/OK");
    app.Wait(0.6f);
  }
  // The label's lines: points, a slash, the maximum and, after a reward, the gain.
  // "20\n/\n100\n+20" is 20 of 100 with 20 just added.
  std::string Points() const { return app.TextOf(std::string(DAILY) + "/Count"); }
  // Read from the app's own data, not from the server.
  static int Exp() { return UserData::Instance().IDataMgr().IUser().exp; }
};

// One long walk, in which later steps rest on earlier ones: the single reward comes before the
// collective one, and the boxes follow once there are points for them.
TEST_F(MissionWalk, RewardsAreTakenOneByOneAndAllAtOnce) {
  OpenAfter({{"LOOK_FIGURE_DAILY", 1},
             {"SAVE_PHOTO", 10},
             {"SAVE_PHOTO_DAILY", 1},
             {"SAVE_PHOTO_WEEKLY", 2},
             {"VELMOR_WEB_ACCESS_CNT_DAILY", 1},
             {"ZR_EDIT_MOVIE_SAVE", 1},
             {"ZR_EDIT_MOVIE_SAVE_DAILY", 1}});
  TakePicture("daily");
  EXPECT_EQ(Points(), "0\n/\n100");
  EXPECT_TRUE(app.IsShown(TABS + "Global/Badge"));
  EXPECT_FALSE(app.IsShown(TABS + "Weekly/Badge"));

  app.Tap(ROWS + "ForPoints/Acquire");
  WaitToSee("RewardDialog");
  TakePicture("one-reward");
  app.Tap("RewardDialog/Window/Rewards/Viewport/Content/Item/Icon");
  TakePicture("item");
  EXPECT_FALSE(app.TextOf("ItemDescription/Window/Name").empty());
  EXPECT_FALSE(app.IsShown("ItemDescription/Window/Brand")) << "only figures have one";
  app.Tap("ItemDescription/Window/OK");
  app.Wait(0.5f);
  // Closing the rewards brings up the experience window. Its gain of 10 isn't enough for a level,
  // 40 are still needed, so NewLevel stays hidden.
  CloseRewards();
  TakePicture("experience");
  EXPECT_EQ(app.TextOf("LevelUp/Window/Gain/Value"), "10");
  EXPECT_EQ(app.TextOf("LevelUp/Window/Next/Value"), "40");
  EXPECT_FALSE(app.IsShown("LevelUp/NewLevel"));
  app.Back();
  EXPECT_FALSE(app.IsShown("LevelUp"));
  EXPECT_EQ(Points(), "20\n/\n100\n+20");
  EXPECT_TRUE(MissionNoticeManager::OfApp()->_is_enable_notice);

  Choose("Event");
  TakePicture("event");
  EXPECT_EQ(app.TextOf("Content/Info/Clear"), "0\n/\n3");
  Choose("Global");
  TakePicture("overall");
  EXPECT_NE(app.TextOf("Content/List/Missions").find("＋\nはじめの一枚\nx1"), std::string::npos);
  EXPECT_EQ(app.TextOf(ROWS + "Other/Progress/Now"), "1")
      << "ten photos are more than the one that was asked for";
  app.Tap("Acquire/All");
  WaitToSee("RewardDialog");
  TakePicture("all-rewards");
  CloseRewards();
  // NewLevel doesn't come at once with the experience window, so it is waited for. One gain may
  // pass several levels: the text goes from 1 straight to 3.
  WaitFor("the new level", [&] { return app.IsShown("LevelUp/NewLevel"); });
  TakePicture("new-level");
  EXPECT_EQ(app.TextOf("LevelUp/NewLevel/Window/Levels"), "1\n3");
  // Closes only the new level; the experience window below it is still open and has its own
  // button.
  app.Back();
  app.Wait(0.5f);
  TakePicture("gauge");
  app.Tap("LevelUp/Window/Close");
  EXPECT_EQ(app.TextOf("Acquire"), "まとめて受け取る");

  Choose("Daily");
  TakePicture("all-points");
  EXPECT_TRUE(app.IsShown("Content/List/Rest"));
  // Rewards in the boxes keep the badge lit even when the missions have nothing more to give. It
  // goes out once Acquire/Points has been used.
  EXPECT_TRUE(app.IsShown(TABS + "Daily/Badge"));
  // A tap on a box only opens a window. The rewards are taken with Acquire/Points, for the boxes
  // that are due together.
  app.Tap(std::string(DAILY) + "/Boxes/Box2/Icons/CanGet");
  TakePicture("box");
  app.Back();
  app.Wait(0.5f);
  app.Tap("Acquire/Points");
  WaitToSee("RewardDialog");
  TakePicture("point-rewards");
  CloseRewards();
  TakePicture("all-boxes");
  EXPECT_TRUE(app.IsShown(std::string(DAILY) + "/Boxes/Box3/Icons/Received"));
  // There are three boxes for these points, so the fourth of the layout stays hidden.
  EXPECT_FALSE(app.IsShown(std::string(DAILY) + "/Boxes/Box4"));
  EXPECT_FALSE(app.IsShown(TABS + "Daily/Badge"));

  Choose("Global");
  app.Tap("Content/Info/Filter");
  TakePicture("filter");
  // Left once without a choice, then opened again to choose; both ways out have to leave the page
  // usable.
  app.Back();
  app.Wait(0.5f);
  app.Tap("Content/Info/Filter");
  app.Wait(0.5f);
  app.Tap("Filter/Window/Choices/Clear");
  TakePicture("claimed");
  EXPECT_EQ(app.TextOf("Content/Info/Clear"), "2\n/\n2") << "every mission of a group";
  Choose("Weekly");
  TakePicture("none");
  EXPECT_TRUE(app.IsShown("Content/List/NoMission"));
  app.Back();
  WaitForPage("Home");
}

TEST_F(MissionWalk, ARewardIsGivenOnceWhateverHappens) {
  OpenAfter({{"LOOK_FIGURE_DAILY", 1}});
  // Set after the page has opened and before the tap, so that it meets the claim. The app gets a
  // 503 and has to ask again.
  server.GetFaults().Add({{"path", "/api/mission/acquired_reward"}, {"status", 503}, {"handled", true}});
  // Two fingers at once: the second one does nothing.
  app.Press(ROWS + "ForPoints/Acquire", 0);
  app.Press(ROWS + "ForPoints[1]/Acquire", 1);
  app.Release(0);
  app.Release(1);
  WaitToSee("RewardDialog");
  // One request and its repetition; a claim from the second finger would have made it three. The
  // 10 experience points are those of a single reward, as are the 20 points further down.
  EXPECT_EQ(server.GetFaults().Counts().at("/api/mission/acquired_reward"), 2);
  EXPECT_EQ(Exp(), 10);
  CloseRewards();
  app.Back();
  EXPECT_EQ(Points(), "20\n/\n100\n+20");
  EXPECT_EQ(app.TextOf("Acquire"), "まとめて受け取る");

  // The row that the second finger touched is still unclaimed and is taken here with the rest.
  app.Tap("Acquire/All");
  WaitToSee("RewardDialog");
  CloseRewards();
  app.Back();
  EXPECT_TRUE(app.IsShown(TABS + "Daily/Badge")) << "the first box";
  app.Tap("Acquire/Points");
  WaitToSee("RewardDialog");
  CloseRewards();
  EXPECT_FALSE(app.IsShown(TABS + "Daily/Badge"));
}

TEST_F(MissionWalk, ANewDayBeginsWhileThePageIsOpen) {
  OpenAfter({{"LOOK_FIGURE_DAILY", 1}});
  app.Tap(ROWS + "ForPoints/Acquire");
  WaitToSee("RewardDialog");
  CloseRewards();
  app.Back();
  // Goes to noon and then 24 * 3600 seconds, a whole day, further. The date changes whatever the
  // hour at which the test runs, and noon keeps clear of midnight.
  server::Clock::SetAhead(UntilNoon().count() + 24 * 3600);
  // The page still shows yesterday's missions. Claiming one gives an error whose button leads back
  // to the title, and a new login brings the new day's state.
  app.Tap(ROWS + "ForPoints[1]/Acquire");
  WaitToSee("ErrorDialogCanvas");
  TakePicture("new-day");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForPage("Title");
  app.Tap("Root/Start");
  WaitForPage("Home");
  VekApp::Instance().LoadScene("mission");
  WaitForPage("mission");
  EXPECT_EQ(Points(), "0\n/\n100");
  EXPECT_TRUE(app.IsShown(ROWS + "ForPoints/Acquire")) << "the day's first login";
  // Yesterday's look at a figure doesn't count today, so the second row has nothing to claim.
  EXPECT_FALSE(app.IsShown(ROWS + "ForPoints[1]/Acquire"));
}

TEST_F(MissionWalk, SpeaksTheUsersLanguage) {
  Open("Home");
  // The language is set before the page is loaded, and the page is loaded anew for each one. The
  // pictures carry the language's code, so they don't overwrite each other.
  for (const auto language : {LocalizationType::En, LocalizationType::Fr, LocalizationType::De,
                              LocalizationType::Ko, LocalizationType::Zh_TW, LocalizationType::Es}) {
    VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(language);
    VekApp::Instance().LoadScene("mission");
    WaitForPage("mission");
    TakePicture(LanguageCodes::GetCode(language));
    Choose("Event");
    TakePicture(LanguageCodes::GetCode(language) + "-event");
  }
}

TEST_F(MissionWalk, GoodNewsIsNotCancelled) {
  Open("mission");
  // Silences the music, which would otherwise mix into the recordings and make equal effects
  // differ.
  VekApp::Instance().GetAppSettingData().bgm_volume = 0;
  VekApp::Instance().Sound()->ChangeVolumeBGM(-1);
  const auto ok = SoundOf(app, [] { ControlSound::Play(DEFAULT_SE::OK); });
  // If both effects sounded alike, the comparisons below would prove nothing, so the test stops
  // here.
  ASSERT_FALSE(ok == SoundOf(app, [] { ControlSound::Play(DEFAULT_SE::CANCEL); }));

  // The second argument carries no object: an empty Ref lets the compiler deduce Window, which is
  // awkward to name when calling a lambda.
  const auto make = [this]<class Window>(const char* path, Ref<Window>) -> Window& {
    return Resources::Load<Template>(path)->Instantiate<Window>(app.Object("Layer"));
  };
  // The buttons that close these windows, with the way to open each. The windows are opened with
  // empty lists or null callbacks, as only the sound of closing matters.
  const std::pair<std::string, Action> WINDOWS[] = {
      {"RewardDialog/Window/OK",
       [&] { app.Get<MissionRewardAcquiredDialog>("RewardDialog").OpenDialog({}, false, false); }},
      {"NewLevel/Window/OK", [&] { app.Get<MissionLevelUp>("LevelUp").setup(0, 100, nullptr); }},
      {"PresentNoGetDialog/Window/Close",
       [&] { make("UI/Present/PresentNoGetDialog", Ref<PresentGetDialog>()).OpenDialog({}, nullptr); }},
      {"PresentSaleEndDialog/Window/Close",
       [&] { make("UI/Present/PresentSaleEndDialog", Ref<PresentSaleEndDialog>()).OpenDialog({}); }},
      {"Dialog/Window/Close", [] { DeferredPurchaseWarningDialogViewWithCanvas::Create(nullptr).Show(); }}};
  for (const auto& [button, open] : WINDOWS) {
    open();
    WaitToSee(button);
    // The recording covers the tap alone, so the sound made on opening isn't part of it.
    EXPECT_TRUE(SoundOf(app, [&] { app.Tap(button); }) == ok) << button;
  }
}

TEST_F(MissionWalk, FitsATablet) {
  // Set before the first page opens, so that all layouts start out with the tablet's size.
  Renderer::SetScreenSize(1536, 2048);
  OpenAfter({{"SAVE_PHOTO", 50}});
  TakePicture("tablet");
  Choose("Global");
  app.Tap("Acquire/All");
  WaitToSee("RewardDialog");
  TakePicture("tablet-rewards");
  CloseRewards();
  app.Back();  // the gauge needn't be waited for
  WaitToSee("LevelUp/NewLevel");
  TakePicture("tablet-level");
  // Three steps lead out: this one closes the new level, the next the experience window, the last
  // the page. The wait lets the first finish before the second.
  app.Back();
  app.Wait(0.5f);
  app.Back();
  app.Back();
  WaitForPage("Home");
}

TEST(MissionPoints, LeadFromBoxToBox) {
  // The rows are out of order on purpose: the boxes have to appear by progress, at 10, 30 and 50
  // points. Master comes before the app, so the tables are there when the view asks for them.
  const Master master{{"m_mission_point_reward", R"(
      {"point_id":55,"progress":3,"mission_point":50},{"point_id":55,"progress":1,"mission_point":10},
      {"point_id":55,"progress":2,"mission_point":30})"}};
  App app;
  app.ExpectError("NotFound");  // the icon
  app.LoadScene("RecordingA");
  auto& view = *app.LoadTemplate("UI/Mission/Points").Get<MissionPointRewardView>();
  // A line fills over the stretch between two boxes: with 35 points the third stands at (35 - 30)
  // / (50 - 30) = 25 percent. A received box has a full line even at 0 points. is_max depends on
  // reaching 50, can_receive on a box that is reached but not yet received.
  const struct {
    int points, received;
    const char* boxes;  // what each shows, and how far the line to it is, in percent
    bool is_max, can_receive;
  } CASES[] = {
      {0, 0, "Normal 0, Normal 0, Normal 0, ", false, false},
      {35, 1, "Received 100, CanGet 100, Normal 25, ", false, true},
      {50, 2, "Received 100, Received 100, CanGet 100, ", true, true},
      {50, 3, "Received 100, Received 100, Received 100, ", true, false},
      {0, 1, "Received 100, Normal 0, Normal 0, ", false, false},  // not yet told of the new week
  };
  for (const auto& each : CASES) {
    const std::string num = std::to_string(each.points);
    // SetData is told only how many boxes were received; the points come from the user's items,
    // which must be updated first.
    UserData::Instance().IDataMgr().IItemMgr().Update(R"([{"item_type":901,"item_id":55,"num":)" + num +
                                                      "}]");
    view.SetData(MDataMgr::Instance().GetMMissionPointRewardModelMgr().FindByPointId(55), each.received);
    std::string boxes;
    for (const auto& box : view._mission_point_reward_box_view->_mission_point_reward_box_item_list) {
      // The layout may hold more boxes than there are rows; those are switched off and left out.
      if (!box->Owner().IsActiveSelf()) continue;
      // The names of all icons that are on are joined, so two at once would show up in the text
      // and fail the comparison.
      for (const auto& icon : {box->_normal_box_icon, box->_can_get_box_icon, box->_received_box_icon})
        if (icon->Owner().IsActiveSelf()) boxes += icon->Owner().Name();
      boxes += " " + std::to_string(std::lround(100 * box->_point_line_image->FillAmount())) + ", ";
    }
    EXPECT_EQ(boxes, each.boxes);
    EXPECT_EQ(view.IsMissionPointMax(), each.is_max) << boxes;
    EXPECT_EQ(view.IsActiveRwardGetButton(), each.can_receive) << boxes;
  }
}

}  // namespace
}  // namespace tovrik
