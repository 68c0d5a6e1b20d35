// The tutorials, as a new user meets them.
#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/figure/ZRBoneObj.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionNoticeView.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"
#include "src/works/SlotFiles.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// The helpers play one user's way through the guide. The order of calls matters: each helper
// expects the guide to stand where the one before left it. What a test gathers lives in the fake
// server and the app's state, so StartAgain in the middle of a walk finds the same user with the
// progress made so far.
class TutorialWalk : public InSampleWorld {
 protected:
  TutorialWalk() : InSampleWorld(true) {}

  // An empty _name turns pictures off, so the helpers can call this anywhere. The counter runs on
  // through one test: "walk-" gives tutorial-walk-1, tutorial-walk-2 and so on, in the order of
  // the walk.
  void TakePicture() {
    if (!_name.empty()) app.TakePicture("tutorial-" + _name + std::to_string(++_pictures));
  }
  // Waits for what the guide says. Gives its box.
  std::string Read(int text_id) {
    const std::string text = MDataMgr::Instance().GetTextString(text_id);
    std::string box;
    WaitFor("the guide to say: " + text, [&] {
      // The guide puts its box at the lower or upper end of the screen. The lambda writes to box
      // by reference, so once the wait ends it still holds the place where the text was found.
      for (const char* const place : {"Below", "Above"}) {
        box = std::string("Messages/Safe/") + place;
        if (app.IsShown(box) && app.TextOf(box + "/Text") == text) return true;
      }
      return false;
    });
    // The text may be up while the page still fades or loads, and a tap would be lost then. Both
    // have to be over before a caller goes on.
    WaitFor("the page", [] { return !VekApp::Instance().IsFade(-1) && !VekApp::Instance().IsLoading(); });
    app.Wait(0.5f);
    TakePicture();
    return box;
  }
  // And taps on.
  void Hear(int text_id) {
    // Read gives the box that was found, so the tap goes to the right one of the two, for example
    // Messages/Safe/Below/Tap.
    app.Tap(Read(text_id) + "/Tap");
    app.Wait(0.2f);
  }
  // Does as the arrow says.
  void Follow() {
    // The touch goes to the pixel in the window, not to a named button. So the step works for
    // whatever target the guide has chosen, and fails if something else lies over it.
    WaitFor("a window in the dark", [&] { return app.IsShown("Guide/Window"); });
    app.Wait(0.7f);
    TakePicture();
    // A y of 0 or less would put the arrow off the screen's edge, where a user couldn't see what
    // it points at.
    EXPECT_GT(app.PixelsAt("Guide/Arrow").y, 0) << "the arrow is to be seen";
    const Vec2 place = app.PixelsAt("Guide/Window");
    app.Tap(Spot::Pixels(place.x, place.y));
    app.Wait(0.2f);
  }
  // Waits for the page itself, so it can follow a tap at home as well as a restart that leads
  // straight to the figures.
  void ChooseFigureAndPose() {
    WaitForPage("figure_select");
    Hear(15003);
    Follow();
    Follow();
    Hear(15018);
    Follow();
    Follow();
  }
  void PoseByHand() {
    WaitForPage("zr_edit");
    Hear(15004);
    Follow();
    // Read and not Hear: this box must not be tapped away, since moving the hand is what should
    // close it.
    const std::string box = Read(15019);
    const EditPage& page = app.Get<EditPage>("Page");
    const SceneObject& hand = page.GetSelectZRObj()->GetZRBoneObj("R_Hand")->Owner();
    // A copy, while hand is a reference to the living object. That is why hand.Position() gives
    // the new place after the drag.
    const Vec3 before = hand.Position();
    // The chosen pose decides where the hand is, so its pixel is worked out through the page's
    // camera instead of being written down.
    const Vec2 place = page.MainCamera().WorldToScreen(before);
    app.Drag(Spot::Pixels(place.x, place.y), {-40, 160});
    app.Wait(0.5f);
    EXPECT_FALSE(app.IsShown(box));
    EXPECT_GT(hand.Position().y, before.y) << "what the guide asked for is done";
    TakePicture();
    app.Tap("Posing/Main/OK");
  }
  // Starts at the first text after the pose is accepted and ends with the closed dialog. The next
  // text, 15006, is left to the caller, because one test leaves the app right there.
  void TakeFirstPhoto() {
    Hear(15020);
    Hear(15005);
    Follow();
    Follow();
    Hear(15021);
    Follow();
    WaitToSee("layout/Save/AlbumButton");
    TakePicture();
    app.Tap("layout/Save/AlbumButton");
    TapWhenSeen("DoneDialog/Window/Close");
  }
  // Its cards come when home has been explained.
  void TakeLoginBonus() {
    WaitToSee("LoginBonusManager");
    app.Wait(1);
    TakePicture();
    // The number of cards isn't fixed here: going back is repeated for as long as the manager is
    // on screen, with a second for the cards to move.
    while (app.IsShown("LoginBonusManager")) {
      app.Back();
      app.Wait(1);
    }
  }
  // Leaves by loading the title in the running app, then enters again. It returns before the next
  // page is there, so whatever follows must wait for its page first.
  void StartAgain() {
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
    app.Tap("Root/Start");
  }
  // Free and paid stones together, as the app's copy of the user state has them. Compare them
  // after the server's answer has come in.
  static int Stones() { return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency(); }
  // The first one that was made by hand, with its picture; and nothing is left to be asked about.
  static bool IsPoseKept() {
    const std::string path = ZRObj::s_GetZRPosePath_User("Mano_tan", 1);
    const auto picture = Texture::FromFile(SlotFiles::GetImagePath(path));
    // The picture's middle must differ from a spot near its corner, so a picture of one plain
    // colour doesn't pass for a photo of the figure.
    return VekPath::FileExists(path) && picture && picture->At(128, 128) != picture->At(2, 2) &&
           !WorkingDataService::Instance().ExistsWorkData();
  }
  // Tells about the main tutorial alone. IsTutorialPlaying can still be true afterwards, while the
  // part that explains home is running.
  static bool IsOver() { return UserData::Instance().IDataMgr().ITutorial().is_tutorial_end; }

  static constexpr int REWARD = 100 + 10;  // with that of the first login
  std::string _name;                       // of the pictures; none without

 private:
  int _pictures = 0;
};

// The whole way without a break: home, figure, pose, hand, photo, reward, home again. The second
// half starts the app once more to see that neither the guide, the cards nor the reward come
// twice.
TEST_F(TutorialWalk, LeadsANewUserToTheFirstPhotoAndAReward) {
  _name = "walk-";
  Start();
  GoHomeAsNewUser();
  // Counted before the first text, so the difference at the end is exactly what the walk has
  // earned.
  const int stones = Stones();
  Hear(15001);
  Hear(15002);
  WaitToSee("SkipDialog/Window");
  TakePicture();
  // The second button is the one that goes on with the tutorial; 15017 follows it.
  app.Tap("SkipDialog/Window/Buttons/Second");
  Hear(15017);
  Follow();
  ChooseFigureAndPose();
  PoseByHand();
  TakeFirstPhoto();
  Hear(15006);
  Hear(15038);
  // The end is recorded with the text after this, 15022, not with the reward's own texts.
  EXPECT_FALSE(IsOver());
  Hear(15022);
  WaitForPage("Home");
  EXPECT_TRUE(IsOver());
  EXPECT_TRUE(IsPoseKept());
  EXPECT_EQ(Stones(), stones + REWARD);
  Hear(15023);
  // Home is still being explained here, so the login cards and the mission notice have to hold
  // back until the last text is tapped.
  EXPECT_FALSE(app.IsShown("LoginBonusManager"));
  EXPECT_FALSE(MissionNoticeManager::OfApp()->_mission_notice_view->Owner().IsActive());
  Hear(15024);
  WaitFor("the end", [] { return !VekApp::Instance().IsTutorialPlaying(); });
  TakeLoginBonus();
  TakePicture();

  StartAgain();
  WaitForPage("Home");
  app.Wait(1);
  EXPECT_FALSE(app.IsShown("LoginBonusManager")) << "once a day";
  EXPECT_FALSE(VekApp::Instance().IsTutorialPlaying());
  EXPECT_EQ(Stones(), stones + REWARD);
}

// Leaves the app at several places and checks where the guide takes up again: at home from the
// first text, at the figures as long as none is chosen, at the posing when the photo wasn't taken,
// and at 15006 once it was.
TEST_F(TutorialWalk, GoesOnWhereItWasLeftAndCanBeSkipped) {
  Start();
  GoHomeAsNewUser();
  Hear(15001);
  StartAgain();
  WaitForPage("Home");
  Hear(15001);
  Hear(15002);
  TapWhenSeen("SkipDialog/Window/Buttons/Second");
  Hear(15017);
  Follow();
  WaitForPage("figure_select");
  Hear(15003);
  Follow();
  StartAgain();  // no figure is chosen then
  ChooseFigureAndPose();
  PoseByHand();
  Hear(15020);
  // Text 15020 comes after the pose is accepted, yet leaving here leads back to posing by hand.
  // PoseByHand therefore runs a second time, from 15004.
  StartAgain();
  PoseByHand();
  TakeFirstPhoto();
  Hear(15006);
  StartAgain();
  WaitForPage("zr_edit");
  Hear(15006);
  const int stones = Stones();
  // The fault stays in force until Clear, so the skip below runs into it and ends in the error
  // dialog, which leads to the title.
  server.GetFaults().Add({{"path", "/api/pose/save"}, {"cut", -1}, {"times", 0}});
  app.Tap("TutorialView_Main/Safe/Skip");
  TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForPage("Title");
  server.GetFaults().Clear();
  app.Tap("Root/Start");
  WaitForPage("Home");
  // After the broken end and a new start the reward must be there once: not lost with the failed
  // request, and not given again by the second try.
  EXPECT_EQ(Stones(), stones + REWARD);
  EXPECT_TRUE(IsPoseKept()) << "it was made before the app was left, and its end lost the server";
}

// Two skips are needed. The one in TutorialView_Main ends the main tutorial, after which home is
// explained by TutorialView_Partial, which has a skip of its own.
TEST_F(TutorialWalk, IsLeftOutFromHome) {
  _name = "skipped-";
  Start();
  GoHomeAsNewUser();
  Hear(15001);
  app.Tap("TutorialView_Main/Safe/Skip");
  WaitFor("the end", [] { return IsOver(); });
  WaitForPage("Home");
  Hear(15023);
  // The home part was begun but not finished, so after a restart it starts again with its first
  // text.
  StartAgain();
  WaitForPage("Home");
  Hear(15023);
  app.Tap("TutorialView_Partial/Safe/Skip");
  WaitFor("the end", [] { return !VekApp::Instance().IsTutorialPlaying(); });
  TakeLoginBonus();
}

TEST_F(TutorialWalk, IsEndedAtOnceByDevelopers) {
  Start();
  GoHomeAsNewUser();
  Hear(15001);
  // The call returns while the request is still under way. IsOver can't be checked right after it
  // and has to be waited for.
  app.Get<Tutorial::TutorialView>("TutorialView_Main").OnDebugTutorialEnd();
  EXPECT_TRUE(VekApp::Instance().IsLoading()) << "the page takes no touches until the server has answered";
  WaitFor("the end", [] { return IsOver(); });
  WaitForPage("Home");
  Hear(15023);
}

// Ends the main and the home parts first, because the diorama guide has its turn when the user
// opens that list with nothing else playing.
TEST_F(TutorialWalk, ShowsDioramasToWhoeverComesThereFirst) {
  _name = "diorama-";
  Start();
  GoHomeAsNewUser();
  Hear(15001);
  app.Tap("TutorialView_Main/Safe/Skip");
  WaitFor("the end", [] { return IsOver(); });
  WaitForPage("Home");
  Hear(15023);
  Hear(15024);
  WaitFor("the end", [] { return !VekApp::Instance().IsTutorialPlaying(); });
  TakeLoginBonus();
  app.Tap("HomeMenu/Tabs/Diorama");
  WaitForPage("diorama_select");
  Hear(15025);
  Follow();
  WaitForPage("world_select");
  Hear(15026);
  Follow();
  Follow();
  WaitForPage("zr_edit");
  Hear(15039);
  WaitToSee("TipsView/Window/Close");
  TakePicture();
  EXPECT_FALSE(app.IsShown("TutorialView_Partial/Safe/Skip")) << "it would lie over the window's edge";
  app.Tap("TipsView/Window/Close");
  Hear(15027);
  Hear(15028);
  Hear(15029);
  WaitToSee("EndDialog/Window");
  TakePicture();
  app.Tap("EndDialog/Window/Buttons/Second");
  WaitFor("the end", [] { return !VekApp::Instance().IsTutorialPlaying(); });
  // This guide ends where the user is: the editor stays open instead of giving way to home.
  EXPECT_EQ(VekApp::GetActiveScene(), "zr_edit");
  app.Tap("Header/Bar/Back");
  WaitForPage("diorama_select");
  EXPECT_FALSE(PageBase::GetActivePageBase()->IsParamKey("TRANSITION_PARAM")) << "it was the world list's";
}

// Brings back unfinished diorama work for a user who hasn't seen the diorama guide. The guide must
// neither start in the editor nor take the user to the list.
TEST_F(TutorialWalk, LeadsNobodyAwayFromWorkThatGoesOn) {
  Start();
  GoHomeAsNewUser();
  Hear(15001);
  app.Tap("TutorialView_Main/Safe/Skip");
  WaitFor("the end", [] { return IsOver(); });
  WaitForPage("Home");
  Hear(15023);
  app.Tap("TutorialView_Partial/Safe/Skip");
  WaitFor("the end", [] { return !VekApp::Instance().IsTutorialPlaying(); });

  // The guide to dioramas begins at their list, where this user hasn't been.
  const ZRObj::SNAPSHOT_MODEL mano{.zr_package_name = "Mano_tan", .scale = Vec3(1), .rot = NO_ROTATION};
  ZRDiorama::MODEL diorama;
  diorama._zr_obj_snapshot_model_list = {mano};
  diorama.slot_num = -1;
  diorama.world_id = 1;
  WriteDocument(diorama, WorkingDataService::GetDioramaWorkDataPath());
  WorkingDataService& work = WorkingDataService::Instance();
  // The type must fit the document written above, as the service is told by hand what kind of work
  // it holds.
  work._working_data.data_type = WorkingDataService::ZR_DIORAMA;
  work.RestartWork();
  WaitForPage("zr_edit");
  // Time for a guide to start, if one were going to; otherwise the two checks below would pass too
  // early.
  app.Wait(1);
  EXPECT_EQ(VekApp::GetActiveScene(), "zr_edit");
  EXPECT_FALSE(VekApp::Instance().IsTutorialPlaying());
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  // Going back to the title without saving must keep the work, so that it can be taken up again
  // later.
  EXPECT_TRUE(work.ExistsWorkData());
}

// This guide comes in two pieces. Between them nothing plays and the user picks a base; the second
// piece starts when the gallery page opens.
TEST_F(TutorialWalk, ShowsRoomsToWhoeverComesThereFirst) {
  _name = "room-";
  Start();
  GoHomeAsNewUser();
  Hear(15001);
  app.Tap("TutorialView_Main/Safe/Skip");
  WaitFor("the end", [] { return IsOver(); });
  WaitForPage("Home");
  Hear(15023);
  Hear(15024);
  const auto is_free = [] { return !VekApp::Instance().IsTutorialPlaying(); };
  WaitFor("the end", is_free);
  VekApp::Instance().LoadScene("gallery_select");
  WaitForPage("gallery_select");
  Hear(15009);
  Hear(15010);
  Follow();
  WaitFor("the user's turn", is_free);
  TapWhenSeen("Bases/List/Viewport/Content/BaseObj[1]");
  WaitForPage("gallery");
  for (const int text_id : {15034, 15035, 15036, 15037}) Hear(text_id);
  WaitFor("the user's turn", is_free);
  EXPECT_EQ(VekApp::GetActiveScene(), "gallery");
}

// ---- Single scripts ---------------------------------------------------------------------------

using Script = ProjectDefine::TutorialScriptNo;

// A manager whose rows come from the test, so a single script can run without the tutorial around
// it. The rows are taken by value because one more is added to them.
class OneRowAfterAnother : public Tutorial::TutorialManager {
 public:
  // One more row follows: the end would lead home.
  explicit OneRowAfterAnother(std::vector<std::pair<Script, const char*>> rows) {
    rows.emplace_back(Script::UserOperationWait, "");
    for (const auto& [script, params] : rows) {
      const auto row = std::make_shared<MTutorialModel>();
      // The size is read before the row goes in, which makes the ids -2, -3, -4 and so on: no two
      // alike, and none equal to -1, the id of an empty user state.
      row->tutorial_id = -2 - static_cast<int>(_m_tutorial_model_list.size());
      row->tutorial_script_no = script;
      row->tutorial_script_param = params;
      _m_tutorial_model_list.push_back(row);
    }
    _tutorial_index = 0;
    _is_tutorial_playing = true;
  }
  // Gives the row that runs next, not the one being waited in: while row 0 waits, this is 1.
  int Index() const { return _tutorial_index; }
};

// Runs scripts on one open page. The page's part is played by a function that notes which script
// asked and answers with the same button every time.
class TutorialScripts : public InSampleWorld {
 protected:
  using Rows = std::initializer_list<std::pair<Script, const char*>>;

  TutorialScripts() {
    Open("world_select");
    app.Wait(0.5f);
  }
  OneRowAfterAnother& Run(Rows rows) {
    // The former view has to go first, or its guide would stay on the page and mix with the new
    // one.
    if (_view) _view->Owner().Destroy();
    // The fixture gives up the former manager here, so a reference from an earlier Run must not be
    // used after this.
    _manager = std::make_shared<OneRowAfterAnother>(rows);
    _view = _manager->CreateTutorialView(*PageBase::GetActivePageBase(), Camera::Main());
    _view->EntryFindObjPageFunc([this](int script_no, const std::vector<std::string>&) -> Ref<SceneObject> {
      _asked_for = static_cast<Script>(script_no);
      return app.Object("Tools/Sort");
    });
    _view->ExeTutorialScript();
    return *_manager;
  }

  std::shared_ptr<OneRowAfterAnother> _manager;
  Ref<Tutorial::TutorialView> _view;
  Script _asked_for = Script::None;
};

TEST_F(TutorialScripts, PointAtWhatThePageFinds) {
  // Numbers of the scripts that point at something, both ends included: {4, 7} stands for 4, 5, 6
  // and 7.
  const std::pair<int, int> GUIDES[] = {{4, 7},   {10, 17}, {20, 20}, {30, 31}, {36, 49}, {60, 63},  {65, 65},
                                        {70, 72}, {75, 78}, {80, 84}, {90, 92}, {95, 99}, {110, 117}};
  for (const auto& [first, last] : GUIDES)
    for (int number = first; number <= last; ++number) {
      const auto script = static_cast<Script>(number);
      // The 20 and 30 in the parameters widen the window beyond its target, which is what the
      // sizes are checked against after the loops. The guide row goes on by itself; the first wait
      // row then holds, with the index at 2.
      Run({{script, "1,20,30,0,10"}, {Script::UserOperationWait, ""}, {Script::UserOperationWait, ""}});
      EXPECT_EQ(_asked_for, script);
      app.Step(6);
      EXPECT_TRUE(app.IsShown("Guide/Window")) << number;
    }
  const Vec2 size = app.Object("Guide/Window").Rect().Size();
  const Vec2 target = app.Object("Tools/Sort").Rect().Size();
  EXPECT_NEAR(size.x, target.x + 20, 1);
  EXPECT_NEAR(size.y, target.y + 30, 1);

  // Only the target can be pressed, and that leads on.
  EXPECT_EQ(_manager->Index(), 2);
  EXPECT_THROW(app.Tap("Tools/Filter"), std::exception);
  app.Tap("Tools/Sort");
  EXPECT_EQ(_manager->Index(), 3);
}

TEST_F(TutorialScripts, WaitAndGoOn) {
  // The row takes 1.5 seconds: after one second the index is still 1, after two the wait row has
  // run and it is 2.
  const auto& timed = Run({{Script::TimeWaitNextScript, "1.5"}, {Script::UserOperationWait, ""}});
  app.Wait(1);
  EXPECT_EQ(timed.Index(), 1);
  app.Wait(1);
  EXPECT_EQ(timed.Index(), 2);

  const auto& shopping = Run({{Script::ExchangeListGuid, "1"},
                              {Script::ExchangePurchaseWait, ""},
                              {Script::ExchangePurchaseDialogWait, ""},
                              {Script::UserOperationWait, ""}});
  EXPECT_FALSE(app.IsShown("Guide"));
  // Plays the part of the page, which goes on with the script once the purchase is made. The guide
  // then covers the page without a window.
  _view->ExeTutorialScript();
  EXPECT_TRUE(app.IsShown("Guide"));
  EXPECT_FALSE(app.IsShown("Guide/Window"));
  EXPECT_EQ(shopping.Index(), 3);

  Run({{Script::FooterMenuGuid, "10"}, {Script::HideArrow, ""}, {Script::UserOperationWait, ""}});
  // The guide row has run before the menu list is open, so its window must still find the target
  // when the list appears. HideArrow takes away the arrow and leaves the window.
  VekApp::Instance().Footer()->ShowMenuList();
  app.Step(8);
  EXPECT_TRUE(app.IsShown("Guide/Window"));
  EXPECT_FALSE(app.IsShown("Guide/Arrow"));
}

}  // namespace
}  // namespace tovrik
