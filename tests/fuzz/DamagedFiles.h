// Files that once broke a reader. Each must give something or a log line, and the sanitizers stay quiet.
#pragma once

#include "tests/fuzz/Readers.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace fuzz {

inline void ReadDamagedFiles(const ReaderMap& readers) {
  engine::Engine engine;
  int files = 0;
  for (const auto& [folder, read] : readers) {
    const std::filesystem::path path = "tests/data/damaged/" + folder;
    if (!std::filesystem::exists(path)) continue;
    for (const auto& entry : std::filesystem::directory_iterator(path)) {
      SCOPED_TRACE(entry.path());
      std::ifstream file(entry.path(), std::ios::binary);
      EXPECT_NO_THROW(read(std::string(std::istreambuf_iterator<char>(file), {})));
      engine.Step();
      ++files;
    }
  }
  EXPECT_GT(files, 0);
}

}  // namespace fuzz
