/*
 * Tests the test driver itself: what it says when a tap can't reach its object, and when it makes
 * a test fail. Failures are wanted here, so they are caught with the macros of gtest-spi, which
 * demand exactly one failure with the given text. The last test draws a page of good and faulty
 * texts and pictures and compares the faults that are found with a full list.
 */
#include "engine/base/Log.h"
#include "engine/testing/LooksFaults.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Image.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(TestDriver, SaysWhyAButtonCantBeTapped) {
  TestDriver app;
  // The three lie in the same place, and Curtain, the last child, is in front. Inner is active
  // itself, but its parent isn't.
  app.LoadDocument(R"({ "name": "Page", "rect": { "anchor": "fill" }, "children": [
    { "name": "Covered", "Image": {}, "Button": {} },
    { "name": "Off", "active": false, "children": [ { "name": "Inner", "Image": {}, "Button": {} } ] },
    { "name": "Curtain", "Image": {} } ] })");
  // Turns the exception of a failed tap into its text, so that the messages can be compared whole.
  const auto failure = [&](const char* path) -> std::string {
    try {
      app.Tap(path);
    } catch (const std::exception& error) {
      return error.what();
    }
    return "tapped";
  };
  EXPECT_EQ(failure("Covered"),
            "Screen/Page(Clone)/Covered can't be touched: Screen/Page(Clone)/Curtain lies in front");
  EXPECT_EQ(failure("Off/Inner"),
            "Screen/Page(Clone)/Off/Inner can't be touched: Screen/Page(Clone)/Off is not active");
  EXPECT_EQ(failure("Nowhere"), "there is no object \"Nowhere\"");
  // A tap needs no Button, only an object that can be reached.
  EXPECT_EQ(failure("Curtain"), "tapped");
}

TEST(TestDriver, FailsATestWithUnexpectedErrorsOrWithoutExpectedOnes) {
  // The driver lives and ends inside the statement, so that a failure it reports as it goes is
  // caught too.
  EXPECT_NONFATAL_FAILURE(
      {
        TestDriver app;
        Log::Error("lost");
      },
      "lost");
  EXPECT_NONFATAL_FAILURE(
      {
        TestDriver app;
        app.ExpectError("lost");
      },
      "expected, but not there: lost");
  TestDriver app;
  // A part of the message is enough: "lost" is found in "it is lost", so this test passes.
  app.ExpectError("lost");
  Log::Error("it is lost");
}

TEST(TestDriver, FailsATestWhosePictureLooksWrong) {
  TestDriver app({.draws = true});
  // Six signs of size 20 are 120 wide. That just fits Fits, is 20 too wide for Wide, and wraps
  // into a second line in High. Hidden can't be seen and Frame cuts off what runs over, so neither
  // counts as a fault.
  app.LoadDocument(R"({ "name": "Page", "rect": { "size": [600, 800] }, "children": [
    { "name": "Fits", "rect": { "size": [120, 30] }, "Text": { "_text": "ああああああ", "_size": 20 } },
    { "name": "Wide", "rect": { "size": [100, 30] }, "Text": { "_text": "ああああああ", "_size": 20, "_wrap": false } },
    { "name": "High", "rect": { "size": [100, 30] }, "Text": { "_text": "ああああああ", "_size": 20 } },
    { "name": "Cut", "rect": { "size": [100, 30] },
      "Text": { "_text": "ああああああ", "_size": 20, "_wrap": false, "_overflow": "Ellipsis" } },
    { "name": "Word", "rect": { "size": [100, 90] }, "Text": { "_text": "Raumbeleuchtung", "_size": 20 } },
    { "name": "Hidden", "rect": { "size": [100, 30] }, "GroupAlpha": { "_alpha": 0 },
      "Text": { "_text": "ああああああ", "_size": 20, "_wrap": false } },
    { "name": "Frame", "rect": { "size": [100, 30] }, "Mask": {}, "children": [
      { "name": "Runs", "Text": { "_text": "ああああああ", "_size": 20, "_wrap": false } } ] },
    { "name": "Logo", "rect": { "size": [80, 30] }, "Image": {} },
    { "name": "Kept", "rect": { "size": [80, 30] }, "Image": { "_keep_aspect": true } },
    { "name": "Sliced", "rect": { "size": [80, 30] }, "Image": { "_mode": "Sliced" } } ] })");
  // 40 by 10 shown at 80 by 30 is twice as wide but three times as high, so Logo is 3 / 2 = 1.5
  // times too high, the 50 % below. Kept holds its proportions, and Sliced is meant to be
  // stretched between its borders.
  const auto sprite = Sprite::Of(std::make_shared<Texture>(40, 10));
  sprite->border = Vec4(4);
  for (const char* picture : {"Logo", "Kept", "Sliced"}) app.Get<Image>(picture).SetSprite(sprite);
  // The faults have to come as one failure, since the macro accepts no second one.
  EXPECT_NONFATAL_FAILURE(app.TakePicture("looks"), "looks.png: \"ああああああ\" is 20 units too wide");
  std::string faults;
  for (const std::string& fault : FindLooksFaults()) faults += fault + "\n";
  // In the order of the document. What is missing matters as much: Fits, Hidden, Runs, Kept and
  // Sliced must not be named.
  EXPECT_EQ(faults,
            "\"ああああああ\" is 20 units too wide, in Screen/Page(Clone)/Wide\n"
            "\"ああああああ\" is 17 units too high, in Screen/Page(Clone)/High\n"
            "\"ああああああ\" is cut, in Screen/Page(Clone)/Cut\n"
            "\"Raumbeleuchtung\" breaks a word, in Screen/Page(Clone)/Word\n"
            "the picture \"\" is stretched: 50 % too high, in Screen/Page(Clone)/Logo\n");
}

}  // namespace
}  // namespace engine
