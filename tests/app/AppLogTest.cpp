/*
 * Checks what the log keeps, what it passes on and what it writes to a file. The app's own log
 * holds a short tail for reports, read here through Tail(). Errors also go to the engine's log,
 * where a watcher hears them; that log writes to stderr and, once opened, to a file.
 */
#include "engine/base/Log.h"
#include "platform/Storage.h"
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
  // 245 + 1 + 9 + 1 is exactly 256, so "abc" and its line end have dropped off.
  EXPECT_EQ(Tail(), std::string(245, 'd') + "\n123456789\n");
  VekDbg::Log(std::string(300, 'x'));
  EXPECT_EQ(Tail(), std::string(255, 'x') + "\n");

  std::string japanese;
  for (int i = 0; i < 300; ++i) japanese += "あ";
  VekDbg::Log(japanese);
  // Each of these characters has three bytes, so the limit counts characters and not bytes.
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
  // The watcher holds a reference to a local, so it must go before the test ends.
  engine::Log::SetWatcher(nullptr);
  EXPECT_EQ(heard, "a and bquiet\nquiet {\na and b\n");
}

TEST(AppLogTest, AFileTakesWhatTheTerminalNeedNotShow) {
  using engine::Log;
  const std::string path = testing::TempDir() + "tovrik_log.txt";
  EXPECT_FALSE(Log::WriteTo(testing::TempDir() + "missing/log.txt"));
  testing::internal::CaptureStderr();
  Log::Info("a");
  ASSERT_TRUE(Log::WriteTo(path));
  Log::Info("b");
  Log::Warning("c");
  Log::Exception(std::make_exception_ptr(std::runtime_error("d")), "e");
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "[info] a\n[warning] c\n[exception] d in e\n");
  // The file starts with what is logged after WriteTo, so "a" is only on stderr.
  EXPECT_EQ(platform::Storage::ReadFile(path), "[info] b\n[warning] c\n[exception] d in e\n");
}

}  // namespace
}  // namespace tovrik
