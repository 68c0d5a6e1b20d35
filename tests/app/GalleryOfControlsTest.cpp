/*
 * Loads one scene full of controls, takes pictures of it and works some of them in turn: tabs, a
 * text field, a dropdown and a button that opens a dialog.
 */
#include "engine/assets/Resources.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Every control of the style once, in one scene: its picture shows how the app looks.
TEST(GalleryOfControls, ShowsAndWorks) {
  Resources::AddFolder("tests/assets");
  TestDriver app({.draws = true});
  app.LoadScene("GalleryOfControls");
  app.TakePicture("gallery-of-controls");

  app.Tap("Tabs/Figures");
  EXPECT_TRUE(app.IsShown("Tabs/Figures/Selected"));
  EXPECT_FALSE(app.IsShown("Tabs/All/Selected"));

  app.Tap("Name");
  app.Type("うみ");
  EXPECT_EQ(app.Get<InputField>("Name").GetText(), "うみ");

  app.Tap("Language");
  app.TakePicture("gallery-of-controls-list");
  // The open list is an object of its own, named "Language (open)". Item[2] gives the value 2, so
  // both count alike.
  app.Tap("Language (open)/List/Rows/Viewport/Content/Item[2]");
  EXPECT_EQ(app.Get<Dropdown>("Language").Value(), 2);

  app.Drag("Layer/Page", {0, 600});
  // The test itself connects the button with the dialog.
  app.Get<Button>("Layer/Open").Clicked().Set([&] { app.Object("Layer/Dialog").SetActive(true); });
  app.Tap("Layer/Open");
  EXPECT_TRUE(app.IsShown("Dialog/Window"));
  app.TakePicture("gallery-of-controls-window");
}

}  // namespace
}  // namespace engine
