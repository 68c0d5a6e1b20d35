#include "content/builder/WorldPaths.h"

#include "src/core/VekPath.h"

#include <algorithm>
#include <map>

namespace builder {

using tovrik::VekPath;

namespace {

// Pictures that the app doesn't look for in their bundle's folder.
const std::map<std::string, std::string> PICTURE_FOLDERS = {
    {"home_banner", "home_banner/common"},
    {"lotra_banner", "lotra_banner/000001"},  // the only one of its kind
    {"lotra_banner2", "lotra_banner/common"},
    {"lotra_logo", "lotra_logo/common"},
    {"tips", "tips/common"},
};

// How deep below "bundles" the models of a folder at its top lie; 0 where there are none.
long DepthOfModels(const std::string& path) {
  const std::string top = path.substr(0, path.find('/'));
  if (top == "GalleryItem" || top == "GalleryInterior") return 2;
  return top == "ZR_Data" || top + "/" == LIGHT_MODELS ? 3 : 0;
}

long DepthOf(const std::string& path) {
  return std::ranges::count(path, '/') + 1;
}

}  // namespace

bool HoldsModel(const std::string& path) {
  return DepthOfModels(path) == DepthOf(path);
}

bool LeadsToModels(const std::string& path) {
  return DepthOf(path) < DepthOfModels(path);
}

std::string LowerCase(std::string text) {
  for (char& letter : text)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
  return text;
}

std::string ModelPath(const std::string& package) {
  if (package.starts_with(LIGHT_MODELS)) return package + "/" + LowerCase(VekPath::GetFileName(package));
  if (package.find('/') != package.npos) return package;  // what rooms are furnished with has its own folders
  return "ZR_Data/" + package + "/" + LowerCase(package);
}

std::string AssetKey(const std::string& bundle, const std::string& file) {
  std::string folder = VekPath::GetDirectoryUpPath(bundle);
  const std::string stem = file.substr(0, file.find('.'));
  if (LowerCase(stem) != LowerCase(VekPath::GetFileName(bundle)))
    folder = bundle;
  else if (const auto found = PICTURE_FOLDERS.find(folder); found != PICTURE_FOLDERS.end())
    folder = found->second;
  return VekPath::GetABResourcesPath(folder + "/" + file);
}

}  // namespace builder
