/*
 * Keeps a table of how each class of assets is read, and reads files by it. ENGINE_ASSET enters
 * classes through AddAssetType during static initialization; Of and OfData look them up. ReadAsset
 * runs the class's reader through ReadNamed and turns a std::exception from it into a log line and
 * a null result.
 */
#include "engine/assets/Asset.h"

#include "engine/base/Log.h"

#include <tuple>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

constexpr size_t DEEPEST_NESTING = 64;

// Made on first use, as static initializers of several files add to it in no fixed order, and
// never destroyed, so it can still be used at exit.
std::unordered_map<std::type_index, AssetType>& Types() {
  static auto& types = *new std::unordered_map<std::type_index, AssetType>;
  return types;
}

}  // namespace

ENGINE_ASSET(TextFile, ".json", ".txt", ".csv")

void AddAssetType(const std::type_info& type, AssetType description) {
  Types()[type] = std::move(description);
}

const AssetType& AssetType::Of(const std::type_info& type) {
  const auto found = Types().find(type);
  if (found == Types().end()) throw std::logic_error(std::string("no asset class ") + type.name());
  return found->second;
}

const AssetType* AssetType::OfData(std::string_view path) {
  for (const auto& [key, type] : Types())
    if (type.is_plain_data)
      for (const std::string& ending : type.endings)
        if (path.ends_with(ending)) return &type;
  return nullptr;
}

std::optional<std::string> AssetFile::ReadOther(const std::string& other_path) const {
  return source.ReadFile(other_path);
}

std::shared_ptr<Asset> AssetSource::ReadAsset(const AssetFile& file, const AssetType& type) {
  // Files name others, which are read inside. One that leads back to itself would never end.
  static std::vector<std::tuple<const AssetSource*, std::string, const AssetType*>> being_read;
  const std::tuple reading(&file.source, file.path, &type);
  try {
    // The same file read as another class is no loop, as the type is a part of the key. The list
    // has no lock, so ReadAsset must not run on two threads at once.
    if (std::find(being_read.begin(), being_read.end(), reading) != being_read.end())
      throw std::runtime_error("it is a part of itself");
    if (being_read.size() >= DEEPEST_NESTING) throw std::runtime_error("too many files lead to each other");
    being_read.push_back(reading);
    // Pops on every way out, even when the reader throws. It comes after the push, so that a
    // refused file pops nothing.
    const std::shared_ptr<void> done(nullptr, [](void*) { being_read.pop_back(); });
    return ReadNamed(file, type);
  } catch (const std::exception& error) {
    Log::Error(file.path + " can't be read as " + type.name + ": " + error.what());
    return nullptr;
  }
}

std::shared_ptr<Asset> AssetSource::ReadNamed(const AssetFile& file, const AssetType& type) {
  std::shared_ptr<Asset> asset = type.read(file);
  if (asset && asset->Name().empty()) {
    // Without a slash, npos + 1 wraps to 0.
    const size_t start = file.path.find_last_of('/') + 1;
    size_t end = file.path.find_last_of('.');
    for (const std::string& ending : type.endings)
      if (file.path.ends_with(ending)) end = file.path.size() - ending.size();  // may be ".some.json"
    asset->SetName(file.path.substr(start, end - start));
  }
  return asset;
}

std::shared_ptr<TextFile> TextFile::Read(const AssetFile& file) {
  auto text = std::make_shared<TextFile>();
  text->text = file.bytes;
  return text;
}

}  // namespace engine
