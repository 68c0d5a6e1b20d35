// A user's way through the app, from a new device on.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/ui/Selectable.h"
#include "server/Server.h"
#include "src/app/NewsReadData.h"
#include "src/app/VekApp.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

namespace tovrik {

class Journey : public testing::Test {
 protected:
  // In the world that `publish` puts on the data server. Users know the way, unless there is a tutorial;
  // on their first day no bonus lies over home then.
  explicit Journey(void (*publish)(ContentFolder& content) = &EmptyWorld::Publish, bool has_tutorial = false)
      : server({.port = 0, .content = content.Path(), .tutorial = has_tutorial, .first_bonus = 0, .debug = 1}) {
    Resources::AddFolder("tests/assets");
    EmptyWorld::UseServer(server.Address());
    if (!has_tutorial) KnowNews();
    publish(content);
  }

  // Home doesn't open them by itself then.
  static void KnowNews() {
    NewsReadData news;
    news.last_news_acquisition_time_str = "2099-01-01 00:00:00";
    news.Save(false);
  }
  void WaitFor(const std::string& what, const std::function<bool()>& holds) {
    WaitForServer(app, what, holds);
  }
  void WaitForPage(const std::string& name) {
    WaitFor("the page " + name,
            [&] { return VekApp::GetActiveScene() == name && !VekApp::Instance().IsFade(-1); });
  }
  void WaitToSee(const std::string& path) {
    WaitFor(path, [&] { return app.IsShown(path); });
    app.Wait(0.5f);
  }
  void TapWhenSeen(const std::string& path) {
    WaitToSee(path);
    const Ref<Selectable> control = app.Object(path).Get<Selectable>();
    WaitFor(path + " to work", [&] { return !control || control->IsInteractable(); });
    app.Tap(path);
  }

  void Start() {
    app.LoadScene("Title");
    WaitForPage("Title");
  }
  // From the title.
  void BeginAsNewUser() {
    app.Tap("Root/Start");
    TapWhenSeen("AccountChoice/Window/Choices/New");
  }
  void EnterName(const std::string& name) {
    TapWhenSeen("NameEntry/Window/Field");
    app.Type(name);
    app.Tap("NameEntry/Window/Decide");
  }
  void GoHomeAsNewUser() {
    BeginAsNewUser();
    TapWhenSeen("Terms/Bar/Agree");
    EnterName("みどり");
    TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
    WaitForPage("Home");
  }

  FreshDevice device;
  ContentFolder content{device.folder / "content"};
  server::Server server;
  TestDriver app{{.width = 720, .height = 1280, .draws = true}};
};

}  // namespace tovrik
