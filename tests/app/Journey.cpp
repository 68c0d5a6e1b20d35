/*
 * Drives the app as a user would, against a server of its own, for tests that derive from Journey.
 * The constructor prepares the server, the content and the news before a page is loaded; Start
 * then opens the title, and the other steps tap their way on from there. Steps that have to wait
 * hand a condition to WaitFor.
 */
#include "tests/app/Journey.h"

#include "engine/ui/Selectable.h"
#include "platform/WebView.h"
#include "src/app/NewsReadData.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/ScriptedServer.h"

namespace tovrik {

// Port 0 lets the system pick a free one, so the app has to be given the address of the running
// server.
Journey::Journey(void (*publish)(ContentFolder& content), bool has_tutorial)
    : server({.port = 0, .content = content.Path(), .tutorial = has_tutorial, .first_bonus = 0, .debug = 1}) {
  Resources::AddFolder("tests/assets");
  EmptyWorld::UseServer(server.Address());
  if (!has_tutorial) KnowNews();
  publish ? publish(content) : EmptyWorld::Publish(content);
}

Journey::~Journey() = default;

void Journey::KnowNews() {
  NewsReadData news;
  news.last_news_acquisition_time_str = "2099-01-01 00:00:00";
  news.Save(false);
}

void Journey::WaitFor(const std::string& what, const std::function<bool()>& holds) {
  WaitForServer(app, what, holds);
}

void Journey::WaitForPage(const std::string& name) {
  WaitFor("the page " + name,
          [&] { return VekApp::GetActiveScene() == name && !VekApp::Instance().IsFade(-1); });
}

void Journey::WaitToSee(const std::string& path) {
  WaitFor(path, [&] { return app.IsShown(path); });
  app.Wait(0.5f);
}

void Journey::TapWhenSeen(const std::string& path) {
  WaitToSee(path);
  const Ref<Selectable> control = app.Object(path).Get<Selectable>();
  // What has no Selectable counts as ready at once; a control that is shown may still not answer
  // to taps.
  WaitFor(path + " to work", [&] { return !control || control->IsInteractable(); });
  app.Tap(path);
}

void Journey::WaitForWebPage() {
  WaitFor("the web page", [] {
    const auto views = Scenes::GetAll<platform::WebView>();
    // none_of is true for an empty list, so a view has to exist first.
    return !views.empty() && std::ranges::none_of(views, &platform::WebView::IsLoading);
  });
}

void Journey::OpenMenu() {
  const char* const home_button = "HomeMenu/Tabs/Menu";
  app.Tap(app.IsShown(home_button) ? home_button : "Footer/MenuOpen");
}

void Journey::Start() {
  app.LoadScene("Title");
  WaitForPage("Title");
}

void Journey::BeginAsNewUser() {
  // Taps without waiting, so the title has to be there already, as it is after Start.
  app.Tap("Root/Start");
  TapWhenSeen("AccountChoice/Window/Choices/New");
}

void Journey::EnterName(const std::string& name) {
  TapWhenSeen("NameEntry/Window/Field");
  app.Type(name);
  app.Tap("NameEntry/Window/Decide");
}

void Journey::GoHomeAsNewUser() {
  BeginAsNewUser();
  TapWhenSeen("Terms/Bar/Agree");
  EnterName("みどり");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  WaitForPage("Home");
}

}  // namespace tovrik
