// A fault that a test driver finds when it goes becomes a failure of the running test.
#include "engine/testing/TestDriver.h"

#include <gtest/gtest.h>

static const bool reports_faults = [] {
  engine::TestDriver::SetReporter([](const std::string& fault) { ADD_FAILURE() << fault; });
  return true;
}();

#ifdef __SANITIZE_ADDRESS__
// The system's list of fonts is never freed.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }
#endif
