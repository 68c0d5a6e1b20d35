/*
 * Finds, reads and keeps assets that lie as files below a list of folders. Load asks _loaded
 * first, then finds the file, and reads it unless a living asset is still known in _parts. LoadAs
 * is given the bytes and keeps only a weak share, so such a part lives as long as somebody holds
 * it, until Load asks for it by name and keeps it too. The static methods of Resources all work on
 * one shared source.
 */
#include "engine/assets/Resources.h"

#include "engine/base/FrameHook.h"
#include "engine/base/Log.h"
#include "engine/data/WholeFile.h"

#include <algorithm>
#include <cstdlib>
#include <set>

namespace engine {

namespace fs = std::filesystem;

namespace {

class ResourceSource : public AssetSource {
 public:
  ResourceSource() {
    const char* folder = std::getenv("TOVRIK_ASSETS");
    _folders.push_back(folder ? folder : TOVRIK_ASSET_FOLDER);
  }

  using AssetSource::Load;
  std::shared_ptr<Asset> Load(std::string_view name, const AssetType& type) override {
    // The class is in the key, so one name can stand for assets of several classes.
    const std::string key = type.name + ":" + std::string(name);
    if (const auto known = _loaded.find(key); known != _loaded.end()) return known->second;
    const std::optional<std::string> path = FindFile(name, type);
    if (!path) {
      Log::Warning("there is no " + type.name + " \"" + std::string(name) + "\"");
      return nullptr;
    }
    const auto part = _parts.find(key);
    std::shared_ptr<Asset> asset = part != _parts.end() ? part->second.lock() : nullptr;
    if (!asset) asset = ReadAsset({*path, ReadFile(*path).value_or(""), *this}, type);
    // A failure isn't remembered: the next call looks for the file and reads it again.
    if (asset) _loaded.emplace(key, asset);
    return asset;
  }

  std::shared_ptr<Asset> LoadAs(const AssetFile& file, const AssetType& type) override {
    // Cut to the form that Load uses: "UI/window.png" and Load of "UI/window" meet under one key.
    const std::string key = type.name + ":" + file.path.substr(0, file.path.rfind('.'));
    if (const auto known = _loaded.find(key); known != _loaded.end()) return known->second;
    // The reference stays good even if reading adds further parts, since a map doesn't move its
    // elements.
    std::weak_ptr<Asset>& part = _parts[key];
    std::shared_ptr<Asset> asset = part.lock();
    if (!asset) part = asset = ReadAsset(file, type);
    return asset;
  }

  std::optional<std::string> ReadFile(const std::string& path) override {
    for (auto folder = _folders.rbegin(); folder != _folders.rend(); ++folder)
      if (auto bytes = ReadWholeFile(*folder / path)) return bytes;
    return std::nullopt;
  }

  std::optional<std::string> FindFile(std::string_view name, const AssetType& type) const {
    // Folders count before endings: with the endings .wav and .mp3, an .mp3 in the folder added
    // last wins over a .wav in an earlier one.
    for (auto folder = _folders.rbegin(); folder != _folders.rend(); ++folder)
      for (const std::string& ending : type.endings)
        if (fs::is_regular_file(*folder / (std::string(name) + ending))) return std::string(name) + ending;
    return std::nullopt;
  }

  std::vector<fs::path> _folders;
  std::map<std::string, std::shared_ptr<Asset>> _loaded;
  std::map<std::string, std::weak_ptr<Asset>> _parts;  // what others are made of
};

ResourceSource& TheSource() {
  static auto& source = *new ResourceSource;
  return source;
}

// The source itself is never destroyed, so its assets are let go here.
const FrameHook SHUTDOWN(FrameStep::Shutdown, [] { TheSource()._loaded.clear(); });

}  // namespace

AssetSource& Resources::Source() {
  return TheSource();
}

void Resources::AddFolder(fs::path folder) {
  auto& folders = TheSource()._folders;
  // A folder that is already known keeps its place in the order.
  if (std::find(folders.begin(), folders.end(), folder) == folders.end())
    folders.push_back(std::move(folder));
}

void Resources::AddInnerFolder(const std::string& name) {
  AddFolder(TheSource()._folders.front() / name);
}

bool Resources::Exists(std::string_view path, const AssetType& type) {
  return TheSource().FindFile(path, type).has_value();
}

std::vector<std::string> Resources::List(const std::string& folder) {
  // The set sorts the paths and lists a file once that lies in several folders.
  std::set<std::string> found;
  for (const fs::path& top : TheSource()._folders)
    if (fs::is_directory(top / folder))
      for (const auto& entry : fs::recursive_directory_iterator(top / folder))
        if (entry.is_regular_file()) found.insert(fs::relative(entry.path(), top).generic_string());
  return {found.begin(), found.end()};
}

void Resources::ReleaseUnused() {
  // One asset may hold the last share of another, so look again until nothing goes.
  while (std::erase_if(TheSource()._loaded, [](const auto& entry) { return entry.second.use_count() == 1; }) >
         0) {
  }
  // After the loop, as the assets dropped there leave expired entries here.
  std::erase_if(TheSource()._parts, [](const auto& entry) { return entry.second.expired(); });
}

}  // namespace engine
