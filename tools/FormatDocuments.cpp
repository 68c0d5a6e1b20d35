// Writes the documents below assets/, or those that it's given, the way DocumentFormat.h tells; with --check
// it only names those that aren't written so. build/dev/format_documents [--check] [FILE OR FOLDER ...]
#include "tools/DocumentFormat.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace {

namespace fs = std::filesystem;

std::vector<fs::path> DocumentsIn(const fs::path& place) {
  if (!fs::is_directory(place)) return {place};
  std::vector<fs::path> documents;
  for (const auto& entry : fs::recursive_directory_iterator(place))
    if (entry.path().extension() == ".json") documents.push_back(entry.path());
  std::ranges::sort(documents);
  return documents;
}

// Beside the old one first, which a full disk leaves as it was.
void Write(const fs::path& path, const std::string& text) {
  const fs::path beside = path.string() + ".new";
  if (!(std::ofstream(beside, std::ios::binary) << text).flush()) {
    fs::remove(beside);
    throw std::runtime_error("it can't be written");
  }
  fs::rename(beside, path);
}

// Whether it was as it should be.
bool Format(const fs::path& path, bool only_check) {
  std::stringstream text;
  text << std::ifstream(path, std::ios::binary).rdbuf();
  const std::string formatted = FormatDocument(text.str());
  if (formatted == text.str()) return true;
  if (!only_check) Write(path, formatted);
  std::cout << path.string() << (only_check ? " isn't formatted\n" : "\n");
  return false;
}

}  // namespace

int main(int count, char** arguments) {
  std::vector<std::string> places(arguments + 1, arguments + count);
  const bool only_check = std::erase(places, "--check") > 0;
  if (places.empty()) places = {"assets"};
  bool is_fine = true;
  for (const std::string& place : places)
    for (const fs::path& path : DocumentsIn(place)) {
      try {
        is_fine = Format(path, only_check) && is_fine;
      } catch (const std::exception& error) {
        std::cerr << path.string() << ": " << error.what() << "\n";
        return 2;
      }
    }
  return only_check && !is_fine ? 1 : 0;
}
