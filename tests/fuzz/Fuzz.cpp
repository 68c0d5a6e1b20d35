// Looks for files that break a reader. Built by the preset "fuzz", with Clang:
//   READER=pictures build/fuzz/tests/readers_fuzz -close_fd_mask=3 -max_total_time=300 CORPUS_FOLDER
//   tests/data/...
// What it finds becomes a case in tests/data/damaged/READER.
#include "tests/fuzz/Readers.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static auto& engine = *new engine::Engine;
  static const auto read = fuzz::READERS.at(std::getenv("READER"));
  read(std::string(reinterpret_cast<const char*>(data), size));
  engine.Step();
  return 0;
}
