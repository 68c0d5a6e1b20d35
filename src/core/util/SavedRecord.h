// Records that the app keeps in files of its own, as JSON.
#pragma once

#include "platform/Storage.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"

#include <stdexcept>

namespace tovrik {

// None for an empty, damaged or null text; `path` is for the log line of a damaged one.
template <class T>
std::shared_ptr<T> ParseSavedRecord(const std::string& text, const std::string& path) {
  try {
    return Util::JsonDeserialize<T>(text);
  } catch (const engine::JsonError& error) {
    VekDbg::Log(path + " is damaged: " + error.what());
    return nullptr;
  }
}

// None when the file is missing, damaged or null. `title` begins the log line.
template <class T>
std::shared_ptr<T> ReadSavedRecord(const std::string& path, const std::string& title) {
  const auto text = platform::Storage::ReadFile(path);
  if (!text) return nullptr;
  VekDbg::Log(title + " [ " + *text + " ]");
  return ParseSavedRecord<T>(*text, path);
}
// The same without the record in the log, for long ones.
template <class T>
std::shared_ptr<T> ReadSavedRecord(const std::string& path) {
  return ParseSavedRecord<T>(platform::Storage::ReadFile(path).value_or(""), path);
}

// Throws when it can't be written.
template <class T>
void WriteSavedRecord(const T& record, const std::string& path, const std::string& title) {
  const std::string text = Util::JsonSerializeObject(record);
  if (!platform::Storage::WriteFile(path, text)) throw std::runtime_error(path + " can't be written");
  VekDbg::Log(title + " [ " + text + " ]");
}

}  // namespace tovrik
