// Looks for files that break a reader. Built by the preset "fuzz", with Clang:
//   READER=pictures build/fuzz/tests/readers_fuzz -close_fd_mask=3 -max_total_time=300 CORPUS_FOLDER
//   tests/data/...
// What it finds becomes a case in tests/data/damaged/READER.
#include "tests/fuzz/AppReaders.h"

#include <cstdlib>

// The system's list of fonts is never freed.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig\n";
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static auto& engine = *new engine::Engine;
  static const std::string reader = std::getenv("READER");
  static const auto read =
      (fuzz::APP_READERS.contains(reader) ? fuzz::APP_READERS : fuzz::READERS).at(reader);
  read(std::string(reinterpret_cast<const char*>(data), size));
  engine.Step();
  return 0;
}
