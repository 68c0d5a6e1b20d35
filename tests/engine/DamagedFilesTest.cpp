/*
 * Hands fuzz::READERS to ReadDamagedFiles within a single test.
 */
#include "tests/fuzz/DamagedFiles.h"

namespace {

TEST(DamagedFilesTest, DoNoHarm) {
  fuzz::ReadDamagedFiles(fuzz::READERS);
}

}  // namespace
