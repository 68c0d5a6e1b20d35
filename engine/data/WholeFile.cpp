/*
 * Reads a file in one go as raw bytes, with nullopt for a directory or a file that doesn't open.
 */
#include "engine/data/WholeFile.h"

#include <fstream>

namespace engine {

std::optional<std::string> ReadWholeFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  std::error_code unknown;
  if (!file || std::filesystem::is_directory(path, unknown)) return std::nullopt;
  // The file was opened at its end, so tellg gives the size.
  std::string bytes(static_cast<size_t>(file.tellg()), '\0');
  file.seekg(0);
  file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  bytes.resize(static_cast<size_t>(file.gcount()));  // somebody may have cut it meanwhile
  return bytes;
}

}  // namespace engine
