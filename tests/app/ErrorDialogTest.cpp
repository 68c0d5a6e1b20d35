/*
 * Drives the error dialog, the maintenance dialog and the loading panels in a running app, and
 * checks what is on the screen, what a tap does and who gets the answer. Some tests make a dialog
 * of their own; others go through VekApp, where all failures share one. Most checks of the screen
 * follow at least one Step, as a change or a tap needs frames to take effect. Actions made by Note
 * append to _log, which shows which of them ran and in what order.
 */
#include "src/ui/ErrorDialog.h"

#include "engine/base/Log.h"
#include "engine/ui/UiDrawing.h"
#include "src/app/VekApp.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using Type = ErrorDialog::DialogType;
using Fade = ErrorDialog::FadeType;

const std::string WINDOW = "ErrorDialogCanvas/Window";
// Built from WINDOW, which has to stay above: within one source file such constants are
// initialized from top to bottom.
const std::string BUTTON1 = WINDOW + "/Buttons/Button1";
const std::string BUTTON2 = WINDOW + "/Buttons/Button2";

class Errors : public testing::Test {
 protected:
  ErrorDialog::Label Text(const std::string& key) { return GetTextData(key); }
  // The action keeps the bare pointer and the fixture's address, so `what` must be a string
  // literal or something else that lives as long as the dialog may call it.
  Action Note(const char* what) {
    return [this, what] { _log += what; };
  }

  App _app{{.draws = true}};
  // The comma makes the scene load first and then binds the reference. It relies on _app being
  // declared above.
  VekApp& _vek = (_app.LoadScene("RecordingA"), VekApp::Instance());
  std::string _log;
};

TEST_F(Errors, AskAndForget) {
  const auto dialog = ErrorDialog::Create();
  // Setting a second code adds to the first: the text checked below has both, one to a line, in
  // the order they were set.
  dialog->SetWindowText(Text("データの読み込みに失敗しました"))
      .SetVekErrorCode("8000-1")
      .SetVekErrorCode("8000-2");
  dialog->SetButton2(Text("リトライ"), nullptr).RecommendButton2();
  dialog->Show(Type::TYPE_BUTTON_TWO, Fade::TYPE_LIGHT);
  dialog->SetButton1(Text("キャンセル"), Note("1"));  // shows at once
  dialog->Show2();                                    // refused
  _app.Step();
  _app.TakePicture("error-dialog");
  EXPECT_EQ(_app.TextOf(WINDOW + "/Text"), "データの読み込みに失敗しました。\n8000-1\n8000-2");
  EXPECT_EQ(_app.TextOf(BUTTON1), "キャンセル");
  EXPECT_EQ(_app.TextOf(BUTTON2), "リトライ");
  EXPECT_GT(_app.PixelsAt(BUTTON2).x, _app.PixelsAt(BUTTON1).x) << "where the finger goes by habit";

  _app.Tap(BUTTON2);  // does nothing but close
  _app.Step(2);
  EXPECT_EQ(dialog->GetStatus(), ErrorDialog::Status::HIDE);
  EXPECT_FALSE(_app.IsShown("ErrorDialogCanvas"));

  // The same dialog is shown again with nothing set. The text, the codes and the labels from the
  // first time must be gone, and the default text and the title button be back.
  dialog->Show(Type::TYPE_BUTTON_ONE, Fade::TYPE_BLACK);
  _app.Step();
  _app.TakePicture("error-dialog-one");
  EXPECT_EQ(_app.TextOf(WINDOW + "/Text"), "通信エラーが発生しました。");
  EXPECT_EQ(_app.TextOf(BUTTON1), "タイトル");
  EXPECT_FALSE(_app.IsShown(BUTTON2));
  // The only action that writes to the log was on button 1 of the first showing, and that one was
  // never tapped.
  EXPECT_EQ(_log, "");
}

TEST_F(Errors, OfTheAppSayWhereTheyWere) {
  _vek.CreateErrorDialog();
  _app.Step();
  // The end of the code is left open, as it depends on where the app was. Keeping the whole text
  // lets the second check cover that part too.
  const std::string text = _app.TextOf(WINDOW + "/Text");
  EXPECT_TRUE(text.starts_with("アプリケーションにエラーが発生しました。\n8000-")) << text;
  _vek.CreateErrorDialog();
  _app.Step();
  EXPECT_EQ(_app.TextOf(WINDOW + "/Text"), text) << "the first one stays";
}

// Nobody else needs to hold an open dialog.
TEST_F(Errors, AnswerRunsItsAction) {
  // What Create returns is gone at the end of this statement, so the tap below finds a dialog only
  // if it is kept elsewhere while open.
  ErrorDialog::Create()->SetButton1(nullptr, Note("pressed")).Show(Type::TYPE_BUTTON_ONE, Fade::TYPE_NONE);
  _app.Step();
  _app.Tap(BUTTON1);
  _app.Step(2);
  EXPECT_EQ(_log, "pressed");
  EXPECT_FALSE(_app.IsShown("ErrorDialogCanvas"));
}

// What fails in the frame of an answer, or in the answer's own action, is told all the same.
TEST_F(Errors, FollowEachOther) {
  _app.ExpectError("second");
  // The action fails inside Guard, which reports the error while the first dialog is still being
  // answered. Closing the first must not take the second with it: after the tap the app's error
  // has to be there, with its own button that leads to the title.
  _vek.ShowErrorDialog(Text("別のエラー"), Type::TYPE_BUTTON_ONE, Fade::TYPE_LIGHT)
      .SetButton1(Text("リトライ"), [] { Guard("a test", [] { throw std::runtime_error("second"); }); });
  _app.Step();
  _app.Tap(BUTTON1);
  _app.Step(2);
  EXPECT_TRUE(_app.TextOf(WINDOW + "/Text").starts_with("アプリケーションにエラーが発生しました"));
  EXPECT_EQ(_app.TextOf(BUTTON1), "タイトル");
  _app.Tap(BUTTON1);
  _app.WaitFor("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  EXPECT_FALSE(_app.IsShown("ErrorDialogCanvas"));
}

// Both parameters are references that the coroutine uses after it has been suspended, so the
// dialog and the variable must live until the answer is in.
Task Ask(ErrorDialog& dialog, ErrorDialog::Status& answer) {
  answer = co_await dialog.WaitAnswer();
}

// Failures share the app's dialog. An answer is for all who showed the same question, and for nobody else.
TEST_F(Errors, AnswersGoToWhoeverAsked) {
  struct Case {
    const char* next_text;
    const char* next_button;
    ErrorDialog::Status first_answer;
  };
  // The question is the same only if text and button both match. Then the first asker gets the
  // click as well; with another text, or only another label, the first question was replaced and
  // its asker is told HIDE.
  for (const Case& example : {Case{"別のエラー", "リトライ", ErrorDialog::Status::CLICK_BUTTON1},
                              Case{"もう一つのエラー", "リトライ", ErrorDialog::Status::HIDE},
                              Case{"別のエラー", "キャンセル", ErrorDialog::Status::HIDE}}) {
    // SHOW is none of the expected answers, so a coroutine that never got one is noticed.
    auto first = ErrorDialog::Status::SHOW;
    auto second = ErrorDialog::Status::SHOW;
    const auto ask = [&](const char* text, const char* button, ErrorDialog::Status& answer) {
      ErrorDialog& dialog = _vek.ShowErrorDialog(Text(text), Type::TYPE_BUTTON_ONE, Fade::TYPE_LIGHT)
                                .SetButton1(Text(button), Note("!"));
      CoroutineHandler::StartStaticCoroutine(Ask(dialog, answer));
    };
    ask("別のエラー", "リトライ", first);
    _app.Step();
    ask(example.next_text, example.next_button, second);
    _app.Step();
    _app.Tap(BUTTON1);
    _app.Step(2);
    EXPECT_EQ(first, example.first_answer) << example.next_text << example.next_button;
    EXPECT_EQ(second, ErrorDialog::Status::CLICK_BUTTON1);
  }
}

TEST_F(Errors, OfTheProgramAreTold) {
  // A part of the message is enough here, and it has to be announced before the failure happens.
  _app.ExpectError("{\"a\": 1}");
  Guard("a test", [] { throw std::runtime_error("unexpected {\"a\": 1}"); });
  _app.Step();
  const std::string text = _app.TextOf(WINDOW + "/Text");
  EXPECT_TRUE(text.starts_with("アプリケーションにエラーが発生しました。\n8000-00000000-0-")) << text;

  // Unlike a second CreateErrorDialog, this replaces the text of the dialog that is open, and does
  // so without a frame in between.
  _vek.ShowErrorDialog(Text("別のエラー"), Type::TYPE_BUTTON_ONE, Fade::TYPE_LIGHT);
  EXPECT_EQ(_app.TextOf(WINDOW + "/Text"), "別のエラー");
}

TEST_F(Errors, MaintenanceHasTwoForms) {
  const auto dialog = ErrorDialog::Create();
  // With a heading and a text but an empty third string the normal window appears. Below it is the
  // other way round, and the free window does.
  dialog->ShowMaintenance("メンテナンス中", "4月1日 10:00 までお待ちください。", "", Text("タイトル"),
                          Note("normal "), Fade::TYPE_LIGHT);
  _app.Step();
  _app.TakePicture("maintenance");
  _app.Tap("MaintenanceDialogCanvas/Window/Button");
  _app.Step(2);
  dialog->ShowMaintenance("", "", "ただいまショップはお休みです。\nホームへ戻ります。", Text("ホーム"),
                          Note("free"), Fade::TYPE_BLACK);
  _app.Step();
  _app.TakePicture("maintenance-free");
  _app.Tap("MaintenanceDialogCanvas/FreeWindow/Button");
  _app.Step(2);
  EXPECT_EQ(_log, "normal free");
  EXPECT_FALSE(_app.IsShown("MaintenanceDialogCanvas"));
}

TEST_F(Errors, LoadingPanelsCount) {
  _vek.ShowLightLoadingPanel();
  _vek.ShowLightLoadingPanel();
  _vek.HideLightLoadingPanel();
  EXPECT_TRUE(_vek.IsDisplayingLightLoadingPanel());
  _vek.HideLightLoadingPanel();
  // One more than was shown: the panel must simply stay hidden.
  _vek.HideLightLoadingPanel();
  EXPECT_FALSE(_vek.IsDisplayingLightLoadingPanel());
  _vek.ShowLightLoadingPanel();
  _vek.ShowLightLoadingPanel();
  _vek.HideLightLoadingPanel(true);
  EXPECT_FALSE(_vek.IsDisplayingLightLoadingPanel());
  // Shows that hiding with `true` also cleared the count. Had one of the two before been left
  // over, this pair would end with the panel still visible.
  _vek.ShowLightLoadingPanel();
  _vek.HideLightLoadingPanel();
  EXPECT_FALSE(_vek.IsDisplayingLightLoadingPanel());
}

// One request after the other, with a frame between them.
TEST_F(Errors, LoadingSignComesOnceWhenThereIsALongWait) {
  const std::string panel = "LoadingCanvas/LightLoadingPanelObj";
  const auto seen = [&] { return _app.IsShown(panel) ? _app.Get<GroupAlpha>(panel + "/Sign")._alpha : 0; };
  std::string looks;
  // Eight requests: each shows the panel on a frame divisible by 5 and hides it four frames later,
  // so frames 4, 9 and so on up to 39 run without a request. The remaining 20 frames give the sign
  // time to fade.
  for (int frame = 0; frame < 60; ++frame) {
    if (frame % 5 == 0 && frame < 40) _vek.ShowLightLoadingPanel();
    if (frame % 5 == 4 && frame < 40) _vek.HideLightLoadingPanel();
    _app.Step();
    const char look = seen() == 0 ? '-' : seen() == 1 ? '#' : '+';
    // Only changes are written down, so the length of a fade doesn't matter. A sign that flickered
    // in the gaps would add characters to the expected "-+#+-": hidden, fading in, full, fading
    // out, hidden.
    if (looks.empty() || looks.back() != look) looks += look;
    if (frame < 8) {
      EXPECT_EQ(looks, "-");
    }
    if (frame == 38) _app.TakePicture("loading-light");
  }
  EXPECT_EQ(looks, "-+#+-");
  EXPECT_FALSE(_app.IsShown(panel));

  _vek.ShowDarkLoadingPanel();
  _app.Wait(0.7f);
  _app.TakePicture("loading-dark");
  _vek.HideDarkLoadingPanel();
  EXPECT_FALSE(_app.IsShown("LoadingCanvas/DarkLoadingPanelObj/Panel"));
}

}  // namespace
}  // namespace tovrik
