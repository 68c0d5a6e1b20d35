// What all test programs do: a fault that a test driver finds when it goes becomes a failure of the running
// test, and testing::TempDir() is a folder of this process alone, as others run at the same time.
#include "engine/testing/TestDriver.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <string>
#include <thread>

static const bool reports_faults = [] {
  engine::TestDriver::SetReporter([](const std::string& fault) { ADD_FAILURE() << fault; });
  return true;
}();

class OwnFolder : public testing::Environment {
  void SetUp() override {
    std::filesystem::create_directories(_folder);
    ::setenv("TEST_TMPDIR", (_folder.string() + "/").c_str(), 1);
  }
  void TearDown() override {
    std::filesystem::remove_all(_folder);
    const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
    if (tests.Failed() && tests.test_to_run_count() > 1)
      std::cout
          << "Tests may fail because others ran before them in this process: ctest gives each its own.\n";
  }

  const std::filesystem::path _folder =
      std::filesystem::temp_directory_path() / ("test" + std::to_string(::getpid()));
};
static const testing::Environment* const own_folder = testing::AddGlobalTestEnvironment(new OwnFolder);

#ifdef __SANITIZE_ADDRESS__
// The system's list of fonts is never freed.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig\n";
}

// The search for leaks guesses from its address where a library's thread-local memory begins, and crashes
// when it guesses wrong, in about one process of 300. It needn't look there.
// Freed memory comes back after 16 MB: keeping the usual 256 from reuse took a third of the tests' time.
extern "C" const char* __asan_default_options() {
  return "intercept_tls_get_addr=0:quarantine_size_mb=16";
}

#include <sanitizer/lsan_interface.h>

// Looks for leaks when the last test is done. By itself it would look at exit. Either way it crashes on
// threads that are just ending, as those of the graphics driver and of transfers do.
class LeakCheck : public testing::Environment {
  void TearDown() override {
    constexpr int LOOKS = 3;  // in a row
    for (int quiet = 0, tries = 0; quiet < LOOKS && tries < 500; ++tries) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      quiet = AllOthersSleep() ? quiet + 1 : 0;
    }
    __lsan_do_leak_check();
  }

  static bool AllOthersSleep() {
    const std::string own = std::to_string(::gettid());
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
      if (thread.path().filename() == own) continue;
      std::string stat;
      std::getline(std::ifstream(thread.path() / "stat"), stat);
      const size_t name_end = stat.rfind(')');
      if (name_end == stat.npos || stat.compare(name_end, 3, ") S") != 0) return false;
    }
    return true;
  }
};
static const testing::Environment* const leak_check = testing::AddGlobalTestEnvironment(new LeakCheck);
#endif
