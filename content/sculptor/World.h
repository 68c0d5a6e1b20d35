// What there is to make.
#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace sculptor {

// Writes a package's model, and its poses if it has any, below the package's folder.
using Maker = void (*)(const std::filesystem::path& package);

// By package name; by "folder/name" what doesn't lie in ZR_Data. A maker adds itself with a constant at the
// top of its source file:
//   const Adds LAMP("Lamp_post", &MakeLampPost);
const std::map<std::string, Maker>& Makers();
struct Adds {
  Adds(const std::string& package, Maker maker);
};

// The models of content/example, which no user sees.
void MakeExample(const std::filesystem::path& world);

// Makes the folder too. Throws when it can't.
void SaveFile(const std::filesystem::path& path, const std::string& bytes);

std::filesystem::path PackageFolder(const std::filesystem::path& world, const std::string& package);
// Where the model of a package belongs.
std::filesystem::path ModelFolder(const std::filesystem::path& package);
// Where the light form of a model in that folder belongs; "" for what has none.
std::filesystem::path LightModelFolder(const std::filesystem::path& model_folder);

}  // namespace sculptor
