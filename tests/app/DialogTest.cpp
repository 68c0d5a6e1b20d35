/*
 * Drives the app's dialogs as a user would, with taps, drags, the back key and waits, and checks
 * what they answer, show and sound like. A test driver steps the frames; dialogs come from JSON
 * documents, templates or their own factory functions, and callbacks leave their trace in counters
 * or in a string. The tests go from the shared open and close animation, through message boxes and
 * closable windows, to sheets that are dragged between two heights. Waits matter: they are long
 * enough for an animation to end, or short enough on purpose to catch it half way.
 */
#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/economy/store/CurrencyInfoDialog.h"
#include "src/ui/ControlSound.h"
#include "src/ui/DialogScalingAnimator.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/SimpleDialogWithCanvas.h"
#include "src/ui/uncalled/DialogBox.h"
#include "tests/app/App.h"
#include "tests/app/SoundOf.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using Type = SimpleDialog::SimpleDialogButtonType;

// ---- The base ---------------------------------------------------------------------------------

class Panel : public AnimEndBehaviour {
 public:
  void OnHideCallback() override { ++hidden; }
  int hidden = 0;
  ENGINE_DESCRIBE(Panel, AnimEndBehaviour)
};
// The documents below ask for this type by its name, in the fixture and again as the host of the
// DialogBox task.
ENGINE_COMPONENT(Panel)

class AnimEndBehaviourTest : public testing::Test {
 protected:
  // The fixture's document lists no GroupAlpha, so this is for use after a Show(), as in the tests
  // below.
  bool TakesTouches() { return panel.Get<GroupAlpha>()->_catches_touches; }

  TestDriver app;
  Panel& panel =
      *app.LoadDocument(
              R"({ "name": "Panel", "active": false, "rect": { "anchor": "fill" }, "Image": {}, "Panel": {} })")
           .Get<Panel>();
};

TEST_F(AnimEndBehaviourTest, ClosesWithAShortAnimationThatTakesNoTouches) {
  // The document starts inactive, so none of the three ways to close has anything to close, and
  // the callback must stay silent.
  panel.HideAnim();
  panel.CancelHideAnim();
  panel.Hide();
  EXPECT_EQ(panel.hidden, 0) << "it was never open";

  // Both ways must behave alike. The second round also shows that a panel which has closed once
  // can open and close again.
  for (const auto close : {&AnimEndBehaviour::HideAnim, &AnimEndBehaviour::CancelHideAnim}) {
    panel.hidden = 0;
    panel.Show();
    EXPECT_LT(panel.Get<GroupAlpha>()->_alpha, 0.5f) << "it fades in from its first frame on";
    app.Wait(0.3f);
    ASSERT_TRUE(TakesTouches());
    int started = 0;
    panel.SetHideAnimFunc([&] { ++started; });
    (panel.*close)();
    // Show() during the close is ignored: the panel is still fading after 0.1 seconds and gone
    // after 0.25. Both counters must end at 1, so the close is neither started again nor reported
    // twice.
    panel.Show();
    app.Wait(0.1f);
    EXPECT_TRUE(panel.IsActive());
    EXPECT_FALSE(TakesTouches()) << "showing it again mustn't stop the close";
    EXPECT_LT(panel.Get<GroupAlpha>()->_alpha, 0.9f);
    app.Wait(0.15f);
    EXPECT_FALSE(panel.IsActive());
    EXPECT_EQ(panel.hidden, 1);
    EXPECT_EQ(started, 1);
  }

  // The close lowered the alpha and turned touches off. The next opening has to bring back full
  // alpha, a scale of 1 and touches.
  panel.Show();
  app.Wait(0.3f);
  EXPECT_EQ(panel.Get<GroupAlpha>()->_alpha, 1);
  EXPECT_EQ(panel.Owner().LocalScale(), Vec3(1));
  EXPECT_TRUE(TakesTouches());
}

TEST_F(AnimEndBehaviourTest, ClosesAtOnceBeforeItWasEverSeen) {
  panel.Show();
  // No frame has passed since Show(), so there is nothing to animate. The panel closes within the
  // call, yet still reports it.
  panel.HideAnim();
  EXPECT_FALSE(panel.IsActive());
  EXPECT_EQ(panel.hidden, 1);
}

TEST_F(AnimEndBehaviourTest, FinishesAfterItsParentWasHiddenDuringTheClose) {
  SceneObject& parent = *panel.Owner().Parent();
  panel.Show();
  app.Wait(0.3f);
  panel.HideAnim();
  app.Step();
  // Hidden in the middle of the close, after one frame of it. The close must neither hang half
  // done nor report twice once the parent is back.
  parent.SetActive(false);
  app.Wait(0.3f);
  parent.SetActive(true);
  app.Wait(0.3f);
  EXPECT_FALSE(panel.IsActive());
  EXPECT_EQ(panel.hidden, 1);
}

TEST(RandomAnimator, ChoosesAnewEachTime) {
  TestDriver app;
  const auto controller = std::make_shared<AnimatorController>();
  // The start value of -1 fits none of the transitions, which want 0, 1 or 2, so "Choose" can't be
  // left before a value has been drawn.
  controller->parameters = {{"variant", ParameterType::Int, -1}};
  AnimatorLayer layer;
  layer.states = {{"Rest", nullptr, 1, {}}, {"Choose", nullptr, 1, {}}};
  for (const char* name : {"0", "1", "2"}) {
    AnimatorTransition transition;
    transition.to = name;
    transition.conditions = {{"variant", Compare::Equal, std::stof(name)}};
    // Reached by its index each time, because the push_back() that follows may move the states and
    // would leave a kept reference dangling.
    layer.states[1].transitions.push_back(transition);
    layer.states.push_back({name, nullptr, 1, {}});
  }
  controller->layers = {layer};
  // Loaded inactive, so that the controller is in place before the first activation.
  SceneObject& object =
      app.LoadDocument(R"({ "name": "Figure", "active": false, "Animator": {}, "RandomAnimator": {
    "_animator": "", "_random_min": 0, "_random_max": 2, "_param_name": "variant", "_play_state_name": "Choose",
    "_anim_start_delay": 0.05 } })");
  object.Get<Animator>()->SetController(controller);
  std::map<std::string, int> seen;
  // Each activation must begin in "Rest" again and draw after its delay of 0.05 seconds. If the
  // draws are even, the chance that 60 turns miss one of the three values is about 3 * (2/3)^60,
  // under one in a billion.
  for (int turn = 0; turn < 60; ++turn) {
    object.SetActive(true);
    EXPECT_EQ(object.Get<Animator>()->StateName(), "Rest");
    app.Wait(0.15f);
    ++seen[object.Get<Animator>()->StateName()];
    object.SetActive(false);
  }
  EXPECT_EQ(seen.size(), 3u);
  EXPECT_FALSE(seen.contains("Rest") || seen.contains("Choose"));
}

// ---- Message boxes ----------------------------------------------------------------------------

class SimpleDialogTest : public testing::Test {
 protected:
  // The page's own back action is set first. Seeing "page " later proves that a dialog has given
  // the button back.
  explicit SimpleDialogTest(bool draws = false) : app({.draws = draws}) {
    footer->_back_btn_act = Tell("page");
  }
  // Adds to the string instead of setting it, so a second answer or a wrong order shows up in the
  // comparison.
  Action Tell(const std::string& what) {
    return [this, what] { told += what + " "; };
  }
  void Open(Type type) {
    told.clear();
    box.OpenDialog("Title", "Text", type, Tell("cancel"), Tell("ok"), Tell("close"));
    app.Wait(0.3f);
  }
  std::string ShownButtons() {
    std::string shown;
    for (const char* name : {"Cancel", "OK", "Close"})
      if (app.IsShown("SimpleDialog/Window/Buttons/" + std::string(name))) shown += name + std::string(" ");
    return shown;
  }

  App app;
  Scene& page = app.LoadScene("RecordingA");
  SimpleDialog& box = *app.LoadTemplate("Prefabs/SimpleDialog").Get<SimpleDialog>();
  Ref<Footer> footer = VekApp::Instance().Footer();
  std::string told;
};

TEST_F(SimpleDialogTest, EachLayoutAnswersOnItsWays) {
  struct Case {
    Type type;
    const char* buttons;
    const char* button;  // that is tapped, and what it tells
    const char* answer;
    const char* mask;  // empty: inert
    const char* back;
  };
  // With a cancel button, the mask and the back key count as cancel, unless there is a close
  // button too: then they count as close. With OK or Close alone the mask does nothing, and back
  // counts as the one button.
  const Case cases[] = {
      {Type::Cancel, "Cancel ", "Cancel", "cancel ", "cancel ", "cancel "},
      {Type::OK, "OK ", "OK", "ok ", "", "ok "},
      {Type::Close, "Close ", "Close", "close ", "", "close "},
      {Type::Cancel_OK, "Cancel OK ", "OK", "ok ", "cancel ", "cancel "},
      {Type::All, "Cancel OK Close ", "Close", "close ", "close ", "close "},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.buttons);
    Open(each.type);
    EXPECT_EQ(ShownButtons(), each.buttons);
    app.Tap("SimpleDialog/Window/Buttons/" + std::string(each.button));
    EXPECT_EQ(told, each.answer);
    app.Wait(0.3f);
    EXPECT_FALSE(box.IsActive());

    Open(each.type);
    app.Tap(Spot::Units(360, 1240));
    EXPECT_EQ(told, each.mask);
    app.Wait(0.3f);
    // An empty mask entry means that the box must have stayed open after the tap.
    EXPECT_EQ(box.IsActive(), *each.mask == 0);

    // For the layouts with an inert mask the box is still open here, so this also opens it over
    // itself.
    Open(each.type);
    app.Back();
    EXPECT_EQ(told, each.back);
    app.Wait(0.3f);
    Open(each.type);
    // The footer's handler must lead to the same answer as the back key above.
    footer->BackButtonProcessingCalling();
    EXPECT_EQ(told, each.back);
    app.Wait(0.3f);
    told.clear();
    app.Tap("Footer/Back");
    EXPECT_EQ(told, "page ") << "the button is the page's again";
  }
}

TEST_F(SimpleDialogTest, ATouchWhileItClosesReachesNothing) {
  Open(Type::Cancel_OK);
  app.Tap("SimpleDialog/Window/Buttons/OK");
  const Vec2 back = app.PixelsAt("Footer/Back");
  // Sent frame by frame while the box is still closing. The page's back button lies under the
  // finger but must not act, so "ok " stays the sole answer.
  Input::TouchDown(0, back);
  app.Step();
  Input::TouchUp(0, back);
  app.Step();
  EXPECT_EQ(told, "ok ");
  app.Tap("Footer/Back");
  EXPECT_EQ(told, "ok page ") << "once it is gone";
}

TEST_F(SimpleDialogTest, OpensAnewFromItsOwnAnswer) {
  // The second opening happens inside the answer to the first, while that one is about to close.
  // The new box must survive: after the wait it shows title "2" and a close button alone.
  box.OpenDialog("1", "Delete?", nullptr, [this] { box.OpenDialog("2", "Done", Tell("closed")); });
  app.Wait(0.3f);
  app.Tap("SimpleDialog/Window/Buttons/OK");
  app.Wait(0.3f);
  EXPECT_EQ(app.TextOf("SimpleDialog/Window/Title"), "2");
  EXPECT_EQ(ShownButtons(), "Close ");
  // And once more while it is shown.
  box.OpenDialog("3", "Really done", Tell("closed for good"));
  // The third opening replaced the second one's callback, so "closed" is never told. The back key
  // then belongs to the page again, although the box was opened three times and answered twice.
  app.Tap("SimpleDialog/Window/Buttons/Close");
  EXPECT_EQ(told, "closed for good ");
  told.clear();
  app.Back();
  EXPECT_EQ(told, "page ");

  // Hidden without an answer, it has given the key back too.
  Open(Type::OK);
  box.Hide();
  app.Back();
  EXPECT_EQ(told, "page ");
}

TEST_F(SimpleDialogTest, IsAsTallAsItsText) {
  const auto height_for = [&](int lines) {
    std::string text = "1";
    for (int line = 2; line <= lines; ++line) text += "\n" + std::to_string(line);
    // One line and two lines give the same least height, and eight make the window grow. At 80
    // lines the window stops below 1000 units while the text inside is over 2000 high. The last
    // call checks that the window shrinks again.
    box.OpenDialog("", text, nullptr);
    app.Step();
    return box._window->Rect().Height();
  };
  const float least = height_for(1);
  EXPECT_EQ(height_for(2), least);
  EXPECT_GT(height_for(8), least + 150);
  EXPECT_LT(height_for(80), 1000) << "it scrolls";
  EXPECT_GT(box._text->Owner().Rect().Height(), 2000);
  EXPECT_EQ(height_for(1), least);
}

Task OpenInNextFrame(SimpleDialog& box) {
  // Opens the box from inside the engine's step, in the same frame that is then drawn. The height
  // must be right at once, without a visible jump in the next frame.
  co_await NextFrame{};
  box.OpenDialog("Title", "1\n2\n3\n4\n5", nullptr);
}

TEST_F(SimpleDialogTest, HasItsHeightWhenItIsFirstDrawn) {
  footer->StartTask(OpenInNextFrame(box));
  app.Step();
  ASSERT_TRUE(box.IsActive());
  const float first = box._window->Rect().Height();
  app.Wait(0.3f);
  EXPECT_EQ(box._window->Rect().Height(), first);
}

TEST_F(SimpleDialogTest, ChoosesItsHeightByTheLinesOfTheText) {
  // The fitter would set the height itself, so it is off while the choice by line count is tested:
  // 480 up to three lines, 750 for four. With the choice off too, the window keeps the height it
  // was given.
  box._window->Get<SizeFitter>()->SetEnabled(false);
  const float own_height = box._window->Rect().Height();
  box.SetIsAutoWindowSize(true);
  const std::pair<const char*, float> cases[] = {
      {"", 480}, {"1", 480}, {"1\n2\n3", 480}, {"1\n2\n3\n4", 750}};
  for (const auto& [text, height] : cases) {
    box.OpenDialog("", text, nullptr);
    EXPECT_EQ(box._window->Rect().Height(), height) << text;
  }
  box.SetIsAutoWindowSize(false);
  box._window->Rect().SetSize(Axis::Vertical, own_height);
  box.OpenDialog("", "1\n2\n3\n4", nullptr);
  EXPECT_EQ(box._window->Rect().Height(), own_height);
}

TEST_F(SimpleDialogTest, KeepsAChangedLabel) {
  box.ChangeOkButtonText(std::make_shared<LocalizationTextData>(LocalizationTextData{"", "保存する"}));
  // The second round would fail if opening or closing put the template's label back.
  for (int opening = 0; opening < 2; ++opening) {
    Open(Type::Cancel_OK);
    EXPECT_EQ(app.TextOf("SimpleDialog/Window/Buttons/OK"), "保存する");
    box.CloseDialog();
    app.Wait(0.3f);
  }
}

struct SimpleDialogPictures : SimpleDialogTest {
  SimpleDialogPictures() : SimpleDialogTest(true) {}
};

TEST_F(SimpleDialogPictures, LooksGood) {
  app.LoadDocument(R"({ "name": "Page", "rect": { "anchor": "fill" }, "Image": { "_color": "background" } })")
      .SetParent(box.Owner().Parent());
  // The page was added to the same parent after the box, so it would be drawn over it.
  box.Owner().MoveToFront();
  box.OpenDialog("ポーズを保存しますか？", "「ジャンプ」を保存します。\nあとから変更できます。", nullptr,
                 nullptr);
  // Short enough to catch the opening animation under way.
  app.Wait(0.05f);
  app.TakePicture("dialog_opening");
  app.Wait(0.3f);
  app.TakePicture("dialog_cancel_ok");
  Open(Type::All);
  app.TakePicture("dialog_all");
  box.OpenDialog("通信エラーが発生しました。\nもう一度お試しください。", Type::OK, nullptr, nullptr, nullptr);
  app.TakePicture("dialog_without_title");
  box.Owner().Parent()->SetActive(false);  // its layer is in front of all
  DoneDialog::Show("変更しました。", nullptr);
  app.Step();
  app.TakePicture("dialog_done");
}

TEST(SimpleDialogWithCanvas, GoesWithItsAnswer) {
  TestDriver app;
  const auto text = std::make_shared<LocalizationTextData>(LocalizationTextData{"", "Leave?"});
  int answers = 0;
  for (const char* button : {"Cancel", "OK"}) {
    // The wrapper is expected to destroy itself after either button, which empties the Ref within
    // two frames. Only OK runs the action, so two rounds give one answer.
    const Ref<SimpleDialogWithCanvas> wrapper = SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas();
    wrapper->Show(nullptr, text, [&] { ++answers; });
    app.Wait(0.3f);
    EXPECT_EQ(answers, 0);
    app.Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/" + std::string(button));
    app.Step(2);
    EXPECT_FALSE(wrapper);
  }
  EXPECT_EQ(answers, 1);
}

TEST(DoneDialog, TellsOnceThatItWasClosed) {
  TestDriver app;
  int closed = 0;
  const Ref<DoneDialog> dialog = DoneDialog::Show("変更しました。", [&] { ++closed; });
  app.Step();
  EXPECT_EQ(app.TextOf("DoneDialog/Window/Text"), "変更しました。");
  app.Tap("DoneDialog/Window/Close");
  app.Step();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(dialog);
}

TEST(DialogBox, WaitsForItsAnswer) {
  TestDriver app{{.draws = true}};
  for (const bool answer : {true, false}) {
    const Ref<DialogBox> box =
        DialogBox::Create(DialogBox::DIALOG_BOX_TYPE::double_button, "Title", "Question?");
    // The task belongs to a host of its own and waits until a button is tapped: Button2 gives
    // true, Button1 false.
    const TaskHandle task = app.LoadDocument(R"({ "name": "Host", "rect": {}, "Panel": {} })")
                                .Get<Panel>()
                                ->StartTask(box->StartCroutine());
    app.Step();
    if (answer) app.TakePicture("dialog_box");
    EXPECT_TRUE(task.IsRunning());
    app.Tap(answer ? "Dialog-2Button/Button2" : "Dialog-2Button/Button1");
    app.Step(2);
    EXPECT_TRUE(task.IsCompleted());
    EXPECT_EQ(box->GetResultButtonAction(), answer);
    // The box outlives its answer so that the result can be read. Whoever created it has to
    // destroy it.
    box->DialogBoxDestroy();
    app.Step();
  }
}

// ---- Windows ----------------------------------------------------------------------------------

TEST(ClosableWindow, SoundsAndLooksAsItsTemplateSays) {
  App app;
  app.LoadScene("RecordingA");
  // The two reference sounds are recorded first. If they were equal, the results below couldn't
  // tell them apart.
  const auto ok = SoundOf(app, [] { ControlSound::Play(DEFAULT_SE::OK); });
  const auto cancel = SoundOf(app, [] { ControlSound::Play(DEFAULT_SE::CANCEL); });
  ASSERT_FALSE(ok == cancel);
  const struct {
    std::string document, button, mask, look;
  } CASES[] = {
      {"AppSNS/AppSNSReactionIconViewWithCanvas", "OK", "OK", "HideAnim"},
      {"AppSNS/AppSNSReactionTextViewWithCanvas", "OK", "OK", "HideAnim"},
      {"AppSNS/ContestVoteDialogView", "OK", "OK", "HideAnim"},
      {"AppSNS/FollowerListViewWithCanvas", "OK", "OK", "HideAnim"},
      {"EditPage/FigureWorldSelectDialog", "OK", "OK", "Cancel"},
      {"Prefabs/AppSettingManager", "cancel", "cancel", "HideAnim"},
      {"Prefabs/BlockUserListDialogView", "OK", "OK", "HideAnim"},
      {"Prefabs/CurrencyBalanceDialog", "OK", "cancel", "HideAnim"},
      {"Prefabs/DeletePointCheckDialog", "OK", "OK", "Cancel"},
      {"Prefabs/HonorListDialogViewWithCanvas", "OK", "OK", "HideAnim"},
      {"Prefabs/PresentBoxManager", "cancel", "cancel", "Cancel"},
      {"Prefabs/PurchaseLimitByAgeDialog", "OK", "cancel", "HideAnim"},
      {"Prefabs/ReleaseItemDialog", "OK", "OK", "HideAnim"},
      {"Prefabs/ReleaseMissingItmeDialog", "OK", "OK", "HideAnim"},
      {"Prefabs/RewardItemDetailDialog", "cancel", "cancel", "Cancel"},
      {"UI/Browse/SortDialog", "cancel", "cancel", "Cancel"},
      {"UI/Gallery/GallerySaveDailog", "OK", "OK", "HideAnim"},
      {"UI/Items/ItemSaleDialog", "cancel", "cancel", "Cancel"},
      {"UI/Lotra/DrawDialog", "cancel", "cancel", "Cancel"},
      {"UI/Lotra/ItemWindow", "OK", "OK", "Cancel"},
      {"UI/Lotra/RatesWindow", "OK", "OK", "Cancel"},
      {"UI/Lotra/ShortageDialog", "cancel", "cancel", "Cancel"},
      {"UI/Present/ItemTypeFilterDialog", "cancel", "cancel", "Cancel"},
      {"UI/Present/PresentSaleCheckDialog", "cancel", "cancel", "Cancel"},
      {"UI/Shop/PurchasesHistoryItemView", "cancel", "cancel", "Cancel"},
  };
  for (const auto& [document, button, mask, look] : CASES) {
    // Loads a fresh copy of the template, closes it in the given way and returns the sound
    // followed by the animator's state, such as "OK HideAnim".
    const auto close = [&](const std::function<void(ClosableWindow & window)>& way) {
      const Ref<SceneObject> made = app.LoadTemplate(document);
      const Ref<ClosableWindow> window = made->GetBelow<ClosableWindow>(true);
      // This one dialog is opened by its own method. For the others the base class's Show() is
      // called by its qualified name, which bypasses any override that would need data.
      if (const Ref<CurrencyInfoDialog> info = window->Get<CurrencyInfoDialog>())
        info->OpenDialog(nullptr);
      else
        window->ClosableWindow::Show();  // without what it is about
      std::string shown;
      const auto sound = SoundOf(app, [&] {
        way(*window);
        // Read right after the close has begun, since the window may be gone when the recording
        // ends. That is also why made is checked before it is destroyed.
        shown = window->_hide_animator->StateName();
      });
      if (made) made->Destroy();
      return (sound == ok ? "OK " : sound == cancel ? "cancel " : "") + shown;
    };
    EXPECT_EQ(close([&](ClosableWindow& window) { app.Tap(*window._close_button); }), button + " " + look)
        << document;
    EXPECT_EQ(close([&](ClosableWindow&) { app.Tap(Spot::Units(360, 1270)); }), mask + " " + look)
        << document;
    // Just the state is expected, with no sound before it: the back key closes with the same look
    // but plays neither of the two.
    EXPECT_EQ(close([&](ClosableWindow&) { app.Back(); }), look) << document;
  }
}

// ---- Half-sheets ------------------------------------------------------------------------------

class HalfSheetTest : public testing::Test {
 protected:
  // Runs after the members below are built, so the page and the sheet exist when they are
  // connected.
  HalfSheetTest() {
    sheet.Setup(*page.Parent(), page.Find("Sheet"), sheet.Owner(), [this] { ++closed; });
  }
  void OpenAt(DialogScalingAnimator::DIALOG_SCALE_MODE mode) {
    sheet.StartTask(sheet.OpenDialogAnim(mode));
    app.Wait(0.6f);
  }
  float Height() { return page.Find("Sheet")->Rect().Height(); }

  // A layer of 1000 units, each a pixel and a bit.
  TestDriver app{{.width = 1080, .height = 1920}};
  SceneObject& page = app.LoadDocument(R"({ "name": "Page", "rect": { "anchor": "fill" }, "children": [
    { "name": "Sheet", "rect": { "anchor": "fill_bottom", "size": [0, 100] }, "Image": {}, "children": [
      { "name": "Grabber", "rect": { "anchor": "fill_top", "size": [0, 60], "pivot": [0.5, 0.5] }, "Image": {},
        "DialogScalingAnimator": {} } ] } ] })");
  DialogScalingAnimator& sheet = *page.Find("Sheet/Grabber")->Get<DialogScalingAnimator>();
  int closed = 0;
};

TEST_F(HalfSheetTest, SettlesWhereItIsLetGo) {
  using Mode = DialogScalingAnimator::DIALOG_SCALE_MODE;
  const float min = sheet.GetDialogHeight(Mode::scale_min);
  const float max = sheet.GetDialogHeight(Mode::scale_max);
  // Both heights fit a fixed share of the layer, cut to whole units: 94% of 1280 is 1203.2 and 42%
  // is 537.6. The 1600 units of a later test give 1504 and 672 in the same way.
  EXPECT_EQ(max, 1203);  // of 1280
  EXPECT_EQ(min, 537);
  const float third = min + (max - min) / 3;
  struct Case {
    const char* name;
    float to;  // the finger
    float height;
    int closed;
  };
  // From the low height, the sheet goes up once the finger is past a third of the way, 537 + 666 /
  // 3 = 759, and closes below half its height, 268.5. So 739 falls back to 537 and 779 rises to
  // 1203, while 288.5 stays and 248.5 closes.
  const Case cases[] = {{"a little up", third - 20, min, 0},
                        {"well up", third + 20, max, 0},
                        {"a little down", min / 2 + 20, min, 0},
                        {"well down", min / 2 - 20, 0, 1},
                        {"off the screen", 0, 0, 1},
                        {"beyond the top", 1279, max, 0}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    closed = 0;
    OpenAt(Mode::scale_min);
    ASSERT_EQ(Height(), min);
    // The finger moves by the difference: to reach 779 from 537 it goes up by 242 units.
    app.Drag("Page/Sheet/Grabber", {0, each.to - min});
    app.Wait(0.6f);
    EXPECT_EQ(Height(), each.height);
    EXPECT_EQ(closed, each.closed);
    EXPECT_TRUE(sheet.IsEndAnim());
  }
}

TEST_F(HalfSheetTest, FitsAWindowThatGetsHigher) {
  OpenAt(DialogScalingAnimator::DIALOG_SCALE_MODE::scale_min);
  Renderer::SetScreenSize(1080, 2400);  // 1600 units
  app.Wait(0.1f);
  EXPECT_EQ(Height(), 672);
  // The limits must follow the new size as well. From 672 the finger gets to 1072, past the third
  // at about 949, so the sheet goes to its full height.
  app.Drag("Page/Sheet/Grabber", {0, 400});
  app.Wait(0.6f);
  EXPECT_EQ(Height(), 1504);
}

TEST_F(HalfSheetTest, FollowsFlicks) {
  using Mode = DialogScalingAnimator::DIALOG_SCALE_MODE;
  OpenAt(Mode::scale_min);
  app.Flick("Page/Sheet/Grabber", {0, 400});
  app.Wait(0.6f);
  EXPECT_EQ(Height(), sheet.GetDialogHeight(Mode::scale_max));
  EXPECT_FALSE(sheet.IsMinMode());
  // A flick down from the full height goes one stage lower, however long it is: 900 units end at
  // the low height. The next one, from there, closes the sheet.
  app.Flick("Page/Sheet/Grabber", {0, -900});
  app.Wait(0.6f);
  EXPECT_EQ(Height(), sheet.GetDialogHeight(Mode::scale_min));
  app.Flick("Page/Sheet/Grabber", {0, -400});
  app.Wait(0.6f);
  EXPECT_EQ(Height(), 0);
  EXPECT_EQ(closed, 1);

  // Closed from its full height by its button, it opens low again.
  OpenAt(Mode::scale_min);
  app.Flick("Page/Sheet/Grabber", {0, 400});
  app.Wait(0.6f);
  sheet.StartTask(sheet.CloseDialogAnim());
  app.Wait(0.6f);
  OpenAt(Mode::scale_min);
  // If the sheet still thought it was at its full height, this flick would just lower it. It must
  // close instead and bring the count from 1 to 2, so CloseDialogAnim() itself isn't expected to
  // run the callback.
  app.Flick("Page/Sheet/Grabber", {0, -400});
  app.Wait(0.6f);
  EXPECT_EQ(closed, 2);
}

}  // namespace
}  // namespace tovrik
