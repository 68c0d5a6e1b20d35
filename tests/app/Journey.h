// A user's way through the app, from a new device on.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/testing/TestDriver.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "tests/app/ContentFolder.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

namespace tovrik {

class Journey : public testing::Test {
 protected:
  // In a world without anything in it, or the one that `publish` puts on the data server. Users know the way,
  // unless there is a tutorial; on their first day no bonus lies over home then.
  explicit Journey(void (*publish)(ContentFolder& content) = nullptr, bool has_tutorial = false);
  ~Journey() override;

  // Home doesn't open them by itself then.
  static void KnowNews();
  void WaitFor(const std::string& what, const std::function<bool()>& holds);
  void WaitForPage(const std::string& name);
  void WaitToSee(const std::string& path);
  void TapWhenSeen(const std::string& path);
  void WaitForWebPage();  // that is on the screen
  void OpenMenu();        // the footer's: home has a button of its own for it

  void Start();
  // From the title.
  void BeginAsNewUser();
  void EnterName(const std::string& name);
  void GoHomeAsNewUser();

  FreshDevice device;
  ContentFolder content{device.folder / "content"};
  server::Server server;
  TestDriver app{{.width = 720, .height = 1280, .draws = true}};
};

}  // namespace tovrik
