#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace engine {

// None when it can't be read.
std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);

}  // namespace engine
