// What all test programs do: a fault that a test driver finds when it goes becomes a failure of the running
// test, and testing::TempDir() is a folder of this process alone, as others run at the same time.
#include "engine/testing/TestDriver.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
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
  void TearDown() override { std::filesystem::remove_all(_folder); }

  const std::filesystem::path _folder =
      std::filesystem::temp_directory_path() / ("test" + std::to_string(::getpid()));
};
static const testing::Environment* const own_folder = testing::AddGlobalTestEnvironment(new OwnFolder);

#ifdef __SANITIZE_ADDRESS__
// The system's list of fonts is never freed.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig\n";
}

#include <sanitizer/lsan_interface.h>

// Looks for leaks when the last test is done. By itself it would look at exit, and has crashed there on
// threads of the graphics driver that were just ending.
class LeakCheck : public testing::Environment {
  void TearDown() override {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    __lsan_do_leak_check();
  }
};
static const testing::Environment* const leak_check = testing::AddGlobalTestEnvironment(new LeakCheck);
#endif
