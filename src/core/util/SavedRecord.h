// Records that the app keeps in files of its own, as JSON.
#pragma once

#include "platform/Storage.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"

namespace tovrik {

// A text that can't be written, such as on a full disk, is kept for this run: reading gives it, and tries
// once more to write it.
class SavedText {
 public:
  static std::optional<std::string> Read(const std::string& path);
  // False when it lasts for this run only.
  static bool Write(const std::string& path, const std::string& text);
  static void Delete(const std::string& path);
  // Before files are put away: tries once more to write all whose paths begin so. From then on only what lies
  // there counts.
  static void WriteOrForget(const std::string& path_start);
  // For a folder that can be used again: what is in it counts, not what was made up while it was missing.
  static void ForgetUnwritten();
  // For a change that the user has made.
  static void TellThatItDoesNotLast();
};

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
  const auto text = SavedText::Read(path);
  if (!text) return nullptr;
  VekDbg::Log(title + " [ " + *text + " ]");
  return ParseSavedRecord<T>(*text, path);
}
// The same without the record in the log, for long ones.
template <class T>
std::shared_ptr<T> ReadSavedRecord(const std::string& path) {
  return ParseSavedRecord<T>(SavedText::Read(path).value_or(""), path);
}

// False when it lasts for this run only.
template <class T>
bool WriteSavedRecord(const T& record, const std::string& path, const std::string& title) {
  const std::string text = Util::JsonSerializeObject(record);
  VekDbg::Log(title + " [ " + text + " ]");
  return SavedText::Write(path, text);
}

// For the user's works: false and a log line when it can't be written; the one of before stays then, and
// whoever saves tells the user.
template <class T>
bool WriteDocument(const T& document, const std::string& path) {
  if (platform::Storage::WriteFile(path, Util::JsonSerializeObject(document))) return true;
  VekDbg::Log("error message : " + path + " can't be written");
  return false;
}

}  // namespace tovrik
