/*
 * Reads and writes texts by path, with a map in memory behind the files for what couldn't be
 * written. A failed Write puts the text in the map, a successful one takes it out. While a path is
 * there, Read prefers it, since the file is missing or older.
 */
#include "src/core/util/SavedRecord.h"

#include "src/core/AppRoot.h"

#include <filesystem>

namespace tovrik {

namespace {

std::map<std::string, std::string> unwritten;  // by path

}  // namespace

std::optional<std::string> SavedText::Read(const std::string& path) {
  const auto kept = unwritten.find(path);
  if (kept == unwritten.end()) return platform::Storage::ReadFile(path);
  // Has to be a copy: Write erases the entry when it succeeds, and a reference would then dangle.
  const std::string text = kept->second;
  Write(path, text);
  return text;
}

bool SavedText::Write(const std::string& path, const std::string& text) {
  const bool is_written = platform::Storage::WriteFile(path, text);
  if (is_written)
    unwritten.erase(path);
  else
    unwritten[path] = text;
  return is_written;
}

void SavedText::Delete(const std::string& path) {
  unwritten.erase(path);
  std::error_code ignored;
  std::filesystem::remove(path, ignored);
}

void SavedText::WriteOrForget(const std::string& path_start) {
  std::erase_if(unwritten, [&path_start](const auto& kept) {
    const auto& [path, text] = kept;
    if (!path.starts_with(path_start)) return false;
    // The entry goes even if this fails, so later reads see only the file.
    platform::Storage::WriteFile(path, text);
    return true;
  });
}

void SavedText::ForgetUnwritten() {
  unwritten.clear();
}

void SavedText::TellThatItDoesNotLast() {
  if (AppRoot* const app = AppRoot::Find())
    app->ShowInfoPopup("空き容量が足りず、保存できませんでした。\nアプリを閉じるまでは、このまま使えます。");
}

}  // namespace tovrik
