#include "engine/base/Log.h"
#include "engine/testing/TestDriver.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(TestDriver, SaysWhyAButtonCantBeTapped) {
  TestDriver app;
  app.LoadDocument(R"({ "name": "Page", "rect": { "anchor": "fill" }, "children": [
    { "name": "Covered", "Image": {}, "Button": {} },
    { "name": "Off", "active": false, "children": [ { "name": "Inner", "Image": {}, "Button": {} } ] },
    { "name": "Curtain", "Image": {} } ] })");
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
  EXPECT_EQ(failure("Curtain"), "tapped");
}

TEST(TestDriver, FailsATestWithUnexpectedErrorsOrWithoutExpectedOnes) {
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
  app.ExpectError("lost");
  Log::Error("it is lost");
}

}  // namespace
}  // namespace engine
