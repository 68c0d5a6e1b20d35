/*
 * Runs the app's readers over damaged files; getting through is the check.
 */
#include "tests/fuzz/AppReaders.h"
#include "tests/fuzz/DamagedFiles.h"

namespace {

TEST(DamagedInputTest, DoesNoHarm) {
  fuzz::ReadDamagedFiles(fuzz::APP_READERS);
}

}  // namespace
