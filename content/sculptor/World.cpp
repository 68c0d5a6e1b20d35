/*
 * Keeps the table of makers by package name, and works out where packages and their models lie and
 * writes them.
 */
#include "content/sculptor/World.h"

#include <algorithm>
#include <fstream>

namespace sculptor {

namespace {

// Built at first use, because Adds constants in other source files fill it before main, in no
// fixed order.
std::map<std::string, Maker>& KnownMakers() {
  static std::map<std::string, Maker> makers;
  return makers;
}

}  // namespace

const std::map<std::string, Maker>& Makers() {
  return KnownMakers();
}

Adds::Adds(const std::string& package, Maker maker) {
  KnownMakers()[package] = maker;
}

void SaveFile(const std::filesystem::path& path, const std::string& bytes) {
  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  file << bytes;
  // The stream doesn't throw by itself; flushing here also reveals a failed opening or a full
  // disk.
  if (!file.flush()) throw std::runtime_error("can't write " + path.string());
}

std::filesystem::path PackageFolder(const std::filesystem::path& world, const std::string& package) {
  return world / "bundles" / (package.find('/') == package.npos ? "ZR_Data/" + package : package);
}

// ZR_Data/Lamp_post gives ZR_Data/Lamp_post/lamp_post; a package elsewhere is its own model
// folder.
std::filesystem::path ModelFolder(const std::filesystem::path& package) {
  if (package.parent_path().filename() != "ZR_Data") return package;
  std::string name = package.filename();
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
  return package / name;
}

std::filesystem::path LightModelFolder(const std::filesystem::path& model_folder) {
  const std::filesystem::path package = model_folder.parent_path(), all = package.parent_path();
  if (all.filename() != "ZR_Data") return "";
  return all.parent_path() / "ZR_Data_Lite" / package.filename() / model_folder.filename();
}

}  // namespace sculptor
