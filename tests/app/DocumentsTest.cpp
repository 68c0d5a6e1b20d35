#include "engine/assets/Resources.h"
#include "engine/testing/TestDriver.h"
#include "src/core/Common.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// A wrong class, field, path or asset in any template or scene is found here, not by a user.
TEST(Documents, EveryTemplateAndSceneCanBeRead) {
  TestDriver app;
  std::vector<std::string> missing;
  Log::SetHook([&](const std::string& message, const std::string&, LogType type) {
    if (type == LogType::Warning) missing.push_back(message);
  });
  int count = 0;
  for (const std::string& file : Resources::List("")) {
    if (!file.ends_with(".json") || file.find('.') != file.size() - 5) continue;  // "x.sprite.json" and the like
    const std::string path = file.substr(0, file.size() - 5);
    const boost::json::value document = ParseJson(Resources::Load<TextFile>(path)->text);
    if (!document.is_object() || !document.get_object().contains("name")) continue;
    EXPECT_TRUE(Resources::Load<Template>(path)) << file;
    ++count;
  }
  Log::SetHook(nullptr);
  EXPECT_EQ(missing, std::vector<std::string>());
  EXPECT_GT(count, 50);
}

}  // namespace
}  // namespace tovrik
