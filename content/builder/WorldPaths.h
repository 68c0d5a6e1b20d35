// Where things lie in a world's folder, and where the app looks for them.
#pragma once

#include <string>

namespace builder {

constexpr const char* LIGHT_MODELS = "ZR_Data_Lite/";

std::string LowerCase(std::string text);
// Below "bundles".
std::string ModelPath(const std::string& package);
// Whether a folder below "bundles" is a model's own, or one of those that lead to it:
// "ZR_Data/Crate_box/crate_box", or "ZR_Data/Crate_box".
bool HoldsModel(const std::string& path);
bool LeadsToModels(const std::string& path);
// A file that has its bundle's name lies beside the bundle for the app, the others inside.
std::string AssetKey(const std::string& bundle, const std::string& file);

}  // namespace builder
