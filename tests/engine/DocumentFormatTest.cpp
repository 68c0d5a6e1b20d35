/*
 * Checks that FormatDocument gives a JSON document one fixed layout without changing what it
 * means. Small inputs are compared with exact expected text; the last test then holds the .json
 * files below "assets" to the same layout. That folder is looked up from the working directory, so
 * the test has to run where it can be found.
 */
#include "tools/DocumentFormat.h"

#include "engine/data/Json.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace engine {
namespace {

TEST(DocumentFormatTest, ADocumentReadsLikeItsTree) {
  const std::string formatted = R"({ "name": "Window", "use": "Style/Window", "active": false,
  "rect": { "size": [6.40E2, 480.0] },
  "WindowView": { "_title": "Title", "_text_that_is_long": "「長い文」も、\n\"そのまま\"\u3002\\",
    "_others": ["This one is long enough for a line", "And so is this one", "A third fits there, too"] },
  "set": { "Viewport/Content": { "children": [
    { "name": "A", "use": "Style/Text" }
  ] } },
  "children": [
    { "name": "B", "Text": { "_text": "b" } },
    { "name": "Group",
      "children": [
        { "name": "C" }
      ] },
    { "name": "D", "set": {}, "children": [] }
  ] }
)";
  std::string typed = R"({"active":false,"rect":{"size":[6.40E2,480.0]},"use":"Style/Window","name":"Window",
    "WindowView":{"_title":"Title","_text_that_is_long":"「長い文」も、\n\"そのまま\"\u3002\\",
    "_others":["This one is long enough for a line","And so is this one","A third fits there, too"]},
    "set":{"Viewport/Content":{"children":[{"use":"Style/Text","name":"A"}]}},"children":[
    {"name":"B","Text":{"_text":"b"}},{"name":"Group","children":[{"name":"C"}]}, {"name":"D","set":{},"children":[ ]}]})";
  EXPECT_EQ(FormatDocument(typed), formatted);
  EXPECT_EQ(FormatDocument(formatted), formatted);
  // Keys may move, but none may get lost.
  EXPECT_EQ(ParseJson(typed), ParseJson(formatted));
}

TEST(DocumentFormatTest, TablesHaveALineForEachRowInTheOrderOfTheirKeys) {
  // A key that begins another comes first: "b", then "b\n1", then "あ".
  EXPECT_EQ(FormatDocument(R"({"record_data":[{"key":"b\n1", "jp_text":"b"},{"key":"あ"},{"key":"b"}]})"),
            "{ \"record_data\": [\n{\"key\": \"b\"},\n{\"key\": \"b\\n1\", \"jp_text\": \"b\"},\n{\"key\": "
            "\"あ\"}\n] }\n");
  EXPECT_EQ(FormatDocument(R"({"record_data":[{"id": 2},{"id": 1}]})"),
            "{ \"record_data\": [\n{\"id\": 2},\n{\"id\": 1}\n] }\n");
}

TEST(DocumentFormatTest, WhatWouldBeLostIsRefused) {
  // The last text is complete, but of two "rect" keys one would vanish.
  for (const char* text : {"", "{", R"({ "name": "A", })", R"({ "rect": {}, "rect": { "size": [1, 1] } })"})
    EXPECT_THROW(FormatDocument(text), std::runtime_error) << text;
}

TEST(DocumentFormatTest, AllDocumentsAreFormatted) {
  int count = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("assets")) {
    if (entry.path().extension() != ".json") continue;
    std::stringstream text;
    text << std::ifstream(entry.path()).rdbuf();
    std::string formatted;
    EXPECT_NO_THROW(formatted = FormatDocument(text.str())) << entry.path();
    // A plain comparison, so a failure prints the path and not two whole documents.
    EXPECT_TRUE(formatted == text.str())
        << entry.path() << " isn't. Build the target format_documents and run it.";
    ++count;
  }
  // Without this, a folder with no documents would pass.
  EXPECT_GT(count, 300);
}

}  // namespace
}  // namespace engine
