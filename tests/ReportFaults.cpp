// A fault that a test driver finds when it goes becomes a failure of the running test.
#include "engine/testing/TestDriver.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

static const bool reports_faults = [] {
  engine::TestDriver::SetReporter([](const std::string& fault) { ADD_FAILURE() << fault; });
  return true;
}();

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
