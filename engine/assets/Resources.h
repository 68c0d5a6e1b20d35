// Built-in resources, by their path below the asset folders and without ending: "UI/Common/window".
#pragma once

#include "engine/assets/Asset.h"

#include <filesystem>

namespace engine {

// What has been loaded is kept until ReleaseUnused finds that nobody else holds it.
class Resources {
 public:
  // Folders that are looked through, the last added first. Known from the start: the one that the program
  // was built with, or else TOVRIK_ASSETS from the environment.
  static void AddFolder(std::filesystem::path folder);
  // A folder below the first one: what lies in it is found as if it lay at the top.
  static void AddInnerFolder(const std::string& name);

  template <class T>
  static std::shared_ptr<T> Load(std::string_view path) {
    return Source().Load<T>(path);
  }
  static bool Exists(std::string_view path, const AssetType& type);
  // The paths of all files below a folder, with their endings, sorted.
  static std::vector<std::string> List(const std::string& folder);
  static void ReleaseUnused();

  static AssetSource& Source();
};

}  // namespace engine
