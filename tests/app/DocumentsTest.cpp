/*
 * Walks through the JSON documents in Resources and fails on templates that load with a warning
 * and on texts that set a size of their own. Both tests take the list of files, cut off ".json" to
 * get the path for Resources and read the document as plain JSON. The second searches it with
 * HasSize.
 */
#include "engine/assets/Resources.h"
#include "engine/testing/TestDriver.h"
#include "src/core/Common.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

namespace tovrik {
namespace {

// A wrong class, field, path or asset in any template or scene is found here, not by a user.
TEST(Documents, EveryTemplateAndSceneCanBeRead) {
  TestDriver app;
  std::vector<std::string> missing;
  // Collects warnings into a local vector, so the hook has to be removed before the test ends.
  Log::SetHook([&](const std::string& message, const std::string&, LogType type) {
    if (type == LogType::Warning) missing.push_back(message);
  });
  int count = 0;
  for (const std::string& file : Resources::List("")) {
    // The first dot must be the one of ".json": in "x.json" it is at 1, which is 6 - 5.
    if (!file.ends_with(".json") || file.find('.') != file.size() - 5)
      continue;  // "x.sprite.json" and the like
    const std::string path = file.substr(0, file.size() - 5);
    const boost::json::value document = ParseJson(Resources::Load<TextFile>(path)->text);
    if (!document.is_object() || !document.get_object().contains("name")) continue;
    EXPECT_TRUE(Resources::Load<Template>(path)) << file;
    ++count;
  }
  Log::SetHook(nullptr);
  EXPECT_EQ(missing, std::vector<std::string>());
  // Guards against a walk that finds next to nothing and so passes without a check.
  EXPECT_GT(count, 50);
}

// Texts get their sizes from the style, but for these.
const std::map<std::string, std::string> SIZES_OF_THEIR_OWN{
    {"Scenes/Splash", "the maker's name stands there as a logo"},
    {"UI/Startup/Wordmark", "the app's name as a logo"},
};

// Searches arrays and objects to any depth, but a size field counts only directly inside a
// RichText or Text.
bool HasSize(const boost::json::value& document) {
  if (const auto* list = document.if_array()) return std::ranges::any_of(*list, HasSize);
  const auto* object = document.if_object();
  if (object == nullptr) return false;
  for (const auto& [name, value] : *object) {
    const auto* fields = name == "RichText" || name == "Text" ? value.if_object() : nullptr;
    if (fields)
      for (const char* field : {"_size", "_min_size", "_max_size"})
        if (fields->contains(field)) return true;
    if (HasSize(value)) return true;
  }
  return false;
}

TEST(Documents, LeaveTheSizesOfTextsToTheStyle) {
  for (const std::string& file : Resources::List("")) {
    if (!file.ends_with(".json") || file.starts_with("Style/") || file.starts_with("Debug/")) continue;
    const std::string path = file.substr(0, file.size() - 5);
    if (SIZES_OF_THEIR_OWN.contains(path)) continue;
    EXPECT_FALSE(HasSize(ParseJson(Resources::Load<TextFile>(path)->text))) << file;
  }
}

}  // namespace
}  // namespace tovrik
