/*
 * Drives the app from the splash screen through title, account, terms, name and download to the
 * home page, against a test server. Faults added to that server make requests fail or arrive late,
 * and its counts show what the app asked for. Those counts pile up during a test, so a test that
 * measures one stage empties them just before it. Later tests damage stored tables, refuse the
 * terms, clear the cache and change the language.
 */
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "platform/Desktop.h"
#include "src/app/Acknowledgment.h"
#include "src/net/UserData.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/Journey.h"
#include "tests/app/Master.h"

namespace tovrik {
namespace {

class Startup : public Journey {
 protected:
  // How often the data server was asked for a file since the last call.
  size_t FilesAskedFor() {
    // Each table counts once, however often it was requested: one path with three requests adds 1,
    // not 3. That is why the result can be compared with the number of tables.
    size_t count = 0;
    for (const auto& [path, times] : server.GetFaults().Counts())
      if (path.starts_with("/data/hash/common/")) ++count;
    // Clearing makes the next call cover just what follows. Some tests call this method for that
    // effect alone and drop its result.
    server.GetFaults().Forget();
    return count;
  }
  void WaitForWebPage(const std::string& path) {
    // The request has to reach the server first, or the wait below could be satisfied by the page
    // that was there before. A path stays in the counts until they are cleared, so waiting twice
    // for the same page needs a Forget in between.
    WaitFor(path, [&] { return server.GetFaults().Counts().contains(path); });
    Journey::WaitForWebPage();
  }
};

TEST_F(Startup, LeadsToTheTitle) {
  app.LoadScene("Splash");
  app.Wait(0.5f);
  app.TakePicture("start-1-splash");
  // Nobody has to tap.
  WaitToSee("Layer/Caution");
  app.TakePicture("start-2-caution");
  app.Tap("Layer/Skip");
  WaitToSee("Layer/Logos");
  app.TakePicture("start-3-logos");
  app.Tap("Layer/Skip");
  WaitForPage("Title");
  EXPECT_FALSE(VekApp::PushNotificationDeviceToken.empty());
  EXPECT_EQ(app.Object("Root/Text").Get<RichText>()->GetText(), "タップしてスタート");

  // The back key asks before the app ends.
  app.Back();
  app.Step();
  app.TakePicture("quit");
  app.Tap("AppEndConfirmationDialog/Dialog/Window/Buttons/CanselButton");
  app.Step(2);
  EXPECT_FALSE(app.IsShown("AppEndConfirmationDialog"));
  // The first press opens the dialog again and the second closes it, so pressing the key twice in
  // a row must not quit the app.
  app.Back();
  app.Back();
  app.Step(2);
  EXPECT_FALSE(app.IsShown("AppEndConfirmationDialog"));
  EXPECT_FALSE(Engine::IsQuitting());
}

// A new user gets home, to another page and back; the second start asks and fetches nothing.
TEST_F(Startup, LeadsHome) {
  Start();
  app.TakePicture("start-4-title");
  app.Tap("Root/Start");
  WaitToSee("AccountChoice/Window");
  app.TakePicture("start-5-account");
  app.Back();
  WaitFor("the choice to close", [&] { return !app.IsShown("AccountChoice"); });
  BeginAsNewUser();

  WaitToSee("Terms/Bar/Agree");
  WaitFor("the terms", [&] { return app.Get<Button>("Terms/Bar/Agree").IsInteractable(); });
  app.TakePicture("start-6-terms");
  app.Tap("Terms/Tabs/Privacy");
  WaitForWebPage("/pages/privacy/privacypolicy.html");
  app.TakePicture("start-7-privacy");
  app.Tap("Terms/Bar/Agree");

  WaitToSee("NameEntry/Window");
  EXPECT_FALSE(VekApp::AdvertiseId.empty());
  app.TakePicture("start-8-name");
  app.Tap("NameEntry/Window/Decide");  // does nothing yet
  server.GetFaults().Add({{"path", "/api/user/name_change"}, {"delay_ms", 1}});
  // The name has 12 characters and the field keeps the first 10, which is also the name that the
  // home page shows further down.
  EnterName("みどりのもりのなかまたち");
  app.Wait(0.1f);
  EXPECT_EQ(app.Get<InputField>("NameEntry/Window/Field").GetText(), "みどりのもりのなかま");
  WaitToSee("ConfirmDialog/Window");
  app.TakePicture("start-9-size");
  // Slows up to 20 table requests by 0.7 seconds each, so that the progress bar stays long enough
  // to be seen and pictured.
  server.GetFaults().Add({{"path", "/data/hash/common/"}, {"delay_ms", 700}, {"times", 20}});
  app.Tap("ConfirmDialog/Window/Buttons/OK");
  WaitToSee("Layer/Foot/Progress");
  app.TakePicture("start-10-download");
  WaitForPage("Home");
  app.TakePicture("start-11-home");
  EXPECT_TRUE(VekApp::IsLoginGame());
  EXPECT_EQ(VekApp::Instance().GetCCV_Local(), "1");
  EXPECT_EQ(app.TextOf("Safe/User/Name"), "みどりのもりのなかま");
  // Every table was fetched once. The call also empties the counts, so the check at the end sees
  // the second start alone.
  EXPECT_EQ(FilesAskedFor(), EmptyWorld::Tables().size());

  VekApp::Instance().LoadScene("shop");
  WaitForPage("shop");
  app.TakePicture("missing-page");
  app.Back();
  WaitForPage("Home");

  // Going back to the title ends the login but keeps the account, so the next tap on start leads
  // home without the choice, the terms or the name.
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  EXPECT_FALSE(VekApp::IsLoginGame());
  app.Tap("Root/Start");
  WaitForPage("Home");
  EXPECT_EQ(FilesAskedFor(), 0);
}

// Also one that is as long as it should be.
TEST_F(Startup, FetchesDamagedTablesAnew) {
  Start();
  GoHomeAsNewUser();
  // Zeros of the same length pass a check of the size and are found out when the table is read.
  // The other table below has the wrong length and is caught earlier, so the two take different
  // ways to being fetched again.
  const size_t size = platform::Storage::ReadFile(Master::PathOf("m_honor"))->size();
  Master::Write("m_honor", std::string(size, '\0'));
  Master::Write("m_stamp", "<html>Log in to the network");
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  // Drops the counts of the first download, so that the final 2 stands for the two damaged tables.
  FilesAskedFor();
  app.ExpectError("The tables can't be read");
  app.Tap("Root/Start");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");  // for what has the wrong size
  // Both questions use the same dialog. Without this wait the next tap could hit the first one
  // while it is still closing.
  WaitFor("the question to close", [&] { return !app.IsShown("ConfirmDialog"); });
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");  // for what couldn't be read
  WaitForPage("Home");
  EXPECT_EQ(FilesAskedFor(), 2);
}

// At each step it says so, and goes on when the server is back.
TEST_F(Startup, OutlastsAServerThatIsDown) {
  Util::Md5AddKeyword = server::Settings().content_key;  // the names' key, which the app learns later
  // The file's name is computed with the keyword set above, so the order of these lines matters.
  const std::string list = "/data/hash/ja/" + Util::ConvertMd5Path("web_download_list_android");
  const std::string table = "/data/hash/" + ContentFolder::Name("mdata/m_text.json");
  // Requests to the game server are sent four times before the user is asked.
  const std::pair<std::string, int> STEPS[] = {{"/api/app/setting", 4},
                                               {"/api/user/register", 4},
                                               {"/api/user/name_change", 4},
                                               {list, 1},
                                               {table, 1},
                                               {"/api/mission/get_cnt_list", 4}};
  // Each fault lasts just long enough for one question: four failures use up the four sends of a
  // game request, and one is enough for a file. The retry after the question then succeeds.
  for (const auto& [path, times] : STEPS)
    server.GetFaults().Add({{"path", path}, {"status", 500}, {"times", times}});
  // The list is read twice, by different parts.
  server.GetFaults().Add({{"path", list}, {"status", 500}, {"skip", 1}});
  app.ExpectError("Webリスト取得エラー");

  Start();
  const std::string errors = "ErrorDialogCanvas/Window/Buttons/Button";
  // The first path that is shown wins, so the buttons of the error dialog come before the pages
  // that may lie behind it.
  const std::string answers[] = {errors + "2",
                                 errors + "1",
                                 "AccountChoice/Window/Choices/New",
                                 "Terms/Bar/Agree",
                                 "NameEntry/Window/Decide",
                                 "ConfirmDialog/Window/Buttons/OK",
                                 "Root/Start"};
  const auto find_answer = [&]() -> std::string {
    if (VekApp::Instance().IsDisplayingLightLoadingPanel()) return "";  // it lies in front
    const auto found = std::ranges::find_if(answers, [&](const auto& path) { return app.IsShown(path); });
    return found == std::end(answers) ? "" : *found;
  };
  size_t times_down = 0;
  while (VekApp::GetActiveScene() != "Home") {
    WaitFor("a question", [&] { return !find_answer().empty() || VekApp::GetActiveScene() == "Home"; });
    // An answer counts if it is still the same after half a second. Otherwise a dialog is opening
    // or closing, and the loop looks again. It is empty when the wait ended because the home page
    // was reached.
    const std::string answer = find_answer();
    app.Wait(0.5f);
    if (answer.empty() || find_answer() != answer) continue;
    if (answer.starts_with(errors)) app.TakePicture("down-" + std::to_string(++times_down));
    // The button does nothing while the field is empty, so the name is entered first. When the
    // request for the name has failed, the field is already filled and a tap is enough.
    if (answer.starts_with("NameEntry") && app.Get<InputField>("NameEntry/Window/Field").GetText().empty())
      EnterName("みどり");
    else
      app.Tap(answer);
    app.Wait(0.5f);
  }
  // Six steps give one question each, and the second reading of the list gives one more: 7 in all.
  EXPECT_EQ(times_down, std::size(STEPS) + 1);
}

TEST_F(Startup, NobodyAgreesToTermsThatTheyCannotRead) {
  // Fails the first load alone, so opening the tab again later brings the real page.
  server.GetFaults().Add({{"path", "/pages/terms/terms.html"}, {"status", 500}, {"times", 1}});
  Start();
  BeginAsNewUser();
  WaitToSee("Terms/Bar/Agree");
  WaitForWebPage("/pages/terms/terms.html");
  app.TakePicture("terms-missing");
  app.Tap("Terms/Bar/Agree");
  app.Tap("Terms/Tabs/Privacy");
  WaitForWebPage("/pages/privacy/privacypolicy.html");
  // The privacy page has loaded, but the terms haven't, so this tap must not be accepted either.
  app.Tap("Terms/Bar/Agree");
  app.Wait(0.5f);
  EXPECT_TRUE(app.IsShown("Terms/Bar/Agree"));
  app.Tap("Terms/Tabs/Terms");
  TapWhenSeen("Terms/Bar/Agree");
  WaitToSee("NameEntry/Window");
}

TEST_F(Startup, AsksForNewTermsUntilTheyAreAccepted) {
  Start();
  // Refusing by the button and by the back key must end the same way: at the title, with no user
  // file written.
  for (const bool by_key : {false, true}) {
    BeginAsNewUser();
    WaitToSee("Terms/Bar/Refuse");
    by_key ? app.Back() : app.Tap("Terms/Bar/Refuse");
    WaitForPage("Title");
  }
  EXPECT_FALSE(UserData::IsExistsUserFile());
  GoHomeAsNewUser();

  Acknowledgment& accepted = Acknowledgment::Instance();
  // This drops what is held in memory and not the file, as version "1" still counts as agreed
  // afterwards. Version "2" doesn't, and an empty version needs no consent.
  accepted.DeleteAcknowledgmentData();
  EXPECT_TRUE(accepted.IsAgreed("1"));
  EXPECT_FALSE(accepted.IsAgreed("2"));
  EXPECT_TRUE(accepted.IsAgreed(""));
  // The file now holds broken JSON. It has to be read as no consent, so the user is asked again.
  platform::Storage::WriteFile(VekPath::GetDataPath("acknowledgment.dat"), "{");
  accepted.DeleteAcknowledgmentData();
  EXPECT_FALSE(accepted.IsAgreed("1"));
}

TEST_F(Startup, TitleShowsItsFiguresWholeInWideWindows) {
  Renderer::SetScreenSize(1920, 1080);
  Start();
  app.TakePicture("title-wide");
  // Equal heights mean that the picture is fitted to the window's height and not cut off at the
  // top or bottom.
  EXPECT_EQ(app.Object("Cover/Picture").Rect().Height(), app.Object("Root").Rect().Height());
}

TEST_F(Startup, TitleHelpsBeforeTheLogin) {
  Start();
  GoHomeAsNewUser();
  FilesAskedFor();
  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");

  app.Tap("Safe/Buttons/Support");
  WaitToSee("SupportDialog/Window");
  app.TakePicture("title-support");
  EXPECT_EQ(app.TextOf("SupportDialog/Window/User/Id"),
            std::to_string(UserData::GetLoadUserId_fromUserDataFile()));
  std::string opened;
  // Catches the address in place of a browser. The opener holds a reference to a local string, so
  // it is removed again right after the tap.
  platform::Desktop::SetOpener([&](const std::string& address) {
    opened = address;
    return true;
  });
  app.Tap("SupportDialog/Window/Form");
  platform::Desktop::SetOpener(nullptr);
  EXPECT_EQ(opened, server.Address() + "/api/Enquire/contact_input.php?language=ja&user_id=" +
                        std::to_string(UserData::GetLoadUserId_fromUserDataFile()));
  app.Tap("SupportDialog/Window/Close");
  WaitFor("the dialog to close", [&] { return !Scenes::FindObject("SupportDialog(Clone)"); });

  app.Tap("Safe/Buttons/News");
  app.Wait(0.5f);
  app.TakePicture("title-news");
  app.Back();
  app.Wait(0.5f);

  // Cleared content is fetched anew.
  app.Tap("Safe/Buttons/CacheClear");
  WaitToSee("ConfirmDialog/Window");
  app.TakePicture("title-cache");
  app.Tap("ConfirmDialog/Window/Buttons/Cancel");
  WaitFor("the question to close", [&] { return !app.IsShown("ConfirmDialog"); });
  app.Tap("Safe/Buttons/CacheClear");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  app.Wait(0.5f);
  app.Tap("Root/Start");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitForPage("Home");
  // Clearing the cache removed all the tables, so as many are fetched as on a first start.
  EXPECT_EQ(FilesAskedFor(), EmptyWorld::Tables().size());
}

TEST_F(Startup, TitleSpeaksEveryLanguage) {
  const char* const LANGUAGES[] = {"En", "Fr", "De", "Ko", "ZhTW", "Es", "Ja"};
  Start();
  std::set<std::string> seen;
  for (const std::string language : LANGUAGES) {
    app.Tap("Safe/Buttons/Language");
    app.Tap("LanguageSelectView/Window/Languages/" + language);
    app.Tap("LanguageSelectView/Window/Close");
    app.Wait(0.3f);
    app.TakePicture("title-" + language);
    // The texts of a language must differ from those of all the languages before it. If one fell
    // back to the texts of another, insert would find them already there and return false.
    EXPECT_TRUE(seen.insert(app.TextOf("Root/Text") + app.TextOf("Safe/Buttons")).second) << language;
    app.Tap("Root/Start");
    app.Wait(0.5f);
    app.TakePicture("account-" + language);
    app.Tap("AccountChoice/Window/Choices/New");
    WaitToSee("Terms/Bar/Refuse");
    WaitForWebPage("/pages/terms/terms.html");
    // Otherwise the path from this round would satisfy the wait for the terms in the next language
    // at once.
    server.GetFaults().Forget();
    app.TakePicture("terms-" + language);
    // Refusing makes no account, so the next round is offered the choice again.
    app.Tap("Terms/Bar/Refuse");
    WaitForPage("Title");
  }
}

}  // namespace
}  // namespace tovrik
