/*
 * Drives the app through one long session by tapping objects by their path and takes a picture at
 * each stop. Each step starts from the screen the step before it left, so steps can't be moved or
 * dropped on their own. Faults of the server are added just before the step that runs into them.
 * The pictures are only taken, not compared; what can fail are the waits, the taps and the few
 * expectations in between.
 */
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/net/VekWebApi.h"
#include "src/ui/Scroller.h"
#include "src/ui/SimpleDialogWithCanvas.h"
#include "tests/app/Journey.h"

namespace tovrik {
namespace {

using Walk = Journey;

// One evening with the app: from its first page through a language, a fault of the server, home, a question,
// a list and maintenance back to the title.
TEST_F(Walk, ThroughTheFrameOfTheApp) {
  app.LoadScene("Splash");
  WaitForPage("Title");

  app.Tap("Safe/Buttons/Language");
  app.Tap("Root/LanguageManager/LanguageSelectView/Window/Languages/En");
  app.Tap("Root/LanguageManager/LanguageSelectView/Window/Close");
  app.Wait(0.3f);
  EXPECT_EQ(app.Object("Root/Text").Get<RichText>()->GetText(), "Tap to start");
  app.TakePicture("walk-1-title");

  // Each request is sent four times before the user is asked.
  server.GetFaults().Add({{"path", "/api/app/setting"}, {"status", 500}, {"times", 4}});
  // The four faults are used up by the four attempts of one request, so the retry from Button2
  // gets a proper reply.
  BeginAsNewUser();
  WaitToSee("ErrorDialogCanvas");
  app.TakePicture("walk-2-retry");
  EXPECT_TRUE(app.IsShown("ErrorDialogCanvas/Window/Buttons/Button1"));  // back to the title
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
  TapWhenSeen("Terms/Bar/Agree");
  EnterName("Midori");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitForPage("Home");
  app.TakePicture("walk-3-home");

  for (const char* message : {"NotFound ProjectZR Download Data", "アセットバンドルデータなし"})
    app.ExpectError(message);  // there is no music in this world
  app.Tap("FooterCanvas2/Footer/HomeMenu/Tabs/Figure");
  WaitForPage("figure_select");
  app.TakePicture("walk-4-figures");
  app.Back();
  WaitForPage("Home");

  // The dialog's callback writes to this by reference, so it has to outlive the dialog.
  std::string answer;
  const auto text = [](const char* words) {
    auto data = std::make_shared<LocalizationTextData>();
    data->text = words;
    return data;
  };
  SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas().Show(
      text("Delete this pose?"), text("It can't be brought back."), [&] { answer = "deleted"; });
  app.Wait(0.5f);
  app.TakePicture("walk-5-question");
  app.Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/OK");
  app.Wait(0.5f);
  EXPECT_EQ(answer, "deleted");
  // A misspelt name would pass here unnoticed, since nothing is expected to be found. Paths for
  // Tap leave out the suffix, FindObject gets the full name.
  EXPECT_FALSE(Scenes::FindObject("SimpleDialogWithCanvas(Clone)"));

  Scroller& list = Resources::Load<Template>("IconList")->Instantiate<Scroller>(app.Object("Layer"));
  auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const std::string& file : Resources::List("Style/Icon")) {
    if (!file.ends_with(".png")) continue;
    rows->push_back(std::make_shared<ScrollerData>());
    // Cuts off the four characters of the ending: "Style/Icon/heart.png" gives the path
    // "Style/Icon/heart" and below it the text "heart".
    rows->back()->image_path = file.substr(0, file.size() - 4);
    rows->back()->text = rows->back()->image_path.substr(std::string("Style/Icon/").size());
    rows->back()->load_mode = Scroller::LOAD_MODE::resources;
  }
  list.Startup(Scroller::SCROLL_MODE::vertical, rows);
  app.Drag("IconList", {0, 400});
  app.TakePicture("walk-6-list");
  // The test has put up this list itself, so it also takes it away before the scene changes.
  list.Destroy();

  server.GetFaults().Add({{"path", "/api/app/setting"}, {"code", 9003}, {"sys_info", {{"mainte_type", 1}}}});
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  app.Tap("Root/Start");
  WaitToSee("MaintenanceDialogCanvas");
  app.TakePicture("walk-7-maintenance");
}

}  // namespace
}  // namespace tovrik
