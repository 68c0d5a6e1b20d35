#include "engine/core/Log.h"
#include "src/core/VekDbg.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

std::string Tail() {
  return VekDbg::Instance().GetDebugReportMsg();
}

TEST(AppLogTest, KeepsTheLast256Units) {
  VekDbg::Log("abc");
  EXPECT_EQ(Tail(), "abc\n");
  VekDbg::Log(std::string(245, 'd'));  // 250 in all
  VekDbg::Log("123456789");
  EXPECT_EQ(Tail(), std::string(245, 'd') + "\n123456789\n");
  VekDbg::Log(std::string(300, 'x'));
  EXPECT_EQ(Tail(), std::string(255, 'x') + "\n");

  std::string japanese;
  for (int i = 0; i < 300; ++i) japanese += "あ";
  VekDbg::Log(japanese);
  EXPECT_EQ(Tail(), japanese.substr(0, 255 * 3) + "\n");
}

TEST(AppLogTest, OnlyErrorsReachThePlatform) {
  std::string heard;
  engine::Log::SetWatcher([&](const std::string& message, const std::string&, engine::LogType) {
    heard += message + Tail();  // in the tail before it's written
  });
  VekDbg::Log("quiet");
  VekDbg::LogFormat("{0} {{", {"quiet"});
  EXPECT_EQ(heard, "");
  VekDbg::LogErrorFormat("{0} and {1}", {"a", "b"});
  engine::Log::SetWatcher(nullptr);
  EXPECT_EQ(heard, "a and bquiet\nquiet {\na and b\n");
}

}  // namespace
}  // namespace tovrik
