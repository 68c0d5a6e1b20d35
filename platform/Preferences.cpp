/*
 * Keeps text values by key in memory and writes all of them to one JSON file after a change. They
 * are loaded at the first use and again whenever the data folder differs from the one they came
 * from. Numbers are stored as text.
 */
#include "platform/Preferences.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "platform/Storage.h"

#include <charconv>

namespace platform {

namespace {

using Values = std::map<std::string, std::string>;

std::filesystem::path File() {
  return Storage::DataFolder() / "preferences.json";
}

Values ReadValues() {
  const auto text = Storage::ReadFile(File());
  if (!text) return {};
  try {
    return engine::FromJson<Values>(*text);
  } catch (const engine::JsonError& error) {
    engine::Log::Error(File().string() + " is damaged and starts anew: " + error.what());
    // Moved away before the next Save would write over it.
    Storage::SetAside(File());
    return {};
  }
}

Values values;
std::filesystem::path source;  // of the values

// Read anew when another data folder is set.
Values& TheValues() {
  if (source != File()) {
    source = File();
    values = ReadValues();
  }
  return values;
}

void Save() {
  Storage::WriteFile(File(), engine::ToJson(TheValues()));
}

}  // namespace

bool Preferences::Has(const std::string& key) {
  return TheValues().contains(key);
}

void Preferences::Remove(const std::string& key) {
  // Removing an unknown key costs no write.
  if (TheValues().erase(key) > 0) Save();
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
  const auto found = TheValues().find(key);
  return found != TheValues().end() ? found->second : otherwise;
}

void Preferences::SetText(const std::string& key, const std::string& value) {
  TheValues()[key] = value;
  Save();
}

void Preferences::ForgetUnwritten() {
  // An empty path differs from File(), so the next use reads the file and drops what is only in
  // memory.
  source.clear();
}

int Preferences::GetInt(const std::string& key, int otherwise) {
  const std::string text = GetText(key);
  int number = 0;
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number);
  // The whole text must be a number that fits: "12" gives 12, while "12px", an empty text or one
  // too large gives the other value.
  return error == std::errc() && stop == end ? number : otherwise;
}

}  // namespace platform
